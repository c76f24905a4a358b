/*
 * Writes the null flag first and the class id before the content, because the reader must create
 * the object before it can fill it.
 */
#include "serialization/TypeSerializer.h"

namespace Orvel::Serialization {

bool CTypeSerializer::Serialize(IWriteDataStream& stream) const {
    if (!stream.WriteBool("isNull", !object_)) return false;
    if (!object_) return true;
    return stream.WriteString("type", object_->GetClassId()) &&
           stream.WriteObject("content", *object_);
}

}  // namespace Orvel::Serialization
