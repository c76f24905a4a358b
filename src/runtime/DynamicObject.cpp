/*
 * Finds published interfaces by id, with one const look-up that the mutable version reuses by
 * casting the constness away from its result.
 */
#include "runtime/DynamicObject.h"

namespace Orvel::Runtime {

const void* CDynamicObject::GetConstInterface(const char* interfaceId) const {
    const auto found = interfaces_.find(interfaceId);
    return found == interfaces_.end() ? nullptr : found->second->GetPointer();
}

void* CDynamicObject::GetInterface(const char* interfaceId) {
    return const_cast<void*>(GetConstInterface(interfaceId));
}

}  // namespace Orvel::Runtime
