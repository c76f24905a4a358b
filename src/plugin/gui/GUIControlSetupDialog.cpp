/*
 * Runs a dialog that edits one parameter's MIDI setting through fields, which its controls show. A
 * change of the setting may come from another thread; it is passed on to `settingChanged_`, the
 * event that the fields listen to. The fields last as long as the dialog object, but the form only
 * from `OnCreate` to `OnDestroy`.
 */
#include "plugin/gui/GUIControlSetupDialog.h"

#include "core/TextUtilities.h"
#include "core/system/ThreadInvoker.h"
#include "plugin/gui/MIDICCTable.h"

namespace Orvel::Audio::Plugin {

CGUIControlSetupDialog::CGUIControlSetupDialog(IMIDICCSetting& setting,
                                               IConstMIDICCMessage& lastMessage,
                                               const DataModel::Objects::IConstParamInfo& param,
                                               Core::ICapture& skin,
                                               Core::CEventProvider& stopLearning,
                                               Core::TIValue<bool>* useGlobal, bool isOutput)
    : isOutput_(isOutput),
      learner_(lastMessage, setting, skin, stopLearning, useGlobal, false),
      fields_(setting, param, isOutput, settingChanged_, useGlobal),
      learn_(CreateMIDILearnField(learner_)),
      anyThreadChangedSetting_(setting.GetChangedEventProvider(), this,
                               &CGUIControlSetupDialog::OnSettingChanged) {
    SetTitle(CoreUtilities::Join({"\"", param.GetName(), "\" - MIDI & Automation Settings"})
                 .GetString());
    for (const CMIDICCField* const field :
         {&fields_.automationEnabled, &fields_.midiEnabled, &fields_.channel, &fields_.number,
          &fields_.curve, &fields_.min, &fields_.max, &learn_}) {
        // A list never moves its elements, so the listeners keep their addresses while more are
        // added.
        gestures_.emplace_back((*field)->GetBeginCaptureEventProvider(), &skin,
                               &Core::ICapture::BeginCapture);
        gestures_.emplace_back((*field)->GetEndCaptureEventProvider(), &skin,
                               &Core::ICapture::EndCapture);
    }
}

// Closes the window while the members and the override of `OnDestroy` still exist. In the base
// destructor, it would be too late for both.
CGUIControlSetupDialog::~CGUIControlSetupDialog() { Destroy(); }

bool CGUIControlSetupDialog::OnCreate(const GUI::IWindowCreateEvent& event) {
    if (!CWidgetEventsTarget::OnCreate(event)) return false;
    form_ = std::make_unique<CForm>(10, 10, 0);
    if (!form_->CreateInWindow(*this)) return false;
    CMIDICCTable table(*form_, isOutput_);
    table.AddRow();
    table.AddHeadings();
    table.AddRow();
    table.AddControls(fields_, *learn_);
    form_->Layout();
    return true;
}

void CGUIControlSetupDialog::OnDestroy(const GUI::IEvent& event) {
    CWidgetEventsTarget::OnDestroy(event);
    // The dialog object can outlive its window, so learning would otherwise go on after the user
    // has closed it.
    learner_.SetEnabled(false);
    form_.reset();  // ends the gestures of its controls
}

void CGUIControlSetupDialog::OnSettingChanged() {
    // On the dialog's thread, the fields are notified before the setter returns. From another
    // thread, the notification is queued, and the fields then read the value that is current by
    // that time.
    if (std::this_thread::get_id() == thread_) return settingChanged_.Notify();
    GetThreadInvoker().InvokeAsync(
        Core::MakeCommand(&settingChanged_, &Core::CEventProvider::Notify));
}

}  // namespace Orvel::Audio::Plugin
