#pragma once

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

/// A block that can be exchanged and resized. An owned block comes from `::operator new`.
class IDynamicBuffer : public virtual IBuffer {
public:
    virtual void SetData(unsigned char* data, int size, bool owned) = 0;
    virtual void SetSize(int size) = 0;
};

}  // namespace Orvel::Core
