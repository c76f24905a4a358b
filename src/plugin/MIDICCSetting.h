#pragma once

#include "core/Change.h"
#include "core/Collection.h"
#include "core/system/MTEventProvider.h"
#include "datamodel/objects/ParamValueCurve.h"
#include "serialization/Serializable.h"

namespace Orvel::DataModel::Objects {
class IConstParamInfo;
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

/// Copies, compares and assigns its values, not its listeners. It has no lock of its own.
class CMIDICCSetting : public virtual IMIDICCSetting, public virtual Serialization::ISerializable {
public:
    /// Old files do not say whether automation is on: then, and at first, it is as given here.
    explicit CMIDICCSetting(bool automationDefault = false)
        : automationDefault_(automationDefault) {
        values_.automationEnabled = automationDefault;
    }
    CMIDICCSetting(const CMIDICCSetting& other)
        : values_(other.values_), automationDefault_(other.automationDefault_) {}
    explicit CMIDICCSetting(const IMIDICCSetting& source) { Assign(source); }

    CMIDICCSetting& operator=(const CMIDICCSetting& other);
    bool operator==(const CMIDICCSetting& other) const { return values_ == other.values_; }
    /// Takes over the values and notifies nobody.
    void Assign(const IMIDICCSetting& source);

    void SetMIDIEnabled(bool enabled) override { Set(values_.midiEnabled, enabled); }
    bool IsMIDIEnabled() const override { return values_.midiEnabled; }
    int GetType() const override { return values_.type; }
    void SetType(int type) override { Set(values_.type, type); }
    int GetChannel() const override { return values_.channel; }
    void SetChannel(int channel) override { Set(values_.channel, channel); }
    int GetNumber() const override { return values_.number; }
    void SetNumber(int number) override { Set(values_.number, number); }
    void SetAutomationEnabled(bool enabled) override { Set(values_.automationEnabled, enabled); }
    bool IsAutomationEnabled() const override { return values_.automationEnabled; }
    DataModel::Objects::EParamValueCurve GetCurve() const override { return values_.curve; }
    void SetCurve(DataModel::Objects::EParamValueCurve curve) override {
        Set(values_.curve, curve);
    }
    double GetMin() const override { return values_.min; }
    void SetMin(double minimum) override { Set(values_.min, minimum); }
    double GetMax() const override { return values_.max; }
    void SetMax(double maximum) override { Set(values_.max, maximum); }
    Core::IEventProvider& GetChangedEventProvider() override { return changed_; }

    /// False when curve or type have no name; the rest is written all the same.
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// Applies what it can read, and notifies once when that changed something.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    struct CValues {
        int channel = 0;
        int number = 0;
        bool midiEnabled = false;
        bool automationEnabled = false;
        double min = 0.0;
        double max = 0.0;
        DataModel::Objects::EParamValueCurve curve = DataModel::Objects::kLinearCurve;
        int type = 0;

        bool operator==(const CValues& other) const;
    };

    template <class T>
    void Set(T& member, T value) {
        if (!Core::Differs(value, member)) return;
        member = value;
        changed_.Notify();
    }

    CValues values_;
    bool automationDefault_ = false;
    System::CMTEventProvider changed_;
};

/// Parameters that go into the plug-in can be automated unless the user says otherwise.
class CInputMIDICCSetting : public CMIDICCSetting {
public:
    CInputMIDICCSetting() : CMIDICCSetting(true) {}
};

/// Settings by the index of their parameter.
template <class TSetting>
using TMIDICCSettings = CoreUtilities::TDynamicCollection<TSetting, IMIDICCSetting,
                                                          Containers::IVector<IMIDICCSetting>>;
using CMIDICCSettings = TMIDICCSettings<CMIDICCSetting>;
using CInputMIDICCSettings = TMIDICCSettings<CInputMIDICCSetting>;

/// Sets the values one by one, as far as both lists go, so that each change is announced.
void CopyMIDICCSettings(const Containers::IConstVector<IMIDICCSetting>& source,
                        Containers::IVector<IMIDICCSetting>& target);

// What a controller and the host's automation have in common: positions from 0 to 1, shaped by the
// curve of the setting and spread over its part of the parameter's range.

double MapValueToCurvePosition(const IMIDICCSetting& setting,
                               const DataModel::Objects::IConstParamInfo& info, double value);
/// The position is not limited.
double MapCurvePositionToValue(const IMIDICCSetting& setting,
                               const DataModel::Objects::IConstParamInfo& info, double position);

}  // namespace Orvel::Audio::Plugin
