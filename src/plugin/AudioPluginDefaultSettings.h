#pragma once

#include "core/CharString.h"
#include "core/system/CriticalSection.h"
#include "plugin/MIDICCSetting.h"

#include <atomic>
#include <memory>
#include <vector>

namespace Orvel::Audio::Plugin {

class IAudioPluginDataPath;

/// The user's defaults for every instance of the plug-in in every project. Any thread may call
/// them; the events fire on the thread that makes the change.
class IAudioPluginDefaultSettings {
public:
    virtual ~IAudioPluginDefaultSettings() = default;

    /// What the file does not hold gets its default. Notifies nobody.
    virtual void Load() = 0;
    /// False when the file does not hold them afterwards.
    virtual bool Save() = 0;

    virtual void SetSkinFile(const char* path) = 0;
    virtual void SetInputCCSettings(const Containers::IConstVector<IMIDICCSetting>& settings) = 0;
    virtual void SetOutputCCSettings(const Containers::IConstVector<IMIDICCSetting>& settings) = 0;
    /// Updates of the outputs in a second.
    virtual void SetOutputRefreshRate(double rate) = 0;

    /// Paths are never null.
    virtual std::unique_ptr<char[]> GetSkinFile() const = 0;
    virtual void GetInputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual void GetOutputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual double GetOutputRefreshRate() const = 0;
    virtual std::unique_ptr<char[]> GetDefaultSkinFile() const = 0;

    /// Gives each setting the controller and the range that belong to its parameter.
    virtual void ResetInputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual void ResetOutputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual double GetDefaultOutputRefreshRate() const = 0;

    virtual Core::IEventProvider& GetInputCCSettingsChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetOutputCCSettingsChangedEventProvider() = 0;
    /// It never fires: an editor reads the path when it opens.
    virtual Core::IEventProvider& GetSkinFileChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetOutputRefreshRateChangedEventProvider() = 0;
};

/// Keeps them in the file "global.pref".
class CAudioPluginDefaultSettings : public virtual IAudioPluginDefaultSettings,
                                    public virtual Serialization::ISerializable {
public:
    using IParamsInfo = Containers::IConstVector<DataModel::Objects::IConstParamInfo>;

    /// The paths must outlive the settings.
    explicit CAudioPluginDefaultSettings(const IAudioPluginDataPath& dataPath);

    /// Makes a default for each parameter. Their descriptors are not needed afterwards.
    void Initialize(const IParamsInfo& inputs, const IParamsInfo& outputs);

    void Load() override;
    bool Save() override;

    void SetSkinFile(const char* path) override;
    void SetInputCCSettings(const Containers::IConstVector<IMIDICCSetting>& settings) override {
        inputs_.Set(settings);
    }
    void SetOutputCCSettings(const Containers::IConstVector<IMIDICCSetting>& settings) override {
        outputs_.Set(settings);
    }
    /// What is no rate becomes the default one.
    void SetOutputRefreshRate(double rate) override;

    std::unique_ptr<char[]> GetSkinFile() const override;
    void GetInputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const override {
        inputs_.Get(settings);
    }
    void GetOutputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const override {
        outputs_.Get(settings);
    }
    double GetOutputRefreshRate() const override { return outputRefreshRate_; }
    std::unique_ptr<char[]> GetDefaultSkinFile() const override;

    void ResetInputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const override;
    void ResetOutputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const override;
    double GetDefaultOutputRefreshRate() const override { return defaultOutputRefreshRate_; }
    void SetDefaultOutputRefreshRate(double rate) { defaultOutputRefreshRate_ = rate; }

    Core::IEventProvider& GetInputCCSettingsChangedEventProvider() override {
        return inputs_.changed;
    }
    Core::IEventProvider& GetOutputCCSettingsChangedEventProvider() override {
        return outputs_.changed;
    }
    Core::IEventProvider& GetSkinFileChangedEventProvider() override { return skinFileChanged_; }
    Core::IEventProvider& GetOutputRefreshRateChangedEventProvider() override {
        return outputRefreshRateChanged_;
    }

    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

private:
    /// The settings of one direction, and the ranges of their parameters.
    struct CDirection {
        void SetParams(const IParamsInfo& params);
        void Set(const Containers::IConstVector<IMIDICCSetting>& source);
        void Get(Containers::IVector<IMIDICCSetting>& target) const;

        struct CRange {
            double min;
            double max;
        };
        std::vector<CRange> ranges;
        CMIDICCSettings settings;
        mutable System::CCriticalSection lock;
        System::CMTEventProvider changed;
    };

    /// Numbers the controllers from the given one on, channel after channel.
    static void Reset(Containers::IVector<IMIDICCSetting>& settings, const CDirection& direction,
                      bool automation, int channel, int number);
    double GetValidRefreshRate(double rate) const;
    void ResetCCSettings();

    const IAudioPluginDataPath& dataPath_;
    CDirection inputs_;
    CDirection outputs_;
    const Core::CCharString skinBaseFolder_;
    mutable System::CCriticalSection skinFileLock_;
    Core::CCharString skinFile_;
    System::CMTEventProvider skinFileChanged_;
    std::atomic<double> outputRefreshRate_ = 50.0;  // in Hz
    std::atomic<double> defaultOutputRefreshRate_ = 50.0;
    System::CMTEventProvider outputRefreshRateChanged_;
};

}  // namespace Orvel::Audio::Plugin
