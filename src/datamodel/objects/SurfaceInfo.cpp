/*
 * Copies a surface's three axes and default function in one step through the base's Store.
 */
#include "datamodel/objects/SurfaceInfo.h"

namespace Orvel::DataModel::Objects {

void CSurfaceInfo::Assign(const IConstSurfaceInfo& source) {
    // Self-assignment skips the copy but still notifies.
    if (&source != this) {
        Store(source, {&source.GetXInfo(), &source.GetYInfo(), &source.GetZInfo()},
              &source.GetDefaultSurface());
    }
    NotifyChanged();
}

}  // namespace Orvel::DataModel::Objects
