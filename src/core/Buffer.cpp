#include "core/Buffer.h"

#include <algorithm>
#include <cstring>

namespace Orvel::Core {

namespace {

unsigned char* NewBlock(int size) {
    return size > 0 ? static_cast<unsigned char*>(::operator new(size)) : nullptr;
}

}  // namespace

void CBuffer::SetData(unsigned char* data, int size, EOwnership ownership) {
    data_.Set(data, ownership);
    size_ = std::max(size, 0);
}

void CBuffer::SetSize(int size) {
    size = std::max(size, 0);
    if (size == size_) return;
    unsigned char* const block = NewBlock(size);
    const int kept = std::min(size, size_);
    if (kept > 0 && data_.Get()) std::memcpy(block, data_.Get(), kept);
    SetData(block, size, kOwned);
}

void CBuffer::Assign(const unsigned char* data, int size) {
    size = std::max(size, 0);
    if (size > size_) {
        unsigned char* const block = NewBlock(size);
        if (data) {
            std::memcpy(block, data, size);
        } else {
            std::memset(block, 0, size);
        }
        SetData(block, size, kOwned);
        return;
    }
    size_ = size;
    // `data` may point into this block.
    if (size > 0 && data && data_.Get()) std::memmove(data_.Get(), data, size);
}

}  // namespace Orvel::Core
