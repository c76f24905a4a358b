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

/// The interface of the plug-in's editor. Serializes the choice of the skin and the skin's values.
class IPluginGUI : public virtual System::IIdleListener,
                   public virtual Serialization::ISerialize,
                   public virtual Serialization::IDeSerialize {
public:
    /// Null closes the editor and disconnects it from the plug-in.
    virtual void SetGUIConnections(IPluginGUIConnections* connections) = 0;

    /// Creates the editor's window in `parent`, or moves an open editor there. Returns false if
    /// that fails. Ignores `rectangle`.
    virtual bool Open(HWND parent, const RECT* rectangle) = 0;
    virtual void Close() = 0;
    virtual void Show(bool show) = 0;
    virtual void SetRect(const RECT& rectangle) = 0;
    virtual void Redraw() = 0;
    /// Also valid while the editor is closed.
    virtual Core::C2DSize GetSize() const = 0;
    /// Never null.
    virtual const char* GetTitle() const = 0;
    virtual HWND GetHandle() const = 0;
    virtual Core::IEventProvider& GetSizeChangedEventProvider() = 0;
    /// Fires after changes to values that a preset or a project saves.
    virtual Core::IEventProvider& GetGUIChangedEventProvider() = 0;
    virtual double GetOpacity() const = 0;
    virtual Core::IEventProvider& GetOpacityChangedEventProvider() = 0;

    /// Call this before loading a program. Disables the skin's links until `DeSerialize` enables
    /// them again.
    virtual void DisableSkinModel() = 0;
    virtual void Reserved() = 0;
};

}  // namespace Orvel::Audio::Plugin
