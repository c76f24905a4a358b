#pragma once

#include "SkinEngine/PublishProperty.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"

#include <string>

namespace Orvel::SkinEngine {

/// Publishes a numeric property of an object that an element has built, under its "id". The
/// arguments after `key` are as in `PublishProperty`.
template <class TOwner, class... TAccess>
bool PublishWidgetProperty(CSkinUIElementsHandler& handler,
                           const Containers::IConstNamedAttributes& attributes,
                           const std::string& key, const CPropertyInfo& info, TOwner& owner,
                           TAccess... access) {
    return PublishProperty(handler.GetModelFactory(), attributes.GetValue("id"), key.c_str(), info,
                           &owner, access...);
}

}  // namespace Orvel::SkinEngine
