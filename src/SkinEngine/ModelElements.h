#pragma once

#include "core/NamedAttributes.h"

#include <span>

namespace Orvel::SkinEngine {

class CSkinModelFactory;

/// What a model does with an element: a handler for the open tag and one for the close tag in each
/// pass, all of which may be missing.
struct CModelElement {
    struct CHandlers {
        bool (*open)(CSkinModelFactory&, const Containers::IConstNamedAttributes&) = nullptr;
        bool (*close)(CSkinModelFactory&) = nullptr;
    };

    const char* name;
    CHandlers preParse;  // notes the names that the element uses
    CHandlers parse;
};

/// PARAM, CURVE, STRING and what is computed of them.
std::span<const CModelElement> GetObjectElements();
/// What carries values from one object to another.
std::span<const CModelElement> GetLinkElements();
/// What records and moves values over time, and FUNCTION_INVOKE_ACTION.
std::span<const CModelElement> GetTimeElements();
/// COLLECTION and FOREACH.
std::span<const CModelElement> GetCollectionElements();

}  // namespace Orvel::SkinEngine
