#pragma once

#include "datamodel/capture/CaptureParam.h"
#include "datamodel/controls/ParamTextViewer.h"
#include "datamodel/widgets/PushableWidgets.h"

namespace Orvel::DataModel::GUIWidgets {

/// Opens a menu of all values that a parameter can have, and sets the one that the user chooses.
class CDropDownListButtonAction : public virtual Objects::IConstAction {
public:
    explicit CDropDownListButtonAction(ICaptureParam& param) : control_(param) {}

    /// The widget in whose middle the menu opens.
    void SetHost(const GUI::ILightWidget& host) { host_ = &host; }
    Controls::CParamControl& GetControl() { return control_; }
    /// Says how the values are written.
    Objects::CParamDataToText& GetConverter() { return text_.GetConverter(); }

    const Objects::IConstActionInfo& GetInfo() const override { return info_; }
    bool IsEnabled() const override { return enable_.IsEnabled(); }
    Core::IEventProvider& GetEnableChangedEventProvider() override {
        return enable_.GetEnableChangedEventProvider();
    }
    /// Nothing for a parameter without steps, or with too many. The widget may be gone afterwards.
    void Execute() override;
    /// Takes the parameter back to its default.
    void Reset() {
        gesture_.Make([&] { control_.ResetToDefault(); });
    }

private:
    Objects::CActionInfo info_;
    Core::CEnable enable_;
    const GUI::ILightWidget* host_ = nullptr;
    Controls::CParamControl control_;
    CGesture gesture_{control_};
    Objects::CCaptureParam value_;  // takes one value after the other, to be written as text
    Controls::CParamTextViewer text_{value_};
};

/// Takes the parameter back to its default by a right click or "D".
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
