#pragma once

#include "core/CharString.h"
#include "core/system/CriticalSection.h"

namespace Orvel::DataModel::Objects {

/// A text that one thread leaves for another; both hold its lock meanwhile.
struct CStringValueHolder {
    Core::CCharString text;
    System::CCriticalSection lock;
};

}  // namespace Orvel::DataModel::Objects
