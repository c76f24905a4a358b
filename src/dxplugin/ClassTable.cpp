/*
 * Lists the classes that hosts can create, and describes the filter and its two pins for
 * registration. The tables refer to each other by pointers, so they are static and live as long as
 * the module.
 */
#include "dxplugin/ClassTable.h"

#include "dsp/analyser/Product.h"
#include "dxplugin/DXPlug.h"
#include "dxplugin/DXPlugPropPage.h"
#include "platform/Registry.h"
#include "platform/Shell.h"
#include "platform/WideText.h"

#include <algorithm>
#include <string>

namespace OrvelExt::DXPlugin {

namespace {

constexpr CLSID kFilterClassId = Platform::MakeGuid(PluginsFilters::kFilterClassId);

}  // namespace

std::span<const CClassEntry> GetClasses() {
    static const CClassEntry classes[] = {
        {&kFilterClassId, CreateFilterInstance, &GetFilterSetup()},
        {&kPropertyPageClassId, CreatePropPageInstance, nullptr},
    };
    return classes;
}

const AMOVIESETUP_FILTER& GetFilterSetup() {
    // `setup` keeps only a pointer to the characters, so the string must be static as well.
    static const std::u16string name =
        MultiByteToWideChar(PluginsFilters::GetPluginProductInfo().GetName());
    static constexpr AMOVIESETUP_MEDIATYPE kSound{&MEDIATYPE_Audio, &GUID_NULL};
    // The order of the pins matches the indices in `CDXPlug::GetPin`.
    static constexpr AMOVIESETUP_PIN kPins[] = {
        {u"Input", FALSE, FALSE, FALSE, FALSE, &GUID_NULL, u"Output", 1, &kSound},
        {u"Output", FALSE, TRUE, FALSE, FALSE, &GUID_NULL, u"Input", 1, &kSound},
    };
    static const AMOVIESETUP_FILTER setup{&kFilterClassId, name.c_str(), 0x200000,
                                          static_cast<UINT>(std::size(kPins)), kPins};
    return setup;
}

bool IsRegisteredAsSoftSynth() {
    return std::ranges::all_of(GetClasses(), [](const CClassEntry& entry) {
        HKEY key;
        const std::string name = "MfxSoftSynths\\" + StringFromCLSID(*entry.classId);
        // Classes without a setup, such as the property page, pass without a look at the registry.
        // One filter without its key makes the result false.
        return !entry.setup || RegOpenKeyExA(HKEY_CLASSES_ROOT, name, &key) == ERROR_SUCCESS;
    });
}

}  // namespace OrvelExt::DXPlugin
