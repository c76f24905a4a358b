/*
 * Builds a page of light widgets and windowed controls in nested layout groups, all under one
 * column on a background in the system's window colour. Adding a control puts a cell for it into
 * the given group and lists it among the controls that the global settings switch off. The page
 * stays hidden until `Layout` activates the column, applies the state of the check box and shows
 * the result.
 */
#include "plugin/gui/Form.h"

#include "datamodel/capture/CaptureValueWrapper.h"
#include "datamodel/widgets/EditBoxes.h"
#include "datamodel/widgets/SystemWidgets.h"
#include "graphics/ColorDrawer.h"
#include "gui/StandardLightWidgets.h"
#include "gui/interfaces/Events.h"
#include "platform/windowing/Painting.h"
#include "plugin/gui/MIDICCFields.h"

namespace Orvel::Audio::Plugin {

using DataModel::GUIWidgets::CGUISysParamCheckBox;
using DataModel::GUIWidgets::CGUISysParamTextEditBox;
using Layout::CGroupLayoutCell;

namespace {

/// Creates the form's background, which the caller owns.
GUI::ILightWidget* MakeBackground() {
    return new GUI::LightWidgets::CGraphicsLightWidget(std::make_unique<Graphics::CColorDrawer>(
        Graphics::FromColorRef(GetSysColor(COLOR_WINDOW)), true));
}

}  // namespace

// The bases are built before the members, so the background widget exists when `column_` is
// attached to it. The mouse target is fetched by its qualified name because the override of
// `GetMouseTarget` returns the form itself.
CForm::CForm(int hMargin, int vMargin, int spacing)
    : CLightWidgetAdapter(MakeBackground()),
      CMouseTarget(&CLightWidgetAdapter::GetMouseTarget()),
      column_(*GetLightWidget(), hMargin, vMargin, spacing, CGroupLayoutCell::kColumn) {
    column_.SetAutoSize(true);
    Show(false);
}

Graphics::CSharedFont CForm::MakeFont(int weight, bool isItalic) {
    Graphics::CSharedFont font(Graphics::CFontManager::GetInstance(),
                               Graphics::GetDefaultFontDescription());
    font.SetHeight(14);
    font.SetWeight(weight);
    font.SetItalic(isItalic);
    return font;
}

void CForm::Layout() {
    column_.SetLayoutActive(true);
    column_.RequestLayout();
    // The listener reports only later changes, and the controls were added after the check box. If
    // the flag is already true, they would stay enabled without this call.
    if (useGlobal_) OnUseGlobalChanged();
    Show(true);
}

void CForm::OnMouseWheel(const GUI::IMouseWheelEvent& event) {
    // The wheel changes the focused text control or, if there is none, scrolls the page.
    const bool hasFocusedText = GetLightWidget()->GetHostContext()->GetFocusedWidget();
    // The default handling of a wheel message in Windows passes it on to the parent window, so an
    // enclosing page can scroll.
    hasFocusedText ? CMouseTarget::OnMouseWheel(event)
                   : CallDefaultWindowProc(event.GetNativeEvent());
}

void CForm::AddCell(Layout::IGroupLayoutCell& group, std::unique_ptr<Layout::ILayoutCell> cell) {
    Layout::CLayoutOptions options;
    options.SetHAlign(Core::Align::kLeft);
    group.AddCell(cell.release(), options, Core::kOwned);
}

// Controls without their own window.

void CForm::AddLightWidget(Layout::IGroupLayoutCell& group,
                           std::unique_ptr<GUI::ILightWidget> widget) {
    // The cell refers to the widget, so it is made before `release` empties the pointer. From then
    // on, the form's light widget owns the control.
    AddCell(group, std::make_unique<GUI::CLightWidgetLayoutCell>(*widget, 0, 0, 0,
                                                                 CGroupLayoutCell::kColumn));
    GetLightWidget()->AddChild(widget.release(), Core::kOwned);
}

void CForm::AddText(Layout::IGroupLayoutCell& group, const char* text,
                    const Graphics::IFont& font) {
    auto label = std::make_unique<GUI::LightWidgets::CTextLightWidget>(true);
    label->drawer.SetFont(font);
    label->text.SetValue(text);
    AddLightWidget(group, std::move(label));
}

void CForm::AddControl(Layout::IGroupLayoutCell& group,
                       std::unique_ptr<GUI::ILightWidget> control) {
    // This pointer only borrows the control. It is taken before the move, which leaves `control`
    // null.
    ownControls_.push_back(control.get());
    AddLightWidget(group, std::move(control));
}

// Controls with their own window.

void CForm::AddControl(Layout::IGroupLayoutCell& group,
                       std::unique_ptr<GUI::ICreatableWidget> control, const Core::C2DSize& size) {
    control->SetSize(size);
    control->CreateInWidget(*this);
    AddCell(group,
            std::make_unique<GUI::CWidgetLayoutCell>(*control, 0, 0, 0, CGroupLayoutCell::kColumn));
    // `ownControls_` borrows the control and `controls_` owns it. When the vector grows, it moves
    // the pointers but not the controls, so the reference in the layout cell stays valid.
    ownControls_.push_back(control.get());
    controls_.push_back(std::move(control));
}

void CForm::AddCheckBox(Layout::IGroupLayoutCell& group, DataModel::ICaptureParam& flag) {
    auto box = std::make_unique<CGUISysParamCheckBox>(flag);
    // The size is read in its own statement because the arguments of a call are evaluated in an
    // unspecified order, and `box` could already be empty.
    const Core::C2DSize size = box->GetSize();
    AddControl(group, std::move(box), size);
}

void CForm::AddNumberBox(Layout::IGroupLayoutCell& group, DataModel::ICaptureParam& number,
                         int width) {
    auto box = std::make_unique<CGUISysParamTextEditBox>(number);
    box->SetWriteSameText(true);  // the box may write to several settings with other numbers
    DataModel::Objects::CParamDataToText& converter = box->GetControl().GetConverter();
    // Without decimals, 59.6 appears as 60.
    converter.SetFormat("%.0f");
    converter.SetTemplate("{value}");
    AddControl(group, std::move(box), {width, 20});
}

// The check box for the global settings.

void CForm::AddUseGlobalBox(Core::TIValue<bool>* useGlobal, const char* text) {
    if (!useGlobal) return;
    Core::IEventProvider& changed = useGlobal->GetValueChangedEventProvider();
    useGlobal_ = DataModel::CreateCaptureValueWrapper(useGlobal, DescribeMIDIFlag(),
                                                      &Core::TIValue<bool>::GetValue,
                                                      &Core::TIValue<bool>::SetValue, {&changed});
    CGroupLayoutCell& row = AddRow(column_, 5);
    AddCheckBox(row, *useGlobal_);
    AddText(row, text);
    // `AddCheckBox` has just listed the check box itself. Without clearing the list, checking it
    // would disable it too, and the user could not uncheck it.
    ownControls_.clear();
    useGlobalChanged_.emplace(changed, this, &CForm::OnUseGlobalChanged);
}

void CForm::OnUseGlobalChanged() {
    // The wrapper gives the flag as a number: 0 means that the preset has its own settings, so its
    // controls are enabled.
    for (Core::IEnable* const control : ownControls_) {
        control->SetEnabled(useGlobal_->GetValue() == 0.0);
    }
}

}  // namespace Orvel::Audio::Plugin
