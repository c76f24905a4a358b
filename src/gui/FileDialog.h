#pragma once

#include "core/CharString.h"
#include "platform/controls/FileDialogs.h"

#include <memory>
#include <optional>
#include <string>

namespace Orvel::GUI {
class IWidget;
class IWindow;
}  // namespace Orvel::GUI

namespace Orvel::GUI::Dialogs {

/// Lets the user choose a file.
class CFileDialog {
public:
    virtual ~CFileDialog() = default;

    /// By default, the system chooses the title.
    void SetTitle(const char* title) { title_ = title; }
    /// Sets the file name that is shown first. If `path` has a folder, this overrides
    /// `SetInitialFolder`.
    void SetInitialPath(const char* path);
    void SetInitialFolder(const char* folder) { initialFolder_ = folder; }
    /// Sets the extension, without a dot, that is appended to a file name, unless the name already
    /// has this extension or that of a filter.
    void SetDefaultExtension(const char* extension) { defaultExtension_ = extension; }
    /// `extension` has no dot. Without filters, the dialog shows all files.
    void AddFilter(const char* description, const char* extension);
    /// Sets which filter is active at first, counting from 0.
    void SetFilterIndex(unsigned index) { filterIndex_ = index; }
    void SetAddToRecent(bool add) { SetFlag(OFN_DONTADDTORECENT, !add); }
    void SetShowReadOnlyBox(bool show) { SetFlag(OFN_HIDEREADONLY, !show); }
    void SetFileMustExist(bool mustExist) { SetFlag(OFN_FILEMUSTEXIST, mustExist); }

    /// Returns the full path, or null if the user cancelled. The owner, which may be null, is
    /// disabled while the dialog is open. Messages are still handled, so the caller may have been
    /// destroyed when this returns.
    std::unique_ptr<char[]> Show(HWND owner);
    std::unique_ptr<char[]> Show(const IWidget& owner);
    std::unique_ptr<char[]> Show(const IWindow& owner);

protected:
    explicit CFileDialog(DWORD flags) : flags_(OFN_HIDEREADONLY | flags) {}

private:
    virtual BOOL RunDialog(OPENFILENAMEA& dialog) = 0;
    void SetFlag(DWORD flag, bool set) { flags_ = set ? flags_ | flag : flags_ & ~flag; }

    std::optional<Core::CCharString> title_;
    Core::CCharString initialPath_;
    Core::CCharString initialFolder_;
    Core::CCharString defaultExtension_;
    std::string filters_;  // pairs of description and pattern, each zero-terminated
    unsigned filterIndex_ = 0;
    DWORD flags_;
};

/// By default, this dialog accepts only existing files.
class CFileOpenDialog : public CFileDialog {
public:
    CFileOpenDialog() : CFileDialog(OFN_FILEMUSTEXIST) {}

private:
    BOOL RunDialog(OPENFILENAMEA& dialog) override { return GetOpenFileNameA(&dialog); }
};

/// Asks the user before returning the path of an existing file.
class CFileSaveDialog : public CFileDialog {
public:
    CFileSaveDialog() : CFileDialog(OFN_OVERWRITEPROMPT) {}

private:
    BOOL RunDialog(OPENFILENAMEA& dialog) override { return GetSaveFileNameA(&dialog); }
};

}  // namespace Orvel::GUI::Dialogs
