/*
 * Builds and copies curve descriptors, leaving the storage to the base class.
 */
#include "datamodel/objects/CurveInfo.h"

namespace Orvel::DataModel::Objects {

CCurveInfo::CCurveInfo(const char* name, const IConstParamInfo& x, const IConstParamInfo& y)
    : TFunctionInfo(name, "") {
    GetXInfo().Assign(x);
    GetYInfo().Assign(y);
}

CCurveInfo::CCurveInfo(const IConstCurveInfo& source) : CCurveInfo() { Assign(source); }

void CCurveInfo::Assign(const IConstCurveInfo& source) {
    // Assigning an object to itself copies nothing, but still notifies.
    if (&source != this) {
        // `Store` silences the axes' events, so listeners get just the one below.
        Store(source, {&source.GetXInfo(), &source.GetYInfo()}, &source.GetDefaultCurve());
    }
    NotifyChanged();
}

}  // namespace Orvel::DataModel::Objects
