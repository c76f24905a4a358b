#pragma once

#include "core/CharString.h"
#include "core/Listener.h"
#include "datamodel/capture/CaptureValue.h"
#include "graphics/Color.h"
#include "graphics/GdiHandle.h"
#include "gui/SystemControl.h"

namespace Orvel::GUI::Widgets {

/// One line of text to be changed by the user, who makes one gesture on the value while the box has
/// the focus. It writes what he has typed on Return, when it loses the focus and, unless it is told
/// not to, at every key. Each change of the value replaces what is in the box.
class CTextEditBoxBase : public CSystemControl {
public:
    /// The value outlives the box.
    explicit CTextEditBoxBase(DataModel::TICaptureValue<const char*>& value);
    /// Ends the gesture, without writing.
    ~CTextEditBoxBase() override { EndGesture(); }

    bool CreateInWidget(IWidget& parent) override;

    /// What is in the box; "" without a window.
    Core::CCharString GetText() const;
    DataModel::TICaptureValue<const char*>& GetValue() const { return value_; }
    void SelectAll();

    /// True at first.
    void SetUpdateWhileTyping(bool update) { updateWhileTyping_ = update; }
    /// Counts for the next window; true at first.
    void SetClientEdge(bool clientEdge) { clientEdge_ = clientEdge; }

    void SetTextColor(const Graphics::CColor& color);
    /// Behind the characters.
    void SetTextBackgroundColor(const Graphics::CColor& color);
    void SetBackgroundColor(const Graphics::CColor& color);

    /// Fires when Return has written the text.
    Core::IEventProvider& GetEnterEventProvider() { return enter_; }

    /// Also shows the value's text.
    void Invalidate() override;

protected:
    void ProcessMessage(INativeEvent& event) override;

private:
    void BeginGesture();
    void EndGesture();
    /// Only what differs from the value: reading a number's text back would round the number.
    void Write();

    void OnSetFocus(INativeEvent& event);
    void OnKillFocus(INativeEvent& event);
    void OnCharacter(INativeEvent& event);
    void OnReturn();
    void OnColorMessage(INativeEvent& event);

    DataModel::TICaptureValue<const char*>& value_;
    bool inGesture_ = false;
    bool updateWhileTyping_ = true;
    bool clientEdge_ = true;

    Graphics::CColor textColor_;
    Graphics::CColor textBackgroundColor_;
    Graphics::CColor backgroundColor_;
    /// What the control was last given to paint its background with.
    Graphics::TGdiHandle<Platform::CGdiBrush> brush_;

    Core::CEventProvider enter_;
    Core::TListener<CTextEditBoxBase> valueChanged_;
};

}  // namespace Orvel::GUI::Widgets
