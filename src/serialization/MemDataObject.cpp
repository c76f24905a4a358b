/*
 * Keeps named values in a sorted map, each in its own `CDataBuffer`. All typed write functions go
 * through `Write`, which replaces the old value. Writing an object fills another `CMemDataObject`
 * inside the buffer, so nested objects form a tree, and `Serialize` and `DeSerialize` walk it
 * recursively through the buffers.
 */
#include "serialization/MemDataObject.h"

#include "serialization/DataBuffer.h"
#include "serialization/StreamUtilities.h"

namespace Orvel::Serialization {

// Defined here because the map owns `CDataBuffer` objects, and the header only declares that
// class. Destroying them needs the full type.
CMemDataObject::CMemDataObject() = default;
CMemDataObject::~CMemDataObject() = default;

bool CMemDataObject::Remove(const char* name) {
    const auto found = buffers_.find(name);
    if (found != buffers_.end()) buffers_.erase(found);
    return true;
}

void CMemDataObject::Clear() { buffers_.clear(); }

const IConstDataHolder* CMemDataObject::Find(const char* name) const {
    const auto found = buffers_.find(name);
    return found == buffers_.end() ? nullptr : found->second.get();
}

// `set` is a pointer to the setter of `CDataBuffer`, and `value` holds its arguments: two for a
// block, otherwise one.
template <class TSet, class... A>
bool CMemDataObject::Write(const char* name, TSet set, const A&... value) {
    // `emplace` below would keep an existing entry, so the old one must go first. If the setter
    // then fails, no value of that name remains.
    Remove(name);
    auto buffer = std::make_unique<CDataBuffer>();
    if (!std::invoke(set, *buffer, value...)) return false;
    buffers_.emplace(name, std::move(buffer));
    return true;
}

bool CMemDataObject::WriteObject(const char* name, const ISerialize& object) {
    return Write(name, &CDataBuffer::SetObject, object);
}

bool CMemDataObject::WriteData(const char* name, const void* data, std::uint32_t size) {
    return Write(name, &CDataBuffer::SetData, data, size);
}

bool CMemDataObject::WriteString(const char* name, const char* text) {
    return Write(name, &CDataBuffer::SetString, text);
}

bool CMemDataObject::WriteDouble(const char* name, const double& value) {
    return Write(name, &CDataBuffer::SetDouble, value);
}

bool CMemDataObject::WriteFloat(const char* name, const float& value) {
    return Write(name, &CDataBuffer::SetFloat, value);
}

bool CMemDataObject::WriteInt(const char* name, const int& value) {
    return Write(name, &CDataBuffer::SetInt, value);
}

bool CMemDataObject::WriteBool(const char* name, const bool& value) {
    return Write(name, &CDataBuffer::SetBool, value);
}

bool CMemDataObject::Serialize(IWriteDataStream& stream) const {
    bool written = stream.WriteInt("ItemsCount", static_cast<int>(buffers_.size()));
    int i = 0;
    // Names are stored as values under numbered items, so a name can be any text. The values "min"
    // and "max" become ItemName0 = "max" with Item0, and ItemName1 = "min" with Item1, in the
    // order of the map.
    for (const auto& [name, buffer] : buffers_) {
        written &= stream.WriteString(GetItemName("ItemName", i).GetString(), name.c_str());
        written &= stream.WriteObject(GetItemName("Item", i).GetString(), *buffer);
        ++i;
    }
    return written;
}

bool CMemDataObject::DeSerialize(const IReadDataStream& stream) {
    CBuffers buffers;  // a new map, since `stream` may be one of the old values
    const std::optional<int> count = ReadCount(stream, "ItemsCount");
    bool read = count.has_value();
    CElementsReader items(stream, "Item");
    CElementsReader names(stream, "ItemName");
    for (int i = 0; i < count.value_or(0) && !items.IsAtEnd() && !names.IsAtEnd(); ++i) {
        auto buffer = std::make_unique<CDataBuffer>();
        Core::CCharString name;
        // Item and name are both read before either result is checked, so a failure in one does
        // not skip the other. An incomplete pair is dropped and makes the result false, but the
        // loop goes on.
        const bool hasItem = items.ReadNext(*buffer);
        const bool hasName = names.ReadNext(name);
        // If a name occurs twice, the first value stays.
        if (hasItem && hasName) buffers.try_emplace(name.GetString(), std::move(buffer));
        read = read && hasItem && hasName;
    }
    // Also reached without a valid count: the object is then empty and the result is false.
    buffers_ = std::move(buffers);
    return read;
}

}  // namespace Orvel::Serialization
