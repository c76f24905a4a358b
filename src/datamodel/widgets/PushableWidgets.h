/*
 * Assembles widgets that can be pushed from a model, a drawer and a user control. Input goes to
 * the user control, which changes the pushed state and the model, and the drawer listens to the
 * state to choose its picture. All parts live in the widget and refer to each other, so the order
 * of its members matters. The action button also follows its action's enabled state, even when it
 * is connected to another action.
 */
#pragma once

#include "datamodel/widgets/ParamKnobGraphics.h"
#include "datamodel/widgets/PushControls.h"
#include "gui/LightWidget.h"

#include <optional>

namespace Orvel::DataModel::GUIWidgets {

/// A picture for each state of a widget.
class CPushableImageWidgetGraphics : public Graphics::CMultiImageDrawer {
public:
    explicit CPushableImageWidgetGraphics(CPushableWidgetState& state)
        : state_(state),
          stateChanged_(state.GetValueChangedEventProvider(), this,
                        &CPushableImageWidgetGraphics::Update) {
        // The catalog needs its size before Update selects a picture in it.
        GetCatalog().SetImagesCount(PushableWidget::kStatesCount);
        Update();
    }

    void SetImage(int state, const Graphics::ISharedImage& image,
                  const Graphics::ISharedBitmap* mask) {
        GetCatalog().SetAlphaImage(state, image, mask);
        // The state, and so the index, stays the same here, so the repaint must be requested.
        Invalidate();
    }
    // Uses the largest picture, so that the size suits each state. Call it after the images are
    // set.
    void FitSizeToImages() { SetSize(GetCatalog().GetLargestImageSize()); }

private:
    // The state's value is the index of its picture, so SetImage must be given the same numbers.
    void Update() { SetIndex(state_.GetValue()); }

    CPushableWidgetState& state_;
    Core::TListener<CPushableImageWidgetGraphics> stateChanged_;
};

/// A widget that can be pushed. TModel connects it to a parameter or an action, TGraphics draws it,
/// and TUserControl handles its input. The widget gets the focus when the pointer enters it.
template <class TModel, class TGraphics, class TUserControl>
class TPushableWidget : public GUI::CLightWidget {
public:
    // The base class's controls are named explicitly: a plain call would reach the overrides below
    // and hand the user control a pointer to itself as its next target.
    template <class T>
    explicit TPushableWidget(T& target)
        : model_(MakeModel(target)),
          graphics_(MakeGraphics()),
          userControl_(CLightWidget::GetMouseControl(), CLightWidget::GetKeyboardControl(), *this,
                       model_, state_) {
        SetAutoFocus(true);
    }

    TModel& GetModel() { return model_; }
    CPushableWidgetState& GetPushableState() { return state_; }
    TUserControl& GetUserControl() { return userControl_; }
    TGraphics* GetGraphics() override { return &graphics_; }
    GUI::IMouseTarget* GetMouseControl() override { return &userControl_; }
    GUI::IKeyboardTarget* GetKeyboardControl() override { return &userControl_; }

private:
    template <class T>
    static TModel MakeModel(T& target) {
        // Models that cannot be built from a reference to the target get its address instead. In
        // both branches the result is constructed directly in model_, without a copy or move.
        if constexpr (std::is_constructible_v<TModel, T&>) {
            return TModel(target);
        } else {
            return TModel(&target);
        }
    }
    // Passes the drawer what its constructor takes. It reads model_ and state_, so both must be
    // constructed earlier. The drawers register their own address with listeners, so they are
    // returned as temporaries, which are built in place.
    TGraphics MakeGraphics() {
        if constexpr (std::is_same_v<TGraphics, CParamKnobGraphics>) {
            return TGraphics(model_, state_);
        } else if constexpr (std::is_constructible_v<TGraphics, CPushableWidgetState&>) {
            return TGraphics(state_);
        } else {
            return TGraphics();
        }
    }

    // Members are constructed in this order: the graphics use the model and the state, and the
    // user control keeps references to both. Destruction runs the other way, so the users go
    // first.
    TModel model_;
    CPushableWidgetState state_{*this};
    TGraphics graphics_;
    TUserControl userControl_;
    CGraphicsLink graphicsLink_{*this};
};

// The invisible widgets are areas that react to the mouse.

using CGUIImageParamButton =
    TPushableWidget<Controls::CParamControl, CParamKnobGraphics, CButtonUserControl>;
using CGUIInvisibleParamButton =
    TPushableWidget<Controls::CParamControl, Graphics::C2DEmptyGraphics, CButtonUserControl>;
using CGUIImageParamToggleSwitch =
    TPushableWidget<Controls::CParamControl, CPushableImageWidgetGraphics,
                    CToggleSwitchUserControl>;
using CGUIInvisibleParamToggleSwitch =
    TPushableWidget<Controls::CParamControl, Graphics::C2DEmptyGraphics, CToggleSwitchUserControl>;

/// A button for an action, which is enabled while the action is. It can be connected to another
/// action.
template <class TGraphics>
class TActionButton : public TPushableWidget<CButtonAction, TGraphics, CActionButtonUserControl> {
    using TBase = TPushableWidget<CButtonAction, TGraphics, CActionButtonUserControl>;

public:
    explicit TActionButton(Objects::IConstAction& action)
        : TBase(action),
          beforeConnect_(this->GetModel().GetBeforeConnectEventProvider(), this,
                         &TActionButton::OnActionDisconnecting),
          afterConnect_(this->GetModel().GetAfterConnectEventProvider(), this,
                        &TActionButton::OnActionConnected) {
        // The base class connected the action before the listeners existed, so the first
        // connection is handled here.
        OnActionConnected();
    }

private:
    // Stops listening while the old action is still connected.
    void OnActionDisconnecting() { enableChanged_.reset(); }
    void OnActionConnected() {
        enableChanged_.emplace(this->GetModel().Get()->GetEnableChangedEventProvider(), this,
                               &TActionButton::OnActionEnableChanged);
        // The new action may differ from the old one in being enabled, and no event reports that.
        // An action must be connected, as the pointer is used without a check.
        OnActionEnableChanged();
    }
    void OnActionEnableChanged() { this->SetEnabled(this->GetModel().Get()->IsEnabled()); }

    Core::TListener<TActionButton> beforeConnect_;
    Core::TListener<TActionButton> afterConnect_;
    // Empty between the two connection events. As the last member it is destroyed first, before
    // the model in the base class.
    std::optional<Core::TListener<TActionButton>> enableChanged_;
};

using CGUIImageActionButton = TActionButton<CPushableImageWidgetGraphics>;
using CGUIInvisibleActionButton = TActionButton<Graphics::C2DEmptyGraphics>;

}  // namespace Orvel::DataModel::GUIWidgets
