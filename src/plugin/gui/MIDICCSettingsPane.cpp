#include "plugin/gui/MIDICCSettingsPane.h"

#include "datamodel/capture/CaptureParam.h"
#include "plugin/MIDILearner.h"
#include "plugin/gui/MIDICCFields.h"
#include "plugin/gui/MIDICCTable.h"

#include <algorithm>

namespace Orvel::Audio::Plugin {

using DataModel::Objects::CCaptureParam;
using DataModel::Objects::CParamInfo;
using DataModel::Objects::IConstParamInfo;

namespace {

/// Writes a value to the same field of all rows, even if the user selects the value that is already
/// shown.
class CMasterField {
public:
    explicit CMasterField(const CParamInfo& info) {
        param_.GetInfo() = info;
        param_.SetValue(info.GetDefault());
    }

    DataModel::ICaptureParam& GetParam() { return param_; }
    void AddField(DataModel::ICaptureParam& field) { fields_.push_back(&field); }

private:
    void WriteFields() {
        for (DataModel::ICaptureParam* const field : fields_) field->SetValue(param_.GetValue());
    }

    std::vector<DataModel::ICaptureParam*> fields_;
    CCaptureParam param_;
    const Core::TListener<CMasterField> valueSet_{param_.GetValueSetEventProvider(), this,
                                                  &CMasterField::WriteFields};
};

}  // namespace

/// The contents of the pane, which exist while the pane has a window.
class CMIDICCSettingsPane::CTable {
public:
    explicit CTable(CMIDICCSettingsPane& pane);

private:
    /// The row of one parameter. Only one row can learn at a time.
    struct CRow {
        CRow(CTable& table, const CMIDICCSettingsPane& pane, int index);

        void OnLearnChanged();

        CTable& table;
        const CMIDICCFields fields;
        CMIDILearner learner;
        const CMIDICCField learn = CreateMIDILearnField(learner);
        const Core::TListener<CRow> learnChanged{learner.GetEnableChangedEventProvider(), this,
                                                 &CRow::OnLearnChanged};
    };

    void AddMasterRow(CMIDICCTable& cells, bool isOutput);
    void AddRow(CMIDICCTable& cells, const CMIDICCSettingsPane& pane, int index);

    std::vector<std::unique_ptr<CRow>> rows_;
    CMasterField automation_{DescribeMIDIFlag()};
    CMasterField midi_{DescribeMIDIFlag()};
    CMasterField channel_;
    CMasterField curve_{DescribeMIDICurve()};
    CForm form_{15, 5, 15};
};

CMIDICCSettingsPane::CTable::CTable(CMIDICCSettingsPane& pane)
    : channel_(DescribeMIDIChannel(pane.isOutput_)) {
    form_.CreateInWidget(pane);
    form_.AddUseGlobalBox(pane.page_.useGlobal, "Use global setting");

    CMIDICCTable cells(form_, pane.isOutput_);
    cells.AddRow();
    cells.AddText("Parameter Name", CForm::MakeFont(700));
    cells.AddSpace(1);
    cells.AddHeadings();
    cells.AddRow();
    AddMasterRow(cells, pane.isOutput_);
    cells.AddRow();
    const auto params = static_cast<int>(std::ssize(pane.page_.params));
    const int count = std::min(params, pane.page_.settings.GetCount());
    for (int i = 0; i < count; ++i) AddRow(cells, pane, i);

    form_.Layout();
    pane.SetContentWidget(&form_);
}

void CMIDICCSettingsPane::CTable::AddMasterRow(CMIDICCTable& cells, bool isOutput) {
    cells.AddRow();
    cells.AddText("All Parameters ", CForm::MakeFont(700, true));
    cells.AddSpace(1);
    if (isOutput) cells.AddCheckBox(automation_.GetParam());
    cells.AddCheckBox(midi_.GetParam());
    cells.AddNumberBox(channel_.GetParam());
    cells.AddSpace(4);
    cells.AddCurveList(curve_.GetParam());
}

void CMIDICCSettingsPane::CTable::AddRow(CMIDICCTable& cells, const CMIDICCSettingsPane& pane,
                                         int index) {
    const CRow& row = *rows_.emplace_back(std::make_unique<CRow>(*this, pane, index));
    automation_.AddField(*row.fields.automationEnabled);
    midi_.AddField(*row.fields.midiEnabled);
    channel_.AddField(*row.fields.channel);
    curve_.AddField(*row.fields.curve);

    cells.AddRow();
    cells.AddText(pane.page_.params[index]->GetName(), CForm::MakeFont());
    cells.AddSpace(1);
    cells.AddControls(row.fields, *row.learn);
}

CMIDICCSettingsPane::CTable::CRow::CRow(CTable& table, const CMIDICCSettingsPane& pane, int index)
    : table(table),
      fields(pane.page_.settings.GetAt(index), *pane.page_.params[index], pane.isOutput_),
      learner(pane.lastMessage_, pane.page_.settings.GetAt(index)) {}

void CMIDICCSettingsPane::CTable::CRow::OnLearnChanged() {
    if (!learner.IsEnabled()) return;
    for (const auto& row : table.rows_) {
        if (row.get() != this) row->learner.SetEnabled(false);
    }
    learner.Learn();
}

CMIDICCSettingsPane::CMIDICCSettingsPane(IConstMIDICCMessage& lastMessage, const CMIDICCPage& page,
                                         bool isOutput)
    : CWidgetEventsTarget(CScrollablePane::GetEventsTarget()),
      lastMessage_(lastMessage),
      page_(page),
      isOutput_(isOutput) {
    SetHorizontalLineStep(5);
    SetVerticalLineStep(20);
}

CMIDICCSettingsPane::~CMIDICCSettingsPane() { Destroy(); }

bool CMIDICCSettingsPane::OnCreate(const GUI::IWindowCreateEvent& event) {
    table_ = std::make_unique<CTable>(*this);
    return CWidgetEventsTarget::OnCreate(event);
}

void CMIDICCSettingsPane::OnDestroy(const GUI::IEvent& event) {
    table_.reset();
    CWidgetEventsTarget::OnDestroy(event);
}

}  // namespace Orvel::Audio::Plugin
