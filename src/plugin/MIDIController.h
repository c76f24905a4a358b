/*
 * Keeps a plug-in's MIDI bindings in two lists that differ in one default: settings of inputs
 * start with automation enabled, those of outputs with it disabled. The last message sits beside
 * them, so that learning and the skin can observe it.
 */
#pragma once

#include "plugin/MIDICCMessage.h"
#include "plugin/MIDICCSetting.h"

namespace Orvel::Audio::Plugin {

/// The MIDI settings of one plug-in instance, one for each parameter, and the last control change
/// that the instance received.
class IMIDIController {
public:
    virtual ~IMIDIController() = default;

    virtual const Containers::IVector<IMIDICCSetting>& GetInputCCSettings() const = 0;
    virtual Containers::IVector<IMIDICCSetting>& GetInputCCSettings() = 0;
    virtual const Containers::IVector<IMIDICCSetting>& GetOutputCCSettings() const = 0;
    virtual Containers::IVector<IMIDICCSetting>& GetOutputCCSettings() = 0;
    virtual IConstMIDICCMessage& GetLastCCMessage() = 0;
};

class CMIDIController : public virtual IMIDIController {
public:
    // Pass the counts of the plug-in's parameters, since a setting is matched to its parameter by
    // index alone.
    CMIDIController(int inputsCount, int outputsCount)
        : inputCCSettings_(inputsCount), outputCCSettings_(outputsCount) {}

    // The overrides return the concrete lists, so code that holds a `CMIDIController` needs no
    // cast.
    const CInputMIDICCSettings& GetInputCCSettings() const override { return inputCCSettings_; }
    CInputMIDICCSettings& GetInputCCSettings() override { return inputCCSettings_; }
    const CMIDICCSettings& GetOutputCCSettings() const override { return outputCCSettings_; }
    CMIDICCSettings& GetOutputCCSettings() override { return outputCCSettings_; }
    CMIDICCMessage& GetLastCCMessage() override { return lastCCMessage_; }

private:
    CInputMIDICCSettings inputCCSettings_;
    CMIDICCSettings outputCCSettings_;
    CMIDICCMessage lastCCMessage_;
};

}  // namespace Orvel::Audio::Plugin
