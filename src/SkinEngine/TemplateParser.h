#pragma once

#include "SkinEngine/TemplateNode.h"
#include "core/MessageLog.h"
#include "serialization/NamedObjects.h"

#include <memory>
#include <vector>

namespace Orvel::SkinEngine {

/// Templates by their ids.
class CTemplatesMap : public virtual Serialization::ISerializable {
public:
    /// Null when there is none. It stays here.
    IParsedTemplate* FindTemplate(const char* id) const;
    /// The same, but it is given away.
    std::unique_ptr<IParsedTemplate> DetachTemplate(const char* id);
    /// Replaces the one of the same id.
    CTemplateRootNode& AddTemplate(const char* id,
                                   const Containers::IConstNamedAttributes& attributes);
    void Clear() { templates_.clear(); }

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    Serialization::TNamedObjects<CTemplateRootNode> templates_;
};

/// Records what certain elements contain, as templates.
class CTemplateParser {
public:
    /// The recorded elements are called `element`, and `placeholder` stands for the inner content;
    /// "" for none. The log may be null.
    CTemplateParser(const char* element, const char* placeholder, Core::IMessageLog* log)
        : element_(element), placeholder_(placeholder), log_(log) {}

    /// Begins the template that the attribute "id" names. Without an id, or when there is one of
    /// that id, nothing is recorded up to the end.
    bool BeginDefinition(const Containers::IConstNamedAttributes& attributes);
    bool EndDefinition();
    void RecordOpenElement(const char* name, const Containers::IConstNamedAttributes& attributes);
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
    int nestedDefinitions_ = 0;           // those have placeholders of their own
    bool hasPlaceholder_ = false;
};

}  // namespace Orvel::SkinEngine
