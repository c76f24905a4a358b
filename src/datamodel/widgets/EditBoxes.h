#pragma once
// temporary, until the real ones land
#include "core/Ownership.h"
#include "datamodel/controls/ParamTextControl.h"
#include "datamodel/controls/StringViewer.h"
#include "gui/TextEditBoxBase.h"
namespace Orvel::DataModel::GUIWidgets {
class CGUISysParamTextEditBox : private Core::THolder<Controls::CParamTextControl>,
                                public GUI::Widgets::CTextEditBoxBase {
public:
    explicit CGUISysParamTextEditBox(ICaptureParam& param)
        : THolder(param), CTextEditBoxBase(GetHeld()) {
        SetUpdateWhileTyping(false);
    }
    Controls::CParamTextControl& GetControl() { return GetHeld(); }
};
class CGUISysStringEditBox : private Core::THolder<Controls::CStringControl>,
                             public GUI::Widgets::CTextEditBoxBase {
public:
    explicit CGUISysStringEditBox(ICaptureString& param)
        : THolder(param), CTextEditBoxBase(GetHeld()) {}
    Controls::CStringControl& GetControl() { return GetHeld(); }
};
}  // namespace Orvel::DataModel::GUIWidgets
