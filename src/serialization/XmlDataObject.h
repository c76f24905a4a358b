#pragma once

#include "core/CharString.h"
#include "serialization/XmlBaseDataObject.h"
#include "serialization/XmlDocHolder.h"

#include <cstddef>

namespace Orvel::Serialization {

/// A document as a data object, whose values are those of its root. Presets, settings and the state
/// in the host's project are such documents.
class CXmlDataObject : public CXmlDocHolder, public CXmlBaseDataObject {
public:
    /// The number has no effect.
    explicit CXmlDataObject(const char* rootName, int = 0);

    // The root may have any name. After a failure there are no values, and none can be written.
    bool Load(const char* path);
    bool LoadFromText(const char* text, std::size_t length);

    /// After a failure the old file is as it was.
    bool Save(const char* path) const;
    /// Without line breaks.
    bool SaveToText(Core::CCharString& text) const;
};

}  // namespace Orvel::Serialization
