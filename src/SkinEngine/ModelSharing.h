#pragma once

#include "datamodel/capture/CaptureObject.h"

namespace Orvel::SkinEngine {

class CSkinModelExposure;
class ISkinModel;

// A model shares its exposed objects with another model. Their names there begin with the name of
// the first model, as in "shared.gain". If that model has no name, they stay the same. If `used` is
// not null, only the names in it are shared. The functions return false if the target refused an
// object, but still add the others.

/// Both models live on one thread. The target borrows the source's objects, and must be destroyed
/// first.
bool PublishModelObjects(ISkinModel& target, ISkinModel& source, const CSkinModelExposure* used);

/// Removes the objects of a collection item from the model that shows them.
void RemoveModelObjects(ISkinModel& model, ISkinModel& item);

/// Shares the objects of a source on another thread through proxies. Both models need a thread
/// invoker. Call this on the target's thread. The source's objects must outlive the proxies, except
/// for the items of collections: if the source removes an item, its proxies show the last values.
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
