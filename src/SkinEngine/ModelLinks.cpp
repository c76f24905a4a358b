/*
 * Goes through the required attributes in the order given and stops at the first that is absent or
 * an empty string, so a call logs one error at most; a link's "to" is checked before its "from".
 */
#include "SkinEngine/ModelLinks.h"

namespace Orvel::SkinEngine {

bool HasAttributes(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes,
                   std::initializer_list<const char*> names, const char* message) {
    for (const char* const name : names) {
        const char* const value = attributes.GetValue(name);
        if (value && *value) continue;
        factory.LogElementError(
            {factory.GetParser().GetElementName(), message, name, " attribute."});
        return false;
    }
    return true;
}

bool HasLinkEnds(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes) {
    return HasAttributes(factory, attributes, {"to", "from"}, ": invalid link, missing ");
}

}  // namespace Orvel::SkinEngine
