#pragma once

#include "core/Value.h"
#include "datamodel/capture/CaptureValue.h"
#include "gui/ScrollablePane.h"

#include <memory>

namespace Orvel::Audio::Plugin {

/// Lets the user choose the skin and how often the outputs are shown. It writes every change at
/// once into what it was given, which outlives it. Only the skin's path is never null.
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
    std::unique_ptr<CContent> content_;  // while there is a window
};

}  // namespace Orvel::Audio::Plugin
