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

    /// Without one the system has its own.
    void SetTitle(const char* title) { title_ = title; }
    /// The name or path that the dialog begins with. It rules over the folder.
    void SetInitialPath(const char* path);
    void SetInitialFolder(const char* folder) { initialFolder_ = folder; }
    /// Without its point, like that of a filter. Names that end in neither get it appended.
    void SetDefaultExtension(const char* extension) { defaultExtension_ = extension; }
    /// Without filters all files are shown.
    void AddFilter(const char* description, const char* extension);
    /// The filter that counts first, from 0 on.
    void SetFilterIndex(unsigned index) { filterIndex_ = index; }
    void SetAddToRecent(bool add) { SetFlag(OFN_DONTADDTORECENT, !add); }
    void SetShowReadOnlyBox(bool show) { SetFlag(OFN_HIDEREADONLY, !show); }
    void SetFileMustExist(bool mustExist) { SetFlag(OFN_FILEMUSTEXIST, mustExist); }

    /// The whole path; null when the user chose none. Messages are handled meanwhile, so that the
    /// caller may be gone afterwards. The owner, which may be null, is disabled.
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
    std::string filters_;  // pairs of description and pattern, each with its final zero
    unsigned filterIndex_ = 0;
    DWORD flags_;
};

/// Takes only files that exist.
class CFileOpenDialog : public CFileDialog {
public:
    CFileOpenDialog() : CFileDialog(OFN_FILEMUSTEXIST) {}

private:
    BOOL RunDialog(OPENFILENAMEA& dialog) override { return GetOpenFileNameA(&dialog); }
};

/// Asks before a file is replaced.
class CFileSaveDialog : public CFileDialog {
public:
    CFileSaveDialog() : CFileDialog(OFN_OVERWRITEPROMPT) {}

private:
    BOOL RunDialog(OPENFILENAMEA& dialog) override { return GetSaveFileNameA(&dialog); }
};

}  // namespace Orvel::GUI::Dialogs
