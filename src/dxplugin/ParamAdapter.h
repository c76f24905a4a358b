#pragma once

#include "core/Collection.h"
#include "core/Listener.h"
#include "core/system/AliveMark.h"
#include "core/system/MTEventProvider.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"
#include "platform/media/MediaParams.h"

#include <array>
#include <atomic>
#include <mutex>
#include <optional>

namespace Orvel::Audio::Plugin {
class IMIDICCSetting;
}

namespace OrvelExt::DXPlugin {

class CHostThread;
class CMediaParams;

namespace DataModel = Orvel::DataModel;

/// Connects a parameter of the plug-in core with the host. The core uses the parameter's own unit,
/// and the host uses values in [0, 1]. Changes and gestures in the plug-in are sent to the host,
/// and values from the host are set in the plug-in. Any thread may call the adapter.
class CDXParamAdapter : public DataModel::TDescribedValue<DataModel::IConstCaptureParam,
                                                          DataModel::Objects::CParamInfo,
                                                          Orvel::System::CMTEventProvider>,
                        public Orvel::Core::TCapture<Orvel::System::CMTEventProvider>,
                        public virtual DataModel::ICaptureParam {
public:
    CDXParamAdapter();

    /// `setting` has the range that the host can set, and the curve that maps it to [0, 1]. It must
    /// outlive the adapter.
    void Init(int index, const DataModel::Objects::IConstParamInfo& info,
              Orvel::Audio::Plugin::IMIDICCSetting& setting);
    /// The host is notified only after this call.
    void Attach(CMediaParams* mediaParams, CHostThread* hostThread);

    /// Call this before destroying `mediaParams_` and `hostThread_`. `hostThread_` may be waiting
    /// until another thread has notified the host. If the host releases the plug-in during that
    /// notification, the wait would otherwise never end.
    void StopNotifying();

    float ToHostValue(double value) const;
    double FromHostValue(float value) const;

    double GetValue() const override { return value_; }
    void SetValue(double value) override;
    void BeginCapture() override;
    void EndCapture() override;

    /// Sets a value that comes from the host, without notifying the host.
    void SetFromHost(float value);
    /// Sets a value that comes from the DSP filter. The host can read it, but does not record it.
    void SetFromDSP(double value);

private:
    /// Limits the value to the parameter's range.
    double Limit(double value) const;
    /// Updates the value that the host can read, which depends on the setting's range and curve.
    void OnSettingChanged();
    /// Makes `value` the one that the host can read, unless the parameter has a newer value.
    void ShowValue(double value);
    /// Returns whether this is one of the latest values that the host was notified of.
    bool WasSent(float value) const;
    /// Notifies the host of the gesture's state, and of the value if `hasValue` is true. One thread
    /// at a time calls the host, so that each gesture arrives complete, with its values inside.
    /// Only `hostThread_` waits for its turn.
    void NotifyHost(bool hasValue);
    void SendChanges();
    /// Runs on `hostThread_`.
    void SendModelChanges();

    DWORD index_ = 0;
    Orvel::Audio::Plugin::IMIDICCSetting* setting_ = nullptr;
    CMediaParams* mediaParams_ = nullptr;
    CHostThread* hostThread_ = nullptr;
    std::atomic<double> value_ = 0.0;
    // Needed to decide whether the plug-in or the host has the newest value. The audio thread uses
    // it, so it is not held while values are converted, or listeners or the host are called.
    std::mutex lock_;

    std::atomic<int> changesCount_ = 0;              // not 0 while a thread notifies the host
    std::atomic<bool> hasNewValue_ = false;          // the host has yet to be notified of the value
    std::atomic<bool> hasModelChanges_ = false;      // `SendModelChanges` is yet to run
    std::array<std::atomic<float>, 16> sentValues_;  // the latest; the host may send them back
    int sentCount_ = 0;           // used only by the thread that notifies the host
    bool isHeldForHost_ = false;  // used only by the thread that notifies the host
    Orvel::System::CAliveMark alive_;
    std::optional<Orvel::Core::TListener<CDXParamAdapter>> settingChanged_;
};

/// The adapters of all inputs or of all outputs, as the plug-in core sees them.
template <class TInterface>
using TParamsAdapter = Orvel::CoreUtilities::TDynamicCollection<
    CDXParamAdapter, TInterface, Orvel::Containers::IVector<TInterface>,
    Orvel::Core::TNCDynamicVector<CDXParamAdapter, Orvel::Core::CStepGrowthStrategy>>;
using CDXParamsAdapter = TParamsAdapter<DataModel::ICaptureParam>;
using CConstDXParamsAdapter = TParamsAdapter<DataModel::IConstCaptureParam>;

}  // namespace OrvelExt::DXPlugin
