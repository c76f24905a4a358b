#pragma once

#include "core/Listener.h"
#include "core/Value.h"
#include "datamodel/capture/CaptureObject.h"
#include "graphics/FontManager.h"
#include "gui/LightWidgetAdapter.h"
#include "gui/WidgetLayoutCell.h"

#include <memory>
#include <optional>
#include <vector>

namespace Orvel::Audio::Plugin {

/// A page of texts and standard controls, whose size depends on its contents. The form owns the
/// controls. Create the form's window before adding them. Each control is added to a group of
/// cells, in which it is left-aligned. The values that the controls show must outlive the form.
class CForm : public GUI::CLightWidgetAdapter, private GUI::CMouseTarget {
public:
    CForm(int hMargin, int vMargin, int spacing);

    /// The font of the form's texts.
    static Graphics::CSharedFont MakeFont(int weight = 400, bool isItalic = false);

    /// The outermost group, which contains all others.
    Layout::IGroupLayoutCell& GetColumn() { return column_; }
    /// Adds a group to `parent`. The other arguments are those of the group's constructor,
    /// beginning with the margins.
    template <class TGroup, class... A>
    static TGroup& AddGroup(Layout::IGroupLayoutCell& parent, A... arguments) {
        auto group = std::make_unique<TGroup>(0, 0, arguments...);
        TGroup& added = *group;
        AddCell(parent, std::move(group));
        return added;
    }
    static Layout::CGroupLayoutCell& AddRow(Layout::IGroupLayoutCell& parent, int spacing) {
        return AddGroup<Layout::CGroupLayoutCell>(parent, 0, 0, spacing,
                                                  Layout::CGroupLayoutCell::kRow);
    }

    void AddText(Layout::IGroupLayoutCell& group, const char* text,
                 const Graphics::IFont& font = MakeFont());
    void AddControl(Layout::IGroupLayoutCell& group, std::unique_ptr<GUI::ILightWidget> control);
    /// Also creates the control's window.
    void AddControl(Layout::IGroupLayoutCell& group, std::unique_ptr<GUI::ICreatableWidget> control,
                    const Core::C2DSize& size);
    void AddCheckBox(Layout::IGroupLayoutCell& group, DataModel::ICaptureParam& flag);
    /// Adds an edit box for a whole number.
    void AddNumberBox(Layout::IGroupLayoutCell& group, DataModel::ICaptureParam& number, int width);
    /// Adds a check box that makes a preset use the global settings. While it is checked, all
    /// controls that were added after it are disabled. Call this at most once. Does nothing if
    /// `useGlobal` is null.
    void AddUseGlobalBox(Core::TIValue<bool>* useGlobal, const char* text);

    /// Arranges and shows the form. Call this after adding all controls.
    void Layout();

private:
    GUI::IMouseTarget& GetMouseTarget() override { return *this; }
    void OnMouseWheel(const GUI::IMouseWheelEvent& event) override;

    static void AddCell(Layout::IGroupLayoutCell& group, std::unique_ptr<Layout::ILayoutCell> cell);
    void AddLightWidget(Layout::IGroupLayoutCell& group, std::unique_ptr<GUI::ILightWidget> widget);
    void OnUseGlobalChanged();

    std::unique_ptr<DataModel::ICaptureParam> useGlobal_;
    std::optional<Core::TListener<CForm>> useGlobalChanged_;
    std::vector<Core::IEnable*> ownControls_;  // disabled while the global settings are used
    std::vector<std::unique_ptr<GUI::ICreatableWidget>> controls_;
    GUI::CLightWidgetLayoutCell column_;  // must be destroyed before the controls
};

}  // namespace Orvel::Audio::Plugin
