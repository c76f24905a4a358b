#pragma once

#include "core/Listener.h"
#include "datamodel/capture/CaptureText.h"
#include "graphics/Color.h"
#include "gui/SystemControl.h"

#include <optional>

namespace Orvel::GUI::Widgets {

/// Shows a text beside the pointer while the mouse rests on another widget, the tool. The tip is
/// created in its tool, and its window is destroyed with the tool.
class CTooltipBase : public CSystemControl {
public:
    enum EStyle { kPlain, kBalloon };

    /// `text` must outlive the tip. If the text changes, the tip shows the new text.
    CTooltipBase(Core::TIConstValue<const char*>& text, EStyle style);

    bool CreateInWidget(IWidget& tool) override;
    bool CreateInLightWidget(ILightWidget& tool) override;

    /// Sets whether the tip may be visible while a mouse button is down. The default is false.
    void SetActiveWhilePressed(bool active) { activeWhilePressed_ = active; }
    void SetTextColor(const Graphics::CColor& color);
    void SetBackgroundColor(const Graphics::CColor& color);
    // The delays are in milliseconds. 65535 selects the system's default.
    /// How long the pointer must rest before the tip appears.
    void SetInitialDelay(std::uint16_t delay);
    /// How long the tip stays visible.
    void SetAutoPopDelay(std::uint16_t delay);

    /// Returns the native widget for which the tip is visible now, or null if the tip is hidden.
    IWidget* GetCurrentTool() const;

protected:
    void ProcessMessage(INativeEvent& event) override;

private:
    /// The tool and the listeners to its events.
    struct CTool {
        CTool(CTooltipBase& tip, IWidget& window, IWidgetBase& tool);

        using CListener = Core::TListener<CTooltipBase>;

        HWND window;
        const IWidgetBase& widget;
        Core::TListener<CTooltipBase, const IEvent&> events;
        CListener windowDestroyed;
        CListener windowDeleted;
        // Only set if the tool is a light widget.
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

    /// Set while the tip has a window.
    std::optional<CTool> tool_;
    Core::TListener<CTooltipBase> textChanged_;
};

/// A tip that owns its text.
class CTooltip : private Core::THolder<DataModel::CCaptureText>, public CTooltipBase {
public:
    explicit CTooltip(EStyle style) : THolder(""), CTooltipBase(GetHeld(), style) {}

    DataModel::CCaptureText& GetText() { return GetHeld(); }
};

}  // namespace Orvel::GUI::Widgets
