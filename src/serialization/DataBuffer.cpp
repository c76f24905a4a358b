/*
 * Stores one value as a "type" number and a "value", and reads it back in that order, since the
 * type decides how the value is read. Objects are kept as a nested `CMemDataObject`, all other
 * kinds as a block of bytes.
 */
#include "serialization/DataBuffer.h"

#include "runtime/StaticFactory.h"
#include "serialization/StreamUtilities.h"

namespace Orvel::Serialization {

bool CDataBuffer::SetObject(const ISerialize& object) {
    auto values = std::make_unique<CMemDataObject>();
    object.Serialize(*values);
    return Hold(std::move(values));
}

bool CDataBuffer::Serialize(IWriteDataStream& stream) const {
    const bool written = stream.WriteInt("type", static_cast<int>(kind_));
    if (kind_ != EValueKind::kObject) {
        return stream.WriteData("value", bytes_.data(), bytes_.size()) && written;
    }
    // The object is missing after a failed read, for example. Then only the type is written.
    if (object_) stream.WriteObject("value", *object_);
    return written;
}

bool CDataBuffer::DeSerialize(const IReadDataStream& stream) {
    bytes_.clear();
    object_.reset();
    // If the type is missing, the value is still read as the current kind, but the result is
    // false.
    int kind = static_cast<int>(kind_);
    const bool hasKind = stream.ReadInt("type", kind);
    kind_ = static_cast<EValueKind>(kind);

    if (kind_ == EValueKind::kObject) {
        auto values = std::make_unique<CMemDataObject>();
        if (!stream.ReadObject("value", *values)) return false;
        object_ = std::move(values);
        return hasKind;
    }
    if (!ReadBlock(stream, "value", bytes_)) return false;
    // Keeps a text terminated: the bytes "ab" without a final zero become three bytes. An empty
    // block stays empty.
    if (kind_ == EValueKind::kString && !bytes_.empty() && bytes_.back() != 0) bytes_.push_back(0);
    return hasKind;
}

}  // namespace Orvel::Serialization

template struct Orvel::Runtime::TCreatable<Orvel::Serialization::CDataBuffer>;
