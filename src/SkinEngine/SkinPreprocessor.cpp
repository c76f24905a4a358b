/*
 * Carries out the elements that steer how a skin is read. Includes and variables take effect at
 * once. DEFINE, UNDEFINE and TEMPLATE instead set the content of the innermost open element, which
 * decides what happens to the elements inside them. A REPEAT is recorded when it opens and
 * replayed through the same parser when it closes, once per index. The handlers share `pass_` for
 * the state of the current reading and `names_` for what the skin has defined.
 */
#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/Formula/FormulaBuilder.h"
#include "SkinEngine/ParseMessages.h"
#include "SkinEngine/SkinParser.h"
#include "SkinEngine/SkinXmlReader.h"
#include "core/Numbers.h"
#include "core/TextUtilities.h"
#include "platform/Path.h"

#include <cmath>
#include <utility>

// The elements that the parser handles itself.

namespace Orvel::SkinEngine {

using Containers::CNamedAttributes;
using Containers::IConstNamedAttributes;

void CSkinParser::RegisterPreprocessorHandlers() {
    RegisterOpenHandler("INCLUDE", this, &CSkinParser::OnInclude);
    RegisterOpenHandler("INCLUDE_ONCE", this, &CSkinParser::OnIncludeOnce);
    RegisterOpenHandler("DEFINE", this, &CSkinParser::OnDefineOpen);
    RegisterOpenHandler("UNDEFINE", this, &CSkinParser::OnUndefineOpen);
    RegisterOpenHandler("TEMPLATE", this, &CSkinParser::OnTemplateOpen);
    RegisterCloseHandler("TEMPLATE", this, &CSkinParser::OnTemplateClose);
    RegisterOpenHandler("VARIABLE", this, &CSkinParser::OnVariable);
    RegisterOpenHandler("LOCAL_VARIABLE", this, &CSkinParser::OnLocalVariable);
    RegisterOpenHandler("REPEAT", this, &CSkinParser::OnRepeatOpen);
    RegisterCloseHandler("REPEAT", this, &CSkinParser::OnRepeatClose);
    RegisterOpenHandler("SCRIPT", this, &CSkinParser::OnScript);
}

bool CSkinParser::OnInclude(const IConstNamedAttributes& attributes) {
    const std::optional<Core::CCharString> path = FindFile(attributes, "file");
    return IncludeFile(path ? path->GetString() : "");
}

bool CSkinParser::OnIncludeOnce(const IConstNamedAttributes& attributes) {
    const std::optional<Core::CCharString> path = FindFile(attributes, "file");
    const std::string file = path ? path->GetString() : "";
    // The path is noted before the file is read, so a file that includes itself this way is
    // skipped the second time, which counts as success. A plain INCLUDE adds nothing to this set.
    return !names_->includedOnce.insert(file).second || IncludeFile(file.c_str());
}

bool CSkinParser::IncludeFile(const char* path) {
    constexpr int kMaxIncludes = 256;
    // The refusal is checked first, so that a refused file adds nothing to the size.
    if (IsRefused(path) || !AddSize()) return false;
    // 256 nested includes are accepted and the next one fails.
    if (pass_.includeDepth == kMaxIncludes) {
        LogError(log_, {Platform::ToShownPath(path).c_str(),
                        ": files are included too deeply in each other"});
        // Without this, each file on the way back could go on to its next INCLUDE and descend to
        // the limit again.
        RefuseCircle();
        return false;
    }
    ++pass_.includeDepth;
    const bool read = ParseFile(path);
    --pass_.includeDepth;
    return read;
}

bool CSkinParser::OnDefineOpen(const IConstNamedAttributes&) {
    // This element must already be the last one in `opened` when its handler runs.
    pass_.opened.back().content.kind = CContent::kDefined;
    return true;
}

bool CSkinParser::OnUndefineOpen(const IConstNamedAttributes&) {
    pass_.opened.back().content.kind = CContent::kUndefined;
    return true;
}

bool CSkinParser::OnTemplateOpen(const IConstNamedAttributes& attributes) {
    // The body is stored as written, so its variables and definitions are resolved when the
    // template is used, not here.
    pass_.opened.back().content = {CContent::kRecorded, &names_->templates};
    return names_->templates.BeginDefinition(attributes);
}

bool CSkinParser::OnTemplateClose() { return names_->templates.EndDefinition(); }

bool CSkinParser::OnVariable(const IConstNamedAttributes& attributes) {
    return names_->variables.Define(attributes);
}

bool CSkinParser::OnLocalVariable(const IConstNamedAttributes& attributes) {
    // At `pass_.level` 5 the variable gets level 4: `LeaveLevels(4)` keeps it and `LeaveLevels(3)`
    // removes it.
    return names_->variables.DefineLocal(attributes, pass_.level - 1);
}

bool CSkinParser::OnScript(const IConstNamedAttributes& attributes) {
    if (!attributes.GetValue("src")) {
        LogError(log_, {"SCRIPT: missing mandatory src attribute."});
        return false;
    }
    LogWarning(log_, {"SCRIPT: current engine does not support scripts."});
    return true;
}

bool CSkinParser::OnRepeatOpen(const IConstNamedAttributes& attributes) {
    const bool hasCount = ReadIntegerOrFormula(attributes, "count", pass_.repeat.count);
    const bool hasStart = ReadIntegerOrFormula(attributes, "start", pass_.repeat.start);
    pass_.repeat.indexList = attributes.GetValue("index_list");
    if (attributes.GetValue("index_list") && attributes.GetValue("count")) {
        LogWarning(log_, {"REPEAT: index_list attribute overrides count attribute"});
    }
    pass_.repeat.indexName = ReadTextAttribute(attributes, "index_name", "index");

    // Recording starts even if a number was invalid, because `OnRepeatClose` needs the recorder.
    pass_.repeat.recorder = RecordContent(CContent::kRecorded);
    return hasCount && hasStart;
}

bool CSkinParser::OnRepeatClose() {
    // The state is moved out before the replay, since a REPEAT inside the content comes back
    // through `OnRepeatOpen` and fills `pass_.repeat` again.
    const CRepeat repeat = std::exchange(pass_.repeat, {});
    const std::unique_ptr<IParsedTemplate> content =
        repeat.recorder->GetTemplates().DetachTemplate(kContent);

    // The content may be empty, so each repetition also counts as an element.
    const auto play = [&](const char* index) {
        if (!AddSize(1)) return false;
        CNamedAttributes parameters;
        parameters.SetValue(repeat.indexName.GetString(), index);
        // Local variables of the content are removed after each repetition.
        ++pass_.level;
        content->CreateInstance(parameters, *this);
        names_->variables.LeaveLevels(--pass_.level);
        return true;
    };
    // Start 5 and count 3 give the indexes 5, 6 and 7; a count of zero or less gives none. The sum
    // is a `long long`, so a start near the largest int doesn't overflow.
    if (repeat.indexList.GetLength() == 0) {
        for (long long i = 0; i < repeat.count; ++i) {
            if (!play(std::to_string(repeat.start + i).c_str())) return false;
        }
    }
    CoreUtilities::CCharStringTokenizer indexes(repeat.indexList);
    for (indexes.MoveToBegin(); !indexes.IsAtEnd(); indexes.MoveNext()) {
        // The index is passed on as text, so a list entry need not be a number.
        if (!play(indexes.GetCurrent().GetString())) return false;
    }
    return true;
}

bool CSkinParser::ReadIntegerOrFormula(const IConstNamedAttributes& attributes, const char* name,
                                       int& value) const {
    const char* const text = ReadTextAttribute(attributes, name);
    // Text counts as a plain integer only if the parser consumed all of it; anything else is tried
    // as a formula.
    bool isNumber = CoreUtilities::ParseInt(text, value) == CoreUtilities::StringLength(text);
    if (!isNumber) {
        const std::unique_ptr<Math::IConstant> constant = BuildConstant(text);
        // Rounding errors go first, or a result just below 3 would be cut to 2. A real fraction is
        // cut, so 3.7 becomes 3.
        const double whole =
            constant ? std::trunc(Core::RemoveRoundingError(constant->GetValue())) : NAN;
        value = Core::ToInt(whole);
        // NaN equals nothing, so a formula that could not be built fails here, as does a result
        // outside the range of int.
        isNumber = value == whole;
    }
    if (isNumber) return true;

    const std::string line = std::to_string(reader_ ? reader_->GetLine() : 0);
    LogError(log_, {"Line ", line.c_str(), ":'", text, "' is an invalid formula."});
    value = 0;
    return false;
}

}  // namespace Orvel::SkinEngine
