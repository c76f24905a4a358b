#pragma once

#include "SkinEngine/ParsedTemplate.h"
#include "serialization/Serializable.h"

#include <list>

namespace Orvel::SkinEngine {

/// A recorded element with all that it contains. References are still in its attributes.
class CTemplateNode : public virtual Serialization::ISerializable {
public:
    CTemplateNode() = default;
    CTemplateNode(const char* name, const Containers::IConstNamedAttributes& attributes)
        : name(name), attributes(attributes) {}

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// Whoever plays what was read finds no place for inner content.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

    Core::CCharString name;
    Containers::CNamedAttributes attributes;
    std::list<CTemplateNode> children;
    /// Marks where inner content goes; it is never played itself.
    bool isPlaceholder = false;
};

/// A template: what its definition contains. Its attributes are the defaults of the parameters.
class CTemplateRootNode : public CTemplateNode, public virtual IParsedTemplate {
public:
    using CTemplateNode::CTemplateNode;

    std::unique_ptr<IParsedTemplateInstance> CreateInstance(
        const Containers::IConstNamedAttributes& attributes,
        IParserElementHandler& handler) override;
    int GetActiveInstantiations() const override { return active_; }

private:
    class CInstance;

    int active_ = 0;
};

}  // namespace Orvel::SkinEngine
