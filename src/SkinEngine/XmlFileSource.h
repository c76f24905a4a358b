#pragma once

#include <string>

#include <xercesc/sax/InputSource.hpp>

namespace Orvel::SkinEngine {

/// Lets the XML library read a file by the system's own path, and counts what it reads.
class CXmlFileSource : public xercesc::InputSource {
public:
    /// `length` grows while the file is read, and outlives the streams.
    CXmlFileSource(const std::string& path, XMLSize_t& length);

    xercesc::BinInputStream* makeStream() const override;

private:
    const std::string path_;
    XMLSize_t& length_;
};

/// The path of what an XML file refers to by name or address; "" when that is no local file.
std::string GetLocalPath(const std::string& reference, const std::string& referringFile);

}  // namespace Orvel::SkinEngine
