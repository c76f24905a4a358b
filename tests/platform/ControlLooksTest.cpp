/*
 * Draws each sample control in four states over a black, a white and a striped parent, and reads
 * back the pixels around its text. They must be the same on all three backgrounds, and their
 * lightest and darkest colours must differ enough to be readable. The parent paints itself from
 * colors_, so a test sets these and invalidates the parent before it takes the pixels. A pressed
 * control keeps the mouse button down until the test releases it.
 */
#include "tests/platform/ControlsTest.h"

#include <cmath>
#include <cstring>

namespace {

constexpr RECT kPlace{20, 20, 120, 46};

struct CSample {
    const char* className;
    DWORD style;
    DWORD extendedStyle;
    /// The area of the text, relative to the top left corner of the control.
    RECT text;
};

// Keeps 5 pixels from the left, top and bottom edges of the control and 25 from the right one, so
// that borders do not count as contrast of the text.
constexpr RECT kMiddle{5, 5, 75, 21};
constexpr CSample kSamples[]{{"Button", BS_PUSHBUTTON, 0, kMiddle},
                             {"Button", BS_DEFPUSHBUTTON, 0, kMiddle},
                             {"Button", BS_AUTOCHECKBOX, 0, {19, 8, 40, 18}},
                             {"Button", BS_AUTOCHECKBOX | BS_PUSHLIKE, 0, kMiddle},
                             {"Edit", ES_AUTOHSCROLL, WS_EX_CLIENTEDGE, kMiddle},
                             {"ComboBox", CBS_DROPDOWNLIST, WS_EX_CLIENTEDGE, kMiddle},
                             {"SysTabControl32", 0, 0, {5, 5, 40, 18}}};

// Returns the relative luminance, from 0 for black to 1 for white. Each level is first made
// linear, where levels up to 10 take the straight part of the curve, and then weighted. For
// example, a grey of level 128 gives about 0.216, not 0.5.
double GetLuminance(COLORREF color) {
    const auto get = [](BYTE level) {
        const double part = level / 255.0;
        return part <= 0.03928 ? part / 12.92 : std::pow((part + 0.055) / 1.055, 2.4);
    };
    return 0.2126 * get(GetRValue(color)) + 0.7152 * get(GetGValue(color)) +
           0.0722 * get(GetBValue(color));
}

enum EState { kNormal, kFocused, kPressed, kDisabled };

/// Controls over a parent that is black, white or striped.
class ControlLooksTest : public CControlsTest {
protected:
    ControlLooksTest() {
        On("P", WM_ERASEBKGND, [this](HWND, WPARAM wParam, LPARAM) {
            for (int y = 0; y < 200; ++y) {
                // Rows 0 and 1 of every four take the first colour, rows 2 and 3 the second. Two
                // equal colours give a plain background.
                const LOGBRUSH description{y % 4 < 2 ? colors_.first : colors_.second};
                const HBRUSH brush = CreateBrushIndirect(&description);
                const RECT row{0, y, 200, y + 1};
                FillRect(reinterpret_cast<HDC>(wParam), &row, brush);
                DeleteObject(brush);
            }
            return TRUE;
        });
        // BeginPaint has the background erased by the handler above, and nothing else is drawn.
        // EndPaint returns TRUE, so the subtraction gives 0, the result for a handled WM_PAINT.
        On("P", WM_PAINT, [](HWND window, WPARAM, LPARAM) {
            PAINTSTRUCT paint;
            BeginPaint(window, &paint);
            return EndPaint(window, &paint) - TRUE;
        });
    }

    HWND CreateSample(const CSample& sample) const {
        const HWND window = CreateWindowExA(sample.extendedStyle, sample.className, "Text",
                                            WS_CHILD | WS_VISIBLE | sample.style, kPlace.left,
                                            kPlace.top, kPlace.right - kPlace.left,
                                            kPlace.bottom - kPlace.top, parent_, nullptr);
        const TCITEMA tab{TCIF_TEXT, "Text", -1};
        const auto text = reinterpret_cast<LPARAM>("Text");
        // A drop-down list shows its selected item and not its window text, so it needs an item.
        // The message in the other branch matters only to the tab control, as buttons and edit
        // fields already have their text.
        if (window && !std::strcmp(sample.className, "ComboBox")) {
            SendMessageA(window, CB_ADDSTRING, 0, text);
            SendMessageA(window, CB_SETCURSEL, 0, 0);
        } else {
            SendMessageA(window, TCM_INSERTITEMA, 0, reinterpret_cast<LPARAM>(&tab));
        }
        return window;
    }

    // Expects a new control, which is in the normal state. For kPressed it leaves the mouse button
    // down, so the caller has to release it.
    static void SetState(HWND window, EState state) {
        if (state == kFocused) SetFocus(window);
        if (state == kDisabled) EnableWindow(window, FALSE);
        if (state != kPressed) return;
        MoveTo(kPlace.left + 9, kPlace.top + 12);
        Platform::PressButton(MK_LBUTTON);
        HandleMessages();
    }

    /// Returns the pixels in the area of the text.
    static std::vector<COLORREF> GetPixels(const RECT& text) {
        // Painting that is still pending has to happen before the screen is copied.
        HandleMessages();
        const CCanvas screen(200, 200);
        Platform::DrawScreen(screen.GetDC());
        std::vector<COLORREF> pixels;
        for (int y = text.top; y < text.bottom; ++y) {
            for (int x = text.left; x < text.right; ++x) {
                pixels.push_back(GetPixel(screen.GetDC(), kPlace.left + x, kPlace.top + y));
            }
        }
        return pixels;
    }

    std::pair<COLORREF, COLORREF> colors_;
};

}  // namespace

TEST_F(ControlLooksTest, TextsAreReadableOnAnyBackground) {
    constexpr COLORREF kBlack = RGB(0, 0, 0);
    constexpr COLORREF kWhite = RGB(255, 255, 255);
    for (const CSample& sample : kSamples) {
        for (const EState state : {kNormal, kFocused, kPressed, kDisabled}) {
            SCOPED_TRACE(std::string(sample.className) + ' ' + std::to_string(sample.style) +
                         " in state " + std::to_string(state));
            std::vector<COLORREF> onBlack;
            for (const auto& colors :
                 {std::pair(kBlack, kBlack), {kWhite, kWhite}, {kBlack, kWhite}}) {
                colors_ = colors;
                InvalidateRect(parent_, nullptr, TRUE);
                const HWND window = CreateSample(sample);
                SetState(window, state);
                const std::vector<COLORREF> pixels = GetPixels(sample.text);
                // The control has its own background, whatever the parent shows.
                if (onBlack.empty()) onBlack = pixels;
                EXPECT_EQ(pixels, onBlack);
                // Is needed after kPressed, so that the next control does not start with the
                // button held down.
                Platform::ReleaseButton(MK_LBUTTON);
                DestroyWindow(window);
                // Takes the pointer off the place of the controls, so that the next one is not
                // created under it.
                MoveTo(199, 199);
            }
            // The extremes stand for the text and its background. Black on white gives 1.05 / 0.05
            // = 21, while a text that cannot be seen gives 1 and fails.
            const auto [low, high] = std::ranges::minmax(onBlack, {}, GetLuminance);
            const double contrast = (GetLuminance(high) + 0.05) / (GetLuminance(low) + 0.05);
            EXPECT_GE(contrast, state == kDisabled ? 2 : 4.5);
        }
    }
}
