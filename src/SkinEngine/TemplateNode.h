#pragma once

#include "SkinEngine/ParsedTemplate.h"
#include "serialization/Serializable.h"

#include <list>
#include <string>

namespace Orvel::SkinEngine {

/// A recorded element and its content. References such as "$name$" are not yet replaced in its
/// attributes.
class CTemplateNode : public virtual Serialization::ISerializable {
public:
    CTemplateNode() = default;
    CTemplateNode(const char* name, const Containers::IConstNamedAttributes& attributes,
                  const std::string& place = "")
        : name(name), attributes(attributes), place(place) {}

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// A loaded template has no place for inner content, since `isPlaceholder` is not saved.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

    Core::CCharString name;
    Containers::CNamedAttributes attributes;
    std::string place;  // for messages; not saved
    std::list<CTemplateNode> children;
    /// Marks the place of the inner content. Replays leave out the marked element itself.
    bool isPlaceholder = false;
};

/// A template. Its children are the content of the definition, and its attributes are the default
/// values of the parameters.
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
