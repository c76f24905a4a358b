#pragma once

#include "platform/media/PropertyPages.h"
#include "platform/windowing/Windows.h"

#include <functional>
#include <string>

/// The plug-in's editor in a window of its own, which is visible if a display is connected. Use it
/// on the main thread only.
class CEditor {
public:
    /// Throws `CInputError` if the plug-in has no editor. Without a display, message boxes are
    /// invisible, so pass `error`: all boxes that the editor shows while it opens are then closed,
    /// and `error` gets the text of the first one.
    CEditor(IUnknown& plugin, const std::string& title, std::string* error = nullptr);
    ~CEditor();

    CEditor(const CEditor&) = delete;
    CEditor& operator=(const CEditor&) = delete;

    /// Handles messages until the condition is true. Returns false if the user closes the window
    /// before that, a signal arrives or the display is lost.
    bool RunUntil(const std::function<bool()>& isOver);
    /// Handles messages until the editor shows the plug-in's latest values, with animations
    /// finished.
    void Refresh();
    /// Throws `CInputError` if the picture cannot be saved, for example because the display is
    /// lost.
    void SavePicture(const std::string& path) const;

private:
    class CSite;

    CEditor(TComPtr<IPropertyPage> page, const std::string& title);

    static LRESULT WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    /// Gives the window the size of the page. Returns false if the plug-in has no editor.
    bool FitWindow() const;

    const HWND window_;
    const TComPtr<IPropertyPage> page_;
};
