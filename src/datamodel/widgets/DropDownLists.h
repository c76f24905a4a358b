#pragma once

#include "datamodel/capture/CaptureParam.h"
#include "datamodel/controls/ParamTextViewer.h"
#include "datamodel/widgets/PushableWidgets.h"

namespace Orvel::DataModel::GUIWidgets {

/// Opens a menu of a parameter's values, and sets the one that the user chooses.
class CDropDownListButtonAction : public virtual Objects::IConstAction {
public:
    explicit CDropDownListButtonAction(ICaptureParam& param) : control_(param) {}

    /// Sets the widget in whose middle the menu opens.
    void SetHost(const GUI::ILightWidget& host) { host_ = &host; }
    Controls::CParamControl& GetControl() { return control_; }
    /// The format of the values in the menu.
    Objects::CParamDataToText& GetConverter() { return text_.GetConverter(); }

    const Objects::IConstActionInfo& GetInfo() const override { return info_; }
    bool IsEnabled() const override { return enable_.IsEnabled(); }
    Core::IEventProvider& GetEnableChangedEventProvider() override {
        return enable_.GetEnableChangedEventProvider();
    }
    /// Does nothing if the parameter has no steps, or too many. A listener may destroy the widget
    /// meanwhile.
    void Execute() override;
    /// Resets the parameter to its default.
    void Reset() {
        gesture_.Make([&] { control_.ResetToDefault(); });
    }

private:
    Objects::CActionInfo info_;
    Core::CEnable enable_;
    const GUI::ILightWidget* host_ = nullptr;
    Controls::CParamControl control_;
    CGesture gesture_{control_};
    Objects::CCaptureParam value_;  // gets each value in turn, to convert it to text
    Controls::CParamTextViewer text_{value_};
};

/// Resets the parameter to its default on a right click or "D".
class CSkinParamDropDownUserControl : public GUI::CMouseTarget, public GUI::CKeyboardTarget {
public:
    CSkinParamDropDownUserControl(GUI::IMouseTarget* nextMouse, GUI::IKeyboardTarget* nextKeyboard,
                                  CDropDownListButtonAction& action)
        : CMouseTarget(nextMouse), CKeyboardTarget(nextKeyboard), action_(action) {}

    void OnRightButtonClick(const GUI::IMouseEvent& event) override;
    void OnKeyDown(const GUI::IKeyEvent& event) override;
    bool FilterKey(const GUI::IKeyEvent& event) override;

private:
    CDropDownListButtonAction& action_;
    System::CAliveMark alive_;
};

/// A button that opens the menu of a parameter's values.
template <class TGraphics>
class TParamDropDownList : private Core::THolder<CDropDownListButtonAction>,
                           public TActionButton<TGraphics> {
    using TButton = TActionButton<TGraphics>;

public:
    explicit TParamDropDownList(ICaptureParam& param) : THolder(param), TButton(GetHeld()) {
        GetHeld().SetHost(*this);
    }

    CDropDownListButtonAction& GetAction() { return GetHeld(); }
    GUI::IMouseTarget* GetMouseControl() override { return &userControl_; }
    GUI::IKeyboardTarget* GetKeyboardControl() override { return &userControl_; }

private:
    CSkinParamDropDownUserControl userControl_{TButton::GetMouseControl(),
                                               TButton::GetKeyboardControl(), GetHeld()};
};

using CGUIImageParamDropDownList = TParamDropDownList<CPushableImageWidgetGraphics>;
using CGUIInvisibleParamDropDownList = TParamDropDownList<Graphics::C2DEmptyGraphics>;

}  // namespace Orvel::DataModel::GUIWidgets
