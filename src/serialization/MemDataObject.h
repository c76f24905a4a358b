#pragma once

#include "serialization/MemDataStream.h"
#include "serialization/Serializable.h"

#include <functional>
#include <map>
#include <memory>
#include <string>

namespace Orvel::Serialization {

class CDataBuffer;

/// Values in memory, which can be written to any other stream. A new object is empty: a model that
/// is loaded from it is reset to its defaults.
class CMemDataObject : public CMemDataStream, public virtual ISerializable {
public:
    CMemDataObject();
    ~CMemDataObject() override;

    bool Remove(const char* name) override;
    void Clear() override;

    /// Returns true even if the object's `Serialize` returns false.
    bool WriteObject(const char* name, const ISerialize& object) override;
    bool WriteData(const char* name, const void* data, std::uint32_t size) override;
    bool WriteString(const char* name, const char* text) override;
    bool WriteDouble(const char* name, const double& value) override;
    bool WriteFloat(const char* name, const float& value) override;
    bool WriteInt(const char* name, const int& value) override;
    bool WriteBool(const char* name, const bool& value) override;

    bool Serialize(IWriteDataStream& stream) const override;
    /// Replaces all values with those that can be read from the stream.
    bool DeSerialize(const IReadDataStream& stream) override;

protected:
    const IConstDataHolder* Find(const char* name) const override;

private:
    using CBuffers = std::map<std::string, std::unique_ptr<CDataBuffer>, std::less<>>;

    template <class TSet, class... A>
    bool Write(const char* name, TSet set, const A&... value);

    CBuffers buffers_;
};

}  // namespace Orvel::Serialization
