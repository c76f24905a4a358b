/*
 * Gives each media type its own copy of the format block, so that each destructor frees a
 * different one.
 */
#include "platform/media/MediaTypes.h"

#include "platform/TaskMemory.h"

#include <cstring>
#include <utility>

// The base copy still points to the block of `type`; `CopyFormat` replaces that pointer without
// freeing it.
CMediaType::CMediaType(const AM_MEDIA_TYPE& type) : AM_MEDIA_TYPE(type) {
    CopyFormat(type.pbFormat, type.cbFormat);
}

CMediaType::~CMediaType() { CoTaskMemFree(pbFormat); }

// `other` is already a copy, and its destructor frees the old block after the swap.
CMediaType& CMediaType::operator=(CMediaType other) {
    std::swap<AM_MEDIA_TYPE>(*this, other);
    return *this;
}

void CMediaType::SetFormat(const WAVEFORMATEX& format) {
    // Free the old block last: `format` may be part of it.
    BYTE* const old = pbFormat;
    CopyFormat(&format, sizeof format);
    CoTaskMemFree(old);
}

AM_MEDIA_TYPE CMediaType::Detach() {
    const AM_MEDIA_TYPE type = *this;
    pbFormat = nullptr;
    cbFormat = 0;
    return type;
}

// Sets pointer and size together: without a block, the size is 0.
void CMediaType::CopyFormat(const void* format, ULONG size) {
    pbFormat = format && size > 0 ? static_cast<BYTE*>(CoTaskMemAlloc(size)) : nullptr;
    cbFormat = pbFormat ? size : 0;
    if (pbFormat) std::memcpy(pbFormat, format, size);
}
