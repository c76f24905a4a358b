#pragma once

#include "core/NamedAttributes.h"

#include <span>

namespace Orvel::SkinEngine {

class CSkinModelFactory;

/// The handlers of an element in a MODEL section, for its start tag and its end tag in each of the
/// parser's two passes (see `CSkinModelFactory`). Each may be null.
struct CModelElement {
    struct CHandlers {
        bool (*open)(CSkinModelFactory&, const Containers::IConstNamedAttributes&) = nullptr;
        bool (*close)(CSkinModelFactory&) = nullptr;
    };

    const char* name;
    CHandlers preParse;  // records the names that the element uses
    CHandlers parse;
};

/// PARAM, CURVE, STRING and the elements whose values are computed from other objects.
std::span<const CModelElement> GetObjectElements();
/// Links, which copy values from one object to another.
std::span<const CModelElement> GetLinkElements();
/// Elements that record or animate values over time, and FUNCTION_INVOKE_ACTION.
std::span<const CModelElement> GetTimeElements();
/// COLLECTION and FOREACH.
std::span<const CModelElement> GetCollectionElements();

}  // namespace Orvel::SkinEngine
