#pragma once

#include "core/CharString.h"
#include "core/system/CriticalSection.h"
#include "plugin/MIDICCSetting.h"

#include <atomic>
#include <memory>
#include <vector>

namespace Orvel::Audio::Plugin {

class IAudioPluginDataPath;

/// The user's default settings for every instance of the plug-in in every project. Any thread may
/// use them. Events fire on the thread that makes the change.
class IAudioPluginDefaultSettings {
public:
    virtual ~IAudioPluginDefaultSettings() = default;

    /// Loads the settings from their file. Missing settings get their defaults. Fires no events.
    virtual void Load() = 0;
    /// Loads the changes that other programs have made to the file. Call this before changing and
    /// saving the settings. Does nothing while there are unsaved changes.
    virtual void Refresh() = 0;
    /// Returns false if the file could not be written.
    virtual bool Save() = 0;

    virtual void SetSkinFile(const char* path) = 0;
    virtual void SetInputCCSettings(const Containers::IConstVector<IMIDICCSetting>& settings) = 0;
    virtual void SetOutputCCSettings(const Containers::IConstVector<IMIDICCSetting>& settings) = 0;
    /// In Hz: how often the outputs are updated. 0 updates them after every block.
    virtual void SetOutputRefreshRate(double rate) = 0;

    /// Paths are never null.
    virtual std::unique_ptr<char[]> GetSkinFile() const = 0;
    virtual void GetInputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual void GetOutputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual double GetOutputRefreshRate() const = 0;
    virtual std::unique_ptr<char[]> GetDefaultSkinFile() const = 0;

    /// Resets each setting to its default controller, and to the full range of its parameter.
    virtual void ResetInputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual void ResetOutputCCSettings(Containers::IVector<IMIDICCSetting>& settings) const = 0;
    virtual double GetDefaultOutputRefreshRate() const = 0;

    virtual Core::IEventProvider& GetInputCCSettingsChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetOutputCCSettingsChangedEventProvider() = 0;
    /// Never fires: an editor reads the path when it opens.
    virtual Core::IEventProvider& GetSkinFileChangedEventProvider() = 0;
    virtual Core::IEventProvider& GetOutputRefreshRateChangedEventProvider() = 0;
};

/// Stores the settings in the file "global.pref".
class CAudioPluginDefaultSettings : public virtual IAudioPluginDefaultSettings,
                                    public virtual Serialization::ISerializable {
public:
    using IParamsInfo = Containers::IConstVector<DataModel::Objects::IConstParamInfo>;

    /// The paths must outlive the settings.
    explicit CAudioPluginDefaultSettings(const IAudioPluginDataPath& dataPath);

    /// Creates the default settings for each parameter. The descriptors may be destroyed
    /// afterwards.
    void Initialize(const IParamsInfo& inputs, const IParamsInfo& outputs);

    void Load() override;
    void Refresh() override;
    bool Save() override;

    void SetSkinFile(const char* path) override;
    void SetInputCCSettings(const Containers::IConstVector<IMIDICCSetting>& settings) override {
        isSaved_ = false;
        inputs_.Set(settings);
    }
    void SetOutputCCSettings(const Containers::IConstVector<IMIDICCSetting>& settings) override {
        isSaved_ = false;
        outputs_.Set(settings);
    }
    /// Replaces an invalid rate by the default.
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
    /// The settings of all inputs, or of all outputs, and the ranges of their parameters.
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

    /// Assigns consecutive controllers, beginning with `number` on `channel`. After controller 127,
    /// continues with 0 on the next channel.
    static void Reset(Containers::IVector<IMIDICCSetting>& settings, const CDirection& direction,
                      bool automation, int channel, int number);
    double GetValidRefreshRate(double rate) const;
    void ResetCCSettings();

    const IAudioPluginDataPath& dataPath_;
    std::atomic<bool> isSaved_ = true;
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
