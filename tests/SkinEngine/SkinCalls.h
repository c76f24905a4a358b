/*
 * Provides a recorder for parser tests. It writes a skin to a temporary folder, parses it with
 * handlers that append each opened and closed element to a string, and collects the log as text.
 * `ExpectCalls` runs a table of cases through one recorder and compares both results. Each parse
 * registers the handlers anew and drops earlier calls and messages, so cases do not affect each
 * other.
 */
#pragma once

#include "SkinEngine/SkinParser.h"
#include "core/MemMessageLog.h"
#include "serialization/MemDataObject.h"
#include "tests/TemporaryFolder.h"

#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Orvel::SkinEngine {

/// Returns "error: ...; warning: ...; ", without information messages and without the skin's
/// folder.
inline std::string GetMessages(const CoreUtilities::CMemMessageLog& log,
                               const CTemporaryFolder& folder) {
    Core::CCharString text;
    for (const auto& message : log.GetMessages()) {
        if (message.type == Core::IMessageLog::kInformation) continue;
        text.Append(message.type == Core::IMessageLog::kError ? "error: " : "warning: ", true);
        text.AppendString(message.text);
        text.Append("; ", true);
    }
    // The folder differs from run to run. Without it, messages contain just "skin.xml" and can be
    // compared with fixed texts.
    text.Replace(folder.GetNative("").c_str(), "");
    return text.GetString();
}

/// Parses skins and records the calls of their handlers: "X a=1 b=2; /X; ".
class CSkinCalls {
public:
    using CAttributes = Containers::IConstNamedAttributes;

    explicit CSkinCalls(const char* root = "MODEL") : root_(root) {}

    bool Parse(const std::string& skin) {
        parser.SetRootElementName(root_);
        RegisterHandlers();
        return parser.Parse(folder.Write("skin.xml", skin).c_str());
    }

    void RegisterHandlers() {
        calls.clear();
        log.ClearAll();
        // Must come before the registrations below, since it would remove them, including those of
        // the preprocessor.
        parser.ClearElementHandlers();
        parser.RegisterPreprocessorHandlers();
        for (const char* name : {"MODEL", "X", "Y", "Z", "K", "COLLECTION"}) {
            // The handlers keep a pointer to this object, so it must stay where it is for as long
            // as the parser may call them.
            parser.RegisterOpenHandler(name, std::bind_front(&CSkinCalls::Open, this, name));
            parser.RegisterCloseHandler(name, std::bind_front(&CSkinCalls::Close, this, name));
        }
    }

    std::string GetMessages() const { return SkinEngine::GetMessages(log, folder); }

    const CTemporaryFolder folder;
    CoreUtilities::CMemMessageLog log;
    // Takes the address of the log, which is therefore declared before it.
    CSkinParser parser{&log};
    std::string calls;
    // The recorded content of the last COLLECTION, and the state of the parser there.
    std::unique_ptr<IParsedTemplate> content;
    Serialization::CMemDataObject state;

private:
    bool Open(const std::string& name, const CAttributes& attributes) {
        calls += name;
        const std::unique_ptr<Containers::IConstValueIterator<const char*>> names(
            attributes.CreateNamesIterator());
        // Attributes are recorded in the order of the iterator, so `<X a='1' b='2'/>` gives "X a=1
        // b=2; /X; ".
        for (names->MoveToBegin(); !names->IsAtEnd(); names->MoveNext()) {
            const char* const attribute = names->GetCurrent();
            calls += std::string(" ") + attribute + "=" + attributes.GetValue(attribute);
        }
        calls += "; ";
        // Starts a recording that the handler for the closing tag ends.
        if (name == "COLLECTION") parser.BeginContentRecording(attributes);
        // An attribute named "fails", whatever its value, lets a skin test how the parser treats a
        // handler that reports an error.
        if (!attributes.GetValue("fails")) return true;
        log.Log(Core::IMessageLog::kError, "failed", 0);
        return false;
    }
    bool Close(const std::string& name) {
        calls += "/" + name + "; ";
        if (name == "COLLECTION") {
            // Replaces the content of an earlier collection, so only the last one can be examined
            // after parsing.
            content = parser.EndContentRecording().content;
            parser.GetPublicState().Serialize(state);
        }
        return true;
    }

    // Only the pointer is kept, so the text must live as long as this object. A literal does.
    const char* const root_;
};

struct CSkinCase {
    const char* content;  // of the root element
    const char* calls;
    const char* messages = "";
};

/// Parses the content of each case, and checks the calls and messages. Parsing must fail if it logs
/// errors, and otherwise succeed. `files` are written beside the skin.
inline void ExpectCalls(std::initializer_list<CSkinCase> cases,
                        std::initializer_list<std::pair<const char*, const char*>> files = {}) {
    CSkinCalls skin;
    for (const auto& [name, text] : files) skin.folder.Write(name, text);
    for (const auto& [content, calls, messages] : cases) {
        const bool parsed = skin.Parse(std::string("<MODEL>") + content + "</MODEL>");
        // The root element is recorded too. It must be closed even in cases that log errors, so a
        // failing handler may not cut the record short.
        EXPECT_EQ(skin.calls, std::string("MODEL; ") + calls + "/MODEL; ") << content;
        EXPECT_EQ(skin.GetMessages(), messages) << content;
        // Ties the result to the log: warnings alone must not make parsing fail, and a failure
        // without an error message is not accepted either.
        EXPECT_EQ(parsed, skin.log.GetMessagesCount(Core::IMessageLog::kError) == 0) << content;
    }
}

}  // namespace Orvel::SkinEngine
