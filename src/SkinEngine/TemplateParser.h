#pragma once

#include "SkinEngine/TemplateNode.h"
#include "core/MessageLog.h"
#include "serialization/NamedObjects.h"

#include <memory>
#include <string>
#include <vector>

namespace Orvel::SkinEngine {

/// Templates by id.
class CTemplatesMap : public virtual Serialization::ISerializable {
public:
    /// Returns null if there is no template with this id. The map still owns the template.
    IParsedTemplate* FindTemplate(const char* id) const;
    /// The same, but removes the template from the map.
    std::unique_ptr<IParsedTemplate> DetachTemplate(const char* id);
    /// If the id is already taken, the new template replaces the old one.
    CTemplateRootNode& AddTemplate(const char* id,
                                   const Containers::IConstNamedAttributes& attributes);
    void Clear() { templates_.clear(); }

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    Serialization::TNamedObjects<CTemplateRootNode> templates_;
};

/// Records the content of elements as templates.
class CTemplateParser {
public:
    /// Elements named `element` define templates. In a template, the element named `placeholder`
    /// marks the place of the inner content. Either name may be "" if there are no such elements.
    /// The log may be null.
    CTemplateParser(const char* element, const char* placeholder, Core::IMessageLog* log)
        : element_(element), placeholder_(placeholder), log_(log) {}

    /// Begins a template, whose id is in the attribute "id". If the id is missing or already taken,
    /// the content of the definition is not recorded, and the result is false unless the log is
    /// null.
    bool BeginDefinition(const Containers::IConstNamedAttributes& attributes);
    bool EndDefinition();
    void RecordOpenElement(const char* name, const Containers::IConstNamedAttributes& attributes,
                           const std::string& place);
    void RecordCloseElement(const char* name);
    void Clear();

    CTemplatesMap& GetTemplates() { return templates_; }

private:
    bool IsPlaceholder(const char* name);

    const Core::CCharString element_;
    const Core::CCharString placeholder_;
    Core::IMessageLog* const log_;

    CTemplatesMap templates_;
    std::vector<CTemplateNode*> opened_;  // the template and the open elements in it
    int nestedDefinitions_ = 0;  // definitions inside the current one, with their own placeholders
    bool hasPlaceholder_ = false;
};

}  // namespace Orvel::SkinEngine
