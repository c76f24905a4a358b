#pragma once

#include "core/NamedAttributes.h"

#include <string>

namespace Orvel::SkinEngine {

/// Receives the elements of a skin one by one, from a file or from a recording. Each element is
/// closed after its content. The functions return false if the element failed, which does not stop
/// the parser. `place` is the position of the element, for messages: "skin.xml, line 12".
class IParserElementHandler {
public:
    virtual ~IParserElementHandler() = default;

    virtual bool OpenElement(const char* name, const Containers::IConstNamedAttributes& attributes,
                             const std::string& place) = 0;
    virtual bool CloseElement(const char* name) = 0;
};

}  // namespace Orvel::SkinEngine
