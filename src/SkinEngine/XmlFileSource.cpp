#include "SkinEngine/XmlFileSource.h"

#include "core/Paths.h"
#include "platform/Files.h"
#include "platform/Path.h"
#include "platform/WideText.h"

#include <memory>

#include <xercesc/util/BinInputStream.hpp>

namespace Orvel::SkinEngine {

namespace {

class CFileStream : public xercesc::BinInputStream {
public:
    CFileStream(std::FILE* file, XMLSize_t& length) : file_(file, std::fclose), length_(length) {}

    XMLFilePos curPos() const override { return std::ftell(file_.get()); }
    XMLSize_t readBytes(XMLByte* bytes, XMLSize_t size) override {
        const XMLSize_t count = std::fread(bytes, 1, size, file_.get());
        length_ += count;
        return count;
    }
    const XMLCh* getContentType() const override { return nullptr; }

private:
    const std::unique_ptr<std::FILE, int (*)(std::FILE*)> file_;
    XMLSize_t& length_;
};

}  // namespace

CXmlFileSource::CXmlFileSource(const std::string& path, XMLSize_t& length)
    : InputSource(MultiByteToWideChar(Platform::ToShownPath(path)).c_str()),
      path_(path),
      length_(length) {}

xercesc::BinInputStream* CXmlFileSource::makeStream() const {
    std::FILE* const file = Platform::OpenFile(path_.c_str(), "rb");
    return file ? new CFileStream(file, length_) : nullptr;
}

std::string GetLocalPath(const std::string& reference, const std::string& referringFile) {
    constexpr std::string_view kLocal = "file:///";
    Core::CCharString path(reference.c_str());
    if (reference.starts_with(kLocal)) path = reference.c_str() + kLocal.size();
    CoreUtilities::NormalizePath(path);
    const bool isAddress = path.Find(':', 0) > 1;  // a single letter is a drive
    const bool isOnNetwork = path.Find("\\\\", 0) == 0;
    if (isAddress || isOnNetwork) return "";

    const Core::CCharString folder = CoreUtilities::GetFolderPath(referringFile.c_str());
    CoreUtilities::MakeAbsolutePath(path, folder.GetString());
    return path.GetString();
}

}  // namespace Orvel::SkinEngine
