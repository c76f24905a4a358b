#pragma once

#include "core/EventProvider.h"

namespace Orvel::Core {

/// A handle that several copies of an object share. Whoever changes the count notifies `changed`;
/// whoever brings it to 0 releases the handle and deletes the record.
struct CSharedHandle {
    explicit CSharedHandle(void* handle) : handle(handle) {}

    CEventProvider changed;
    void* handle;
    int count = 1;
};

}  // namespace Orvel::Core
