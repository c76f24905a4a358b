#pragma once

#include <cstdint>

namespace Orvel::Serialization {

class IDeSerialize;
class ISerialize;

/// One value, which can be read only as the kind it was stored as. Otherwise the result is false
/// and the variable keeps its value. Blocks and texts come from array new and belong to the caller;
/// empty blocks and null texts read back as null.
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
