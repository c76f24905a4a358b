#pragma once

#include "serialization/DataStream.h"

class TiXmlElement;

namespace Orvel::Serialization {

/// How values are stored in their XML element. Files use `kAttributes`. Objects are always child
/// elements.
enum class EXmlLayout : int {
    kAttributes,
    kElements,       // each value is a child element with its name
    kTypedElements,  // the child element has the name of the type, and an attribute "name"
};

/// The values of one XML element, which must outlive this object. If the element is null, all
/// functions fail.
///
/// Names must be valid in XML. Numbers are stored as text, so that they can be read as another
/// type. If the text is not a number of that type, reading still succeeds, but does not change the
/// variable.
class CXmlBaseDataObject : public virtual IReadWriteDataStream {
public:
    CXmlBaseDataObject(TiXmlElement* element, EXmlLayout layout)
        : element_(element), layout_(layout) {}

    virtual bool Contains(const char* name) const;
    /// Removes the first value of that name. Also returns true if there is none.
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
    /// Sets a null block of size 0 if there is no text, or if its length is not possible in base64.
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
    /// Returns null if the value has no text.
    const char* FindText(const char* name) const;
    bool WriteText(const char* name, const char* kind, const char* text);
    template <class T>
    bool ReadNumber(const char* name, T& value) const;

    EXmlLayout layout_;
};

}  // namespace Orvel::Serialization
