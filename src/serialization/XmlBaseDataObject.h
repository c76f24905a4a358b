#pragma once

#include "serialization/DataStream.h"

class TiXmlElement;

namespace Orvel::Serialization {

/// How values lie in their element. Files use attributes, and child elements for objects.
enum class EXmlLayout : int {
    kAttributes,
    kElements,       // each value is a child element of its name
    kTypedElements,  // each is an element of its kind, with the name as an attribute
};

/// The values of one XML element, which must outlive this. Without an element everything fails.
///
/// Names must be XML names. Numbers are kept as text, so that one kind can be read as another; a
/// text that is no number of the kind is read with success, and the variable keeps its value.
class CXmlBaseDataObject : public virtual IReadWriteDataStream {
public:
    CXmlBaseDataObject(TiXmlElement* element, EXmlLayout layout)
        : element_(element), layout_(layout) {}

    virtual bool Contains(const char* name) const;
    /// Removes the first of that name. True also when there is none.
    virtual bool Remove(const char* name);
    virtual void Clear();

    bool WriteObject(const char* name, const ISerialize& object) override;
    bool WriteData(const char* name, const void* data, std::uint32_t size) override;
    bool WriteString(const char* name, const char* text) override;
    bool WriteDouble(const char* name, const double& value) override;
    bool WriteFloat(const char* name, const float& value) override;
    bool WriteInt(const char* name, const int& value) override;
    bool WriteBool(const char* name, const bool& value) override;

    bool ReadObject(const char* name, IDeSerialize& object) const override;
    /// A null block of size 0 when the text is no data.
    bool ReadData(const char* name, void** data, std::uint32_t* size) const override;
    bool ReadString(const char* name, char** text) const override;
    bool ReadDouble(const char* name, double& value) const override;
    bool ReadFloat(const char* name, float& value) const override;
    bool ReadInt(const char* name, int& value) const override;
    bool ReadBool(const char* name, bool& value) const override;

protected:
    TiXmlElement* element_;

private:
    TiXmlElement* FindElement(const char* name) const;
    TiXmlElement* AppendElement(const char* name, const char* kind);
    /// Null when the value has none.
    const char* FindText(const char* name) const;
    bool WriteText(const char* name, const char* kind, const char* text);
    template <class T>
    bool ReadNumber(const char* name, T& value) const;

    EXmlLayout layout_;
};

}  // namespace Orvel::Serialization
