#pragma once

#include "datamodel/capture/CaptureObject.h"

namespace Orvel::SkinEngine {

class CSkinModelExposure;
class ISkinModel;

// `PublishModelObjects` and `AddMTProxies` share the exposed objects of `source` with `target`. In
// the target, the names of the objects begin with the name of the source, as in "shared.gain". If
// the source has no name, they stay the same. If `used` is not null, only objects whose new names
// it contains are shared. Both functions return false if the target already has an object with one
// of these names, but still add the others.

/// Both models must belong to the same thread. The target borrows the source's objects, so it must
/// be destroyed first.
bool PublishModelObjects(ISkinModel& target, ISkinModel& source, const CSkinModelExposure* used);

/// Removes the objects of `item`, the model of a collection item, from the model of the whole skin.
void RemoveModelObjects(ISkinModel& model, ISkinModel& item);

/// For a source on another thread: the target gets proxies of the objects. Both models need a
/// thread invoker. Call this on the target's thread. The source's objects must outlive the proxies,
/// except for those of collection items: if the source removes an item, the proxies of its objects
/// show the last values.
bool AddMTProxies(ISkinModel& target, ISkinModel& source, const CSkinModelExposure* used);

// These functions return the `ESkinObjectFlags` for an object. The pointer only selects the kind of
// object, and may be null. Without `used`, they return all flags but those for a parameter's
// minimum and maximum.
unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name,
                      const DataModel::IConstCaptureParam*);
unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name,
                      const DataModel::IConstCaptureCurve*);
unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name,
                      const DataModel::IConstCaptureSurface*);
unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name,
                      const DataModel::IConstCaptureString*);

}  // namespace Orvel::SkinEngine
