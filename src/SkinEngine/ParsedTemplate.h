#pragma once

#include "SkinEngine/ParserElementHandler.h"

#include <memory>

namespace Orvel::SkinEngine {

/// A replay that has paused at the place of the inner content. These are the elements inside the
/// element that uses the template. The template must outlive the replay.
class IParsedTemplateInstance {
public:
    virtual ~IParsedTemplateInstance() = default;

    /// Continues the replay. Returns true if it is complete.
    virtual bool Resume() = 0;
};

/// A recorded sequence of elements, which can be played any number of times.
class IParsedTemplate {
public:
    virtual ~IParsedTemplate() = default;

    /// Sends the elements to the handler, up to the place of the inner content. Each "$name$" is
    /// replaced with the attribute of that name, or with the template's default for it. Returns
    /// null if the replay is complete; otherwise the handler must outlive the instance.
    virtual std::unique_ptr<IParsedTemplateInstance> CreateInstance(
        const Containers::IConstNamedAttributes& attributes, IParserElementHandler& handler) = 0;
    /// Returns how many replays of this template are running now, one inside the other.
    virtual int GetActiveInstantiations() const = 0;
};

}  // namespace Orvel::SkinEngine
