/*
 * Lets the host list and select factory presets, and save and load the program through a stream.
 * The stream holds a `ULONG` size, then the program as XML text. `programLock_` is held while the
 * core applies, writes or reads a program. Code that changes the program delays the host calls
 * before it takes this lock, so that the host is called after the release.
 */
#include "dxplugin/HostState.h"

#include "dxplugin/DXPlugProcessor.h"
#include "platform/WideText.h"
#include "serialization/XmlDataObject.h"

#include <algorithm>
#include <cstring>
#include <mutex>
#include <new>

namespace OrvelExt::DXPlugin {

using Orvel::Serialization::CXmlDataObject;

namespace {

constexpr char kRootName[] = "Preset";

HRESULT Write(IStream* stream, const void* data, ULONG size) {
    ULONG written = 0;
    return SUCCEEDED(stream->Write(data, size, &written)) && written == size ? S_OK : E_FAIL;
}

/// Reads up to `size` bytes. Memory is allocated only as the data arrives, since the size may be
/// damaged.
std::string Read(IStream* stream, ULONG size) {
    constexpr ULONG kPieceSize = 65536;
    std::string data;
    while (data.size() < size) {
        const std::size_t done = data.size();
        // For a size of 150000, the pieces are 65536, 65536 and 18928 bytes. A damaged size
        // therefore costs at most one piece more than the stream delivers.
        const ULONG wanted = std::min<ULONG>(kPieceSize, size - done);
        data.resize(done + wanted);
        ULONG read = 0;
        if (FAILED(stream->Read(data.data() + done, wanted, &read))) read = 0;
        data.resize(done + std::min(read, wanted));
        if (read < wanted) break;
    }
    return data;
}

}  // namespace

HRESULT CHostState::GetPresetCount(LONG* count) {
    if (!count) return E_INVALIDARG;
    *count = processor_.GetCore().GetPresets().GetFactoryPresets().GetCount();
    return S_OK;
}

HRESULT CHostState::GetPresetName(LONG index, WCHAR* name, LONG size) {
    auto& presets = processor_.GetCore().GetPresets().GetFactoryPresets();
    if (index < 0 || index >= presets.GetCount() || !name || size < 0) return E_INVALIDARG;
    Platform::CopyText(MultiByteToWideChar(presets.GetAt(index).GetName()), name, size);
    return S_OK;
}

HRESULT CHostState::SelectPreset(LONG index) {
    auto& presets = processor_.GetCore().GetPresets().GetFactoryPresets();
    if (index < 0 || index >= presets.GetCount()) return E_INVALIDARG;
    // Declared before the lock and destroyed last, so the queued calls are sent after the history
    // is saved.
    const auto delay = processor_.DeferHostCalls();
    bool isApplied;
    {
        std::lock_guard lock(programLock_);
        isApplied = presets.GetAt(index).Apply();
    }
    processor_.GetCore().SaveHistoryState();
    return isApplied ? S_OK : E_FAIL;
}

HRESULT CHostState::WriteToStream(IStream* stream) {
    const std::string program = WriteProgram();
    // An empty text means that writing the program failed. Nothing has been sent to the stream
    // yet.
    if (program.empty()) return E_FAIL;
    // The size includes the terminating zero.
    const ULONG size = static_cast<ULONG>(program.size() + 1);
    const HRESULT result = Write(stream, &size, sizeof size);
    return FAILED(result) ? result : Write(stream, program.c_str(), size);
}

HRESULT CHostState::ReadFromStream(IStream* stream) {
    const HRESULT result = ReadProgram(stream);
    // `ReadProgram` has already released the program lock and its delay here. Both calls also
    // follow a failed or ignored load.
    processor_.SyncWhenIdle();
    processor_.GetCore().SaveHistoryState();
    return result;
}

// Returns 0 if the program cannot be written. For a text of 1000 characters, the result is 3003 /
// 2 + 4 = 1505, while `WriteToStream` needs 4 + 1001 = 1005 bytes.
int CHostState::SizeMax() {
    const int length = static_cast<int>(WriteProgram().size());
    // More than necessary, but hosts expect this value.
    return length == 0 ? 0 : (3 * length + 3) / 2 + 4;
}

std::string CHostState::WriteProgram() const {
    CXmlDataObject document(kRootName);
    {
        std::lock_guard lock(programLock_);
        if (!processor_.GetCore().Serialize(document)) return "";
    }
    Orvel::Core::CCharString text;
    return document.SaveToText(text) ? text.GetString() : "";
}

HRESULT CHostState::ReadProgram(IStream* stream) try {
    const std::string length = Read(stream, sizeof(ULONG));
    ULONG size = 0;
    if (length.size() < sizeof size) return E_FAIL;
    std::memcpy(&size, length.data(), sizeof size);
    if (size == 0) return E_FAIL;
    const std::string text = Read(stream, size);
    // An incomplete program is ignored, without an error.
    if (text.size() < size) return S_OK;
    CXmlDataObject document(kRootName);
    // The size counts the terminating zero, so `strlen` finds the real length. It also stops at an
    // earlier zero in the data.
    if (!document.LoadFromText(text.c_str(), std::strlen(text.c_str()))) return E_FAIL;
    const auto delay = processor_.DeferHostCalls();
    // Destroyed before `delay`, so the lock is free when the queued host calls are sent.
    std::lock_guard lock(programLock_);
    return processor_.GetCore().DeSerialize(document) ? S_OK : E_FAIL;
} catch (const std::bad_alloc&) {
    return E_FAIL;
}

}  // namespace OrvelExt::DXPlugin
