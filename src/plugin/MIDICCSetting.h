#pragma once

#include "core/Change.h"
#include "core/Collection.h"
#include "core/system/MTEventProvider.h"
#include "datamodel/objects/ParamValueCurve.h"
#include "serialization/Serializable.h"

#include <atomic>
#include <type_traits>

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

/// Copies, compares and assigns its values, not its listeners. Any thread may call it: each value
/// is whole, but another thread may see some of them before the others.
class CMIDICCSetting : public virtual IMIDICCSetting, public virtual Serialization::ISerializable {
public:
    /// Old files do not say whether automation is on: then, and at first, it is as given here.
    explicit CMIDICCSetting(bool automationDefault = false)
        : automationEnabled_(automationDefault), automationDefault_(automationDefault) {}
    CMIDICCSetting(const CMIDICCSetting& other) : automationDefault_(other.automationDefault_) {
        Store(other.GetValues());
    }
    explicit CMIDICCSetting(const IMIDICCSetting& source) { Assign(source); }

    CMIDICCSetting& operator=(const CMIDICCSetting& other);
    bool operator==(const CMIDICCSetting& other) const { return GetValues() == other.GetValues(); }
    /// Takes over the values and notifies nobody.
    void Assign(const IMIDICCSetting& source);

    void SetMIDIEnabled(bool enabled) override { Set(midiEnabled_, enabled); }
    bool IsMIDIEnabled() const override { return midiEnabled_; }
    int GetType() const override { return type_; }
    void SetType(int type) override { Set(type_, type); }
    int GetChannel() const override { return channel_; }
    void SetChannel(int channel) override { Set(channel_, channel); }
    int GetNumber() const override { return number_; }
    void SetNumber(int number) override { Set(number_, number); }
    void SetAutomationEnabled(bool enabled) override { Set(automationEnabled_, enabled); }
    bool IsAutomationEnabled() const override { return automationEnabled_; }
    DataModel::Objects::EParamValueCurve GetCurve() const override { return curve_; }
    void SetCurve(DataModel::Objects::EParamValueCurve curve) override { Set(curve_, curve); }
    double GetMin() const override { return min_; }
    void SetMin(double minimum) override { Set(min_, minimum); }
    double GetMax() const override { return max_; }
    void SetMax(double maximum) override { Set(max_, maximum); }
    Core::IEventProvider& GetChangedEventProvider() override { return changed_; }

    /// False when curve or type have no name; the rest is written all the same.
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// Applies what it can read, and notifies once when that changed something.
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    struct CValues {
        int channel;
        int number;
        bool midiEnabled;
        bool automationEnabled;
        double min;
        double max;
        DataModel::Objects::EParamValueCurve curve;
        int type;

        bool operator==(const CValues& other) const;
    };

    CValues GetValues() const {
        return {channel_, number_, midiEnabled_, automationEnabled_, min_, max_, curve_, type_};
    }
    void Store(const CValues& values);
    template <class T>
    void Set(std::atomic<T>& member, std::type_identity_t<T> value) {
        if (!Core::Differs(value, member.load())) return;
        member = value;
        changed_.Notify();
    }

    std::atomic<int> channel_ = 0;
    std::atomic<int> number_ = 0;
    std::atomic<bool> midiEnabled_ = false;
    std::atomic<bool> automationEnabled_ = false;
    std::atomic<double> min_ = 0.0;
    std::atomic<double> max_ = 0.0;
    std::atomic<DataModel::Objects::EParamValueCurve> curve_ = DataModel::Objects::kLinearCurve;
    std::atomic<int> type_ = 0;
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
