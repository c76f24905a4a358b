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

/// How one parameter is bound to a MIDI controller, and whether the host may automate it. The curve
/// and the limits, which have the parameter's unit, apply to MIDI and to automation.
class IMIDICCSetting {
public:
    virtual ~IMIDICCSetting() = default;

    virtual void SetMIDIEnabled(bool enabled) = 0;
    virtual bool IsMIDIEnabled() const = 0;
    /// 0: "CC", 1: "NoteOnOff", 2: "Note". An input receives MIDI only if this is "CC".
    virtual int GetType() const = 0;
    virtual void SetType(int type) = 0;
    /// 1 to 16, or 0 for any channel.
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
    /// Fires when any of these values changes, on the thread that changes it.
    virtual Core::IEventProvider& GetChangedEventProvider() = 0;
};

/// Copying, comparing and assigning concern only the values, not the listeners. Any thread may use
/// a setting. Each value is atomic, but several values are not: if one thread assigns them all,
/// another may see only some of the new ones.
class CMIDICCSetting : public virtual IMIDICCSetting, public virtual Serialization::ISerializable {
public:
    /// `automationDefault` says whether automation is enabled at first. It also applies to old
    /// files, which do not contain this flag.
    explicit CMIDICCSetting(bool automationDefault = false)
        : automationEnabled_(automationDefault), automationDefault_(automationDefault) {}
    CMIDICCSetting(const CMIDICCSetting& other) : automationDefault_(other.automationDefault_) {
        Store(other.GetValues());
    }
    explicit CMIDICCSetting(const IMIDICCSetting& source) { Assign(source); }

    CMIDICCSetting& operator=(const CMIDICCSetting& other);
    bool operator==(const CMIDICCSetting& other) const { return GetValues() == other.GetValues(); }
    /// Copies the values without an event.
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

    /// Returns false if the curve or the type is invalid, but still writes the other values.
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    /// Applies all values that it can read, and fires one event if any of them has changed.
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

/// The setting of an input parameter, whose automation is enabled by default.
class CInputMIDICCSetting : public CMIDICCSetting {
public:
    CInputMIDICCSetting() : CMIDICCSetting(true) {}
};

/// A list with one setting for each parameter, in the order of the parameters.
template <class TSetting>
using TMIDICCSettings = CoreUtilities::TDynamicCollection<TSetting, IMIDICCSetting,
                                                          Containers::IVector<IMIDICCSetting>>;
using CMIDICCSettings = TMIDICCSettings<CMIDICCSetting>;
using CInputMIDICCSettings = TMIDICCSettings<CInputMIDICCSetting>;

/// Copies the values one by one, so that each change fires its event. If one list is longer, its
/// extra settings are ignored.
void CopyMIDICCSettings(const Containers::IConstVector<IMIDICCSetting>& source,
                        Containers::IVector<IMIDICCSetting>& target);

// MIDI controllers and the host's automation use positions in [0, 1]. These functions convert them
// to the parameter's values and back, with the curve and the limits of the setting.

double MapValueToCurvePosition(const IMIDICCSetting& setting,
                               const DataModel::Objects::IConstParamInfo& info, double value);
/// Does not clamp the position.
double MapCurvePositionToValue(const IMIDICCSetting& setting,
                               const DataModel::Objects::IConstParamInfo& info, double position);

}  // namespace Orvel::Audio::Plugin
