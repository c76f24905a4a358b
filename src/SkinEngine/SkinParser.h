#pragma once

#include "SkinEngine/DefineParser.h"
#include "SkinEngine/ParsedTemplate.h"
#include "SkinEngine/SkinFiles.h"
#include "SkinEngine/SkinSize.h"
#include "SkinEngine/SkinVariables.h"
#include "SkinEngine/TemplateParser.h"
#include "core/MessageLog.h"
#include "serialization/Serializable.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace Orvel::SkinEngine {

class CSkinXmlReader;

/// The recorded content of a COLLECTION or FOREACH element, and the attributes of the element
/// itself.
struct CRecordedContent {
    std::unique_ptr<IParsedTemplate> content;  // null if nothing was being recorded
    Containers::CNamedAttributes attributes;
};

/// Shared by all parsers of one skin, including those for the items of its collections.
struct CSharedSkin {
    std::shared_ptr<CSkinFiles> files = std::make_shared<CSkinFiles>();
    CSkinSize::CTotal size = std::make_shared<long long>();
};

/// Reads a skin and calls the registered handler of each element. The parser itself processes
/// includes, definitions, templates, variables and repeats, so that the handlers only get the
/// resulting elements.
///
/// A skin is read twice: see `CSkinModelFactory`. For each pass, call `ClearElementHandlers`,
/// `RegisterPreprocessorHandlers` and `SetRootElementName`, set the predefined variables and the
/// handlers, then call `Parse`. Use a parser on one thread only.
class CSkinParser : public virtual IParserElementHandler {
public:
    using COpenHandler = std::function<bool(const Containers::IConstNamedAttributes&)>;
    using CCloseHandler = std::function<bool()>;

    /// The log may be null and must outlive the parser.
    explicit CSkinParser(Core::IMessageLog* log, CSharedSkin shared = CSharedSkin());
    ~CSkinParser() override;

    // These functions replace an existing handler for the same element. They return false if `name`
    // is null.
    bool RegisterOpenHandler(const char* name, COpenHandler handler);
    bool RegisterCloseHandler(const char* name, CCloseHandler handler);
    /// The same for member functions of `object`, which must exist while the handler is registered.
    template <class T>
    bool RegisterOpenHandler(const char* name, T* object,
                             bool (T::*open)(const Containers::IConstNamedAttributes&)) {
        return RegisterOpenHandler(name, std::bind_front(open, object));
    }
    template <class T>
    bool RegisterCloseHandler(const char* name, T* object, bool (T::*close)()) {
        return RegisterCloseHandler(name, std::bind_front(close, object));
    }
    void ClearElementHandlers();
    void RegisterPreprocessorHandlers();

    /// The first element of a pass must have this name, and no other element may have it. "" turns
    /// this check off.
    void SetRootElementName(const char* name) { rootElementName_ = name; }
    /// `Parse` clears the variables at the end.
    Containers::INamedAttributes& GetVariables() { return names_->variables.GetValues(); }

    /// Returns true if the file could be read and no element failed.
    bool Parse(const char* path);

    // These functions pass an element through the preprocessor to its handler. Templates and
    // recorded content also call them when they are replayed, even if no file is being parsed.
    bool OpenElement(const char* name, const Containers::IConstNamedAttributes& attributes,
                     const std::string& place) override;
    bool CloseElement(const char* name) override;

    /// Call this in the open handler of an element to record the content of the element instead of
    /// handling it. Variables, definitions and templates are applied first. The close handler gets
    /// the content, together with these attributes, from `EndContentRecording`.
    void BeginContentRecording(const Containers::IConstNamedAttributes& attributes);
    CRecordedContent EndContentRecording();
    /// Passes recorded content to the handlers without the variables, definitions and templates of
    /// the skin, and removes those that the content defines.
    void PlayAlone(IParsedTemplate& content, const Containers::IConstNamedAttributes& parameters);

    // The current position, for messages.
    const char* GetElementName() const { return elementName_.c_str(); }
    /// Returns " (skin.xml, line 12)" for the current element.
    std::string GetPlace() const { return " (" + place_ + ")"; }
    const char* GetCurrentFile() const { return currentFile_.GetString(); }

    /// The root folder and the current file. A parser that loads this state finds the same files.
    Serialization::ISerializable& GetPublicState() { return publicState_; }
    const CSharedSkin& GetShared() const { return shared_; }
    /// Adds to the size of the skin. Call this for things that cost as much as several elements: a
    /// file, an item of a collection, a native window. Returns false if the skin is too large; the
    /// parser then handles no more elements.
    bool AddSize(long long elements = 10);
    /// Returns the counter for all elements since the last pass began, or since the last call.
    /// These elements count towards the size of the skin until the counter is destroyed.
    std::unique_ptr<Core::IDisconnect> TakeSize() { return std::exchange(size_, MakeSize()); }

    /// Returns the full path of the file that the attribute names relative to the skin's folder, or
    /// nothing if the attribute is missing. The file need not exist.
    std::optional<Core::CCharString> FindFile(const Containers::IConstNamedAttributes& attributes,
                                              const char* name) const;
    using CNameParts = std::vector<const char*>;
    /// For {"image", "_pushed"}, returns the path in the attribute "image_pushed", even if that
    /// file does not exist. Without this attribute, returns the file in "image" with "_pushed"
    /// before its extension, or else the file in "image" itself, if they exist.
    std::optional<Core::CCharString> FindImageFile(
        const Containers::IConstNamedAttributes& attributes, const CNameParts& parts) const;
    /// The same for a file that accompanies an image, such as its mask. With the suffixes
    /// {"_mouse", "_mask"}, looks for a file with both suffixes first, then for one with "_mask"
    /// only, but never for one without a suffix.
    std::optional<Core::CCharString> FindImageFileWithSuffixes(
        const Containers::IConstNamedAttributes& attributes, const CNameParts& parts,
        const CNameParts& suffixes) const;

private:
    /// What the parser does with the elements inside an open element.
    struct CContent {
        enum EKind {
            kHandled,
            kCollected,  // preprocessed, then recorded
            kRecorded,   // recorded without preprocessing
            kDefined,    // each adds a definition
            kUndefined,  // each removes a definition
            kIgnored,
        };
        EKind kind = kHandled;
        CTemplateParser* recorder = nullptr;
    };
    struct COpenElement {
        std::string name;  // selects the handler
        std::string place;
        int outerLevel;
        CContent content;
        // What `OpenElement` leaves for `CloseElement`.
        CTemplateParser* recorder = nullptr;
        std::unique_ptr<IParsedTemplateInstance> instance = nullptr;
        bool isHandled = false;
    };
    struct CRepeat {
        int count = 0;
        int start = 0;
        Core::CCharString indexList;
        Core::CCharString indexName;
        std::unique_ptr<CTemplateParser> recorder;
    };

    /// The state while a skin is being read. `Parse` resets it at the start and at the end.
    struct CPass {
        bool succeeded = true;
        bool isRootSeen = false;
        int includeDepth = 0;
        CRepeat repeat;  // the REPEAT element that is being recorded
        std::unique_ptr<CTemplateParser> collected;
        Containers::CNamedAttributes collectionAttributes;

        // The open elements; the last one is closed first. If an element uses a template that
        // surrounds its content with other elements, the element comes after these.
        std::vector<COpenElement> opened;
        int level = 0;
        bool isTooDeep = false;

        // The files and templates that are being read, each inside the one before it. Those in
        // `circle` use each other, and are refused until `sources` has only `circleDepth` entries
        // left.
        std::vector<std::string> sources;
        std::set<std::string> circle;
        std::size_t circleDepth = 0;
    };

    /// The names that the skin has defined so far.
    struct CNames {
        explicit CNames(Core::IMessageLog* log)
            : variables(log),
              definitions(log),
              templates("TEMPLATE", "TEMPLATE_INNER_CONTENT", log) {}

        CSkinVariables variables;
        CDefineParser definitions;
        CTemplateParser templates;
        std::set<std::string> includedOnce;
    };

    struct CPublicState : public virtual Serialization::ISerializable {
        explicit CPublicState(CSkinParser& parser) : parser(parser) {}
        bool Serialize(Serialization::IWriteDataStream& stream) const override;
        bool DeSerialize(const Serialization::IReadDataStream& stream) override;
        CSkinParser& parser;
    };

    void Reset();
    std::unique_ptr<CSkinSize> MakeSize() const {
        return std::make_unique<CSkinSize>(shared_.size);
    }
    bool ParseFile(const char* path);
    bool IncludeFile(const char* path);
    bool IsRefused(const std::string& source);
    void RefuseCircle();

    CContent GetContent() const;
    bool Process(const CContent& content, Containers::CNamedAttributes& attributes);
    std::unique_ptr<CTemplateParser> RecordContent(CContent::EKind kind);
    void Record(CTemplateParser& recorder, const Containers::IConstNamedAttributes& attributes);
    bool Define(Containers::CNamedAttributes& attributes);
    bool Preprocess(Containers::CNamedAttributes& attributes);
    bool ResolveDefinitions(Containers::CNamedAttributes& attributes);
    bool CheckRoot(const std::string& name);
    bool PlayTemplate(IParsedTemplate& used, const Containers::IConstNamedAttributes& attributes);
    bool Handle(const Containers::IConstNamedAttributes& attributes);

    bool OnInclude(const Containers::IConstNamedAttributes& attributes);
    bool OnIncludeOnce(const Containers::IConstNamedAttributes& attributes);
    bool OnDefineOpen(const Containers::IConstNamedAttributes& attributes);
    bool OnUndefineOpen(const Containers::IConstNamedAttributes& attributes);
    bool OnTemplateOpen(const Containers::IConstNamedAttributes& attributes);
    bool OnTemplateClose();
    bool OnVariable(const Containers::IConstNamedAttributes& attributes);
    bool OnLocalVariable(const Containers::IConstNamedAttributes& attributes);
    bool OnRepeatOpen(const Containers::IConstNamedAttributes& attributes);
    bool OnRepeatClose();
    bool OnScript(const Containers::IConstNamedAttributes& attributes);
    bool ReadIntegerOrFormula(const Containers::IConstNamedAttributes& attributes, const char* name,
                              int& value) const;
    std::optional<Core::CCharString> FindVariant(
        const Containers::IConstNamedAttributes& attributes, const CNameParts& parts) const;

    /// The id of the template with the recorded content of a collection or a REPEAT.
    static constexpr char kContent[] = "RecordedContent";

    Core::IMessageLog* const log_;
    const CSharedSkin shared_;
    std::map<std::string, COpenHandler, std::less<>> openHandlers_;
    std::map<std::string, CCloseHandler, std::less<>> closeHandlers_;
    std::string rootElementName_;
    CPublicState publicState_{*this};

    Core::CCharString rootFolder_;
    Core::CCharString currentFile_;
    CSkinXmlReader* reader_ = nullptr;
    std::string elementName_;
    std::string place_;
    std::unique_ptr<CSkinSize> size_;
    std::unique_ptr<CNames> names_;
    CPass pass_;
};

}  // namespace Orvel::SkinEngine
