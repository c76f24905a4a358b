#pragma once

#include "core/CharString.h"
#include "core/Listener.h"
#include "datamodel/capture/CaptureValue.h"
#include "graphics/Color.h"
#include "graphics/GdiHandle.h"
#include "gui/SystemControl.h"

namespace Orvel::GUI::Widgets {

/// Lets the user edit a value as one line of text. The value is captured while the box has the
/// focus. The box writes the typed text to the value on Return, when it loses the focus and, by
/// default, at every key. Each change of the value replaces the text in the box. In a window that
/// is not one of the framework's, such as a plug-in's editor, the box gives up the focus on Return.
class CTextEditBoxBase : public CSystemControl {
public:
    /// `value` must outlive the box.
    explicit CTextEditBoxBase(DataModel::TICaptureValue<const char*>& value);
    /// Ends the gesture without writing the text.
    ~CTextEditBoxBase() override { EndGesture(); }

    bool CreateInWidget(IWidget& parent) override;

    /// Returns the text in the box, or "" without a window.
    Core::CCharString GetText() const;
    DataModel::TICaptureValue<const char*>& GetValue() const { return value_; }
    void SelectAll();

    /// The default is true.
    void SetUpdateWhileTyping(bool update) { updateWhileTyping_ = update; }
    /// Sets whether the typed text stays in the box until the user has finished. Otherwise, a value
    /// that formats its text, such as a number, replaces it at every key. The default is false.
    void SetKeepTypedText(bool keep) { keepsTypedText_ = keep; }
    /// Sets whether the value is also written if the user types the text that it already has. The
    /// default is false.
    void SetWriteSameText(bool write) { writeSameText_ = write; }
    /// Sets whether the box has a border. Applies to the next window. The default is true.
    void SetClientEdge(bool clientEdge) { clientEdge_ = clientEdge; }

    void SetTextColor(const Graphics::CColor& color);
    /// Sets the colour behind the characters. `SetBackgroundColor` sets the colour of the empty
    /// part of the box.
    void SetTextBackgroundColor(const Graphics::CColor& color);
    void SetBackgroundColor(const Graphics::CColor& color);

    /// Fires after Return has written the text.
    Core::IEventProvider& GetEnterEventProvider() { return enter_; }

    /// Also replaces the text in the box with the value.
    void Invalidate() override;

protected:
    void ProcessMessage(INativeEvent& event) override;

private:
    void BeginGesture();
    void EndGesture();
    /// Writes the text in the box to the value. Usually does nothing if the value has this text
    /// already: writing it would round a number to the digits that are shown.
    void Write();
    /// Writes the text after a key.
    void WriteKey();

    void OnSetFocus(INativeEvent& event);
    void OnKillFocus(INativeEvent& event);
    void OnCharacter(INativeEvent& event);
    void OnReturn();
    void OnColorMessage(INativeEvent& event);

    DataModel::TICaptureValue<const char*>& value_;
    bool inGesture_ = false;
    bool updateWhileTyping_ = true;
    bool writeSameText_ = false;
    bool keepsTypedText_ = false;
    bool isWritingKey_ = false;  // the typed text stays in the box
    bool isTyped_ = false;       // the user has changed the text since it was written or replaced
    bool clientEdge_ = true;

    Graphics::CColor textColor_;
    Graphics::CColor textBackgroundColor_;
    Graphics::CColor backgroundColor_;
    /// The brush with which the control currently paints its background.
    Graphics::TGdiHandle<Platform::CGdiBrush> brush_;

    Core::CEventProvider enter_;
    Core::TListener<CTextEditBoxBase> valueChanged_;
};

}  // namespace Orvel::GUI::Widgets
