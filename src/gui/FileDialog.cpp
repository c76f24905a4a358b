#include "gui/FileDialog.h"

#include "core/Paths.h"
#include "gui/interfaces/Widget.h"
#include "gui/interfaces/Window.h"

#include <cstdio>
#include <vector>

namespace Orvel::GUI::Dialogs {

void CFileDialog::SetInitialPath(const char* path) {
    initialPath_ = path;
    CoreUtilities::NormalizePath(initialPath_);
}

void CFileDialog::AddFilter(const char* description, const char* extension) {
    filters_.append(description ? description : "").push_back('\0');
    filters_.append("*.").append(extension ? extension : "").push_back('\0');
}

std::unique_ptr<char[]> CFileDialog::Show(HWND owner) {
    // Longer than any path that Linux accepts. A path that is too long is returned whole, and
    // opening the file then fails with a message.
    std::vector<char> file(32768);
    std::snprintf(file.data(), file.size(), "%s", initialPath_.GetString());
    const auto getText = [](const Core::CCharString& text) {
        return text.GetLength() ? text.GetString() : nullptr;
    };
    OPENFILENAMEA dialog{};
    dialog.hwndOwner = owner;
    dialog.lpstrFilter = filters_.empty() ? nullptr : filters_.c_str();
    dialog.nFilterIndex = filterIndex_ + 1;
    dialog.lpstrFile = file.data();
    dialog.nMaxFile = static_cast<DWORD>(file.size());
    dialog.lpstrInitialDir = getText(initialFolder_);
    dialog.lpstrTitle = title_ ? title_->GetString() : nullptr;
    dialog.Flags = flags_;
    dialog.lpstrDefExt = getText(defaultExtension_);
    if (!RunDialog(dialog)) return nullptr;
    return Core::CCharString(file.data()).Duplicate();
}

std::unique_ptr<char[]> CFileDialog::Show(const IWidget& owner) { return Show(owner.GetHandle()); }

std::unique_ptr<char[]> CFileDialog::Show(const IWindow& owner) { return Show(owner.GetHandle()); }

}  // namespace Orvel::GUI::Dialogs
