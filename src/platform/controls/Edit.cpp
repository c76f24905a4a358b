/*
 * Implements a text box of one line that holds UTF-8. Its state is two byte offsets, `anchor_` and
 * `caret_`, a scroll distance and the bytes of an unfinished character. Mouse and keyboard input
 * is turned into places and ends in `Select`, which moves offsets to character boundaries and
 * calls `ShowCaret` to scroll and repaint. Edits by the user go through `ReplaceSelection`, which
 * stores the text, places the caret after the change and sends EN_UPDATE to the parent.
 */
#include "platform/controls/Control.h"
#include "platform/controls/Controls.h"
#include "platform/gdi/GdiText.h"
#include "platform/windowing/Clipboard.h"
#include "platform/windowing/Cursors.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace Platform {

namespace {

constexpr int kMargin = 3;

// The characters that are typed by pressing Ctrl and one of these letters.
constexpr char kSelectAll = 'A' - '@';
// 'C' is 67 and '@' is 64, so this is 3, the code that WM_CHAR brings for Ctrl+C.
constexpr char kCopy = 'C' - '@';
constexpr char kPaste = 'V' - '@';
constexpr char kCut = 'X' - '@';

bool IsControlCharacter(char character) {
    // A plain `char` may be signed. Without the cast, the bytes of "é" would be negative and count
    // as control characters.
    const auto byte = static_cast<BYTE>(character);
    return byte < ' ' || byte == 0x7F;
}

/// Returns the length in bytes of a UTF-8 character that begins with `first`, or 0 if no character
/// begins with this byte.
std::size_t GetCharacterSize(char first) {
    const auto byte = static_cast<BYTE>(first);
    if (byte < 0x80) return 1;
    // Bytes from 0x80 to 0xBF only continue a character; 0xC0, 0xC1 and those above 0xF4 do not
    // occur in valid UTF-8.
    if (byte < 0xC2 || byte > 0xF4) return 0;
    return byte < 0xE0 ? 2 : byte < 0xF0 ? 3 : 4;
}

/// One line of text that the user can edit. A "place" is a position between two characters, in
/// bytes.
class CEdit : public CControl {
public:
    using CControl::CControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    void Draw(HDC dc) override;

private:
    // The caret lies before the anchor if the user selects to the left, so code that needs the
    // selection in order must use these two.
    int GetStart() const { return std::min(anchor_, caret_); }
    int GetEnd() const { return std::max(anchor_, caret_); }
    std::string GetSelected() const;

    /// Returns all places, including the start and the end of the text.
    std::vector<int> GetPlaces() const;
    /// Returns the next place before `from` (direction -1) or after it (1), or if `byWord` is set,
    /// the next one where a word begins.
    int FindPlace(int from, int direction, bool byWord) const;
    int FindPlaceAt(int x) const;
    /// In client coordinates.
    int GetX(int place) const;

    /// -1 is the end of the text.
    void Select(int anchor, int caret);
    void MoveCaret(int place, bool selects);
    void SelectWord(int place);
    void ShowCaret();

    LRESULT ReplaceText(const char* text);
    void ReplaceSelection(std::string_view text);
    void Delete(int direction);
    void Paste();

    void PressKey(WPARAM key);
    void TypeByte(char byte);
    void DoCommand(char character);

    void DrawText(HDC dc, const RECT& part) const;

    /// The ends of the selection: the one where it began, and the one that moves.
    int anchor_ = 0;
    int caret_ = 0;
    /// How many pixels the text is scrolled to the left.
    int scroll_ = 0;
    /// The first bytes of a character that is still being typed.
    std::string typed_;
};

LRESULT CEdit::Handle(UINT message, WPARAM wParam, LPARAM lParam) {
    // The coordinates are signed, and become negative if the captured mouse is dragged beyond the
    // left edge. They have a meaning for mouse messages only.
    const POINT point{GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)};
    switch (message) {
        case WM_GETDLGCODE:
            // The box does not ask for all keys, so `CDialog::PressKey` still handles Tab, Return
            // and Escape.
            return DLGC_HASSETSEL;
        case WM_SETTEXT:
            return ReplaceText(reinterpret_cast<const char*>(lParam));
        case EM_GETSEL:
            // Packs the start into the low 16 bits and the end into the high ones: a selection
            // from 2 to 5 gives 0x00050002.
            return MAKELPARAM(GetStart(), GetEnd());
        case EM_SETSEL:
            Select(static_cast<int>(wParam), static_cast<int>(lParam));
            return 0;
        case WM_KEYDOWN:
            PressKey(wParam);
            return 0;
        case WM_CHAR:
            TypeByte(static_cast<char>(wParam));
            return 0;
        case WM_LBUTTONDOWN:
            SetFocus(window_);
            SetCapture(window_);
            MoveCaret(FindPlaceAt(point.x), GetKeyState(VK_SHIFT) < 0);
            return 0;
        case WM_MOUSEMOVE:
            if (GetCapture() == window_) MoveCaret(FindPlaceAt(point.x), true);
            break;
        case WM_LBUTTONUP:
            if (GetCapture() == window_) ReleaseCapture();
            return 0;
        case WM_LBUTTONDBLCLK:
            SelectWord(FindPlaceAt(point.x));
            return 0;
        case WM_SETCURSOR:
            SetCursor(LoadCursorA(IDC_IBEAM));
            return TRUE;
        case WM_SIZE:
            ShowCaret();
            break;
        default:
            break;
    }
    return CControl::Handle(message, wParam, lParam);
}

// Places.

std::string CEdit::GetSelected() const {
    return GetText().substr(GetStart(), GetEnd() - GetStart());
}

// `SplitCharacter` takes the first character off `rest`. The text "aé" gives 0, 1 and 3, and an
// empty text gives just 0, so callers can rely on at least one place.
std::vector<int> CEdit::GetPlaces() const {
    const std::string text = GetText();
    std::vector<int> places{0};
    for (std::string_view rest = text; !rest.empty();) {
        places.push_back(places.back() + static_cast<int>(SplitCharacter(rest).size()));
    }
    return places;
}

int CEdit::FindPlace(int from, int direction, bool byWord) const {
    const std::string text = GetText();
    const std::vector<int> places = GetPlaces();
    const auto beginsWord = [&text](int place) {
        const auto isSpace = [&text](int at) { return text[at] == ' '; };
        // The first two tests also keep `place - 1` and `place` inside the text for the third. As
        // both ends of the text count as word beginnings, the loop below stops there at the
        // latest.
        return place == 0 || place == static_cast<int>(text.size()) ||
               (isSpace(place - 1) && !isSpace(place));
    };
    int index = static_cast<int>(std::ranges::lower_bound(places, from) - places.begin());
    const int last = static_cast<int>(places.size()) - 1;
    // In "ab cd", a step by word from 0 passes 1 and 2 and stops at 3, after the space. The next
    // one reaches 5, the end.
    do {
        index = std::clamp(index + direction, 0, last);
    } while (byWord && !beginsWord(places[index]));
    return places[index];
}

int CEdit::GetX(int place) const {
    return kMargin - scroll_ + Measure(GetText().substr(0, place)).cx;
}

int CEdit::FindPlaceAt(int x) const {
    const std::vector<int> places = GetPlaces();
    const auto getX = [this](int place) { return GetX(place); };
    // The x coordinate grows with the place, which allows a binary search. It finds the first
    // place that is not left of `x`.
    const auto right = std::ranges::lower_bound(places, x, {}, getX);
    if (right == places.begin()) return 0;
    if (right == places.end()) return places.back();
    // Take the nearer neighbour, and the right one on a tie: between places at 10 and 18, x = 13
    // gives the left one and x = 14 the right one.
    return x - getX(right[-1]) < getX(*right) - x ? right[-1] : *right;
}

// The selection.

void CEdit::Select(int anchor, int caret) {
    // Accepts offsets from programs that know nothing of characters. With the places 0, 1 and 3,
    // an offset of 2 moves back to 1, and 9 becomes 3. Place 0 is in the list, so there is an
    // element before the upper bound.
    const std::vector<int> places = GetPlaces();
    const auto limit = [&places](int place) {
        if (place < 0) return places.back();
        return *(std::ranges::upper_bound(places, place) - 1);
    };
    anchor_ = limit(anchor);
    caret_ = limit(caret);
    ShowCaret();
}

// Without `selects`, both ends move and the selection becomes empty; with it, the anchor stays.
void CEdit::MoveCaret(int place, bool selects) { Select(selects ? anchor_ : place, place); }

void CEdit::SelectWord(int place) {
    // Go to the next beginning of a word, then back from there. In "ab cd", a double click at 1
    // finds 3 and then 0, so the space after the word is selected too.
    const int end = FindPlace(place, 1, true);
    Select(FindPlace(end, -1, true), end);
}

void CEdit::ShowCaret() {
    const int width = GetClient().right - 2 * kMargin;
    const int caret = Measure(GetText().substr(0, caret_)).cx;
    const int end = Measure(GetText()).cx;
    // Scroll just far enough to show the caret. With a width of 100 and the caret at 250, a scroll
    // of 0 becomes 150.
    scroll_ = std::clamp(scroll_, std::max(caret - width, 0), caret);
    // Leave no gap on the right after text was removed: if the text is now 120 wide in a box of
    // 100, scroll by 20 at most.
    scroll_ = std::min(scroll_, std::max(end - width, 0));
    Invalidate();
}

// The text.

LRESULT CEdit::ReplaceText(const char* text) {
    if (!text) text = "";
    // Setting the same text sends no command. This also ends the recursion if the parent writes
    // the text back while it handles EN_UPDATE.
    if (GetText() == text) return TRUE;
    SetText(text);
    // If the box has the focus, the program may only have reformatted what the user is typing, so
    // keep the caret.
    const int caret = GetFocus() == window_ ? caret_ : 0;
    // `Select` works on the new text, and so moves the kept caret back if the text has become
    // shorter.
    Select(caret, caret);
    SendCommand(EN_UPDATE);
    return TRUE;
}

void CEdit::ReplaceSelection(std::string_view added) {
    std::string text = GetText();
    const int start = GetStart();
    if (start == GetEnd() && added.empty()) return;
    text.replace(start, GetEnd() - start, added);
    SetText(text);
    const int caret = start + static_cast<int>(added.size());
    // Must follow `SetText`, because `Select` limits the caret to the stored text.
    Select(caret, caret);
    SendCommand(EN_UPDATE);
}

void CEdit::Delete(int direction) {
    // With nothing selected, select the character to be removed, or with Ctrl everything up to the
    // word boundary. At the end of the text in that direction the selection stays empty, and
    // nothing is replaced.
    if (anchor_ == caret_) anchor_ = FindPlace(caret_, direction, GetKeyState(VK_CONTROL) < 0);
    ReplaceSelection({});
}

void CEdit::Paste() {
    std::string text = GetClipboardText();
    // Line breaks and tabs have no place in a single line: "a\r\nb" is pasted as "ab".
    std::erase_if(text, IsControlCharacter);
    // The clipboard may hold something else, such as a picture: keep the selected text then.
    if (!text.empty()) ReplaceSelection(text);
}

// The keyboard.

void CEdit::PressKey(WPARAM key) {
    const bool selects = GetKeyState(VK_SHIFT) < 0;
    const bool isControl = GetKeyState(VK_CONTROL) < 0;
    switch (key) {
        case VK_LEFT:
        case VK_RIGHT: {
            const int direction = key == VK_LEFT ? -1 : 1;
            // An arrow without Shift only cancels a selection, leaving the caret at the side to
            // which the arrow points.
            if (!selects && anchor_ != caret_) {
                return MoveCaret(direction < 0 ? GetStart() : GetEnd(), false);
            }
            return MoveCaret(FindPlace(caret_, direction, isControl), selects);
        }
        case VK_HOME:
            return MoveCaret(0, selects);
        case VK_END:
            return MoveCaret(-1, selects);
        case VK_DELETE:
            return selects ? DoCommand(kCut) : Delete(1);
        case VK_INSERT:
            if (isControl) return DoCommand(kCopy);
            if (selects) return DoCommand(kPaste);
            return;
        default:
            return;
    }
}

void CEdit::TypeByte(char byte) {
    // WM_CHAR brings one byte at a time. For "é", 0xC3 starts a character of two bytes and waits
    // in `typed_`; 0xA9 begins no character, so it is appended and completes it. A byte that does
    // begin one drops an unfinished predecessor.
    if (GetCharacterSize(byte) > 0) typed_.clear();
    if (IsControlCharacter(byte)) return DoCommand(byte);
    typed_ += byte;
    const std::size_t size = GetCharacterSize(typed_.front());
    if (typed_.size() < size) return;
    // Empties `typed_` before EN_UPDATE runs code of the parent.
    const std::string typed = std::exchange(typed_, {});
    // Ignore bytes that are not part of a character.
    if (typed.size() == size) ReplaceSelection(typed);
}

void CEdit::DoCommand(char character) {
    switch (character) {
        case VK_BACK:
        case 0x7F:  // Ctrl+Backspace
            return Delete(-1);
        case kSelectAll:
            return Select(0, -1);
        case kPaste:
            return Paste();
        case kCopy:
        case kCut:
            // With nothing selected, the clipboard keeps its content.
            if (anchor_ != caret_) SetClipboardText(GetSelected());
            if (character == kCut) ReplaceSelection({});
            return;
        default:
            return;
    }
}

// Drawing.

void CEdit::Draw(HDC dc) {
    const CLook look = GetLook();
    const COLORREF background = GetSysColor(look.isDisabled ? COLOR_BTNFACE : COLOR_WINDOW);
    SetTextColor(dc, GetSysColor(COLOR_WINDOWTEXT));
    SetBkColor(dc, background);
    SetBkMode(dc, OPAQUE);
    // The parent may change the colours of `dc` while it handles this message, so the defaults are
    // set before it.
    const LRESULT brush =
        SendMessageA(GetParent(window_), look.isDisabled ? WM_CTLCOLORSTATIC : WM_CTLCOLOREDIT,
                     reinterpret_cast<WPARAM>(dc), reinterpret_cast<LPARAM>(window_));
    const RECT client = GetClient();
    Fill(dc, client, background);
    FillRect(dc, &client, reinterpret_cast<HBRUSH>(brush));
    // Comes after the message, so a disabled box is grey whatever text colour the parent chose.
    if (look.isDisabled) SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    // Keep the colour for the caret, since drawing the selection changes it.
    const COLORREF color = dc->state.textColor;
    DrawText(dc, client);
    if (!look.isFocused) return;

    SetTextColor(dc, GetSysColor(COLOR_HIGHLIGHTTEXT));
    SetBkColor(dc, GetSysColor(COLOR_HIGHLIGHT));
    // Draw the whole text again, clipped to the selection, so that the letters stay exactly where
    // they were. The opaque mode fills the highlight behind them.
    DrawText(dc, {GetX(GetStart()), client.top, GetX(GetEnd()), client.bottom});
    const int caret = GetX(caret_);
    Fill(dc, {caret, client.top + 1, caret + 1, client.bottom - 1}, color);
}

/// Draws the text, clipped to a part of the window.
void CEdit::DrawText(HDC dc, const RECT& part) const {
    const std::string text = GetText();
    // Saving and restoring the state removes the clipping again, which would otherwise also cut
    // off the caret.
    const int level = SaveDC(dc);
    IntersectClipRect(dc, part.left, part.top, part.right, part.bottom);
    TextOutA(dc, GetX(0), (GetClient().bottom - Measure(text).cy) / 2, text.data(),
             static_cast<int>(text.size()));
    RestoreDC(dc, level);
}

}  // namespace

LRESULT HandleEdit(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    return HandleControl<CEdit>(window, message, wParam, lParam);
}

}  // namespace Platform
