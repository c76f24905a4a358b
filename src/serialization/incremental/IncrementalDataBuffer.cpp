/*
 * Serializes an object into a nested data object, which takes over equal values from the previous
 * state's object.
 */
#include "serialization/incremental/IncrementalDataBuffer.h"

namespace Orvel::Serialization {

bool CIncrementalDataBuffer::SetObject(const ISerialize& object) {
    // Without a previous state this is always set to false, so it is not passed on.
    bool identical;
    return SetObject(object, nullptr, identical);
}

bool CIncrementalDataBuffer::SetObject(const ISerialize& object,
                                       const CIncrementalDataBuffer* previous, bool& identical) {
    auto values =
        std::make_unique<CIncrementalMemDataObject>(previous ? previous->object_.get() : nullptr);
    const bool written = object.Serialize(*values);
    // Must be read before `DetachPrevious`, which resets it.
    identical = values->IsIdentical();
    values->DetachPrevious();  // the previous state may be deleted first
    // The values are kept even if `Serialize` returned false.
    Hold(std::move(values));
    return written;
}

}  // namespace Orvel::Serialization
