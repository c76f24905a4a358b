#pragma once

#include "datamodel/capture/CaptureObject.h"

namespace Orvel::SkinEngine {

class CSkinModelExposure;
class ISkinModel;

// What one model shows to another are its exposed objects, under its own name: "shared.gain", or
// "gain" for a model without a name. With `used`, the names that a skin uses, only those appear.
// False when the target has refused one, which keeps no other back.

/// Both models live on one thread. The target holds the source's own objects and goes before it.
bool PublishModelObjects(ISkinModel& target, ISkinModel& source, const CSkinModelExposure* used);

/// Takes the objects of a collection's item back from the model that shows them.
void RemoveModelObjects(ISkinModel& model, ISkinModel& item);

/// For a source on another thread, whose objects get proxies. Both models need a thread invoker,
/// and the caller is on the target's thread. An object lives as long as its proxy, unless a
/// collection of the source takes it back: then the proxy stays, and shows what it showed last.
bool AddMTProxies(ISkinModel& target, ISkinModel& source, const CSkinModelExposure* used);

// The `ESkinObjectFlags` for an object of the kind that the pointer says; it may be null. Without
// `used` they are all but a parameter's minimum and maximum.
unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name,
                      const DataModel::IConstCaptureParam*);
unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name,
                      const DataModel::IConstCaptureCurve*);
unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name,
                      const DataModel::IConstCaptureSurface*);
unsigned GetUsedFlags(const CSkinModelExposure* used, const char* name,
                      const DataModel::IConstCaptureString*);

}  // namespace Orvel::SkinEngine
