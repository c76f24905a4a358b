#pragma once

#include "core/Align.h"

namespace Orvel::Graphics {

/// How a text is laid out in its rectangle.
struct CTextFormat {
    bool singleLine = false;
    bool wordBreak = false;
    Core::Align::EVAlign vertical = Core::Align::kTop;
    Core::Align::EHAlign horizontal = Core::Align::kLeft;
};

}  // namespace Orvel::Graphics
