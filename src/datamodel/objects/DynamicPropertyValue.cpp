/*
 * Instantiates `TCreatable` explicitly for the empty value, so its members are emitted in this
 * translation unit.
 */
#include "datamodel/objects/DynamicPropertyValue.h"

#include "runtime/StaticFactory.h"

template struct Orvel::Runtime::TCreatable<CDefaultDynamicPropertyValue,
                                           Orvel::DataModel::Objects::IDynamicPropertyValue>;
