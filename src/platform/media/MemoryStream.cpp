/*
 * Copies bytes between the callers' buffers and the one string that holds the stream.
 */
#include "platform/media/MemoryStream.h"

#include <algorithm>

HRESULT CMemoryStream::NonDelegatingQueryInterface(const IID& id, void** object) {
    if (id == IStream::kId) return GetInterface<IStream>(this, object);
    return CUnknown::NonDelegatingQueryInterface(id, object);
}

HRESULT CMemoryStream::Read(void* data, ULONG size, ULONG* read) {
    // `position_` never passes the end, so `copy` cannot throw; at the end it copies 0 bytes,
    // which still counts as success.
    const std::size_t count = content_.copy(static_cast<char*>(data), size, position_);
    position_ += count;
    if (read) *read = static_cast<ULONG>(count);
    return S_OK;
}

HRESULT CMemoryStream::Write(const void* data, ULONG size, ULONG* written) {
    content_.append(static_cast<const char*>(data), size);
    if (written) *written = size;
    return S_OK;
}
