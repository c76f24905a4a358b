/*
 * Declares a stream whose bytes live in one string, with a read position that writing does not
 * move.
 */
#pragma once

#include "platform/media/Persist.h"

#include <string>
#include <string_view>

/// A stream in memory. Writing appends, reading starts at the first byte.
class CMemoryStream : public CUnknown, public IStream {
public:
    explicit CMemoryStream(std::string_view content = {}) : content_(content) {}

    const std::string& GetContent() const { return content_; }

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    HRESULT Read(void* data, ULONG size, ULONG* read) override;
    HRESULT Write(const void* data, ULONG size, ULONG* written) override;

private:
    std::string content_;
    // The number of bytes read so far, so at most the size of `content_`.
    std::size_t position_ = 0;
};
