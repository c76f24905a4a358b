#pragma once

namespace Orvel::Serialization {

class IReadDataStream;
class IWriteDataStream;

/// Writes itself as named values. It writes every member whatever the earlier results, and returns
/// whether all succeeded.
class ISerialize {
public:
    virtual ~ISerialize() = default;

    virtual bool Serialize(IWriteDataStream& stream) const = 0;
};

/// Reads itself. A member whose name is missing keeps its value, and the result is then false.
class IDeSerialize {
public:
    virtual ~IDeSerialize() = default;

    virtual bool DeSerialize(const IReadDataStream& stream) = 0;
};

class ISerializable : public virtual ISerialize, public virtual IDeSerialize {};

/// Also names its class, so that it can be made again from a file.
class ITypeSerializable : public virtual ISerializable {
public:
    virtual const char* GetClassId() const = 0;
};

}  // namespace Orvel::Serialization
