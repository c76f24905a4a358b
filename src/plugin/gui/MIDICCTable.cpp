#include "plugin/gui/MIDICCTable.h"

#include "datamodel/widgets/SystemWidgets.h"
#include "datamodel/widgets/TextWidgets.h"
#include "gui/Cursor.h"
#include "platform/controls/Controls.h"
#include "platform/windowing/Painting.h"
#include "plugin/gui/MIDICCFields.h"

namespace Orvel::Audio::Plugin {

using namespace DataModel::GUIWidgets;
using Layout::CGroupLayoutCell;

CMIDICCTable::CMIDICCTable(CForm& form, bool isOutput)
    : form_(form),
      isOutput_(isOutput),
      cells_(CForm::AddGroup<Layout::CTableLayoutCell>(form.GetColumn(), 0, 0, 10, 5)) {}

void CMIDICCTable::AddSpace(int cells) {
    for (int i = 0; i < cells; ++i) {
        CForm::AddRow(cells_, 0);
    }
}

// The headings.

void CMIDICCTable::AddHeadings() {
    constexpr int kNormal = 400;
    if (isOutput_) AddHeading({{"Enable"}, {"Autom."}});
    AddHeading({{"Enable"}, {"MIDI"}});
    AddHeading({{"Channel"}, {isOutput_ ? "(1-16)" : "(0-16)", kNormal}});
    AddHeading({{"CC"}, {"(0-127)", kNormal}});
    AddSpace(3);
    AddHeading({{"Control"}, {"Response"}});
    AddHeading({{"Control"}, {"Min"}});
    AddHeading({{"Control"}, {"Max"}});
}

void CMIDICCTable::AddHeading(std::initializer_list<CLine> lines) {
    auto& column = CForm::AddGroup<CGroupLayoutCell>(cells_, 0, 0, 0, CGroupLayoutCell::kColumn);
    for (const CLine& line : lines) {
        form_.AddText(column, line.text, CForm::MakeFont(line.weight));
    }
}

// The controls.

void CMIDICCTable::AddControls(const CMIDICCFields& fields, DataModel::ICaptureParam& learn) {
    if (isOutput_) AddCheckBox(*fields.automationEnabled);
    AddCheckBox(*fields.midiEnabled);
    AddNumberBox(*fields.channel);
    AddNumberBox(*fields.number);
    AddLearnButton(learn);
    AddSpace(2);
    AddCurveList(*fields.curve);
    AddLimit(*fields.min);
    AddLimit(*fields.max);
}

void CMIDICCTable::AddLearnButton(DataModel::ICaptureParam& learn) {
    auto button = std::make_unique<CGUISysParamCheckBox>(learn);
    button->SetPushLike(true);
    button->SetText("Learn");
    form_.AddControl(cells_, std::move(button), {60, 25});
}

void CMIDICCTable::AddCurveList(DataModel::ICaptureParam& curve) {
    auto list = std::make_unique<CGUISysParamDropDownList>(curve);
    list->SetFont(CForm::MakeFont());
    GUI::IWidget& control = *list;
    form_.AddControl(cells_, std::move(list), {72, 22});
    for (const char* const name : GetMIDICurveNames(isOutput_)) {
        SendMessageA(control.GetHandle(), CB_ADDSTRING, 0, reinterpret_cast<LPARAM>(name));
    }
    control.Invalidate();
}

void CMIDICCTable::AddLimit(DataModel::ICaptureParam& limit) {
    auto control = std::make_unique<CGUIParamTextControl>(limit, true);
    const char* const unit = limit.GetInfo().GetUnit();
    control->GetText().GetConverter().SetTemplate(unit && *unit ? "{text_value} {unit}"
                                                                : "{text_value}");
    CTextControlGraphics& graphics = *control->GetGraphics();
    graphics.SetFont(CForm::MakeFont());
    graphics.SetTextFormat({.singleLine = true, .vertical = Core::Align::kVCenter});
    graphics.SetStateColor(PushableWidget::kDisabled,
                           Graphics::FromColorRef(GetSysColor(COLOR_GRAYTEXT)));
    graphics.SetAutoSize(false, true);
    control->SetSize({76, control->GetSize().GetHeight()});
    control->SetPixelRange(100);
    control->SetCursor(GUI::CreateSystemCursor(GUI::ECursorKind::kSizeVertical).get());
    form_.AddControl(cells_, std::move(control));
}

}  // namespace Orvel::Audio::Plugin
