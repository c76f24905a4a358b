#pragma once

#include "core/CharString.h"
#include "serialization/XmlBaseDataObject.h"
#include "serialization/XmlDocHolder.h"

#include <cstddef>

namespace Orvel::Serialization {

/// An XML document as a data object. Its values are those of the root element. Presets, settings
/// and the state in the host's project are such documents.
class CXmlDataObject : public CXmlDocHolder, public CXmlBaseDataObject {
public:
    /// The second parameter has no effect.
    explicit CXmlDataObject(const char* rootName, int = 0);

    // When loading, the root may have any name. If loading fails, the object has no values, and
    // none can be written.
    bool Load(const char* path);
    bool LoadFromText(const char* text, std::size_t length);

    /// If this fails, the old file does not change.
    bool Save(const char* path) const;
    /// Writes no line breaks.
    bool SaveToText(Core::CCharString& text) const;
};

}  // namespace Orvel::Serialization
