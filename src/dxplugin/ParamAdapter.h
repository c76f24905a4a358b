#pragma once

#include "core/Collection.h"
#include "core/system/AliveMark.h"
#include "core/system/MTEventProvider.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/objects/ParamInfo.h"
#include "platform/media/MediaParams.h"

#include <array>
#include <atomic>

namespace Orvel::Audio::Plugin {
class IMIDICCSetting;
}

namespace OrvelExt::DXPlugin {

class CHostThread;
class CMediaParams;

namespace DataModel = Orvel::DataModel;

/// One parameter between the host, for which all values lie between 0 and 1, and the plug-in core,
/// which sees a described value in the parameter's own unit. What either side does, gestures
/// included, reaches the other. Any thread may call it.
class CDXParamAdapter : public DataModel::TDescribedValue<DataModel::IConstCaptureParam,
                                                          DataModel::Objects::CParamInfo,
                                                          Orvel::System::CMTEventProvider>,
                        public Orvel::Core::TCapture<Orvel::System::CMTEventProvider>,
                        public virtual DataModel::ICaptureParam {
public:
    CDXParamAdapter();

    /// The setting, which must outlive the adapter, has the range that the host covers and the
    /// curve that shapes it.
    void Init(int index, const DataModel::Objects::IConstParamInfo& info,
              const Orvel::Audio::Plugin::IMIDICCSetting& setting);
    /// Until then the host hears nothing.
    void Attach(CMediaParams* mediaParams, CHostThread* hostThread) {
        mediaParams_ = mediaParams;
        hostThread_ = hostThread;
    }

    /// Before the filter goes: if the host let go of it while it heard news, those never end, and
    /// the host's thread may wait for that.
    void StopNotifying();

    float ToHostValue(double value) const;
    double FromHostValue(float value) const;

    double GetValue() const override { return value_; }
    void SetValue(double value) override;
    void BeginCapture() override;
    void EndCapture() override;

    /// From the host, which is not told again.
    void SetFromHost(float value);
    /// From the filter, for the host to show and not to record.
    void SetFromDSP(double value);

private:
    /// Only one thread at a time does it, and none but the host's own waits: the host hears each
    /// begin with its end, and values between them only.
    void NotifyHost(bool hasValue);
    void SendChanges();
    /// Runs on the host's own thread.
    void SendModelChanges();

    DWORD index_ = 0;
    const Orvel::Audio::Plugin::IMIDICCSetting* setting_ = nullptr;
    CMediaParams* mediaParams_ = nullptr;
    CHostThread* hostThread_ = nullptr;
    std::atomic<double> value_ = 0.0;

    std::atomic<int> changesCount_ = 0;  // not 0 while a thread tells the host
    std::atomic<bool> hasNewValue_ = false;
    std::atomic<bool> hasModelChanges_ = false;
    std::array<std::atomic<float>, 16> toldValues_;  // the last ones, which hosts may set back
    int toldCount_ = 0;                              // belongs to the thread that tells
    bool isHeldForHost_ = false;                     // belongs to the thread that tells
    Orvel::System::CAliveMark alive_;
};

/// All adapters of one direction, as the plug-in core sees them.
template <class TInterface>
using TParamsAdapter = Orvel::CoreUtilities::TDynamicCollection<
    CDXParamAdapter, TInterface, Orvel::Containers::IVector<TInterface>,
    Orvel::Core::TNCDynamicVector<CDXParamAdapter, Orvel::Core::CStepGrowthStrategy>>;
using CDXParamsAdapter = TParamsAdapter<DataModel::ICaptureParam>;
using CConstDXParamsAdapter = TParamsAdapter<DataModel::IConstCaptureParam>;

}  // namespace OrvelExt::DXPlugin
