#pragma once

#include "serialization/DataStream.h"

namespace Orvel::Serialization {

class IConstDataHolder;

/// The common base of the data objects in memory. It reads values from data holders.
class CMemDataStream : public virtual IReadWriteDataStream {
public:
    virtual bool Contains(const char* name) const { return Find(name); }
    /// Also returns true if there is nothing to remove.
    virtual bool Remove(const char* name) = 0;
    virtual void Clear() = 0;

    bool ReadObject(const char* name, IDeSerialize& object) const override;
    bool ReadData(const char* name, void** data, std::uint32_t* size) const override;
    bool ReadString(const char* name, char** text) const override;
    bool ReadDouble(const char* name, double& value) const override;
    bool ReadFloat(const char* name, float& value) const override;
    bool ReadInt(const char* name, int& value) const override;
    bool ReadBool(const char* name, bool& value) const override;

protected:
    /// Returns null if there is no value of that name.
    virtual const IConstDataHolder* Find(const char* name) const = 0;
};

}  // namespace Orvel::Serialization
