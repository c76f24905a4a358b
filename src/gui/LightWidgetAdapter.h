#pragma once

#include "gui/CustomWidget.h"
#include "gui/LightWidgetInput.h"

namespace Orvel::GUI {

/// The native widget that hosts a tree of light widgets. It owns their root, which has the same
/// size and stays at (0, 0).
class CLightWidgetAdapter : public CCustomWidget, protected CWidgetEventsTarget {
public:
    explicit CLightWidgetAdapter(ILightWidget* root);
    /// Destroys the window first, since native widgets inside it may listen to the light widgets.
    ~CLightWidgetAdapter() override { Destroy(); }

    ILightWidget* GetLightWidget() const { return root_.Get(); }

    void SetMouseSensitive(bool sensitive) override;
    void SetCursor(const ICursor* cursor) override { root_->SetCursor(cursor); }
    /// Returns the cursor of the light widget under the mouse.
    const ICursor* GetCursor() const override;

protected:
    Graphics::I2DGraphics* GetGraphics() const override { return root_->GetRecursiveGraphics(); }
    IWidgetEventsTarget& GetEventsTarget() override { return *this; }
    IMouseTarget& GetMouseTarget() override { return input_; }
    IKeyboardTarget& GetKeyboardTarget() override { return input_; }
    bool HitTestClient(const Core::C2DPoint& point) const override;

private:
    void OnDestroy(const IEvent& event) override;

    void SyncSize();
    void SyncEnabled() { SetEnabled(root_->IsEnabled()); }
    void SyncRootEnabled() { root_->SetEnabled(IsEnabled()); }

    CLightWidgetInput input_;
    const Core::TOwnership<ILightWidget> root_;
    using CListener = Core::TListener<CLightWidgetAdapter>;
    CListener sizeChanged_{root_->GetGraphics()->GetSizeChangedEventProvider(), this,
                           &CLightWidgetAdapter::SyncSize};
    CListener rootEnableChanged_{root_->GetEnableChangedEventProvider(), this,
                                 &CLightWidgetAdapter::SyncEnabled};
    CListener enableChanged_{GetEnableChangedEventProvider(), this,
                             &CLightWidgetAdapter::SyncRootEnabled};
};

}  // namespace Orvel::GUI
