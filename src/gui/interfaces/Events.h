#pragma once

#include "core/Geometry.h"
#include "platform/gdi/Gdi.h"

#include <cstdint>

namespace Orvel::GUI {

// The events that widgets and windows pass to their targets. An event is only valid during the
// call.

/// A message of the window system, and the result to return to it.
class INativeEvent {
public:
    virtual ~INativeEvent() = default;

    virtual std::uint32_t GetMessage() const = 0;
    virtual WPARAM GetWParam() const = 0;
    virtual LPARAM GetLParam() const = 0;
    /// The window to which the message was sent.
    virtual HWND GetHandle() const = 0;
    virtual LRESULT GetResult() const = 0;
    virtual void SetResult(LRESULT result) = 0;
};

class IEvent {
public:
    virtual ~IEvent() = default;

    /// The message that caused the event.
    virtual INativeEvent& GetNativeEvent() const = 0;
};

class IPositionEvent : public virtual IEvent {
public:
    virtual Core::C2DPoint GetPosition() const = 0;
};

class ISizeEvent : public virtual IEvent {
public:
    virtual Core::C2DSize GetSize() const = 0;
};

class IEnableEvent : public virtual IEvent {
public:
    virtual bool IsEnabled() const = 0;
};

enum class EModifierKey : int { kAlt = 0, kShift = 1, kControl = 2 };

/// The position is relative to the top-left corner of the widget's client area.
class IMouseEvent : public virtual IPositionEvent {
public:
    enum EButton { kLeft = 0, kRight = 1, kMiddle = 2, kExtra = 3 };

    virtual bool IsModifierPressed(EModifierKey key) const = 0;
    virtual bool IsButtonDown(EButton button) const = 0;
    virtual bool IsAnyButtonDown() const = 0;
    /// Use this to measure drags, since a drag may move the widget.
    virtual Core::C2DPoint GetPositionOnScreen() const = 0;
};

class IMouseWheelEvent : public virtual IEvent {
public:
    /// The number of whole notches. Positive means away from the user.
    virtual int GetWheelDelta() const = 0;
    virtual bool IsModifierPressed(EModifierKey key) const = 0;
};

class IKeyEvent : public virtual IEvent {
public:
    enum EKey {
        kCharacter = 0,  // the event is a typed character
        kReturn = 1,
        kSpace = 2,
        kTab = 3,
        kEscape = 4,
        kShift = 5,
        kAlt = 6,
        kUp = 7,
        kDown = 8,
        kLeft = 9,
        kRight = 10,
        kPageUp = 11,
        kPageDown = 12,
        kDelete = 13,
        kBackspace = 14,
        kOther = 15
    };

    virtual EKey GetKey() const = 0;
    /// The typed character, or 0xFF if `GetKey` does not return `kCharacter`.
    virtual char GetCharacter() const = 0;
    virtual bool IsModifierPressed(EModifierKey key) const = 0;
    virtual std::uint16_t GetRepeatCount() const = 0;
};

class IHotKeyEvent : public virtual IEvent {
public:
    virtual std::uint16_t GetVirtualKey() const = 0;
    virtual std::uint16_t GetModifiers() const = 0;
};

class IWindowCreateEvent : public virtual IEvent {
public:
    virtual Core::C2DRectangle GetCreateRect() const = 0;
};

}  // namespace Orvel::GUI
