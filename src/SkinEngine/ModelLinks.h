#pragma once

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/ModelAttributes.h"
#include "SkinEngine/SkinModelFactory.h"
#include "datamodel/capture/MultipleCaptureObjectLink.h"

namespace Orvel::SkinEngine {

/// Whether all attributes are there and not empty; the log hears of the first one that is not.
bool HasAttributes(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes,
                   std::initializer_list<const char*> names, const char* message);
/// Whether a link says where it leads "from" and "to"; the log hears when it does not.
bool HasLinkEnds(CSkinModelFactory& factory, const Containers::IConstNamedAttributes& attributes);

/// Connects a link to the lists of objects that its element names, and enables it.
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
