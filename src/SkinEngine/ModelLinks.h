#pragma once

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/SkinModelFactory.h"
#include "datamodel/capture/MultipleCaptureObjectLink.h"

namespace Orvel::SkinEngine {

/// Returns true if all these attributes exist and are not empty. Otherwise logs an error with
/// `message` and the name of the first attribute that is missing or empty.
bool HasAttributes(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes,
                   std::initializer_list<const char*> names, const char* message);
/// Returns true if a link has the attributes "from" and "to". Otherwise logs an error.
bool HasLinkEnds(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes);

/// Reads the attributes that all links with several sources and targets have: "trigger_condition",
/// "from", "to" and "enabled".
template <class TSource, class TTarget>
bool ConnectMultipleLink(CSkinModelFactory& factory,
                         const Containers::IConstNamedAttributes& attributes,
                         DataModel::TMultipleCaptureObjectLink<TSource, TTarget>& link) {
    using CLink = DataModel::TMultipleCaptureObjectLink<TSource, TTarget>;
    link.SetTransferOnModifyOnly(AttributeEquals(attributes, "trigger_condition", "modify"));
    if (!HasLinkEnds(factory, attributes)) return false;
    for (const std::string& id : ReadIds(attributes, "from")) {
        factory.ConnectLater(id.c_str(), &link, &CLink::AddSource, &CLink::RemoveSource);
    }
    for (const std::string& id : ReadIds(attributes, "to")) {
        factory.ConnectLater(id.c_str(), &link, &CLink::AddTarget, &CLink::RemoveTarget);
    }
    return ReadEnabledAttribute(factory, link, attributes);
}

}  // namespace Orvel::SkinEngine
