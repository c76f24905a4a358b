#pragma once

#include "core/Capture.h"

namespace Orvel::DataModel {

/// An object that holds copies of curves or surfaces of others, such as a formula. Writing what it
/// makes of them back into one of them would make both grow with every change.
class IDependent {
public:
    virtual ~IDependent() = default;

    /// Asks `DependsOn` of each curve and surface that it reads.
    virtual bool ReadsFrom(const Core::IConstCapture& source) const = 0;
};

/// Whether the object is the source or holds copies of it, directly or through others.
inline bool DependsOn(const Core::IConstCapture& object, const Core::IConstCapture& source) {
    if (&object == &source) return true;
    const auto* const dependent = dynamic_cast<const IDependent*>(&object);
    return dependent && dependent->ReadsFrom(source);
}

}  // namespace Orvel::DataModel
