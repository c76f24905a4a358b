/*
 * Stores the description of a filter as text values under HKEY_CLASSES_ROOT, and deletes them
 * again. `RegisterFilter` writes the filter's own key first, then a subkey for each pin through
 * `WritePin`; both chain their values through a `CKeyWriter` and end with `IsWritten`. The first
 * failure stops further writes and makes the registration return E_FAIL.
 */
#include "platform/media/FilterSetup.h"

#include "platform/Registry.h"
#include "platform/Results.h"
#include "platform/Shell.h"
#include "platform/WideText.h"

#include <string>
#include <string_view>
#include <utility>

namespace {

// Registration and removal both build the path here, so that the deletion finds the key that was
// written.
std::string GetFilterKey(const CLSID& classId) { return "Filter\\" + StringFromCLSID(classId); }

/// Writes values of one registry key. After a failure, ignores all further values.
class CKeyWriter {
public:
    explicit CKeyWriter(std::string key) : key_(std::move(key)) {}

    CKeyWriter& Write(const char* name, std::string_view value) {
        if (isWritten_) {
            isWritten_ = RegSetKeyValueA(HKEY_CLASSES_ROOT, key_, name, value) == ERROR_SUCCESS;
        }
        return *this;
    }
    CKeyWriter& Write(const char* name, const WCHAR* value) {
        return Write(name, WideCharToMultiByte(value));
    }
    // Numbers are stored as decimal text, so a flag of TRUE becomes "1".
    CKeyWriter& Write(const char* name, DWORD value) { return Write(name, std::to_string(value)); }

    bool IsWritten() const { return isWritten_; }

private:
    const std::string key_;
    bool isWritten_ = true;
};

// Joins the ids without a separator, major type before subtype: two media types give four ids in a
// row.
bool WritePin(const std::string& filterKey, const AMOVIESETUP_PIN& pin) {
    std::string types;
    for (UINT i = 0; i < pin.mediaTypeCount; ++i) {
        types += StringFromCLSID(*pin.mediaTypes[i].majorType);
        types += StringFromCLSID(*pin.mediaTypes[i].subType);
    }
    return CKeyWriter(filterKey + "\\Pins\\" + WideCharToMultiByte(pin.name))
        .Write("IsRendered", DWORD(pin.isRendered))
        .Write("IsOutput", DWORD(pin.isOutput))
        .Write("MayBeNone", DWORD(pin.mayBeNone))
        .Write("MayBeMany", DWORD(pin.mayBeMany))
        .Write("ConnectsToFilter", StringFromCLSID(*pin.connectsToFilter))
        .Write("ConnectsToPin", pin.connectsToPin)
        .Write("MediaTypes", types)
        .IsWritten();
}

}  // namespace

HRESULT RegisterFilter(const AMOVIESETUP_FILTER& setup) {
    const std::string key = GetFilterKey(*setup.classId);
    bool isWritten = CKeyWriter(key).Write("", setup.name).Write("Merit", setup.merit).IsWritten();
    for (UINT i = 0; i < setup.pinCount; ++i) {
        // The order of the operands matters: after a failure, `WritePin` is no longer called.
        isWritten = isWritten && WritePin(key, setup.pins[i]);
    }
    return isWritten ? S_OK : E_FAIL;
}

HRESULT UnregisterFilter(const AMOVIESETUP_FILTER& setup) {
    const LONG result = RegDeleteTreeA(HKEY_CLASSES_ROOT, GetFilterKey(*setup.classId));
    // A missing key counts as success, so a filter can be unregistered twice.
    return result == ERROR_SUCCESS || result == ERROR_FILE_NOT_FOUND ? S_OK : E_FAIL;
}
