#pragma once

#include "core/Ownership.h"

namespace Orvel::Core {

/// A block of bytes.
class IConstBuffer {
public:
    virtual ~IConstBuffer() = default;

    virtual const unsigned char* GetData() const = 0;
    virtual int GetSize() const = 0;
};

class IBuffer : public virtual IConstBuffer {
public:
    using IConstBuffer::GetData;
    virtual unsigned char* GetData() = 0;
};

/// A block that can be replaced and resized. If the buffer gets the ownership of a block, that
/// block must come from `::operator new`.
class IDynamicBuffer : public virtual IBuffer {
public:
    virtual void SetData(unsigned char* data, int size, EOwnership ownership) = 0;
    virtual void SetSize(int size) = 0;
};

class CBuffer : public virtual IDynamicBuffer {
public:
    const unsigned char* GetData() const override { return data_.Get(); }
    unsigned char* GetData() override { return data_.Get(); }
    int GetSize() const override { return size_; }

    void SetData(unsigned char* data, int size, EOwnership ownership) override;
    /// Keeps the old bytes as far as they fit. Added bytes are uninitialised.
    void SetSize(int size) override;
    /// Copies the bytes. If `data` is null, only sets the size: a buffer that grows is filled with
    /// zeros, and any other buffer keeps the bytes that fit.
    virtual void Assign(const unsigned char* data, int size);

private:
    TOwnership<unsigned char> data_;
    int size_ = 0;
};

}  // namespace Orvel::Core
