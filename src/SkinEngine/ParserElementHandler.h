#pragma once

#include "core/NamedAttributes.h"

namespace Orvel::SkinEngine {

/// Takes the elements of a skin one by one, as they are read from a file or replayed from a
/// recording. Every open element is closed again, after all that it contains. False means that the
/// element failed; the next one comes all the same.
class IParserElementHandler {
public:
    virtual ~IParserElementHandler() = default;

    virtual bool OpenElement(const char* name,
                             const Containers::IConstNamedAttributes& attributes) = 0;
    virtual bool CloseElement(const char* name) = 0;
};

}  // namespace Orvel::SkinEngine
