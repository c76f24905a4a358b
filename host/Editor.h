#pragma once

#include "platform/media/PropertyPages.h"
#include "platform/windowing/Windows.h"

#include <functional>
#include <string>

/// The plug-in's editor in a window of its own: on the display, if one is connected. It belongs to
/// the main thread.
class CEditor {
public:
    /// Throws `CInputError` when the plug-in shows none. Where nobody can answer what it asks while
    /// it opens, `complaint` gets what that says first.
    explicit CEditor(IUnknown& plugin, std::string* complaint = nullptr);
    ~CEditor();

    CEditor(const CEditor&) = delete;
    CEditor& operator=(const CEditor&) = delete;

    /// Lets the user work until the condition holds. False when the user closes the window before.
    bool RunUntil(const std::function<bool()>& isOver);
    /// Returns as soon as the editor shows all that the plug-in has told so far.
    void Refresh();
    /// Throws `CInputError`.
    void SavePicture(const std::string& path) const;

private:
    class CSite;

    explicit CEditor(TComPtr<IPropertyPage> page);

    static LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    /// Gives the window the size of the page. False without an editor.
    bool FitWindow() const;

    const HWND window_;
    const TComPtr<IPropertyPage> page_;
};
