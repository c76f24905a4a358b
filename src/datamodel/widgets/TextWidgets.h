#pragma once

#include "datamodel/controls/ParamTextViewer.h"
#include "datamodel/controls/StringViewer.h"
#include "datamodel/widgets/ParamKnobControls.h"
#include "graphics/TextDrawer.h"
#include "gui/LightWidget.h"

#include <array>

namespace Orvel::DataModel::GUIWidgets {

/// A text in another colour for each state of its widget.
class CTextControlGraphics : public Graphics::CTextDrawer {
public:
    CTextControlGraphics(Core::TIConstValue<const char*>& text, CPushableWidgetState& state)
        : CTextDrawer(text),
          state_(state),
          stateChanged_(state.GetValueChangedEventProvider(), this,
                        &CTextControlGraphics::ShowState) {
        ShowState();
    }

    void SetStateColor(int state, const Graphics::CColor& color) {
        colors_.at(state) = color;
        ShowState();
    }

private:
    void ShowState() { SetColor(colors_[state_.GetValue()]); }

    CPushableWidgetState& state_;
    std::array<Graphics::CColor, PushableWidget::kStatesCount> colors_;
    Core::TListener<CTextControlGraphics> stateChanged_;
};

/// The value of a parameter as text, which is turned like a knob. It takes the focus under the
/// mouse.
class CGUIParamTextControl : public GUI::CLightWidget,
                             public virtual Core::TIConnect<ICaptureParam> {
public:
    CGUIParamTextControl(ICaptureParam& param, bool transparent);
    ~CGUIParamTextControl() override { DisconnectGraphicsEvents(); }

    void Connect(ICaptureParam& param) override;

    /// The way for the whole range, in pixels.
    void SetPixelRange(int pixels);
    void SetHorizontal(bool horizontal) { mouse_.SetHorizontal(horizontal); }

    Controls::CParamControl& GetControl() { return control_; }
    Controls::CParamTextViewer& GetText() { return text_; }
    CTextControlGraphics* GetGraphics() override { return &graphics_; }
    GUI::IMouseTarget* GetMouseControl() override { return &mouse_; }
    GUI::IKeyboardTarget* GetKeyboardControl() override { return &keyboard_; }

private:
    Controls::CParamControl control_;
    Controls::CParamTextViewer text_;
    CPushableWidgetState state_{*this};
    CTextControlGraphics graphics_{text_, state_};
    CGesture gesture_{control_};
    CParamKnobMouseControl mouse_{CLightWidget::GetMouseControl(), control_, gesture_, state_};
    CParamKnobKeyboardControl keyboard_{CLightWidget::GetKeyboardControl(), control_, gesture_};
};

/// The value of a parameter as text, through which the mouse goes.
class CGUIParamTextWidget : public GUI::CLightWidget {
public:
    explicit CGUIParamTextWidget(IConstCaptureParam& param);
    ~CGUIParamTextWidget() override { DisconnectGraphicsEvents(); }

    Controls::CParamTextViewer& GetText() { return text_; }
    Graphics::CTextDrawer* GetGraphics() override { return &graphics_; }

private:
    Controls::CParamTextViewer text_;
    Graphics::CTextDrawer graphics_{text_};
};

/// A text of the model.
class CGUIStringViewer : public GUI::CLightWidget {
public:
    explicit CGUIStringViewer(IConstCaptureString& string) : text_(string) {
        graphics_.SetTransparentBackground(true);
        ConnectGraphicsEvents();
    }
    ~CGUIStringViewer() override { DisconnectGraphicsEvents(); }

    Controls::CStringViewer& GetText() { return text_; }
    Graphics::CTextDrawer* GetGraphics() override { return &graphics_; }

private:
    Controls::CStringViewer text_;
    Graphics::CTextDrawer graphics_{text_};
};

}  // namespace Orvel::DataModel::GUIWidgets
