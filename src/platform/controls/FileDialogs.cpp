/*
 * Shows the dialogs for opening and saving a file. `RunFileDialog` creates a hidden `CFileDialog`,
 * whose `Ask` builds the controls, runs the modal loop and returns a path for the caller's buffer.
 * `CFileChoice` holds the current folder, and `CFileList` displays its entries and reports
 * selections and double clicks as commands. `Confirm` passes the typed name to `Accept`, which
 * either yields the final path, enters a folder or shows a message. The dialog ends when its
 * window is destroyed, and `result_` then tells whether a path was chosen.
 */
#include "platform/controls/FileDialogs.h"

#include "platform/Path.h"
#include "platform/Shell.h"
#include "platform/controls/Controls.h"
#include "platform/controls/Dialog.h"
#include "platform/controls/FileChoice.h"
#include "platform/controls/MessageBox.h"
#include "platform/controls/ScrolledControl.h"
#include "platform/gdi/GdiText.h"
#include "platform/windowing/Input.h"
#include "platform/windowing/Painting.h"

#include <algorithm>
#include <cstring>
#include <optional>
#include <utility>

using namespace Platform;

namespace {

constexpr SIZE kSize{520, 380};
constexpr int kMargin = 12;
constexpr int kLine = 24;
constexpr int kButtonWidth = 90;
constexpr int kRowMargin = 3;
constexpr int kIndent = 8;

constexpr const char* kListClass = "#FileList";

/// The codes that the list sends: the user has selected an entry, or has double-clicked one.
constexpr WORD kSelected = 1;
constexpr WORD kEntered = 2;

/// A list of the folders and files in one folder.
class CFileList : public CScrolledControl {
public:
    using CScrolledControl::CScrolledControl;

    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam) override;

    void SetEntries(std::vector<CFolderEntry> entries);
    /// Returns null if no entry is selected.
    const CFolderEntry* GetSelected() const {
        // The pointer leads into `entries_` and is valid only until the next `SetEntries`.
        return selected_ < 0 ? nullptr : &entries_[selected_];
    }

protected:
    void Draw(HDC dc) override;

private:
    int GetRowHeight() const { return Measure("X").cy + 2 * kRowMargin; }
    void Select(int row);

    std::vector<CFolderEntry> entries_;
    int selected_ = -1;
};

LRESULT CFileList::Handle(UINT message, WPARAM wParam, LPARAM lParam) {
    const int count = static_cast<int>(entries_.size());
    switch (message) {
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK: {
            // The scroll distance turns the window coordinate into one of the whole list: with
            // rows of 22 pixels, y = 30 and a scroll of 44 give 74 / 22 = 3.
            const int row = (GET_Y_LPARAM(lParam) + GetScroll()) / GetRowHeight();
            SetFocus(window_);
            Select(row);
            // Below the last entry, `Select` does nothing.
            if (message == WM_LBUTTONDBLCLK && row == selected_) SendCommand(kEntered);
            return 0;
        }
        case WM_KEYDOWN: {
            // At least one row, so that the page keys also move in a very low list.
            const int page = std::max<int>(GetClient().bottom / GetRowHeight(), 1);
            // If no entry is selected yet, begin at the first visible one.
            const int from = selected_ < 0 ? GetScroll() / GetRowHeight() - 1 : selected_;
            // In an empty list these calls pass -1 or 0, which `Select` ignores. With no
            // selection, `from` is one before the first visible row, so Down selects exactly that
            // row.
            if (wParam == VK_UP) Select(std::max(from - 1, 0));
            if (wParam == VK_DOWN) Select(std::min(from + 1, count - 1));
            if (wParam == VK_PRIOR) Select(std::max(from - page, 0));
            if (wParam == VK_NEXT) Select(std::min(from + page, count - 1));
            if (wParam == VK_HOME) Select(0);
            if (wParam == VK_END) Select(count - 1);
            return 0;
        }
        default:
            return CScrolledControl::Handle(message, wParam, lParam);
    }
}

void CFileList::SetEntries(std::vector<CFolderEntry> entries) {
    entries_ = std::move(entries);
    // The old index would point to an unrelated entry of the new folder.
    selected_ = -1;
    std::string text;
    for (const CFolderEntry& entry : entries_) text += entry.name + '\n';
    SetText(text);
    SetContentHeight(static_cast<int>(entries_.size()) * GetRowHeight());
    ScrollTo(0);
}

void CFileList::Select(int row) {
    // Ignores clicks below the last entry and any key in an empty list.
    if (row < 0 || row >= static_cast<int>(entries_.size())) return;
    // Set before the command is sent, because the dialog asks for the selected entry while
    // handling it. The command is also sent if the row was selected already.
    selected_ = row;
    ScrollInto(row * GetRowHeight(), (row + 1) * GetRowHeight());
    SendCommand(kSelected);
}

void CFileList::Draw(HDC dc) {
    const RECT client = GetClient();
    Fill(dc, client, GetSysColor(COLOR_WINDOW));
    const int height = GetRowHeight();
    const int scroll = GetScroll();
    // Draw only rows in view, and one more for a row that is cut off at the bottom. With rows of
    // 22 pixels, a scroll of 30 and a height of 100, these are rows 1 to 5, the first beginning at
    // -8.
    const int end =
        std::min<int>((scroll + client.bottom) / height + 1, static_cast<int>(entries_.size()));
    for (int i = scroll / height; i < end; ++i) {
        const LONG top = i * height - scroll;
        const RECT place{0, top, client.right, top + height};
        COLORREF color = GetSysColor(COLOR_WINDOWTEXT);
        if (i == selected_) {
            Fill(dc, place, GetSysColor(COLOR_HIGHLIGHT));
            color = GetSysColor(COLOR_HIGHLIGHTTEXT);
        }
        const auto& [name, isFolder] = entries_[i];
        // The slash marks folders on the screen only; the name of the entry stays without it.
        DrawLabel(dc, isFolder ? name + '/' : name, {kIndent, top, client.right, place.bottom},
                  color);
    }
}

class CFileDialog : public CDialog {
public:
    using CDialog::CDialog;

    /// Returns the chosen path, or nothing if the user cancels.
    std::optional<std::string> Ask(OPENFILENAMEA& dialog, bool isSaving);

protected:
    void Draw(HDC dc) override;
    void OnCommand(HWND control, WORD code) override;

private:
    void CreateControls(const OPENFILENAMEA& dialog, bool isSaving);
    void ShowFolder();
    void GoTo(int folder);
    void ShowSelected();
    /// Makes a folder the current one. If it cannot be read, shows a message and stays in the old
    /// one.
    void EnterFolder(const std::string& path);
    /// Returns the path for a typed name, or nothing if the user must continue: after an error, or
    /// if the name is that of a folder, which becomes the current one.
    std::optional<std::string> Accept(const std::string& typed);
    void Confirm();
    std::size_t GetFilter() const {
        // If nothing is selected, -1 becomes a huge index, for which `CFileChoice::List` shows all
        // files. It does so for any index if there are no filters.
        return static_cast<std::size_t>(SendMessageA(filter_, CB_GETCURSEL, 0, 0));
    }

    // Belongs to the caller of `Ask`, and is read by `Accept` while the modal loop runs.
    const OPENFILENAMEA* dialog_ = nullptr;
    std::optional<CFileChoice> choice_;
    // Stays empty unless `Confirm` gets a path, so closing the window in another way counts as
    // cancelling.
    std::optional<std::string> result_;
    /// The last file name that the user has typed or selected. Selecting a folder does not change
    /// it.
    std::string fileName_;

    HWND up_ = nullptr;
    HWND home_ = nullptr;
    HWND documents_ = nullptr;
    HWND list_ = nullptr;
    HWND name_ = nullptr;
    HWND filter_ = nullptr;
    HWND confirm_ = nullptr;
    HWND cancel_ = nullptr;
};

// Without a backslash, `rfind` returns `npos`, and adding 1 wraps to 0: the whole text is the
// name.
std::string GetName(const std::string& path) { return path.substr(path.rfind('\\') + 1); }

std::optional<std::string> CFileDialog::Ask(OPENFILENAMEA& dialog, bool isSaving) {
    dialog_ = &dialog;
    // Needed first, since `CreateControls` reads the filters from it and `ShowFolder` the entries.
    choice_.emplace(dialog);
    fileName_ = GetName(FromNativePath(dialog.lpstrFile));
    CreateControls(dialog, isSaving);
    ShowFolder();
    Run(kSize, name_);
    return result_;
}

void CFileDialog::CreateControls(const OPENFILENAMEA& dialog, bool isSaving) {
    // Without CS_DBLCLKS, the list would get no WM_LBUTTONDBLCLK.
    const WNDCLASSA description{CS_DBLCLKS, HandleControl<CFileList>, nullptr, nullptr, kListClass};
    RegisterClassA(&description);

    // The lower controls are placed from the bottom up. With the constants above, the edges are
    // right = 508, bottom = 368, buttons = 418, nameTop = 314 and filterTop = 344.
    const int right = kSize.cx - kMargin;
    const int bottom = kSize.cy - kMargin;
    const int buttons = right - kButtonWidth;
    const int nameTop = bottom - 2 * kLine - kMargin / 2;
    const int filterTop = bottom - kLine;
    const int fieldRight = buttons - kMargin;
    // Created in the order of the Tab key.
    name_ = AddControl("Edit", "", WS_TABSTOP, {kMargin, nameTop, fieldRight, nameTop + kLine},
                       WS_EX_CLIENTEDGE);
    if (!choice_->GetFilters().empty()) {
        filter_ = AddControl("ComboBox", "", WS_TABSTOP, {kMargin, filterTop, fieldRight, bottom},
                             WS_EX_CLIENTEDGE);
    }
    for (const CFileFilter& filter : choice_->GetFilters()) {
        SendMessageA(filter_, CB_ADDSTRING, 0,
                     reinterpret_cast<LPARAM>(filter.description.c_str()));
    }
    // `nFilterIndex` counts from 1, and 0 also selects the first filter: 0 and 1 give entry 0, 3
    // gives entry 2.
    SendMessageA(filter_, CB_SETCURSEL, std::max(dialog.nFilterIndex, DWORD{1}) - 1, 0);
    confirm_ = AddControl("Button", isSaving ? "Save" : "Open", WS_TABSTOP | BS_DEFPUSHBUTTON,
                          {buttons, nameTop, right, nameTop + kLine});
    cancel_ = AddControl("Button", "Cancel", WS_TABSTOP, {buttons, filterTop, right, bottom});
    int x = kMargin;
    const auto addPlace = [&](const char* text) {
        // Returns the old `x` and moves it on by 96, which puts the three buttons at 12, 108 and
        // 204.
        const int left = std::exchange(x, x + kButtonWidth + kMargin / 2);
        return AddControl("Button", text, WS_TABSTOP,
                          {left, kMargin, left + kButtonWidth, kMargin + kLine});
    };
    up_ = addPlace("Up");
    home_ = addPlace("Home");
    documents_ = addPlace("Documents");
    // Leaves a line between the buttons and the list, from 36 to 72, in which `Draw` writes the
    // path.
    const int listTop = 2 * kMargin + 2 * kLine;
    // As `scrolled_`, the list reacts to the wheel and the page keys even while the user types a
    // name.
    scrolled_ = list_ = AddControl(kListClass, "", WS_TABSTOP,
                                   {kMargin, listTop, right, nameTop - kMargin}, WS_EX_CLIENTEDGE);
}

void CFileDialog::Draw(HDC dc) {
    CDialog::Draw(dc);
    const RECT place{kMargin, kMargin + kLine, kSize.cx - kMargin, 2 * (kMargin + kLine)};
    // Shorten a long path at its start, since its end is the name of the folder.
    const std::string folder = ToShownPath(choice_->GetFolder());
    std::string path = folder;
    // Each turn drops one more character and measures again with the ellipsis: "/data/music"
    // becomes "…data/music", then "…ata/music".
    for (std::string_view rest = folder; Measure(path).cx > place.right - place.left;) {
        SplitCharacter(rest);
        path = "\u2026" + std::string(rest);
    }
    DrawLabel(dc, path, place, GetTextColor({}));
}

void CFileDialog::ShowFolder() {
    const auto list = std::static_pointer_cast<CFileList>(CControl::Find(list_));
    if (list) list->SetEntries(choice_->List(GetFilter()));
    // A copy: `OnCommand` overwrites `fileName_` meanwhile.
    SetWindowTextA(name_, std::string(fileName_).c_str());
    // Select the name, so that typing replaces it.
    SendMessageA(name_, EM_SETSEL, 0, -1);
    Invalidate();
}

void CFileDialog::EnterFolder(const std::string& path) {
    if (choice_->EnterFolder(path)) return;
    MessageBoxA(window_, (ToShownPath(path) + "\ncannot be read.").c_str(), GetName(path).c_str(),
                MB_OK | MB_ICONWARNING);
}

void CFileDialog::GoTo(int folder) {
    std::string path;
    if (SHGetFolderPathA(folder, path) != S_OK) return;
    // If this fails, the folder is unchanged, and `ShowFolder` lists the old one again.
    EnterFolder(path);
    ShowFolder();
}

void CFileDialog::ShowSelected() {
    const auto list = std::static_pointer_cast<CFileList>(CControl::Find(list_));
    const CFolderEntry* const entry = list ? list->GetSelected() : nullptr;
    if (!entry) return;
    // Choose the name to keep before changing the box, since that makes `OnCommand` store the new
    // text in `fileName_`. With "song.xml" typed and the folder "Old" selected, the box shows
    // "Old", but "song.xml" is remembered and returns once the folder is entered.
    const std::string name = entry->isFolder ? fileName_ : entry->name;
    SetWindowTextA(name_, entry->name.c_str());
    fileName_ = name;
}

void CFileDialog::OnCommand(HWND control, WORD code) {
    if (control == name_) {
        // The length excludes the terminator, so one more is passed below; it lands on the
        // terminator that the string has anyway.
        fileName_.resize(GetWindowTextLengthA(name_));
        GetWindowTextA(name_, fileName_.data(), static_cast<int>(fileName_.size()) + 1);
    } else if (control == filter_) {
        if (code == CBN_SELCHANGE) ShowFolder();
    } else if (control == list_) {
        // A double click sends the code for selecting first, so the name of the entry is already
        // in the box when `Confirm` reads it.
        code == kEntered ? Confirm() : ShowSelected();
    } else if (control == cancel_) {
        DestroyWindow(window_);
    } else if (control == confirm_) {
        Confirm();
    } else if (control == home_ || control == documents_) {
        GoTo(control == home_ ? CSIDL_PROFILE : CSIDL_PERSONAL);
    } else if (control == up_) {
        // At the root, this resolves to the root itself.
        EnterFolder(choice_->Resolve(".."));
        ShowFolder();
    }
}

void CFileDialog::Confirm() {
    std::string typed(GetWindowTextLengthA(name_), ' ');
    GetWindowTextA(name_, typed.data(), static_cast<int>(typed.size()) + 1);
    // Must be a copy, because `Accept` may change the folder, and the comparison below detects
    // that.
    const std::string folder = choice_->GetFolder();
    result_ = Accept(typed);
    if (result_) {
        DestroyWindow(window_);
    } else if (choice_->GetFolder() != folder) {
        // The user typed the name of the folder, so it is no file name to keep. If the folder was
        // selected in the list, `fileName_` still holds the earlier file name, which `ShowFolder`
        // puts back.
        if (fileName_ == typed) fileName_.clear();
        ShowFolder();
    } else {
        // Select the name, so that typing replaces it.
        SendMessageA(name_, EM_SETSEL, 0, -1);
    }
}

std::optional<std::string> CFileDialog::Accept(const std::string& typed) {
    if (typed.empty()) return std::nullopt;
    const std::string path = choice_->Resolve(typed);
    // Test for a folder before any extension is added, so that names such as ".." lead there.
    if (CFileChoice::IsFolder(path)) {
        EnterFolder(path);
        return std::nullopt;
    }
    const bool mustExist = dialog_->Flags & OFN_FILEMUSTEXIST;
    // When opening, a file that exists exactly as typed is taken without adding an extension.
    // Otherwise "a" may become "a.xml".
    const std::string whole =
        mustExist && CFileChoice::Exists(path) ? path : choice_->Complete(path);
    const std::string title = GetName(whole);
    const bool exists = CFileChoice::Exists(whole);
    const auto ask = [&](const char* text, UINT type) {
        return MessageBoxA(window_, (ToShownPath(whole) + text).c_str(), title.c_str(), type);
    };
    if (mustExist && !exists) {
        ask("\ndoes not exist.", MB_OK | MB_ICONWARNING);
        return std::nullopt;
    }
    // `Resolve` removes the last name, so "C:\x\new.xml" tests "C:\x".
    if (!CFileChoice::IsFolder(choice_->Resolve(path + "\\.."))) {
        ask("\nlies in a folder that does not exist.", MB_OK | MB_ICONWARNING);
        return std::nullopt;
    }
    // From here on `whole` may exist or not; the question is asked only if it does and the caller
    // has set the flag. The second button, No, is the default, and any answer but Yes leaves the
    // dialog open.
    const bool replaces = exists && dialog_->Flags & OFN_OVERWRITEPROMPT;
    if (replaces &&
        ask("\nalready exists. Replace it?", MB_YESNO | MB_DEFBUTTON2 | MB_ICONWARNING) != IDYES) {
        return std::nullopt;
    }
    return whole;
}

BOOL RunFileDialog(OPENFILENAMEA* dialog, bool isSaving) {
    const char* const title = dialog->lpstrTitle ? dialog->lpstrTitle
                              : isSaving         ? "Save As"
                                                 : "Open";
    const auto window = CreateDialog<CFileDialog>("#FileDialog", title, dialog->hwndOwner);
    // `window` keeps the object alive after its window is destroyed, so that `Ask` can still
    // return `result_`.
    const auto path = window ? window->Ask(*dialog, isSaving) : std::nullopt;
    // `nMaxFile` includes the terminator: a buffer of 260 takes 259 bytes of path. A longer path
    // gives the same result as cancelling and leaves the buffer untouched.
    if (!path || path->size() >= dialog->nMaxFile) return FALSE;
    std::memcpy(dialog->lpstrFile, path->c_str(), path->size() + 1);
    return TRUE;
}

}  // namespace

BOOL GetOpenFileNameA(OPENFILENAMEA* dialog) { return RunFileDialog(dialog, false); }

BOOL GetSaveFileNameA(OPENFILENAMEA* dialog) { return RunFileDialog(dialog, true); }
