#include "SkinEngine/SkinXmlReader.h"

#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/XmlFileSource.h"
#include "core/TextUtilities.h"
#include "platform/Path.h"
#include "platform/WideText.h"

#include <xercesc/framework/MemBufInputSource.hpp>
#include <xercesc/parsers/SAX2XMLReaderImpl.hpp>
#include <xercesc/sax/Locator.hpp>
#include <xercesc/sax/SAXParseException.hpp>
#include <xercesc/sax2/Attributes.hpp>
#include <xercesc/sax2/DefaultHandler.hpp>
#include <xercesc/util/OutOfMemoryException.hpp>
#include <xercesc/util/PlatformUtils.hpp>
#include <xercesc/util/SecurityManager.hpp>
#include <xercesc/util/XMLEntityResolver.hpp>
#include <xercesc/util/XMLUni.hpp>

#include <cstddef>
#include <memory_resource>
#include <string>
#include <utility>

namespace Orvel::SkinEngine {

namespace {

/// Keeps the XML library initialized while this module is loaded. To initialize it for each file
/// would not be thread-safe, but modules are loaded one at a time.
class CXmlLibrary {
public:
    CXmlLibrary() {
        try {
            xercesc::XMLPlatformUtils::Initialize("en_US");
            isStarted_ = true;
        } catch (const xercesc::XMLException&) {
        }
    }
    ~CXmlLibrary() {
        if (isStarted_) xercesc::XMLPlatformUtils::Terminate();
    }
    bool IsStarted() const { return isStarted_; }

private:
    bool isStarted_ = false;
};
const CXmlLibrary library;

/// Limits the memory of the XML library, since repeated entities can make an attribute extremely
/// long. It also frees the memory that the library leaks for document types.
class CLimitedMemory : public xercesc::MemoryManager {
public:
    xercesc::MemoryManager* getExceptionMemoryManager() override {
        return xercesc::XMLPlatformUtils::fgMemoryManager;
    }
    void* allocate(XMLSize_t size) override {
        constexpr XMLSize_t kMaxBytes = 50'000'000;
        if (size > kMaxBytes - used_) throw xercesc::OutOfMemoryException();
        auto* const block = static_cast<CHeader*>(blocks_.allocate(sizeof(CHeader) + size));
        block->size = size;
        used_ += size;
        return block + 1;
    }
    void deallocate(void* memory) override {
        if (!memory) return;
        CHeader* const block = static_cast<CHeader*>(memory) - 1;
        used_ -= block->size;
        blocks_.deallocate(block, sizeof(CHeader) + block->size);
    }

private:
    struct alignas(std::max_align_t) CHeader {
        XMLSize_t size;
    };

    XMLSize_t used_ = 0;
    std::pmr::unsynchronized_pool_resource blocks_;
};

/// Converts the attributes of an element from the XML library.
class CXMLNamedAttributes : public Containers::CNamedAttributes {
public:
    explicit CXMLNamedAttributes(const xercesc::Attributes& attributes) {
        for (XMLSize_t i = 0; i < attributes.getLength(); ++i) {
            Add(attributes.getQName(i), attributes.getValue(i));
        }
    }

    void Add(const XMLCh* name, const XMLCh* value) {
        SetValue(WideCharToMultiByte(name).c_str(), WideCharToMultiByte(value).c_str());
    }
};

}  // namespace

class CSkinXmlReader::CHandler : public xercesc::DefaultHandler, public xercesc::XMLEntityResolver {
public:
    CHandler(const char* path, const char* shownName, IParserElementHandler& elements,
             Core::IMessageLog* log)
        : path_(path), shownName_(shownName), elements_(elements), log_(log) {}

    bool Read() {
        if (!library.IsStarted()) {
            LogError(log_, {"Unknown internal error"});
            return false;
        }
        try {
            CLimitedMemory memory;
            xercesc::SAX2XMLReaderImpl reader(&memory);
            xercesc::SecurityManager limits;
            limits.setEntityExpansionLimit(10'000);  // each entity can use the one before it twice
            reader.setProperty(xercesc::XMLUni::fgXercesSecurityManager, &limits);
            reader.setContentHandler(this);
            reader.setErrorHandler(this);
            reader.setXMLEntityResolver(this);
            reader.parse(CXmlFileSource(path_, length_));
        } catch (const CStopped&) {
            isValid_ = false;
        } catch (const xercesc::OutOfMemoryException&) {
            LogError(log_, {"Out of memory"});
            isValid_ = false;
        } catch (...) {
            LogError(log_, {"Internal error"});
            isValid_ = false;
        }
        locator_ = nullptr;
        return isValid_;
    }

    void Stop() { isStopped_ = true; }
    XMLSize_t GetLength() const { return length_; }
    int GetLine() const { return locator_ ? static_cast<int>(locator_->getLineNumber()) : 0; }

private:
    struct CStopped {};  // thrown through the XML library, which has no other way to stop

    void setDocumentLocator(const xercesc::Locator* locator) override { locator_ = locator; }

    void startElement(const XMLCh*, const XMLCh*, const XMLCh* name,
                      const xercesc::Attributes& attributes) override {
        const int end = GetLine();
        const int start = std::exchange(lastLine_, end);
        elements_.OpenElement(WideCharToMultiByte(name).c_str(), CXMLNamedAttributes(attributes),
                              shownName_ + ", line " + std::to_string(start ? start : end));
        if (isStopped_) throw CStopped();
    }

    void endElement(const XMLCh*, const XMLCh*, const XMLCh* name) override {
        lastLine_ = GetLine();
        elements_.CloseElement(WideCharToMultiByte(name).c_str());
    }

    void characters(const XMLCh*, XMLSize_t length) override { SkipText(length); }
    void ignorableWhitespace(const XMLCh*, XMLSize_t length) override { SkipText(length); }
    void SkipText(XMLSize_t length) {
        constexpr XMLSize_t kMaxCharacters = 10'000'000;
        lastLine_ = GetLine();
        length_ += length;
        if (length_ <= kMaxCharacters) return;
        LogError(log_, {"There is too much text (", shownName_.c_str(), ")"});
        throw CStopped();
    }

    void warning(const xercesc::SAXParseException& exception) override {
        LogWarning(log_, {Describe("", exception).c_str()});
    }
    void error(const xercesc::SAXParseException& exception) override {
        LogError(log_, {Describe("line ", exception).c_str()});
        isValid_ = false;
    }
    void fatalError(const xercesc::SAXParseException& exception) override {
        LogError(log_, {Describe("Fatal error line ", exception).c_str()});
        isValid_ = false;
    }

    std::string Describe(const char* prefix, const xercesc::SAXParseException& exception) const {
        return prefix + std::to_string(exception.getLineNumber()) + ": " +
               WideCharToMultiByte(exception.getMessage()) + " (" + shownName_ + ")";
    }

    using DefaultHandler::resolveEntity;
    xercesc::InputSource* resolveEntity(xercesc::XMLResourceIdentifier* resource) override {
        SkipText(0);  // checks the limit, since a file can be included many times
        const std::string name = WideCharToMultiByte(resource->getSystemId());
        const XMLCh* const base = resource->getBaseURI();
        const std::string path =
            GetLocalPath(name, base ? Platform::FromNativePath(WideCharToMultiByte(base)) : path_);
        if (!path.empty()) return new CXmlFileSource(path, length_);
        if (resource->getResourceIdentifierType() !=
            xercesc::XMLResourceIdentifier::ExternalEntity) {
            // Return a file that does not exist: the XML library only warns about a missing schema,
            // but reports an error for an empty one.
            auto missing = std::make_unique<CXmlFileSource>("", length_);
            missing->setSystemId(resource->getSystemId());
            return missing.release();
        }
        LogWarning(log_, {name.c_str(), ": only local files can be included"});
        static constexpr XMLByte kNothing[1] = {};
        return new xercesc::MemBufInputSource(kNothing, 0, resource->getSystemId());
    }

    const std::string path_;
    const std::string shownName_;
    IParserElementHandler& elements_;
    Core::IMessageLog* const log_;
    const xercesc::Locator* locator_ = nullptr;
    /// The line where the last tag or text ended, and where the next tag begins. For a start tag,
    /// the XML library only reports the line of its end.
    int lastLine_ = 0;
    bool isValid_ = true;
    bool isStopped_ = false;
    XMLSize_t length_ = 0;  // bytes of files, plus characters of texts, which entities can repeat
};

CSkinXmlReader::CSkinXmlReader(const char* path, const char* shownName,
                               IParserElementHandler& handler, Core::IMessageLog* log)
    : handler_(std::make_unique<CHandler>(path, shownName, handler, log)) {}

CSkinXmlReader::~CSkinXmlReader() = default;

bool CSkinXmlReader::Read() { return handler_->Read(); }

void CSkinXmlReader::Stop() { handler_->Stop(); }

int CSkinXmlReader::GetLine() const { return handler_->GetLine(); }

std::size_t CSkinXmlReader::GetLength() const { return handler_->GetLength(); }

}  // namespace Orvel::SkinEngine
