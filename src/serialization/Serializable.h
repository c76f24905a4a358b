#pragma once

namespace Orvel::Serialization {

class IReadDataStream;
class IWriteDataStream;

/// An object that writes itself as named values. If a member cannot be written, most objects still
/// write the others, and then return false.
class ISerialize {
public:
    virtual ~ISerialize() = default;

    virtual bool Serialize(IWriteDataStream& stream) const = 0;
};

/// An object that reads itself. In most objects, members whose names are missing keep their values,
/// and the result is then false.
class IDeSerialize {
public:
    virtual ~IDeSerialize() = default;

    virtual bool DeSerialize(const IReadDataStream& stream) = 0;
};

class ISerializable : public virtual ISerialize, public virtual IDeSerialize {};

/// An object with a class id, by which it can be created again from a file.
class ITypeSerializable : public virtual ISerializable {
public:
    virtual const char* GetClassId() const = 0;
};

}  // namespace Orvel::Serialization
