/*
 * Maps named values to the attributes or child elements of one TinyXML element. Plain values are
 * converted to text and pass through `WriteText`, and are found again by `FindText`. Nested
 * objects get a child element in every layout, and a temporary `CXmlBaseDataObject` with the same
 * layout lets them write or read there. Writing first removes the old value of that name, so the
 * new one does not become a second entry.
 */
#include "serialization/XmlBaseDataObject.h"

#include "core/CharString.h"
#include "serialization/Serializable.h"
#include "serialization/XmlValues.h"

#include <cstring>

#include <tinyxml.h>

namespace Orvel::Serialization {

namespace {

constexpr char kName[] = "name";

}  // namespace

bool CXmlBaseDataObject::Contains(const char* name) const {
    if (!element_) return false;
    // With `kAttributes`, a name can belong to an attribute or, for an object, to a child element,
    // so both places count.
    return FindElement(name) || (layout_ == EXmlLayout::kAttributes && element_->Attribute(name));
}

bool CXmlBaseDataObject::Remove(const char* name) {
    if (!element_) return false;
    // Both places are cleared because the kind of a value can change. If an int "size" is later
    // written as an object, its attribute must not stay beside the new element.
    if (layout_ == EXmlLayout::kAttributes) element_->RemoveAttribute(name);
    if (TiXmlElement* const found = FindElement(name)) element_->RemoveChild(found);
    return true;
}

void CXmlBaseDataObject::Clear() {
    if (!element_) return;
    // TinyXML's `Clear` deletes only the child nodes, so attributes need the loop below.
    element_->Clear();
    if (layout_ != EXmlLayout::kAttributes) return;
    // Removing an attribute deletes it, so the loop asks for the first one again each time instead
    // of stepping on from a deleted one.
    while (const TiXmlAttribute* const first = element_->FirstAttribute()) {
        element_->RemoveAttribute(first->Name());
    }
}

TiXmlElement* CXmlBaseDataObject::FindElement(const char* name) const {
    if (!element_) return nullptr;
    if (layout_ != EXmlLayout::kTypedElements) return element_->FirstChildElement(name);

    // The element's own name is the type here, so the value's name has to be compared with the
    // "name" attribute. Children without that attribute are skipped.
    TiXmlElement* child = element_->FirstChildElement();
    for (; child; child = child->NextSiblingElement()) {
        const char* const childName = child->Attribute(kName);
        if (childName && std::strcmp(childName, name) == 0) break;
    }
    return child;
}

// Needs a non-null `element_`, which the callers ensure by calling `Remove` first. An int "size"
// becomes an element INTEGER whose "name" is "size" in the typed layout, and an element size
// otherwise.
TiXmlElement* CXmlBaseDataObject::AppendElement(const char* name, const char* kind) {
    const bool typed = layout_ == EXmlLayout::kTypedElements;
    auto* const element = new TiXmlElement(typed ? kind : name);
    // The parent takes ownership of the new element, so the returned pointer is only borrowed.
    element_->LinkEndChild(element);
    if (typed) element->SetAttribute(kName, name);
    return element;
}

const char* CXmlBaseDataObject::FindText(const char* name) const {
    if (!element_) return nullptr;
    if (layout_ == EXmlLayout::kAttributes) return element_->Attribute(name);

    const TiXmlElement* const found = FindElement(name);
    const TiXmlNode* const child = found ? found->FirstChild() : nullptr;
    // Only the first child node counts, and only if it is text. An element that is empty or starts
    // with another element gives null, although `Contains` finds it.
    return child && child->ToText() ? child->Value() : nullptr;
}

bool CXmlBaseDataObject::WriteText(const char* name, const char* kind, const char* text) {
    // This is also the check for a null `element_`, on which the lines below depend.
    if (!Remove(name)) return false;
    if (layout_ == EXmlLayout::kAttributes) {
        element_->SetAttribute(name, text);
    } else {
        AppendElement(name, kind)->LinkEndChild(new TiXmlText(text));
    }
    return true;
}

bool CXmlBaseDataObject::WriteObject(const char* name, const ISerialize& object) {
    if (!Remove(name)) return false;
    // The child is linked before the object writes to it. If the object then returns false, what
    // it has written so far stays in the document.
    CXmlBaseDataObject values(AppendElement(name, "OBJECT"), layout_);
    return object.Serialize(values);
}

bool CXmlBaseDataObject::WriteData(const char* name, const void* data, std::uint32_t size) {
    return WriteText(name, "DATA", ToXmlText(data, size).c_str());
}

bool CXmlBaseDataObject::WriteString(const char* name, const char* text) {
    // Null is stored as an empty text, so the two cannot be told apart when read.
    return WriteText(name, "STRING", text ? text : "");
}

bool CXmlBaseDataObject::WriteDouble(const char* name, const double& value) {
    return WriteText(name, "DOUBLE", ToXmlText(value).c_str());
}

bool CXmlBaseDataObject::WriteFloat(const char* name, const float& value) {
    return WriteText(name, "FLOAT", ToXmlText(value).c_str());
}

bool CXmlBaseDataObject::WriteInt(const char* name, const int& value) {
    return WriteText(name, "INTEGER", ToXmlText(value).c_str());
}

bool CXmlBaseDataObject::WriteBool(const char* name, const bool& value) {
    return WriteText(name, "BOOL", ToXmlText(value).c_str());
}

bool CXmlBaseDataObject::ReadObject(const char* name, IDeSerialize& object) const {
    TiXmlElement* const found = FindElement(name);
    // The stream is a temporary that ends with this statement, so `object` must not keep a
    // reference to it.
    return found && object.DeSerialize(CXmlBaseDataObject(found, layout_));
}

bool CXmlBaseDataObject::ReadData(const char* name, void** data, std::uint32_t* size) const {
    // `FindText` returns null both for a missing value and for one without text. `Contains`
    // separates them, and only a missing value fails.
    if (!Contains(name)) return false;
    FromXmlText(FindText(name), *data, *size);
    return true;
}

// The caller owns the returned copy.
bool CXmlBaseDataObject::ReadString(const char* name, char** text) const {
    if (!Contains(name)) return false;
    *text = Core::CCharString(FindText(name)).Duplicate().release();
    return true;
}

template <class T>
bool CXmlBaseDataObject::ReadNumber(const char* name, T& value) const {
    const char* const text = FindText(name);
    // The result tells only whether there was text, not whether it was converted. Callers that
    // must notice a bad number set `value` beforehand, as `ReadCount` does with 0.
    if (text) FromXmlText(text, value);
    return text;
}

bool CXmlBaseDataObject::ReadDouble(const char* name, double& value) const {
    return ReadNumber(name, value);
}

bool CXmlBaseDataObject::ReadFloat(const char* name, float& value) const {
    return ReadNumber(name, value);
}

bool CXmlBaseDataObject::ReadInt(const char* name, int& value) const {
    return ReadNumber(name, value);
}

bool CXmlBaseDataObject::ReadBool(const char* name, bool& value) const {
    return ReadNumber(name, value);
}

}  // namespace Orvel::Serialization
