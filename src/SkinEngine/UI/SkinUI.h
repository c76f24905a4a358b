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

/// All that a skin has built in its window, or an item of a collection in the skin, and the model
/// that it shows. It is captured while the user changes anything through its widgets.
///
/// `Disconnect` takes it out of widget tree and layout and off the model; the objects live on.
class ISkinUI : public virtual Core::ICapture, public virtual Core::IDisconnect {
public:
    // What is handed over lives until the skin is taken down.
    /// Keeps the faces of a font file known.
    virtual void AddFont(std::shared_ptr<void> font) = 0;
    virtual void AddWidget(std::unique_ptr<GUI::ICreatableWidget> widget) = 0;
    virtual void AddLightWidget(std::unique_ptr<GUI::ILightWidget> widget) = 0;
    virtual void AddLayoutCell(std::unique_ptr<Layout::ILayoutCell> cell) = 0;
    /// The row belongs to its table, which may outlive the skin UI: then the row leaves it.
    virtual void AddTableRow(Layout::ITableLayoutRow& row) = 0;
    /// The object stands in a view that may outlive the skin UI: then it leaves it.
    virtual void AddSceneObject(GUI::OpenGL::I3DObject& object) = 0;
    /// Connects a widget to what it shows when there is no model. It runs once, while both live.
    virtual void AddConnection(std::unique_ptr<Core::ICommand> connection) = 0;

    /// Gestures on the source count as gestures on the skin.
    virtual void AddCaptureSource(Core::IConstCapture& source) = 0;
    /// However often it was added.
    virtual void RemoveCaptureSource(Core::IConstCapture& source) = 0;

    /// What the root element says by "refresh_priority".
    enum ERefreshPriority : int { kLow = 0, kNormal = 1, kHigh = 2 };
    virtual int GetRefreshPriority() const = 0;
    virtual void SetRefreshPriority(int priority) = 0;

    virtual ISkinModel& GetSkinModel() = 0;
};

/// The window of a skin, as the skin's root element sees it. Null texts count as "".
class ISkinWindow : public virtual GUI::ICreatableWidget {
public:
    virtual void SetAuthor(const char* author) = 0;
    virtual void SetComment(const char* comment) = 0;
    virtual void SetName(const char* name) = 0;
    virtual void SetLanguageVersion(const char* version) = 0;
    virtual void SetEngineVersion(const char* version) = 0;
    // Which messages about the skin are shown beside the errors.
    virtual void SetShowInfo(bool show) = 0;
    virtual void SetShowWarnings(bool show) = 0;

    virtual ISkinUI& GetSkinUI() = 0;
    /// Also decides which thread's timer the skin's model follows.
    virtual void SetRefreshPriority(int priority) = 0;

    virtual bool IsLoaded() const = 0;
    virtual Core::IEventProvider& GetLoadedChangedEventProvider() = 0;

    /// What the window draws, in its own size.
    virtual void SetGraphics(std::unique_ptr<Graphics::I2DGraphics> graphics) = 0;

    // From 0 to 1, of the top-level window that the skin lies in.
    virtual void SetWindowOpacity(double opacity) = 0;
    virtual double GetWindowOpacity() const = 0;
};

}  // namespace Orvel::SkinEngine
