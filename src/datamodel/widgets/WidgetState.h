/*
 * Reduces what a widget reports about itself to one observable value, which also indexes its
 * pictures. Each state class listens to the widget's own state and evaluates it anew on a change.
 * Being pushed is not read from the widget: the input code reports it through SetPushed, which
 * leads to the same evaluation.
 */
#pragma once

#include "core/Change.h"
#include "core/Listener.h"
#include "core/Update.h"
#include "core/Value.h"
#include "gui/interfaces/LightWidget.h"

#include <cstdint>

namespace Orvel::DataModel::GUIWidgets {

// The values are the indices of the widget's pictures.

struct PushableWidget {
    // CTextControlGraphics sizes its colour array by kStatesCount and indexes it with the state
    // unchecked, so the values must stay contiguous from 0 and match the count.
    enum EStateValue : std::int32_t { kDisabled, kNormal, kFocused, kMouseOver, kPushed };
    static constexpr int kStatesCount = 5;
};

struct InactiveWidget {
    enum EStateValue : std::int32_t { kInactive, kActive };
    static constexpr int kStatesCount = 2;
};

/// The visible state of a widget that can be pushed.
class CPushableWidgetState : public Core::TValue<PushableWidget::EStateValue>,
                             public virtual Core::IUpdate {
public:
    explicit CPushableWidgetState(GUI::ILightWidget& widget)
        : TValue(PushableWidget::kNormal),
          widget_(widget),
          widgetChanged_(widget.GetState().GetValueChangedEventProvider(), this,
                         &CPushableWidgetState::Update) {
        // The listener only reports later changes, so a widget that is already disabled or focused
        // must be read once here.
        CPushableWidgetState::Update();
    }

    /// Called by the code that handles the widget's input.
    void SetPushed(bool pushed) {
        if (Core::Change(pushed_, pushed)) Update();
    }
    bool IsPushed() const { return pushed_; }

    void Update() override { SetValue(Evaluate()); }

private:
    PushableWidget::EStateValue Evaluate() const {
        // The order sets the priority: a disabled widget shows kDisabled even while pushed. The
        // flag survives that, so enabling the widget shows kPushed again unless SetPushed(false)
        // came in between.
        if (!widget_.IsEnabled()) return PushableWidget::kDisabled;
        if (pushed_) return PushableWidget::kPushed;
        if (widget_.IsMouseOver()) return PushableWidget::kMouseOver;
        return widget_.HasFocus() ? PushableWidget::kFocused : PushableWidget::kNormal;
    }

    GUI::ILightWidget& widget_;
    bool pushed_ = false;
    Core::TListener<CPushableWidgetState> widgetChanged_;
};

/// The visible state of a widget that only shows something.
class CInactiveWidgetState : public Core::TValue<InactiveWidget::EStateValue>,
                             public virtual Core::IUpdate {
public:
    explicit CInactiveWidgetState(GUI::ILightWidget& widget)
        : TValue(InactiveWidget::kActive),
          widget_(widget),
          widgetChanged_(widget.GetState().GetValueChangedEventProvider(), this,
                         &CInactiveWidgetState::Update) {
        CInactiveWidgetState::Update();
    }

    void Update() override {
        SetValue(widget_.IsEnabled() ? InactiveWidget::kActive : InactiveWidget::kInactive);
    }

private:
    GUI::ILightWidget& widget_;
    Core::TListener<CInactiveWidgetState> widgetChanged_;
};

}  // namespace Orvel::DataModel::GUIWidgets
