#pragma once

#include "core/Geometry.h"
#include "core/system/IdleListener.h"
#include "platform/gdi/Gdi.h"
#include "serialization/Serializable.h"

namespace Orvel::Core {
class IEventProvider;
}

namespace Orvel::Audio::Plugin {

class IPluginGUIConnections;

/// The plug-in's editor, as the host's side and the core see it. What it serializes is its skin and
/// the skin's values.
class IPluginGUI : public virtual System::IIdleListener,
                   public virtual Serialization::ISerialize,
                   public virtual Serialization::IDeSerialize {
public:
    /// Null detaches it from the plug-in.
    virtual void SetGUIConnections(IPluginGUIConnections* connections) = 0;

    /// False only without a parent. An open editor moves to the new parent. The rectangle is not
    /// used.
    virtual bool Open(HWND parent, const RECT* rectangle) = 0;
    virtual void Close() = 0;
    virtual void Show(bool show) = 0;
    virtual void SetRect(const RECT& rectangle) = 0;
    virtual void Redraw() = 0;
    /// Also valid while it is closed.
    virtual Core::C2DSize GetSize() const = 0;
    /// Never null.
    virtual const char* GetTitle() const = 0;
    virtual HWND GetHandle() const = 0;
    virtual Core::IEventProvider& GetSizeChangedEventProvider() = 0;
    /// Fires when something changed that is saved with the program.
    virtual Core::IEventProvider& GetGUIChangedEventProvider() = 0;
    virtual double GetOpacity() const = 0;
    virtual Core::IEventProvider& GetOpacityChangedEventProvider() = 0;

    /// Keeps the skin's links quiet while a program is read. Reading the editor's state enables
    /// them again.
    virtual void DisableSkinModel() = 0;
    virtual void Reserved() = 0;
};

}  // namespace Orvel::Audio::Plugin
