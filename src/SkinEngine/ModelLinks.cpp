#include "SkinEngine/ModelLinks.h"

#include "SkinEngine/ParseMessages.h"

namespace Orvel::SkinEngine {

bool HasLinkEnds(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes) {
    for (const char* const end : {"to", "from"}) {
        const char* const ids = attributes.GetValue(end);
        if (ids && *ids) continue;
        LogError(factory.GetMessageLog(), {factory.GetParser().GetElementName(),
                                           ": invalid link, missing ", end, " attribute."});
        return false;
    }
    return true;
}

}  // namespace Orvel::SkinEngine
