#pragma once

#include <string>

#include <xercesc/sax/InputSource.hpp>

namespace Orvel::SkinEngine {

/// Lets the XML library read a file through `Platform::OpenFile`, and counts the bytes that it
/// reads.
class CXmlFileSource : public xercesc::InputSource {
public:
    /// The bytes that are read are added to `length`, which must outlive the streams.
    CXmlFileSource(const std::string& path, XMLSize_t& length);

    xercesc::BinInputStream* makeStream() const override;

private:
    const std::string path_;
    XMLSize_t& length_;
};

/// Returns the path of a file that an XML file refers to by a path or a "file:" address. Returns ""
/// if that is not a local file.
std::string GetLocalPath(const std::string& reference, const std::string& referringFile);

}  // namespace Orvel::SkinEngine
