#pragma once

#include "datamodel/controls/ParamTextViewer.h"
#include "datamodel/controls/StringViewer.h"
#include "datamodel/widgets/KnobWidget.h"
#include "graphics/TextDrawer.h"

#include <array>

namespace Orvel::DataModel::GUIWidgets {

/// A text with a different colour for each state of its widget.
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

/// Shows the value of a parameter as text, which the user can turn like a knob.
class CGUIParamTextControl : public CKnobWidget, public virtual Core::TIConnect<ICaptureParam> {
public:
    CGUIParamTextControl(ICaptureParam& param, bool transparent);

    void Connect(ICaptureParam& param) override;

    Controls::CParamTextViewer& GetText() { return text_; }
    CTextControlGraphics* GetGraphics() override { return &graphics_; }

private:
    Controls::CParamTextViewer text_;
    CTextControlGraphics graphics_{text_, GetPushableState()};
    CGraphicsLink graphicsLink_{*this};
};

/// Shows the value of a parameter as text, and ignores the mouse.
class CGUIParamTextWidget : public GUI::CLightWidget {
public:
    explicit CGUIParamTextWidget(IConstCaptureParam& param);

    Controls::CParamTextViewer& GetText() { return text_; }
    Graphics::CTextDrawer* GetGraphics() override { return &graphics_; }

private:
    Controls::CParamTextViewer text_;
    Graphics::CTextDrawer graphics_{text_};
    CGraphicsLink graphicsLink_{*this};
};

/// Shows the text of an `IConstCaptureString`.
class CGUIStringViewer : public GUI::CLightWidget {
public:
    explicit CGUIStringViewer(IConstCaptureString& string) : text_(string) {
        graphics_.SetTransparentBackground(true);
    }

    Controls::CStringViewer& GetText() { return text_; }
    Graphics::CTextDrawer* GetGraphics() override { return &graphics_; }

private:
    Controls::CStringViewer text_;
    Graphics::CTextDrawer graphics_{text_};
    CGraphicsLink graphicsLink_{*this};
};

/// Shows the text of an `ICaptureString`. A click opens a dialog to edit it, and the right button
/// resets it to its default.
class CGUIStringEditableViewer : public GUI::CLightWidget {
public:
    explicit CGUIStringEditableViewer(ICaptureString& string) : control_(string) {
        graphics_.SetTransparentBackground(true);
        graphics_.KeepSizeWhenEmpty(true);
    }

    Controls::CStringControl& GetControl() { return control_; }
    Graphics::CTextDrawer* GetGraphics() override { return &graphics_; }
    GUI::IMouseTarget* GetMouseControl() override { return &mouse_; }

private:
    class CMouseEvents : public GUI::CMouseTarget {
    public:
        CMouseEvents(GUI::IMouseTarget* next, CGUIStringEditableViewer& viewer)
            : CMouseTarget(next), viewer_(viewer) {}

        void OnLeftButtonClick(const GUI::IMouseEvent& event) override;
        void OnRightButtonDown(const GUI::IMouseEvent& event) override;

    private:
        CGUIStringEditableViewer& viewer_;
    };

    Controls::CStringControl control_;
    Graphics::CTextDrawer graphics_{control_};
    CGesture gesture_{control_};
    CFineEdit fineEdit_{*this, control_};
    CMouseEvents mouse_{CLightWidget::GetMouseControl(), *this};
    CGraphicsLink graphicsLink_{*this};
};

}  // namespace Orvel::DataModel::GUIWidgets
