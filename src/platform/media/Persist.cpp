/*
 * Puts a fixed header before an object's state and leaves the state itself to the derived class.
 */
#include "platform/media/Persist.h"

namespace {

constexpr char16_t kHeader[] = u"00000000000 ";
// Leaves out the terminating zero: 12 characters of 2 bytes are 24 bytes.
constexpr ULONG kHeaderSize = sizeof kHeader - sizeof(char16_t);
static_assert(kHeaderSize == 24);

}  // namespace

HRESULT CPersistStream::Load(IStream* stream) {
    if (!stream) return E_POINTER;
    char16_t header[kHeaderSize / sizeof(char16_t)];
    ULONG read = 0;
    const HRESULT result = stream->Read(header, kHeaderSize, &read);
    if (FAILED(result)) return result;
    return read == kHeaderSize ? ReadFromStream(stream) : E_FAIL;
}

HRESULT CPersistStream::Save(IStream* stream, BOOL clearDirty) {
    if (!stream) return E_POINTER;
    ULONG written = 0;
    HRESULT result = stream->Write(kHeader, kHeaderSize, &written);
    if (FAILED(result)) return result;
    // A short write also succeeds, so the count must be checked before the state follows.
    result = written == kHeaderSize ? WriteToStream(stream) : E_FAIL;
    // A failed save leaves the object dirty.
    if (SUCCEEDED(result) && clearDirty) isDirty_ = false;
    return result;
}

HRESULT CPersistStream::GetSizeMax(ULONGLONG* size) {
    if (!size) return E_POINTER;
    *size = ULONGLONG{kHeaderSize} + SizeMax();
    return S_OK;
}
