#pragma once

#include <string>

#include <tinyxml.h>

namespace Orvel::Serialization {

/// Holds an XML document, and makes sure that the printed text can be parsed again.
class CXmlDocHolder {
public:
    CXmlDocHolder(const CXmlDocHolder&) = delete;
    CXmlDocHolder& operator=(const CXmlDocHolder&) = delete;

protected:
    explicit CXmlDocHolder(const char* rootName);
    ~CXmlDocHolder() = default;

    /// Replaces the document and returns its root. If the text is damaged or nested deeper than
    /// 2000 levels, returns null, and the document is empty.
    TiXmlElement* Parse(const std::string& text);
    /// Returns "" if the text could not be parsed again.
    std::string Print(bool compact) const;

    TiXmlDocument document_;
};

}  // namespace Orvel::Serialization
