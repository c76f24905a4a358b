/*
 * Records the elements inside a definition as a tree and keeps the templates by id.
 * `BeginDefinition` puts the new root on a stack; each opened element becomes the last child of
 * the top and is pushed, and closing it pops it, so the calls must be paired. If a definition is
 * refused, the stack stays empty and its content is only checked for nested definitions.
 */
#include "SkinEngine/TemplateParser.h"

#include "SkinEngine/ParseMessages.h"

#include <utility>

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;

IParsedTemplate* CTemplatesMap::FindTemplate(const char* id) const {
    const auto found = templates_.find(id);
    return found != templates_.end() ? found->second.get() : nullptr;
}

std::unique_ptr<IParsedTemplate> CTemplatesMap::DetachTemplate(const char* id) {
    const auto found = templates_.find(id);
    if (found == templates_.end()) return nullptr;
    // Only the ownership moves, so pointers from `FindTemplate` stay valid as long as the caller
    // keeps the result.
    return std::move(templates_.extract(found).mapped());
}

CTemplateRootNode& CTemplatesMap::AddTemplate(const char* id,
                                              const IConstNamedAttributes& attributes) {
    auto root = std::make_unique<CTemplateRootNode>(id, attributes);
    // The id becomes the name of the root and is no parameter: of id="Knob" size="3", only size
    // remains as a default.
    root->attributes.RemoveValue("id");
    return *(templates_[id] = std::move(root));
}

bool CTemplatesMap::Serialize(Serialization::IWriteDataStream& stream) const {
    return Serialization::WriteNamedObjects<CTemplateRootNode&>(stream, templates_);
}

bool CTemplatesMap::DeSerialize(const Serialization::IReadDataStream& stream) {
    return Serialization::ReadNamedObjects<CTemplateRootNode&>(stream, templates_);
}

bool CTemplateParser::BeginDefinition(const IConstNamedAttributes& attributes) {
    const char* const id = attributes.GetValue("id");
    if (!id) {
        LogError(log_, {"id attribute missing in template definition."});
        return !log_;
    }
    // The first definition wins. `AddTemplate` would destroy the old template, although pointers
    // to it may still be in use.
    if (templates_.FindTemplate(id)) {
        LogError(log_, {"'", id, "': template already defined."});
        return !log_;
    }
    opened_.push_back(&templates_.AddTemplate(id, attributes));
    return true;
}

bool CTemplateParser::EndDefinition() {
    if (!opened_.empty()) opened_.pop_back();
    hasPlaceholder_ = false;
    return true;
}

void CTemplateParser::RecordOpenElement(const char* name, const IConstNamedAttributes& attributes,
                                        const std::string& place) {
    // Counted even if nothing is recorded, because `RecordCloseElement` counts down in that case
    // too. The tags of the outer definition must not come here, or they would count as nested.
    if (element_ == name) ++nestedDefinitions_;
    if (opened_.empty()) return;
    // The children are in a `std::list`, so adding one does not move the nodes that the stack
    // points to.
    CTemplateNode& node = opened_.back()->children.emplace_back(name, attributes, place);
    node.isPlaceholder = IsPlaceholder(name);
    opened_.push_back(&node);
}

// True only for the first placeholder of the current definition. One in a nested definition
// belongs to that definition, and a repeated one gets a warning; both are recorded as ordinary
// elements.
bool CTemplateParser::IsPlaceholder(const char* name) {
    if (nestedDefinitions_ > 0 || placeholder_.GetLength() == 0 || !(placeholder_ == name)) {
        return false;
    }
    if (!std::exchange(hasPlaceholder_, true)) return true;
    LogWarning(log_, {name, ": cannot be used multiple times within a TEMPLATE"});
    return false;
}

void CTemplateParser::RecordCloseElement(const char* name) {
    if (!opened_.empty()) opened_.pop_back();
    if (element_ == name) --nestedDefinitions_;
}

void CTemplateParser::Clear() {
    // The stack points into the templates, so it is emptied with them.
    opened_.clear();
    templates_.Clear();
    nestedDefinitions_ = 0;
    hasPlaceholder_ = false;
}

}  // namespace Orvel::SkinEngine
