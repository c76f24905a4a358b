#pragma once

#include <cstdint>

namespace Orvel::Core::Align {

enum EHAlign : std::int32_t { kLeft = 0, kHCenter = 1, kRight = 2 };
enum EVAlign : std::int32_t { kTop = 0, kVCenter = 1, kBottom = 2 };

}  // namespace Orvel::Core::Align
