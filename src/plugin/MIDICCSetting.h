#pragma once

#include "datamodel/objects/ParamValueCurve.h"

namespace Orvel::Core {
class IEventProvider;
}

namespace Orvel::Audio::Plugin {

/// How one parameter is bound to a MIDI controller, and whether the host may automate it. Curve,
/// minimum and maximum, in units of the parameter, shape both.
class IMIDICCSetting {
public:
    virtual ~IMIDICCSetting() = default;

    virtual void SetMIDIEnabled(bool enabled) = 0;
    virtual bool IsMIDIEnabled() const = 0;
    /// 0 "CC", 1 "NoteOnOff", 2 "Note". Only the first has an effect.
    virtual int GetType() const = 0;
    virtual void SetType(int type) = 0;
    /// 1 to 16; 0 is any channel.
    virtual int GetChannel() const = 0;
    virtual void SetChannel(int channel) = 0;
    virtual int GetNumber() const = 0;
    virtual void SetNumber(int number) = 0;
    virtual void SetAutomationEnabled(bool enabled) = 0;
    virtual bool IsAutomationEnabled() const = 0;
    virtual DataModel::Objects::EParamValueCurve GetCurve() const = 0;
    virtual void SetCurve(DataModel::Objects::EParamValueCurve curve) = 0;
    virtual double GetMin() const = 0;
    virtual void SetMin(double minimum) = 0;
    virtual double GetMax() const = 0;
    virtual void SetMax(double maximum) = 0;
    /// Fires when any of these changes, on the thread that changes it.
    virtual Core::IEventProvider& GetChangedEventProvider() = 0;
};

}  // namespace Orvel::Audio::Plugin
