#pragma once

#include "gui/layout/TableLayoutCell.h"
#include "plugin/gui/Form.h"

#include <initializer_list>

namespace Orvel::Audio::Plugin {

struct CMIDICCFields;

/// A table of MIDI settings in a form. `AddRow` begins a row, and the other functions add the next
/// cells to it. The values that the cells show must outlive the form.
class CMIDICCTable {
public:
    /// Adds the table at the end of the form.
    CMIDICCTable(CForm& form, bool isOutput);

    void AddRow() { cells_.AddRow(-1, -1); }
    void AddText(const char* text, const Graphics::IFont& font) {
        form_.AddText(cells_, text, font);
    }
    void AddSpace(int cells);
    void AddHeadings();
    void AddControls(const CMIDICCFields& fields, DataModel::ICaptureParam& learn);

    void AddCheckBox(DataModel::ICaptureParam& flag) { form_.AddCheckBox(cells_, flag); }
    void AddNumberBox(DataModel::ICaptureParam& number) { form_.AddNumberBox(cells_, number, 30); }
    void AddCurveList(DataModel::ICaptureParam& curve);

private:
    struct CLine {
        const char* text;
        int weight = 700;
    };

    void AddHeading(std::initializer_list<CLine> lines);
    void AddLearnButton(DataModel::ICaptureParam& learn);
    void AddLimit(DataModel::ICaptureParam& limit);

    CForm& form_;
    const bool isOutput_;
    Layout::CTableLayoutCell& cells_;
};

}  // namespace Orvel::Audio::Plugin
