#pragma once

#include "core/Ownership.h"
#include "datamodel/controls/ParamControl.h"
#include "datamodel/controls/ParamTextViewer.h"
#include "datamodel/controls/StringViewer.h"
#include "gui/Button.h"
#include "gui/DropDownListWidgetBase.h"
#include "gui/Tooltip.h"

namespace Orvel::DataModel::GUIWidgets {

/// A drop-down list with one item for each position of a parameter. Its owner adds the items with
/// CB_ADDSTRING as soon as the list has a window, and then calls `Invalidate`.
class CGUISysParamDropDownList : public GUI::Widgets::CDropDownListWidgetBase,
                                 private GUI::IDropDownListEventsHandler {
public:
    explicit CGUISysParamDropDownList(ICaptureParam& param) : control_(param) {}

    /// Also selects the parameter's item.
    void Invalidate() override;

private:
    int GetItemsCount() const;

    IDropDownListEventsHandler& GetEventsHandler() override { return *this; }
    void OnSelectionEndOk() override { control_.BeginCapture(); }
    void OnSelectionChanged(int index) override;
    void OnSelectionEndCancel() override { control_.EndCapture(); }
    void OnListClosed() override { control_.EndCapture(); }

    Controls::CParamControl control_;
    Core::TListener<CGUISysParamDropDownList> positionChanged_{
        control_.GetPositionChangedEventProvider(), this, &CGUISysParamDropDownList::Invalidate};
};

/// A check box that is ticked while a parameter is in the upper half of its range. A click sets the
/// parameter to one of the ends.
class CGUISysParamCheckBox : public GUI::Widgets::CCheckBoxBase, private GUI::IButtonEventsHandler {
public:
    explicit CGUISysParamCheckBox(ICaptureParam& param) : control_(param) {}

    /// Also updates the tick.
    void Invalidate() override;

private:
    IButtonEventsHandler& GetEventsHandler() override { return *this; }
    void OnClick() override;

    Controls::CParamControl control_;
    Core::TListener<CGUISysParamCheckBox> positionChanged_{
        control_.GetPositionChangedEventProvider(), this, &CGUISysParamCheckBox::Invalidate};
};

/// A tooltip that shows an `IConstCaptureString`, a text that can change.
class CGUISysStringTooltip : private Core::THolder<Controls::CStringViewer>,
                             public GUI::Widgets::CTooltipBase {
public:
    explicit CGUISysStringTooltip(IConstCaptureString& string)
        : THolder(string), CTooltipBase(GetHeld(), kPlain) {}

    Controls::CStringViewer& GetViewer() { return GetHeld(); }
};

/// A tooltip with the value of a parameter.
class CGUISysParamTooltip : private Core::THolder<Controls::CParamTextViewer>,
                            public GUI::Widgets::CTooltipBase {
public:
    CGUISysParamTooltip(IConstCaptureParam& param, EStyle style)
        : THolder(param), CTooltipBase(GetHeld(), style) {}

    Controls::CParamTextViewer& GetViewer() { return GetHeld(); }
};

}  // namespace Orvel::DataModel::GUIWidgets
