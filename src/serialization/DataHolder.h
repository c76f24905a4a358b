#pragma once

#include <cstdint>

namespace Orvel::Serialization {

class IDeSerialize;
class ISerialize;

/// One value, which can only be read as the type with which it was stored. For other types, the
/// functions return false and do not change the variable. Blocks and texts are allocated with
/// `new[]` and belong to the caller. Empty blocks and null texts are returned as null.
class IConstDataHolder {
public:
    virtual ~IConstDataHolder() = default;

    virtual bool GetObject(IDeSerialize& object) const = 0;
    virtual bool GetData(void** data, std::uint32_t* size) const = 0;
    virtual bool GetString(char** text) const = 0;
    virtual bool GetDouble(double& value) const = 0;
    virtual bool GetFloat(float& value) const = 0;
    virtual bool GetInt(int& value) const = 0;
    virtual bool GetBool(bool& value) const = 0;
};

class IDataHolder : public virtual IConstDataHolder {
public:
    virtual bool SetObject(const ISerialize& object) = 0;
    virtual bool SetData(const void* data, std::uint32_t size) = 0;
    virtual bool SetString(const char* text) = 0;
    virtual bool SetDouble(const double& value) = 0;
    virtual bool SetFloat(const float& value) = 0;
    virtual bool SetInt(const int& value) = 0;
    virtual bool SetBool(const bool& value) = 0;
};

}  // namespace Orvel::Serialization
