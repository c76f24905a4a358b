#pragma once

#include "gui/interfaces/Events.h"

// The events of windows and native widgets. All except `CWin32NativeEvent` read their values from a
// native event, which must outlive them.

namespace Orvel::GUI {

class CWin32NativeEvent : public virtual INativeEvent {
public:
    CWin32NativeEvent(HWND window, std::uint32_t message, WPARAM wParam, LPARAM lParam)
        : message_(message), wParam_(wParam), lParam_(lParam), window_(window) {}
    /// Copies the message, but not its result.
    explicit CWin32NativeEvent(const INativeEvent& other)
        : CWin32NativeEvent(other.GetHandle(), other.GetMessage(), other.GetWParam(),
                            other.GetLParam()) {}

    std::uint32_t GetMessage() const override { return message_; }
    WPARAM GetWParam() const override { return wParam_; }
    LPARAM GetLParam() const override { return lParam_; }
    HWND GetHandle() const override { return window_; }
    LRESULT GetResult() const override { return result_; }
    void SetResult(LRESULT result) override { result_ = result; }

private:
    const std::uint32_t message_;
    const WPARAM wParam_;
    const LPARAM lParam_;
    const HWND window_;
    LRESULT result_ = 0;
};

namespace Private {

/// An event that only gives access to its message.
class CEvent : public virtual IEvent {
public:
    explicit CEvent(INativeEvent& event) : event_(event) {}

    INativeEvent& GetNativeEvent() const override { return event_; }

private:
    INativeEvent& event_;
};

}  // namespace Private

class CWin32PositionEvent : public Private::CEvent, public virtual IPositionEvent {
public:
    using CEvent::CEvent;

    Core::C2DPoint GetPosition() const override;
};

class CWin32MouseEvent : public CWin32PositionEvent, public virtual IMouseEvent {
public:
    explicit CWin32MouseEvent(INativeEvent& event);

    bool IsModifierPressed(EModifierKey key) const override;
    bool IsButtonDown(EButton button) const override;
    bool IsAnyButtonDown() const override;
    Core::C2DPoint GetPositionOnScreen() const override { return onScreen_; }

private:
    const Core::C2DPoint onScreen_;  // computed first, since a handler may move the window
};

class CWin32SizeEvent : public Private::CEvent, public virtual ISizeEvent {
public:
    using CEvent::CEvent;

    Core::C2DSize GetSize() const override;
};

class CWin32EnableEvent : public Private::CEvent, public virtual IEnableEvent {
public:
    using CEvent::CEvent;

    bool IsEnabled() const override;
};

class CWin32MouseWheelEvent : public Private::CEvent, public virtual IMouseWheelEvent {
public:
    using CEvent::CEvent;

    int GetWheelDelta() const override;
    bool IsModifierPressed(EModifierKey key) const override;
};

class CWin32KeyEvent : public Private::CEvent, public virtual IKeyEvent {
public:
    using CEvent::CEvent;

    EKey GetKey() const override;
    char GetCharacter() const override;
    bool IsModifierPressed(EModifierKey key) const override;
    std::uint16_t GetRepeatCount() const override;
};

class CWin32HotKeyEvent : public Private::CEvent, public virtual IHotKeyEvent {
public:
    using CEvent::CEvent;

    std::uint16_t GetVirtualKey() const override;
    std::uint16_t GetModifiers() const override;
};

class CWin32OpenEvent : public Private::CEvent, public virtual IWindowCreateEvent {
public:
    using CEvent::CEvent;

    Core::C2DRectangle GetCreateRect() const override;
};

IKeyEvent::EKey VirtualKeyToKeyCode(WPARAM virtualKey);
/// Returns 0 for an unknown modifier.
int ModifierToVirtualKey(EModifierKey key);

/// Returns the current state. The state in an event may be outdated if its handler has run a
/// message loop.
bool IsAnyMouseButtonDown();

}  // namespace Orvel::GUI
