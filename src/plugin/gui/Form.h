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

/// Texts and controls of the system on a ground in the colour of the system's windows, which is as
/// large as they need. It owns them all. They are added while the form has a window, each to a
/// group of cells, where they lie at the left. The values that they show outlive the form.
class CForm : public GUI::CLightWidgetAdapter, private GUI::CMouseTarget {
public:
    CForm(int hMargin, int vMargin, int spacing);

    /// The font of the form's texts.
    static Graphics::CSharedFont MakeFont(int weight = 400, bool isItalic = false);

    /// The group of all others.
    Layout::IGroupLayoutCell& GetColumn() { return column_; }
    /// The arguments are those of the group's constructor, from the margins on.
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
    /// Gives the control its window.
    void AddControl(Layout::IGroupLayoutCell& group, std::unique_ptr<GUI::ICreatableWidget> control,
                    const Core::C2DSize& size);
    void AddCheckBox(Layout::IGroupLayoutCell& group, DataModel::ICaptureParam& flag);
    /// For a whole number.
    void AddNumberBox(Layout::IGroupLayoutCell& group, DataModel::ICaptureParam& number, int width);
    /// A line with a box that decides whether something global counts. While it is ticked, the
    /// controls that are added after it are disabled. One for each form, and none for null.
    void AddUseGlobalBox(Core::TIValue<bool>* useGlobal, const char* text);

    /// Shows the form when everything is there.
    void Layout();

private:
    GUI::IMouseTarget& GetMouseTarget() override { return *this; }
    void OnMouseWheel(const GUI::IMouseWheelEvent& event) override;

    static void AddCell(Layout::IGroupLayoutCell& group, std::unique_ptr<Layout::ILayoutCell> cell);
    void AddLightWidget(Layout::IGroupLayoutCell& group, std::unique_ptr<GUI::ILightWidget> widget);
    void OnUseGlobalChanged();

    std::unique_ptr<DataModel::ICaptureParam> useGlobal_;
    std::optional<Core::TListener<CForm>> useGlobalChanged_;
    std::vector<Core::IEnable*> ownControls_;  // not the global ones
    std::vector<std::unique_ptr<GUI::ICreatableWidget>> controls_;
    GUI::CLightWidgetLayoutCell column_;  // goes before the controls
};

}  // namespace Orvel::Audio::Plugin
