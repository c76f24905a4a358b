/*
 * Saves and loads recorded elements as a tree, and replays a template into an element handler.
 * `CreateInstance` plays the content up to the placeholder and hands back the paused replay, so
 * that the inner content can be sent before `Resume` plays the rest. A replay only keeps pointers
 * and iterators into the recorded tree, so the template must outlive it and its nodes must stay in
 * place meanwhile.
 */
#include "SkinEngine/TemplateNode.h"

#include "SkinEngine/AttributeSubstitution.h"
#include "serialization/NamedAttributesSerializer.h"
#include "serialization/StreamUtilities.h"

#include <utility>
#include <vector>

namespace Orvel::SkinEngine {

using Containers::CNamedAttributes;
using Serialization::GetItemName;

bool CTemplateNode::Serialize(Serialization::IWriteDataStream& stream) const {
    bool written = WriteValue(stream, "name", name);
    // `&=` does not short-circuit, so the remaining parts are still written after one has failed.
    written &=
        stream.WriteObject("attributes", Serialization::CNamedAttributesSerializer(attributes));
    written &= stream.WriteInt("childrenCount", static_cast<int>(children.size()));
    int i = 0;
    for (const CTemplateNode& child : children) {
        written &= stream.WriteObject(GetItemName("child", i++).GetString(), child);
    }
    return written;
}

// Appends to `children`, so it expects a new node. After a failure, the node can keep the part
// that was read until then.
bool CTemplateNode::DeSerialize(const Serialization::IReadDataStream& stream) {
    Serialization::CNamedAttributesDeSerializer attributesReader(attributes);
    bool read = ReadValue(stream, "name", name);
    read &= stream.ReadObject("attributes", attributesReader);
    const std::optional<int> count = Serialization::ReadCount(stream, "childrenCount");
    if (!read || !count) return false;
    for (int i = 0; i < *count; ++i) {
        CTemplateNode child;
        if (!stream.ReadObject(GetItemName("child", i).GetString(), child)) return false;
        children.push_back(std::move(child));
    }
    return true;
}

/// A replay of a template. Its position is in a list instead of on the call stack, so that it can
/// pause at the placeholder.
class CTemplateRootNode::CInstance : public virtual IParsedTemplateInstance {
public:
    CInstance(CTemplateRootNode& root, const Containers::IConstNamedAttributes& attributes,
              IParserElementHandler& handler)
        : root_(root), parameters_(root.attributes), handler_(handler) {
        // The parameters start with the defaults of the template, and the attributes of this use
        // are then copied over them.
        CopyAttributes(attributes, parameters_);
        opened_.push_back({&root, root.children.begin()});
    }

    bool Resume() override {
        // Counts only while elements are being sent, not during the pause. If the handler creates
        // another instance of the same template from within this call, it finds a count of 1
        // before that one starts.
        ++root_.active_;
        const bool isComplete = Play();
        --root_.active_;
        return isComplete;
    }

private:
    struct COpenNode {
        const CTemplateNode* node;
        std::list<CTemplateNode>::const_iterator next;
    };

    // Returns false at the placeholder and true at the end. For the children A, placeholder, C,
    // the first call opens and closes A and returns false; the second opens and closes C and
    // returns true.
    bool Play() {
        for (;;) {
            COpenNode& parent = opened_.back();
            if (parent.next != parent.node->children.end()) {
                // Moves on before anything else: after a pause, the placeholder must not be met
                // again, and `Open` can reallocate the list, which makes `parent` invalid.
                const CTemplateNode& child = *parent.next++;
                if (child.isPlaceholder) return false;
                Open(child);
            } else if (opened_.size() > 1) {
                // The name belongs to the recorded node, so it outlives the list entry that is
                // removed next.
                const char* const name = parent.node->name.GetString();
                opened_.pop_back();
                handler_.CloseElement(name);
            } else {
                return true;
            }
        }
    }

    void Open(const CTemplateNode& node) {
        // Replaces the references in a copy, since the next replay needs the recorded ones.
        CNamedAttributes attributes(node.attributes);
        SubstituteAttributeReferences(parameters_, attributes);
        opened_.push_back({&node, node.children.begin()});
        handler_.OpenElement(node.name.GetString(), attributes, node.place);
    }

    CTemplateRootNode& root_;
    CNamedAttributes parameters_;
    IParserElementHandler& handler_;
    std::vector<COpenNode> opened_;  // beginning with the root
};

std::unique_ptr<IParsedTemplateInstance> CTemplateRootNode::CreateInstance(
    const Containers::IConstNamedAttributes& attributes, IParserElementHandler& handler) {
    auto instance = std::make_unique<CInstance>(*this, attributes, handler);
    // Null is not an error: the template had no placeholder and has been played completely.
    if (instance->Resume()) return nullptr;
    return instance;
}

}  // namespace Orvel::SkinEngine
