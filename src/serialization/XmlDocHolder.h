#pragma once

#include <string>

#include <tinyxml.h>

namespace Orvel::Serialization {

/// Holds a whole XML document, and sees to it that what is printed can be parsed again.
class CXmlDocHolder {
public:
    CXmlDocHolder(const CXmlDocHolder&) = delete;
    CXmlDocHolder& operator=(const CXmlDocHolder&) = delete;

protected:
    explicit CXmlDocHolder(const char* rootName);
    ~CXmlDocHolder() = default;

    /// Replaces the document and returns its root: null, and an empty document, when the text is
    /// damaged or nests deeper than 2000 levels.
    TiXmlElement* Parse(const std::string& text);
    /// "" when the result could not be parsed again.
    std::string Print(bool compact) const;

    TiXmlDocument document_;
};

}  // namespace Orvel::Serialization
