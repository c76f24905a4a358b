#pragma once

#include "SkinEngine/ParserElementHandler.h"

#include <memory>

namespace Orvel::SkinEngine {

/// A replay that waits at the place of the inner content. It refers to its template.
class IParsedTemplateInstance {
public:
    virtual ~IParsedTemplateInstance() = default;

    /// Plays on. True when that was the rest.
    virtual bool Resume() = 0;
};

/// A recorded run of elements, which can be played any number of times.
class IParsedTemplate {
public:
    virtual ~IParsedTemplate() = default;

    /// Plays the elements into the handler, up to the place of the inner content. There every
    /// "$name$" has become the attribute of that name, or the template's default for it. Null when
    /// nothing is left to play; otherwise the handler must outlive the instance.
    virtual std::unique_ptr<IParsedTemplateInstance> CreateInstance(
        const Containers::IConstNamedAttributes& attributes, IParserElementHandler& handler) = 0;
    /// How many replays are playing right now, each inside the one before.
    virtual int GetActiveInstantiations() const = 0;
};

}  // namespace Orvel::SkinEngine
