#pragma once

#include "core/Value.h"
#include "datamodel/capture/CaptureValue.h"
#include "gui/ScrollablePane.h"

#include <memory>

namespace Orvel::Audio::Plugin {

/// A page for the skin and for the refresh rate of the outputs. Each change is written at once into
/// the arguments, which must outlive the pane. `skinPath` has the form that users see
/// (/folder/file). If `useGlobalSkin` or `refreshRate` is null, the pane has no control for it.
class CGeneralSettingsPane : public GUI::Widgets::CScrollablePane,
                             private GUI::CWidgetEventsTarget {
public:
    CGeneralSettingsPane(DataModel::TICaptureValue<const char*>& skinPath,
                         Core::TIValue<bool>* useGlobalSkin, Core::TIValue<double>* refreshRate);
    ~CGeneralSettingsPane() override;

private:
    class CContent;

    GUI::IWidgetEventsTarget& GetEventsTarget() override { return *this; }
    bool OnCreate(const GUI::IWindowCreateEvent& event) override;
    void OnDestroy(const GUI::IEvent& event) override;

    void BrowseSkinFile();

    DataModel::TICaptureValue<const char*>& skinPath_;
    Core::TIValue<bool>* const useGlobalSkin_;
    Core::TIValue<double>* const refreshRate_;
    std::unique_ptr<CContent> content_;  // exists while the pane has a window
};

}  // namespace Orvel::Audio::Plugin
