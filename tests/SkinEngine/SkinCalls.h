#pragma once

#include "SkinEngine/SkinParser.h"
#include "core/MemMessageLog.h"
#include "tests/TemporaryFolder.h"

#include <memory>
#include <string>
#include <vector>

namespace Orvel::SkinEngine {

/// Parses skins and writes down which handlers are called: "X a=1 b=2; /X; ".
class CSkinCalls {
public:
    using CAttributes = Containers::IConstNamedAttributes;

    explicit CSkinCalls(const char* root = "MODEL") : root_(root) {}

    bool Parse(const std::string& skin) {
        calls.clear();
        log.ClearAll();
        parser.ClearElementHandlers();
        parser.RegisterPreprocessorHandlers();
        parser.SetRootElementName(root_);
        for (const char* name : {"MODEL", "X", "Y", "Z", "K", "COLLECTION"}) {
            parser.RegisterOpenHandler(name, std::make_unique<COpen>(*this, name));
            parser.RegisterCloseHandler(name, std::make_unique<CClose>(*this, name));
        }
        return parser.Parse(folder.Write("skin.xml", skin).c_str());
    }

    /// "error: ...; warning: ...; ", without the information.
    std::string GetMessages() const {
        std::string text;
        for (const auto& message : log.GetMessages()) {
            if (message.type == Core::IMessageLog::kInformation) continue;
            text += message.type == Core::IMessageLog::kError ? "error: " : "warning: ";
            text += std::string(message.text.GetString()) + "; ";
        }
        return text;
    }

    const CTemporaryFolder folder;
    CoreUtilities::CMemMessageLog log;
    CSkinParser parser{&log};
    std::string calls;
    std::unique_ptr<IParsedTemplate> collected;  // by the last COLLECTION

private:
    struct COpen : CSkinParser::COpenHandler {
        COpen(CSkinCalls& owner, const char* name) : owner(owner), name(name) {}
        bool Execute(const CAttributes& attributes) override {
            owner.calls += name;
            const std::unique_ptr<Containers::IConstValueIterator<const char*>> names(
                attributes.CreateNamesIterator());
            for (names->MoveToBegin(); !names->IsAtEnd(); names->MoveNext()) {
                const char* const attribute = names->GetCurrent();
                owner.calls += std::string(" ") + attribute + "=" + attributes.GetValue(attribute);
            }
            owner.calls += "; ";
            if (name == "COLLECTION") owner.parser.BeginContentRecording(attributes);
            return !attributes.GetValue("fails");
        }
        CSkinCalls& owner;
        const std::string name;
    };
    struct CClose : CSkinParser::CCloseHandler {
        CClose(CSkinCalls& owner, const char* name) : owner(owner), name(name) {}
        bool Execute() override {
            owner.calls += "/" + name + "; ";
            if (name == "COLLECTION") {
                owner.collected = owner.parser.EndContentRecording().content;
            }
            return true;
        }
        CSkinCalls& owner;
        const std::string name;
    };

    const char* const root_;
};

}  // namespace Orvel::SkinEngine
