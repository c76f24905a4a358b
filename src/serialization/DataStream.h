#pragma once

#include <cstdint>

namespace Orvel::Serialization {

class ISerialize;
class IDeSerialize;

/// Writes named values. A value replaces the old value of the same name. Each object has its own
/// scope for the names of its values. Blocks and texts are copied.
class IWriteDataStream {
public:
    virtual ~IWriteDataStream() = default;

    virtual bool WriteObject(const char* name, const ISerialize& object) = 0;
    virtual bool WriteData(const char* name, const void* data, std::uint32_t size) = 0;
    virtual bool WriteString(const char* name, const char* text) = 0;
    virtual bool WriteDouble(const char* name, const double& value) = 0;
    virtual bool WriteFloat(const char* name, const float& value) = 0;
    virtual bool WriteInt(const char* name, const int& value) = 0;
    virtual bool WriteBool(const char* name, const bool& value) = 0;
};

/// Reads named values. If a name is missing, the functions return false and do not change the
/// variable. Blocks and texts are allocated with `new[]` and belong to the caller.
class IReadDataStream {
public:
    virtual ~IReadDataStream() = default;

    virtual bool ReadObject(const char* name, IDeSerialize& object) const = 0;
    virtual bool ReadData(const char* name, void** data, std::uint32_t* size) const = 0;
    virtual bool ReadString(const char* name, char** text) const = 0;
    virtual bool ReadDouble(const char* name, double& value) const = 0;
    virtual bool ReadFloat(const char* name, float& value) const = 0;
    virtual bool ReadInt(const char* name, int& value) const = 0;
    virtual bool ReadBool(const char* name, bool& value) const = 0;
};

class IReadWriteDataStream : public virtual IReadDataStream, public virtual IWriteDataStream {};

}  // namespace Orvel::Serialization
