/*
 * Holds one state as a map from names to shared values. Each write looks up the same name in the
 * previous state: if the value is equal, the map gets another reference to it, otherwise a new
 * buffer. `identical_` records whether a difference has turned up since the comparison began. The
 * previous state is needed only while writing, because the shared references keep their values
 * alive without it.
 */
#include "serialization/incremental/IncrementalMemDataObject.h"

#include "serialization/incremental/IncrementalDataBuffer.h"

#include <memory>

namespace Orvel::Serialization {

// Defined here because the header only declares the buffer's type, and deleting it needs the full
// definition.
void DeleteBuffer(CIncrementalDataBuffer* buffer) { delete buffer; }

// Without a previous state `identical_` starts as false, so that a first state counts as a change
// even if the object writes nothing.
CIncrementalMemDataObject::CIncrementalMemDataObject(const CIncrementalMemDataObject* previous)
    : previous_(previous), identical_(previous) {}

// Also returns true if there is no value with this name.
bool CIncrementalMemDataObject::Remove(const char* name) {
    const auto found = cells_.find(name);
    if (found != cells_.end()) cells_.erase(found);
    return true;
}

void CIncrementalMemDataObject::Clear() {
    cells_.clear();
    identical_ = false;
}

// The result points into the map and becomes invalid when that value is removed or written again.
const CSharedCell* CIncrementalMemDataObject::FindCell(const char* name) const {
    const auto found = cells_.find(name);
    return found == cells_.end() ? nullptr : &found->second;
}

const IConstDataHolder* CIncrementalMemDataObject::Find(const char* name) const {
    const CSharedCell* const cell = FindCell(name);
    return cell ? cell->Get() : nullptr;
}

template <class TEquals, class TSet, class... A>
bool CIncrementalMemDataObject::Write(const char* name, TEquals equals, TSet set,
                                      const A&... value) {
    // Needed because `emplace` does not replace an existing value.
    Remove(name);
    const CSharedCell* const previous = FindPrevious(name);
    // If the previous state has 5 under this name, writing 5 again only adds a reference, while
    // writing 6 creates a buffer and clears `identical_`.
    if (previous && std::invoke(equals, *previous->Get(), value...)) {
        cells_.emplace(name, *previous);
        return true;
    }
    identical_ = false;
    auto buffer = std::make_unique<CIncrementalDataBuffer>();
    const bool written = std::invoke(set, *buffer, value...);
    // The buffer is stored even if setting its value failed, unlike in `WriteObject`.
    cells_.emplace(name, buffer.release());
    return written;
}

// An object can only be compared by serializing it, so this always fills a new buffer first. If
// every nested value turns out equal, that buffer is dropped and the previous one is shared.
bool CIncrementalMemDataObject::WriteObject(const char* name, const ISerialize& object) {
    Remove(name);
    const CSharedCell* const previous = FindPrevious(name);
    auto buffer = std::make_unique<CIncrementalDataBuffer>();
    bool identical = false;
    const bool written = buffer->SetObject(object, previous ? previous->Get() : nullptr, identical);
    // One changed nested value therefore marks all enclosing objects as changed, up to the whole
    // state.
    identical_ = identical_ && identical;
    if (!written) return false;
    if (identical) {
        // `identical` can be true only if there was a previous object to compare with, so
        // `previous` is not null here.
        cells_.emplace(name, *previous);
    } else {
        cells_.emplace(name, buffer.release());
    }
    return true;
}

bool CIncrementalMemDataObject::WriteData(const char* name, const void* data, std::uint32_t size) {
    return Write(name, &CIncrementalDataBuffer::EqualsData, &CIncrementalDataBuffer::SetData, data,
                 size);
}

bool CIncrementalMemDataObject::WriteString(const char* name, const char* text) {
    return Write(name, &CIncrementalDataBuffer::EqualsString, &CIncrementalDataBuffer::SetString,
                 text);
}

bool CIncrementalMemDataObject::WriteDouble(const char* name, const double& value) {
    return Write(name, &CIncrementalDataBuffer::EqualsDouble, &CIncrementalDataBuffer::SetDouble,
                 value);
}

bool CIncrementalMemDataObject::WriteFloat(const char* name, const float& value) {
    return Write(name, &CIncrementalDataBuffer::EqualsFloat, &CIncrementalDataBuffer::SetFloat,
                 value);
}

bool CIncrementalMemDataObject::WriteInt(const char* name, const int& value) {
    return Write(name, &CIncrementalDataBuffer::EqualsInt, &CIncrementalDataBuffer::SetInt, value);
}

bool CIncrementalMemDataObject::WriteBool(const char* name, const bool& value) {
    return Write(name, &CIncrementalDataBuffer::EqualsBool, &CIncrementalDataBuffer::SetBool,
                 value);
}

// Values that are already shared stay valid. Read `IsIdentical` before this call, since it returns
// false afterwards, and later writes share nothing.
void CIncrementalMemDataObject::DetachPrevious() {
    previous_ = nullptr;
    identical_ = false;
}

}  // namespace Orvel::Serialization
