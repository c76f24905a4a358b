/*
 * Turns text attributes of a skin element into font, colour and layout settings. Sizes are parsed
 * into a number with two flags, and the flags decide whether the number replaces, scales or shifts
 * the inherited value. `ReadTextColorAndFont` stores the results in the handler's state, and
 * `ReadTextFormat` later copies them from there into a drawer, so the state has to be filled
 * first. Words that are missing or unknown leave a font setting as it was.
 */
#include "SkinEngine/UI/TextAttributes.h"

#include "SkinEngine/AttributeReaders.h"
#include "SkinEngine/UI/SkinUIElementsHandler.h"
#include "core/Numbers.h"
#include "core/TextUtilities.h"
#include "graphics/TextDrawer.h"

#include <cstring>
#include <optional>

namespace Orvel::SkinEngine {

using Containers::IConstNamedAttributes;
using Core::LimitToInt;

namespace {

/// A font size: "12", or relative to the inherited size, "150%" or "+3".
struct CFontLength {
    int number;
    bool isPercentage;
    bool isDifference;

    // The product is computed in 64 bits, so a large size times a large percentage does not
    // overflow; callers then limit the result to `int`. With 20 inherited, "150%" gives 30 and
    // "12" gives 12.
    long long GetPart(int inherited) const {
        return isPercentage ? 1LL * inherited * number / 100 : number;
    }
};

/// Returns nothing if the attribute does not begin with a number.
std::optional<CFontLength> ReadFontLength(const IConstNamedAttributes& attributes,
                                          const char* name) {
    const char* const text = attributes.GetValue(name);
    int number = 0;
    // The signs are searched for in the whole text, not only at its start. "-3" gives the number
    // -3 marked as a difference, so adding it makes the font smaller.
    if (!text || CoreUtilities::ParseInt(text, number) == 0) return {};
    return CFontLength{number, std::strchr(text, '%') != nullptr,
                       std::strpbrk(text, "+-") != nullptr};
}

void ReadFontSize(Graphics::IFontDescription& font, const IConstNamedAttributes& attributes) {
    const auto size = ReadFontLength(attributes, "font_size");
    if (!size) return;
    const int height = font.GetHeight();
    // Here, "+20%" adds 20 pixels, while `ReadFontSide` adds 20 %.
    const bool isScaled = size->isPercentage && !size->isDifference;
    // A plain size or a difference resets the width to 0, and only a pure percentage keeps the
    // proportions by scaling the width as well.
    font.SetWidth(isScaled ? LimitToInt(size->GetPart(font.GetWidth())) : 0);
    // A difference cannot take the height below zero: "-30" on a height of 20 gives 0.
    font.SetHeight(size->isDifference ? LimitToInt(std::max(0LL, 0LL + height + size->number))
                                      : LimitToInt(size->GetPart(height)));
}

int ReadFontSide(const IConstNamedAttributes& attributes, const char* name, int inherited) {
    const auto length = ReadFontLength(attributes, name);
    if (!length) return inherited;
    // With 20 inherited, "+20%" gives 4 + 20 = 24, "-3" gives 17, and "150%" gives 30.
    return LimitToInt(length->GetPart(inherited) + (length->isDifference ? inherited : 0));
}

/// Returns the number that `words` has for the attribute's value, or nothing if there is none.
template <int count>
std::optional<int> ReadWord(const IConstNamedAttributes& attributes, const char* name,
                            const std::pair<const char*, int> (&words)[count]) {
    for (const auto& [word, number] : words) {
        if (AttributeEquals(attributes, name, word)) return number;
    }
    return {};
}

}  // namespace

// The order matters: `font_size` sets both height and width, so `font_height` and `font_width`
// come after it and refine its result. From a height of 20, `font_size` "150%" gives 30, and
// `font_height` "+2" then gives 32.
void ReadFont(Graphics::IFontDescription& font, const IConstNamedAttributes& attributes) {
    if (const char* const face = attributes.GetValue("font_face")) font.SetFaceName(face);
    ReadFontSize(font, attributes);
    font.SetHeight(ReadFontSide(attributes, "font_height", font.GetHeight()));
    font.SetWidth(ReadFontSide(attributes, "font_width", font.GetWidth()));
    if (const auto weight = ReadWord(attributes, "font_weight", {{"bold", 700}, {"normal", 400}})) {
        font.SetWeight(*weight);
    }
    if (const auto line =
            ReadWord(attributes, "text_decoration", {{"underline", 1}, {"none", 0}})) {
        font.SetUnderline(*line);
    }
    if (const auto italic = ReadWord(attributes, "font_style", {{"italic", 1}, {"normal", 0}})) {
        font.SetItalic(*italic);
    }
    if (const auto quality =
            ReadWord(attributes, "font_quality",
                     {{"cleartype", 2}, {"anti_alias", 1}, {"no_anti_alias", 3}, {"default", 0}})) {
        font.SetQuality(*quality);
    }
    // The test keeps the inherited escapement when the attribute is missing; the default of 0
    // would replace it.
    if (attributes.GetValue("font_escapement")) {
        font.SetEscapement(ReadFloatAttribute(attributes, "font_escapement", 0.0f));
    }
}

void ReadTextColorAndFont(CHandlerState& state, const IConstNamedAttributes& attributes) {
    // The font is shared with the states of surrounding elements, so the changes go to a clone.
    // Changing it in place would also restyle their text.
    std::shared_ptr<Graphics::IFont> font = state.font->Clone();
    ReadFont(*font, attributes);
    state.font = std::move(font);
    ParseColor(state.textColor, attributes.GetValue("text_color"));
}

void ReadTextFormat(CSkinUIElementsHandler& handler, Graphics::CTextDrawer& drawer,
                    const IConstNamedAttributes& attributes) {
    using namespace Core::Align;
    drawer.SetFont(*handler.GetState().font);
    drawer.SetColor(handler.GetState().textColor);
    drawer.SetTransparentBackground(true);

    // Only the outer positions have words. Anything else, including a missing attribute, ends up
    // centred through `value_or` below.
    const auto horizontal =
        ReadWord(attributes, "text_h_align", {{"left", kLeft}, {"right", kRight}});
    const auto vertical =
        ReadWord(attributes, "text_v_align", {{"top", kTop}, {"bottom", kBottom}});
    drawer.SetTextFormat({.singleLine = !AttributeEquals(attributes, "multiline", "true"),
                          .wordBreak = AttributeEquals(attributes, "word_break", "true"),
                          .vertical = static_cast<EVAlign>(vertical.value_or(kVCenter)),
                          .horizontal = static_cast<EHAlign>(horizontal.value_or(kHCenter))});
}

}  // namespace Orvel::SkinEngine
