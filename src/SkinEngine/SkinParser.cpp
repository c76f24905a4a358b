/*
 * Reads a skin file with the files it includes, and passes its elements to the registered handlers
 * once definitions, variables and templates have been applied. `OpenElement` pushes an entry for
 * each element and `CloseElement` pops it; the content kind of the enclosing entry decides whether
 * an element is handled, recorded, taken as a definition or skipped. Templates play their elements
 * through the same two methods. `pass_` holds the state of one `Parse`, while `names_` holds the
 * templates, definitions and variables. Handlers and variables must be set before `Parse`.
 */
#include "SkinEngine/SkinParser.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/AttributeSubstitution.h"
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/SkinXmlReader.h"
#include "core/Paths.h"
#include "platform/Path.h"
#include "serialization/StreamUtilities.h"

#include <algorithm>
#include <cstring>
#include <utility>

namespace Orvel::SkinEngine {

using Containers::CNamedAttributes;
using Containers::IConstNamedAttributes;

namespace {

/// Returns the entry for a template in `CPass::sources`. The '<' distinguishes it from a file.
std::string GetSource(const std::string& name) { return "<" + name; }

// Counts the values but not the names of the attributes, in bytes.
long long GetTextLength(const IConstNamedAttributes& attributes) {
    long long length = 0;
    const std::unique_ptr<Containers::IConstValueIterator<const char*>> values(
        attributes.CreateValuesIterator());
    for (values->MoveToBegin(); !values->IsAtEnd(); values->MoveNext()) {
        length += std::strlen(values->GetCurrent());
    }
    return length;
}

}  // namespace

CSkinParser::CSkinParser(Core::IMessageLog* log, CSharedSkin shared)
    : log_(log),
      shared_(std::move(shared)),
      size_(MakeSize()),
      names_(std::make_unique<CNames>(log)) {
    RegisterPreprocessorHandlers();
    AddSize();
}

CSkinParser::~CSkinParser() = default;

bool CSkinParser::RegisterOpenHandler(const char* name, COpenHandler handler) {
    // A second registration for a name replaces the first.
    if (name) openHandlers_[name] = std::move(handler);
    return name != nullptr;
}

bool CSkinParser::RegisterCloseHandler(const char* name, CCloseHandler handler) {
    if (name) closeHandlers_[name] = std::move(handler);
    return name != nullptr;
}

void CSkinParser::ClearElementHandlers() {
    openHandlers_.clear();
    closeHandlers_.clear();
}

bool CSkinParser::Parse(const char* path) {
    Reset();
    // Each parse counts from a new size, so the two passes over a skin do not add up.
    size_ = MakeSize();
    Core::CCharString file(path);
    CoreUtilities::NormalizePath(file);
    // Must be set before `ParseFile`, which shows file names relative to this folder.
    rootFolder_ = CoreUtilities::GetFolderPath(file);

    const bool read = ParseFile(path);

    // This also resets `pass_.succeeded`, so the result was saved before.
    Reset();
    names_->variables.Clear();
    rootFolder_ = "";
    return read;
}

/// Clears all that `Parse` has read, even what a broken file has left unfinished. Keeps the
/// variables, since callers set them before `Parse`.
void CSkinParser::Reset() {
    pass_ = {};
    names_->templates.Clear();
    names_->definitions.Clear();
    names_->includedOnce.clear();
}

bool CSkinParser::ParseFile(const char* path) {
    if (!shared_.files->Exists(path)) {
        LogError(log_, {Platform::ToShownPath(path).c_str(), ": file does not exist"});
        return false;
    }
    Core::CCharString file(path);
    CoreUtilities::NormalizePath(file);
    Core::CCharString shownName(file);
    CoreUtilities::MakeRelativePath(shownName, rootFolder_.GetString());

    CSkinXmlReader reader(file.GetString(), Platform::ToShownPath(shownName.GetString()).c_str(),
                          *this, log_);
    // An included file is read by a nested call of this method, so the reader and the current file
    // are saved here and restored below.
    CSkinXmlReader* const includingReader = std::exchange(reader_, &reader);
    const Core::CCharString includingFile = std::exchange(currentFile_, file);
    // Tells which elements belong to this file. If 3 were open before it and a broken file leaves
    // 5, the upper 2 are closed. The count is 0 for the root file, whose leftovers `Reset` drops.
    const std::size_t including = pass_.opened.size();
    const int level = pass_.level;
    const std::size_t depth = pass_.sources.size();
    pass_.sources.push_back(file.GetString());

    pass_.succeeded &= reader.Read();
    // Close the elements that a broken file has left open, since the file that includes it
    // continues.
    while (including > 0 && pass_.opened.size() > including) {
        CloseElement(pass_.opened.back().name.c_str());
    }

    pass_.sources.resize(depth);
    pass_.level = level;
    currentFile_ = includingFile;
    reader_ = includingReader;
    // Each full 1000 units of file length count as one element, so 4500 add 4. This may fail the
    // pass, so it comes before the return.
    AddSize(static_cast<long long>(reader.GetLength() / 1000));
    // The result covers the whole pass so far: an error before the include also makes it false.
    return pass_.succeeded;
}

bool CSkinParser::IsRefused(const std::string& source) {
    // Once the outermost member of the circle has left `sources`, the refusal ends and the same
    // files and templates may be used again.
    if (pass_.sources.size() <= pass_.circleDepth) pass_.circle.clear();
    return pass_.circle.contains(source);
}

/// Called if elements, files or templates are nested too deeply. If files or templates use each
/// other in a circle, refuses them until the outermost one has ended. Otherwise, one that uses
/// itself twice would be read twice as often on each further level.
void CSkinParser::RefuseCircle() {
    if (pass_.sources.empty() || pass_.circle.contains(pass_.sources.back())) return;
    std::set<std::string> above;
    std::size_t first = pass_.sources.size();
    // Goes from the innermost source outwards, and `first` ends at the outermost source that
    // occurs again further in. For main, A, B, A, B it becomes 1, so A and B are refused until the
    // first A has ended. If nothing repeats, `first` stays at the end and no source is refused.
    for (std::size_t i = pass_.sources.size(); i-- > 0;) {
        if (!above.insert(pass_.sources[i]).second) first = i;
    }
    // If a circle is already refused, the smaller depth holds for both, so neither is allowed
    // again too early.
    pass_.circleDepth = pass_.circle.empty() ? first : std::min(first, pass_.circleDepth);
    pass_.circle.insert(pass_.sources.begin() + first, pass_.sources.end());
}

CSkinParser::CContent CSkinParser::GetContent() const {
    return pass_.opened.empty() ? CContent() : pass_.opened.back().content;
}

bool CSkinParser::AddSize(long long elements) {
    if (size_->Add(elements)) {
        LogError(log_, {"The skin has too many elements, or too much text."});
    }
    if (!size_->IsTooLarge()) return true;
    pass_.succeeded = false;
    // There is no reader while a collection item is built from recorded content.
    if (reader_) reader_->Stop();
    return false;
}

bool CSkinParser::OpenElement(const char* name, const IConstNamedAttributes& attributes,
                              const std::string& place) {
    // Level 1000 is still processed. Deeper elements are not, but they still count: at level 2500,
    // each adds 1 + 2 = 3.
    constexpr int kMaxLevels = 1000;
    elementName_ = name;
    place_ = place;
    // This is a copy, because `opened` may grow while a template plays, which would invalidate a
    // reference into it.
    const CContent content = GetContent();
    // Pushed before any check, so that `CloseElement` finds an entry even for a refused element.
    // The entry keeps the level outside the element, and inherits the content kind of its parent.
    pass_.opened.push_back({name, place, pass_.level++, content});
    // The XML library searches all levels for each element, so deeply nested elements count more.
    if (!AddSize(1 + pass_.level / kMaxLevels)) return false;

    bool succeeded = false;
    if (pass_.level <= kMaxLevels) {
        CNamedAttributes changed(attributes);
        succeeded = Process(content, changed);
        // Counted after `Process`, so that text inserted by variables and definitions is included:
        // 250 bytes add 2 elements.
        AddSize(GetTextLength(changed) / 100);
    } else {
        pass_.opened.back().content.kind = CContent::kIgnored;
        RefuseCircle();
        // The message appears once per pass, however many elements are too deep.
        if (!std::exchange(pass_.isTooDeep, true)) {
            LogError(log_, {"'", name, "': elements are nested too deeply."});
        }
    }
    pass_.succeeded &= succeeded;
    return succeeded;
}

bool CSkinParser::Process(const CContent& content, CNamedAttributes& attributes) {
    switch (content.kind) {
        case CContent::kHandled:
        case CContent::kCollected:
            // Collected content is preprocessed before it is recorded, so definitions, variables
            // and templates of the place of use are already applied. Content of kind `kRecorded`
            // is stored as written.
            return Preprocess(attributes);
        case CContent::kRecorded:
            Record(*content.recorder, attributes);
            return true;
        case CContent::kDefined:
            return Define(attributes);
        case CContent::kUndefined:
            names_->definitions.Undefine(elementName_.c_str());
            return true;
        default:
            return true;
    }
}

void CSkinParser::Record(CTemplateParser& recorder, const IConstNamedAttributes& attributes) {
    COpenElement& element = pass_.opened.back();
    // `CloseElement` uses this pointer to record the end of the element in the same recorder.
    element.recorder = &recorder;
    recorder.RecordOpenElement(element.name.c_str(), attributes, element.place);
}

bool CSkinParser::Define(CNamedAttributes& attributes) {
    const char* const name = elementName_.c_str();
    if (openHandlers_.contains(name)) {
        LogError(log_, {name,
                        ": you cannot redefine reserved elements. Please choose another name "
                        "for your definition"});
        return false;
    }
    // Variables are replaced when the definition is made, so a later change of a variable does not
    // affect it.
    SubstituteAttributeReferences(names_->variables.GetValues(), attributes);
    names_->definitions.Define(name, attributes);
    return true;
}

bool CSkinParser::Preprocess(CNamedAttributes& attributes) {
    // Definitions come first, since they may change the name by which a template or handler is
    // found. A template takes precedence over a handler of the same name.
    if (!ResolveDefinitions(attributes)) return false;
    SubstituteAttributeReferences(names_->variables.GetValues(), attributes);
    const COpenElement& element = pass_.opened.back();
    if (IParsedTemplate* const used =
            names_->templates.GetTemplates().FindTemplate(element.name.c_str())) {
        return PlayTemplate(*used, attributes);
    }
    if (element.content.kind != CContent::kCollected) return Handle(attributes);
    Record(*element.content.recorder, attributes);
    return true;
}

bool CSkinParser::ResolveDefinitions(CNamedAttributes& attributes) {
    // A reference, so the entry takes on the resolved name, while `elementName_` keeps the one in
    // the file.
    std::string& name = pass_.opened.back().name;
    if (!CheckRoot(name)) return false;
    // If there are more steps than definitions, the definitions form a circle.
    for (int i = 0;
         const char* base = names_->definitions.ExpandDefinition(name.c_str(), attributes); ++i) {
        // With two definitions, A as B and B as A, the steps 0 and 1 lead back to A, and a third
        // expansion at step 2 reveals the circle.
        if (i == names_->definitions.GetCount()) {
            LogError(log_, {elementName_.c_str(), ": this element is defined by itself."});
            return false;
        }
        name = base;
        if (!CheckRoot(name)) return false;
    }
    return true;
}

bool CSkinParser::CheckRoot(const std::string& name) {
    if (rootElementName_.empty()) return true;
    // The first element checked in a pass is the root, even across files. An included file
    // therefore cannot begin with the root element, nor can a definition be based on it.
    const bool isRoot = !std::exchange(pass_.isRootSeen, true);
    if (isRoot == (name == rootElementName_)) return true;
    if (isRoot) {
        LogError(log_, {"Invalid file: root element must be '", rootElementName_.c_str(), "'"});
    } else {
        LogError(log_,
                 {"Invalid file: '", rootElementName_.c_str(), "' is reserved for root element"});
    }
    return false;
}

bool CSkinParser::PlayTemplate(IParsedTemplate& used, const IConstNamedAttributes& attributes) {
    constexpr int kMaxInstantiations = 256;
    const std::string source = GetSource(pass_.opened.back().name);
    if (IsRefused(source)) return false;
    if (used.GetActiveInstantiations() >= kMaxInstantiations) {
        LogWarning(log_, {"Recursion detected: '", pass_.opened.back().name.c_str(),
                          "' has been recursively instantiated more than 256 times."});
        RefuseCircle();
        return false;
    }
    // The entry is taken off while the template plays, so that elements the template leaves open
    // lie below it. It is put back on top, and so is closed before them.
    COpenElement element = std::move(pass_.opened.back());
    pass_.opened.pop_back();
    pass_.sources.push_back(source);
    // The instance stops at the place of the inner content, and `CloseElement` resumes it for the
    // rest.
    element.instance = used.CreateInstance(attributes, *this);
    pass_.sources.pop_back();
    // The template may have opened elements around the inner content. These decide what happens to
    // the content, and are closed after this element.
    if (element.instance) element.content = GetContent();
    pass_.opened.push_back(std::move(element));
    return true;
}

bool CSkinParser::Handle(const IConstNamedAttributes& attributes) {
    // Set before the handler is called, so the close handler runs even if the open handler fails.
    // It is not set for recorded elements or templates, which get no close handler.
    pass_.opened.back().isHandled = true;
    const auto handler = openHandlers_.find(pass_.opened.back().name);
    if (handler != openHandlers_.end()) return handler->second(attributes);
    // An unknown element is not an error, and the elements inside it are still processed.
    LogInformation(log_, {"Skipping '", pass_.opened.back().name.c_str(), "': unknown tag"});
    return true;
}

bool CSkinParser::CloseElement(const char* name) {
    if (pass_.opened.empty()) return true;
    // Copied first, because `name` may point into the entry that is moved away next, as it does
    // when `ParseFile` closes elements.
    elementName_ = name;
    COpenElement element = std::move(pass_.opened.back());
    pass_.opened.pop_back();
    place_ = element.place;

    bool succeeded = true;
    if (element.recorder) element.recorder->RecordCloseElement(element.name.c_str());
    if (element.instance) {
        // The rest of the template counts as its source again, so that circles in this part are
        // noticed too.
        pass_.sources.push_back(GetSource(element.name));
        element.instance->Resume();
        pass_.sources.pop_back();
    }
    const auto handler = closeHandlers_.find(element.name);
    if (element.isHandled && handler != closeHandlers_.end()) {
        succeeded = handler->second();
    }

    // The level falls back after the template and the close handler have finished, so both still
    // run inside the element. Then the variables of the levels left are dropped.
    pass_.level = element.outerLevel;
    names_->variables.LeaveLevels(pass_.level);
    pass_.succeeded &= succeeded;
    return succeeded;
}

/// Begins to record the content of the current element as a template.
std::unique_ptr<CTemplateParser> CSkinParser::RecordContent(CContent::EKind kind) {
    auto recorder = std::make_unique<CTemplateParser>("", "", nullptr);
    CNamedAttributes definition;
    definition.SetValue("id", kContent);
    recorder->BeginDefinition(definition);
    // The entry holds a plain pointer, so the caller must keep the recorder until the element is
    // closed. Inner elements inherit this content, but the current one is not recorded itself.
    pass_.opened.back().content = {kind, recorder.get()};
    return recorder;
}

void CSkinParser::BeginContentRecording(const IConstNamedAttributes& attributes) {
    // While one collection is being recorded, a further call changes nothing.
    if (pass_.collected || pass_.opened.empty()) return;
    pass_.collected = RecordContent(CContent::kCollected);
    pass_.collectionAttributes = CNamedAttributes(attributes);
}

CRecordedContent CSkinParser::EndContentRecording() {
    CRecordedContent recorded;
    if (!pass_.collected) return recorded;
    // The template is detached before its recorder is destroyed at the end of this statement.
    // `collected` is null again, so another recording can begin.
    recorded.content =
        std::exchange(pass_.collected, nullptr)->GetTemplates().DetachTemplate(kContent);
    recorded.attributes = std::exchange(pass_.collectionAttributes, {});
    return recorded;
}

void CSkinParser::PlayAlone(IParsedTemplate& content, const IConstNamedAttributes& parameters) {
    // The content sees no templates, definitions or variables of its surroundings, and those it
    // creates vanish when the former names return.
    std::unique_ptr<CNames> names = std::exchange(names_, std::make_unique<CNames>(log_));
    content.CreateInstance(parameters, *this);
    names_ = std::move(names);
}

bool CSkinParser::CPublicState::Serialize(Serialization::IWriteDataStream& stream) const {
    // The value under "rootFilePath" is the root folder. `DeSerialize` needs the same keys, and
    // both values are written even if the first one fails.
    const bool written = WriteValue(stream, "rootFilePath", parser.rootFolder_);
    return WriteValue(stream, "currentFile", parser.currentFile_) && written;
}

bool CSkinParser::CPublicState::DeSerialize(const Serialization::IReadDataStream& stream) {
    const bool read = ReadValue(stream, "rootFilePath", parser.rootFolder_);
    return ReadValue(stream, "currentFile", parser.currentFile_) && read;
}

}  // namespace Orvel::SkinEngine
