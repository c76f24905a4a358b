/*
 * Stores a descriptor's texts before it notifies, so that listeners read the new ones, and gives
 * "" for texts that CObjectInfo lacks.
 */
#include "datamodel/objects/ObjectInfo.h"

namespace Orvel::DataModel {

void CInfoBase::SetName(const char* name) {
    StoreName(name);
    NotifyChanged();
}

void CInfoBase::SetComment(const char* comment) {
    StoreComment(comment);
    NotifyChanged();
}

const char* CObjectInfo::GetName() const {
    const char* const name = CInfoBase::GetName();
    return name ? name : "";
}

const char* CObjectInfo::GetComment() const {
    const char* const comment = CInfoBase::GetComment();
    return comment ? comment : "";
}

void CObjectInfo::Assign(const IConstObjectInfo& source) {
    // Both texts are stored before the single notification, so no listener sees half a change.
    StoreName(source.GetName());
    StoreComment(source.GetComment());
    NotifyChanged();
}

}  // namespace Orvel::DataModel
