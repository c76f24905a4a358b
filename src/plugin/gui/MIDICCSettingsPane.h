#pragma once

#include "core/Value.h"
#include "core/Vector.h"
#include "gui/ScrollablePane.h"

#include <memory>
#include <vector>

namespace Orvel::DataModel::Objects {
class IConstParamInfo;
}

namespace Orvel::Audio::Plugin {

class IConstMIDICCMessage;
class IMIDICCSetting;

/// The MIDI settings of all inputs or of all outputs. `params` and `settings` have the same order.
/// All objects must outlive the pane.
struct CMIDICCPage {
    std::vector<const DataModel::Objects::IConstParamInfo*> params;
    Containers::IVector<IMIDICCSetting>& settings;
    /// Says whether the preset uses the global settings instead. Null if these are the global
    /// settings.
    Core::TIValue<bool>* useGlobal = nullptr;
};

/// Returns the descriptors of the parameters. `params` may be null.
template <class TParams>
std::vector<const DataModel::Objects::IConstParamInfo*> ListParamInfos(const TParams* params) {
    std::vector<const DataModel::Objects::IConstParamInfo*> infos;
    for (int i = 0; params && i < params->GetCount(); ++i) {
        infos.push_back(&params->GetAt(i).GetInfo());
    }
    return infos;
}

/// A table with a row for each parameter. It writes every change into the settings at once.
class CMIDICCSettingsPane : public GUI::Widgets::CScrollablePane, private GUI::CWidgetEventsTarget {
public:
    CMIDICCSettingsPane(IConstMIDICCMessage& lastMessage, const CMIDICCPage& page, bool isOutput);
    ~CMIDICCSettingsPane() override;

private:
    class CTable;

    GUI::IWidgetEventsTarget& GetEventsTarget() override { return *this; }
    bool OnCreate(const GUI::IWindowCreateEvent& event) override;
    void OnDestroy(const GUI::IEvent& event) override;

    IConstMIDICCMessage& lastMessage_;
    const CMIDICCPage page_;
    const bool isOutput_;
    std::unique_ptr<CTable> table_;  // exists while the pane has a window
};

}  // namespace Orvel::Audio::Plugin
