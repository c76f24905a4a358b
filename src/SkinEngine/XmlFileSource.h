#pragma once

#include <string>

#include <xercesc/sax/InputSource.hpp>

namespace Orvel::SkinEngine {

/// Lets the XML library read a file by the system's own path.
class CXmlFileSource : public xercesc::InputSource {
public:
    explicit CXmlFileSource(const std::string& path);

    xercesc::BinInputStream* makeStream() const override;

private:
    const std::string path_;
};

/// The path of what an XML file refers to by name or address; "" when that is no local file.
std::string GetLocalPath(const std::string& reference, const std::string& referringFile);

}  // namespace Orvel::SkinEngine
