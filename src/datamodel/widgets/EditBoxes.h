#pragma once

#include "core/Ownership.h"
#include "datamodel/controls/ParamTextControl.h"
#include "datamodel/controls/StringViewer.h"
#include "gui/TextEditBoxBase.h"

namespace Orvel::DataModel::GUIWidgets {

/// An edit box for a parameter or a text. It can be connected to another one while the user types.
template <class TControl, class TObject>
class TEditBox : private Core::THolder<TControl>,
                 public GUI::Widgets::CTextEditBoxBase,
                 public virtual Core::TIConnect<TObject> {
public:
    explicit TEditBox(TObject& object)
        : Core::THolder<TControl>(object), CTextEditBoxBase(GetControl()) {}

    TControl& GetControl() { return this->GetHeld(); }

    void Connect(TObject& object) override {
        WhileAlive([&] { GetControl().Connect(object); },
                   [&] {
                       // The gesture has ended on the last object, so it must begin again on the
                       // new one.
                       if (HasFocus()) GetControl().BeginCapture();
                   });
    }
};

/// By default, writes the text after every key.
using CGUISysStringEditBox = TEditBox<Controls::CStringControl, ICaptureString>;

/// By default, writes the number when the user has finished typing, then shows the parameter's new
/// value.
class CGUISysParamTextEditBox : public TEditBox<Controls::CParamTextControl, ICaptureParam> {
public:
    explicit CGUISysParamTextEditBox(ICaptureParam& param) : TEditBox(param) {
        SetUpdateWhileTyping(false);
        SetKeepTypedText(true);
    }
};

}  // namespace Orvel::DataModel::GUIWidgets
