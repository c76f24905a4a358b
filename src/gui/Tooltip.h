#pragma once

#include "core/Listener.h"
#include "datamodel/capture/CaptureText.h"
#include "graphics/Color.h"
#include "gui/SystemControl.h"

#include <optional>

namespace Orvel::GUI::Widgets {

/// A text beside the mouse while that rests on another widget, the tool, in which the tip is
/// created. It closes when the tool goes.
class CTooltipBase : public CSystemControl {
public:
    enum EStyle { kPlain, kBalloon };

    /// The text outlives the tip, which follows it.
    CTooltipBase(Core::TIConstValue<const char*>& text, EStyle style);

    bool CreateInWidget(IWidget& tool) override;
    bool CreateInLightWidget(ILightWidget& tool) override;

    /// A tip hides while a mouse button is down, unless it is told to stay.
    void SetActiveWhilePressed(bool active) { activeWhilePressed_ = active; }
    void SetTextColor(const Graphics::CColor& color);
    void SetBackgroundColor(const Graphics::CColor& color);
    // In milliseconds; 65535 is the system's own time.
    /// How long the mouse has to rest.
    void SetInitialDelay(std::uint16_t delay);
    /// How long the tip stays.
    void SetAutoPopDelay(std::uint16_t delay);

    /// The native widget over which the tip is shown now; null while it is hidden.
    IWidget* GetCurrentTool() const;

protected:
    void ProcessMessage(INativeEvent& event) override;

private:
    /// What the tip hears of its tool.
    struct CTool {
        CTool(CTooltipBase& tip, IWidget& window, IWidgetBase& tool);

        using CListener = Core::TListener<CTooltipBase>;

        HWND window;
        const IWidgetBase& widget;
        Core::TListener<CTooltipBase, const IEvent&> events;
        CListener windowDestroyed;
        CListener windowDeleted;
        // Only a light widget needs these.
        std::optional<CListener> deleted;
        std::optional<CListener> mouseOverChanged;
    };

    bool CreateTip(IWidget& window, IWidgetBase& tool);
    void ApplySettings();
    void UpdateTipText();
    void Send(UINT message, WPARAM wParam, LPARAM lParam = 0) const;

    void OnToolEvent(const IEvent& event);
    void OnMouseOverChanged();
    void RelayMove();
    /// Hides the tip until the mouse rests again.
    void Restart();
    void Close();

    Core::TIConstValue<const char*>& text_;
    const EStyle style_;
    bool activeWhilePressed_ = false;
    Graphics::CColor textColor_;
    Graphics::CColor backgroundColor_;
    std::uint16_t initialDelay_ = 65535;
    std::uint16_t autoPopDelay_ = 65535;

    /// There is one while the tip has a window.
    std::optional<CTool> tool_;
    Core::TListener<CTooltipBase> textChanged_;
};

/// A tip with a text of its own.
class CTooltip : private Core::THolder<DataModel::CCaptureText>, public CTooltipBase {
public:
    explicit CTooltip(EStyle style) : THolder(""), CTooltipBase(GetHeld(), style) {}

    DataModel::CCaptureText& GetText() { return GetHeld(); }
};

}  // namespace Orvel::GUI::Widgets
