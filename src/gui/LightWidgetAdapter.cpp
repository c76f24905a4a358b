#include "gui/LightWidgetAdapter.h"

#include "gui/WindowFunctions.h"

namespace Orvel::GUI {

CLightWidgetAdapter::CLightWidgetAdapter(ILightWidget* root)
    : CCustomWidget(true),
      CWidgetEventsTarget(CCustomWidget::GetEventsTarget()),
      input_(*this, *root),
      root_(root) {
    SetBufferingMode(kBitmapBuffer);
    root->SetHost(this, &input_);
    SyncSize();
    SyncEnabled();
}

void CLightWidgetAdapter::SetMouseSensitive(bool sensitive) {
    root_->SetMouseSensitive(sensitive);
    CCustomWidget::SetMouseSensitive(sensitive);
}

const ICursor* CLightWidgetAdapter::GetCursor() const {
    // The window needs the cursor before it sends the mouse move, so `input_` may not know yet
    // which widget is under the mouse.
    const ILightWidget* const widget =
        input_.FindWidgetAt(ScreenToClient(GetHandle(), GetPointerPosition()));
    return widget ? widget->GetCursor() : nullptr;
}

bool CLightWidgetAdapter::HitTestClient(const Core::C2DPoint& point) const {
    return IsMouseSensitive() && input_.FindWidgetAt(point);
}

void CLightWidgetAdapter::SyncSize() {
    // Listeners may change the size again, and two of them may never agree.
    constexpr int kMaxTries = 10;
    bool differs = true;
    for (int i = 0; differs && i < kMaxTries; ++i) {
        differs = false;
        WhileAlive([&] { SetSize(root_->GetSize()); },
                   [&] { differs = GetSize() != root_->GetSize(); });
    }
}

void CLightWidgetAdapter::OnDestroy(const IEvent& event) {
    WhileAlive([&] { input_.ReleaseWidget(*root_); },
               [&] { CWidgetEventsTarget::OnDestroy(event); });
}

}  // namespace Orvel::GUI
