#pragma once

#include "core/NamedAttributes.h"
#include "serialization/Serializable.h"

namespace Orvel::Serialization {

/// Writes a set of attributes as a count and one named text for each. Always returns true.
class CNamedAttributesSerializer : public virtual ISerialize {
public:
    explicit CNamedAttributesSerializer(const Containers::IConstNamedAttributes& attributes)
        : attributes_(attributes) {}

    bool Serialize(IWriteDataStream& stream) const override;

private:
    const Containers::IConstNamedAttributes& attributes_;
};

/// Replaces a set of attributes with a stored one. If the stream has none, the set becomes empty.
class CNamedAttributesDeSerializer : public virtual IDeSerialize {
public:
    explicit CNamedAttributesDeSerializer(Containers::INamedAttributes& attributes)
        : attributes_(attributes) {}

    bool DeSerialize(const IReadDataStream& stream) override;

private:
    Containers::INamedAttributes& attributes_;
};

/// Writes and reads a borrowed set of attributes.
class CSerializableNamedAttributes : public virtual ISerializable {
public:
    explicit CSerializableNamedAttributes(Containers::INamedAttributes& attributes)
        : serializer_(attributes), deSerializer_(attributes) {}

    bool Serialize(IWriteDataStream& stream) const override {
        return serializer_.Serialize(stream);
    }
    bool DeSerialize(const IReadDataStream& stream) override {
        return deSerializer_.DeSerialize(stream);
    }

private:
    CNamedAttributesSerializer serializer_;
    CNamedAttributesDeSerializer deSerializer_;
};

}  // namespace Orvel::Serialization
