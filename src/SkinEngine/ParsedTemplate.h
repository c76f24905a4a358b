#pragma once

#include "SkinEngine/ParserElementHandler.h"

#include <memory>

namespace Orvel::SkinEngine {

/// A replay of a template that has paused at the place for the inner content. The inner content
/// consists of the elements inside the element that uses the template. The template must outlive
/// the replay.
class IParsedTemplateInstance {
public:
    virtual ~IParsedTemplateInstance() = default;

    /// Continues the replay. Returns true if it is complete.
    virtual bool Resume() = 0;
};

/// A recorded sequence of elements, which can be replayed any number of times.
class IParsedTemplate {
public:
    virtual ~IParsedTemplate() = default;

    /// Replays the template's elements to the handler, up to the place for the inner content. Each
    /// "$name$" is replaced with the attribute of that name, or else with the template's default.
    /// Returns null if that was the whole template. Otherwise returns an instance that replays the
    /// rest. The handler must outlive this instance.
    virtual std::unique_ptr<IParsedTemplateInstance> CreateInstance(
        const Containers::IConstNamedAttributes& attributes, IParserElementHandler& handler) = 0;
    /// Returns how deeply replays of this template are nested at the moment.
    virtual int GetActiveInstantiations() const = 0;
};

}  // namespace Orvel::SkinEngine
