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

/// What a COLLECTION or FOREACH contains, and the attributes that it was given itself.
struct CRecordedContent {
    std::unique_ptr<IParsedTemplate> content;  // null when nothing was being recorded
    Containers::CNamedAttributes attributes;
};

/// What the parsers of one skin have in common, those of its collections' items included.
struct CSharedSkin {
    std::shared_ptr<CSkinFiles> files = std::make_shared<CSkinFiles>();
    CSkinSize::CTotal size = std::make_shared<long long>();
};

/// Reads a skin and calls the handler that somebody has registered for each element. Includes,
/// definitions, templates, variables and repeats are done on the way, so that handlers see plain
/// elements.
///
/// For one pass: `ClearElementHandlers`, `RegisterPreprocessorHandlers`, `SetRootElementName`, the
/// predefined variables and the handlers, then `Parse`. A parser is used on one thread.
class CSkinParser : public virtual IParserElementHandler {
public:
    using COpenHandler = std::function<bool(const Containers::IConstNamedAttributes&)>;
    using CCloseHandler = std::function<bool()>;

    /// The log may be null and must outlive the parser.
    explicit CSkinParser(Core::IMessageLog* log, CSharedSkin shared = CSharedSkin());
    ~CSkinParser() override;

    // A new handler replaces the one of its name. False, and no handler, without a name.
    bool RegisterOpenHandler(const char* name, COpenHandler handler);
    bool RegisterCloseHandler(const char* name, CCloseHandler handler);
    /// The same for member functions of an object that outlives the parser or its handlers.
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

    /// The first element of a pass must have this name, and no other may. "" allows all.
    void SetRootElementName(const char* name) { rootElementName_ = name; }
    /// Empty again after each pass.
    Containers::INamedAttributes& GetVariables() { return names_->variables.GetValues(); }

    /// True when the file could be read and no element failed.
    bool Parse(const char* path);

    // One element through the preprocessor to its handler. Templates and recorded content are
    // played into these, also outside a pass.
    bool OpenElement(const char* name,
                     const Containers::IConstNamedAttributes& attributes) override;
    bool CloseElement(const char* name) override;

    /// Called by the open handler of an element: what it contains is recorded instead of handled,
    /// with variables, definitions and templates already applied. The attributes are kept for the
    /// close handler, which ends it.
    void BeginContentRecording(const Containers::IConstNamedAttributes& attributes);
    CRecordedContent EndContentRecording();
    /// Plays it as a parser of its own would, which knows nothing that the skin has named, and
    /// leaves no names behind.
    void PlayAlone(IParsedTemplate& content, const Containers::IConstNamedAttributes& parameters);

    // Where the parser is, for messages.
    const char* GetElementName() const { return elementName_.c_str(); }
    const char* GetCurrentFile() const { return currentFile_.GetString(); }

    /// Root folder and current file. A parser that reads them back finds the same files.
    Serialization::ISerializable& GetPublicState() { return publicState_; }
    const CSharedSkin& GetShared() const { return shared_; }
    /// Counts what costs as much as several elements: a file, an item of a collection, a native
    /// window. False when the skin is too large; nothing more is played then.
    bool AddSize(long long elements = 10);
    /// What has been played since the last pass began counts until the result is disconnected.
    std::unique_ptr<Core::IDisconnect> TakeSize() { return std::exchange(size_, MakeSize()); }

    // Files of the skin, named by attributes.

    /// The file need not exist. None without the attribute.
    std::optional<Core::CCharString> FindFile(const Containers::IConstNamedAttributes& attributes,
                                              const char* name) const;
    using CNameParts = std::vector<const char*>;
    /// For {"image", "_pushed"}: the file of the attribute image_pushed, whether it exists or not;
    /// else that of "image" with "_pushed" before its extension; else that of "image".
    std::optional<Core::CCharString> FindImageFile(
        const Containers::IConstNamedAttributes& attributes, const CNameParts& parts) const;
    /// For a companion of such a file, with {"_mouse", "_mask"}: as above with all suffixes, else
    /// without the first one, and so on, but never without any.
    std::optional<Core::CCharString> FindImageFileWithSuffixes(
        const Containers::IConstNamedAttributes& attributes, const CNameParts& parts,
        const CNameParts& suffixes) const;

private:
    /// What becomes of the elements inside another one.
    struct CContent {
        enum EKind {
            kHandled,
            kCollected,  // recorded after the preprocessor
            kRecorded,   // recorded as they are
            kDefined,    // each declares a name
            kUndefined,  // each takes a name back
            kPassedOver,
        };
        EKind kind = kHandled;
        CTemplateParser* recorder = nullptr;
    };
    struct COpenElement {
        std::string name;  // of its handler
        int outerLevel;
        CContent content;
        // What its close has to undo.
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

    /// What a pass knows of where it is. The next one begins anew.
    struct CPass {
        bool succeeded = true;
        bool isRootSeen = false;
        int includeDepth = 0;
        CRepeat repeat;  // the one that is being recorded
        std::unique_ptr<CTemplateParser> collected;
        Containers::CNamedAttributes collectionAttributes;

        // The open elements in the order of their closes: those around the inner content of a
        // template come before the element that uses it.
        std::vector<COpenElement> opened;
        int level = 0;
        bool isTooDeep = false;

        // The files and templates that are being played, each inside the one before, and those that
        // are refused as long as there are more than so many.
        std::vector<std::string> sources;
        std::set<std::string> circle;
        std::size_t circleDepth = 0;
    };

    /// What the elements that are being played have named.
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

    /// The id of the template that holds what a collection or a REPEAT contains.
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
    std::unique_ptr<CSkinSize> size_;
    std::unique_ptr<CNames> names_;
    CPass pass_;
};

}  // namespace Orvel::SkinEngine
