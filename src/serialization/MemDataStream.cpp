/*
 * Answers each typed read in two steps: `Find`, which the derived class supplies, looks up the
 * holder of the name, and the holder then checks the type and delivers the value. A missing name
 * gives a null holder, so the read returns false before the caller's variable is touched.
 */
#include "serialization/MemDataStream.h"

#include "serialization/DataHolder.h"

namespace Orvel::Serialization {

bool CMemDataStream::ReadObject(const char* name, IDeSerialize& object) const {
    const IConstDataHolder* const holder = Find(name);
    return holder && holder->GetObject(object);
}

bool CMemDataStream::ReadData(const char* name, void** data, std::uint32_t* size) const {
    const IConstDataHolder* const holder = Find(name);
    return holder && holder->GetData(data, size);
}

bool CMemDataStream::ReadString(const char* name, char** text) const {
    const IConstDataHolder* const holder = Find(name);
    return holder && holder->GetString(text);
}

bool CMemDataStream::ReadDouble(const char* name, double& value) const {
    const IConstDataHolder* const holder = Find(name);
    // Holders do not convert between types: a value stored as an int cannot be read as a double.
    return holder && holder->GetDouble(value);
}

bool CMemDataStream::ReadFloat(const char* name, float& value) const {
    const IConstDataHolder* const holder = Find(name);
    return holder && holder->GetFloat(value);
}

bool CMemDataStream::ReadInt(const char* name, int& value) const {
    const IConstDataHolder* const holder = Find(name);
    return holder && holder->GetInt(value);
}

bool CMemDataStream::ReadBool(const char* name, bool& value) const {
    const IConstDataHolder* const holder = Find(name);
    return holder && holder->GetBool(value);
}

}  // namespace Orvel::Serialization
