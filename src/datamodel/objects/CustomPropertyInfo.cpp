/*
 * Stores cloned default values, so the descriptor does not depend on the caller's object.
 */
#include "datamodel/objects/CustomPropertyInfo.h"

namespace Orvel::DataModel::Objects {

void CCustomPropertyInfo::SetDefaultValue(const IDynamicPropertyValue& value) {
    defaultValue_.Set(value.Clone());
}

void CCustomPropertyInfo::Assign(const IConstCustomPropertyInfo& source) {
    // Done before the base's `Assign`, which notifies, so listeners already see the new value.
    SetDefaultValue(source.GetDefaultValue());
    CObjectInfo::Assign(source);
}

}  // namespace Orvel::DataModel::Objects
