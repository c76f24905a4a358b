#include "graphics/FontDescription.h"

#include <cmath>

namespace Orvel::Graphics {

namespace {

/// Replaces NaN and infinity with 0. NaN never equals itself, so a font with such an angle would be
/// created again and again.
float LimitToFinite(float degrees) { return std::isfinite(degrees) ? degrees : 0; }

}  // namespace

CFontFields::CFontFields(const IFontDescription& description)
    : faceName(description.GetFaceName()),
      width(description.GetWidth()),
      height(description.GetHeight()),
      quality(description.GetQuality()),
      weight(description.GetWeight()),
      isItalic(description.IsItalic()),
      isUnderline(description.IsUnderline()),
      isStrikeOut(description.IsStrikeOut()),
      escapement(LimitToFinite(description.GetEscapement())) {}

void CFontDescription::Assign(const IFontDescription& other) {
    if (Core::Change(fields_, CFontFields(other))) changed_.Notify();
}

void CFontDescription::SetFaceName(const char* name) {
    if (Core::Change(fields_.faceName, Core::CCharString(name))) changed_.Notify();
}

void CFontDescription::SetEscapement(float degrees) {
    if (Core::Change(fields_.escapement, LimitToFinite(degrees))) changed_.Notify();
}

}  // namespace Orvel::Graphics
