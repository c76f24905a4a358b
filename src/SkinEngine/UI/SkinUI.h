#pragma once

#include "core/Capture.h"
#include "core/Command.h"
#include "core/Connect.h"
#include "gui/interfaces/LightWidget.h"
#include "gui/layout/TableLayoutCell.h"

#include <memory>

namespace Orvel::GUI::OpenGL {
class I3DObject;
}

namespace Orvel::SkinEngine {

class ISkinModel;

/// The objects that a skin or one of its collection items has created in the window, and their
/// model. A skin UI is captured while the user changes something through its widgets.
///
/// `Disconnect` removes the objects from the widget tree and the layout, and disconnects them from
/// the model, but does not destroy them.
class ISkinUI : public virtual Core::ICapture, public virtual Core::IDisconnect {
public:
    // The skin UI owns the objects that are passed by smart pointer.
    /// Keeps the fonts of a loaded font file available.
    virtual void AddFont(std::shared_ptr<void> font) = 0;
    virtual void AddWidget(std::unique_ptr<GUI::ICreatableWidget> widget) = 0;
    virtual void AddLightWidget(std::unique_ptr<GUI::ILightWidget> widget) = 0;
    virtual void AddLayoutCell(std::unique_ptr<Layout::ILayoutCell> cell) = 0;
    /// The row belongs to its table. `Disconnect` removes it from there, since the table may
    /// outlive the skin UI.
    virtual void AddTableRow(Layout::ITableLayoutRow& row) = 0;
    /// The object belongs to a 3-D view. `Disconnect` removes it from there, since the view may
    /// outlive the skin UI.
    virtual void AddSceneObject(GUI::OpenGL::I3DObject& object) = 0;
    /// `Disconnect` runs this command once, to connect a widget to its fallback object.
    virtual void AddConnection(std::unique_ptr<Core::ICommand> connection) = 0;

    /// Gestures on the source count as gestures on the skin.
    virtual void AddCaptureSource(Core::IConstCapture& source) = 0;
    /// Removes the source, even if it was added several times.
    virtual void RemoveCaptureSource(Core::IConstCapture& source) = 0;

    /// The values of "refresh_priority" in the root element.
    enum ERefreshPriority : int { kLow = 0, kNormal = 1, kHigh = 2 };
    virtual int GetRefreshPriority() const = 0;
    virtual void SetRefreshPriority(int priority) = 0;

    virtual ISkinModel& GetSkinModel() = 0;
};

/// The window of a skin, with the properties that the skin's root element sets. Null texts count as
/// "".
class ISkinWindow : public virtual GUI::ICreatableWidget {
public:
    virtual void SetAuthor(const char* author) = 0;
    virtual void SetComment(const char* comment) = 0;
    virtual void SetName(const char* name) = 0;
    virtual void SetLanguageVersion(const char* version) = 0;
    virtual void SetEngineVersion(const char* version) = 0;
    // Which messages about the skin are shown in addition to errors.
    virtual void SetShowInfo(bool show) = 0;
    virtual void SetShowWarnings(bool show) = 0;

    virtual ISkinUI& GetSkinUI() = 0;
    /// Also selects the timer of the skin's model: the window's timer for `kLow`, or one with its
    /// own thread for the other priorities.
    virtual void SetRefreshPriority(int priority) = 0;

    virtual bool IsLoaded() const = 0;
    virtual Core::IEventProvider& GetLoadedChangedEventProvider() = 0;

    /// Sets the background, which fills the window.
    virtual void SetGraphics(std::unique_ptr<Graphics::I2DGraphics> graphics) = 0;

    // The opacity of the top-level window that contains the skin, in [0, 1].
    virtual void SetWindowOpacity(double opacity) = 0;
    virtual double GetWindowOpacity() const = 0;
};

}  // namespace Orvel::SkinEngine
