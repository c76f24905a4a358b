#pragma once

#include "core/Collection.h"
#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/CustomPropertyInfo.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/StringInfo.h"
#include "datamodel/objects/SurfaceInfo.h"
#include "dsp/Filter.h"

#include <cstdint>

namespace Orvel::Audio::DSP {

/// Describes the inputs or the outputs of a filter, except for its audio.
struct CPropertiesInfo {
    template <class TInfo, class TInterface>
    using TInfos =
        CoreUtilities::TDynamicCollection<TInfo, TInterface, Containers::IConstVector<TInterface>>;

    TInfos<DataModel::Objects::CParamInfo, DataModel::Objects::IConstParamInfo> params;
    TInfos<DataModel::Objects::CStringInfo, DataModel::Objects::IConstStringInfo> strings;
    TInfos<DataModel::Objects::CCurveInfo, DataModel::Objects::IConstCurveInfo> curves;
    TInfos<DataModel::Objects::CSurfaceInfo, DataModel::Objects::IConstSurfaceInfo> surfaces;
    TInfos<DataModel::Objects::CCustomPropertyInfo, DataModel::Objects::IConstCustomPropertyInfo>
        customProperties;
};

/// A base class for filters. Derived classes override the protected functions to process the audio.
/// If they have outputs, they must also override the getters of their values and flags, which
/// return empty lists here.
class CBaseCoreDSPFilter : public virtual IFilter {
public:
    void SetSampleRate(double sampleRate, CFilterSetup& setup) override;
    void Reserved() override {}

    const IParamsInfo& GetParamsInfo() const override { return inputs_.params; }
    const IStringsInfo& GetStringsInfo() const override { return inputs_.strings; }
    const ICurvesInfo& GetCurvesInfo() const override { return inputs_.curves; }
    const ISurfacesInfo& GetSurfacesInfo() const override { return inputs_.surfaces; }
    const ICustomPropertiesInfo& GetCustomPropertiesInfo() const override {
        return inputs_.customProperties;
    }
    void SetProperties(const IConstFilterProperties& properties) override;

    int GetTailLength() const override { return tailLength_; }
    int GetLatency() const override { return latency_; }
    void Process(const CProcessData& data) override;
    bool ProcessSilence(const CProcessData& data) override;
    void Reset() override { OnReset(); }

    IOutputDataSync* GetOutputDataSync() override { return nullptr; }
    bool UpdateOutputs() override;
    void PublishOutputs() override {}

    const IParamsInfo& GetOutputParamsInfo() const override { return outputs_.params; }
    const IConstParamsValues& GetOutputParamsValues() const override;
    const IStringsInfo& GetOutputStringsInfo() const override { return outputs_.strings; }
    const IConstStringsValues& GetOutputStringsValues() const override;
    IDirtyFlags& GetOutputStringsDirty() override;
    const ICurvesInfo& GetOutputCurvesInfo() const override { return outputs_.curves; }
    const IConstCurvesValues& GetOutputCurvesValues() const override;
    IDirtyFlags& GetOutputCurvesDirty() override;
    const ISurfacesInfo& GetOutputSurfacesInfo() const override { return outputs_.surfaces; }
    const IConstSurfacesValues& GetOutputSurfacesValues() const override;
    IDirtyFlags& GetOutputSurfacesDirty() override;
    const ICustomPropertiesInfo& GetOutputCustomPropertiesInfo() const override {
        return outputs_.customProperties;
    }
    const IConstCustomPropertiesValues& GetOutputCustomPropertiesValues() const override;
    IDirtyFlags& GetOutputCustomPropertiesDirty() override;

    const ILegacyPresets& GetLegacyPresets() const override;

protected:
    /// Called with the values of all parameters if any of them has changed.
    virtual void UpdateParams(const IConstParamsValues&) {}
    /// Called instead of `ProcessStreams` if the input is silent and the tail has ended.
    virtual void SkipSamples(int) {}
    virtual void UpdateOutputParams() {}
    /// Returns whether a curve changed.
    virtual bool UpdateOutputCurves() { return false; }
    /// The new rate is in `sampleRate_`.
    virtual void SampleRateChanged(CFilterSetup&) {}
    virtual void OnReset() {}
    virtual void AfterProcess(const CProcessData&) {}
    /// If `variations` is not null, the filter must apply its current properties before the first
    /// sample, and its target properties after the last one.
    virtual void ProcessStreams(const Containers::IConstVector<IAudioStream>& /*inputs*/,
                                Containers::IVector<IAudioStream>& /*outputs*/,
                                int /*samplesCount*/,
                                const IConstFilterPropertiesVariations* /*variations*/) {}

    double sampleRate_ = 0.0;  // 0 until the first `SetSampleRate`
    int tailLength_ = 0;       // in samples, like `latency_`
    int latency_ = 0;
    CPropertiesInfo inputs_;
    CPropertiesInfo outputs_;

private:
    void ProcessTail(const CProcessData& data);
    void Skip(const CProcessData& data);

    std::int64_t silentSamples_ = 0;  // since the last `Process`
};

}  // namespace Orvel::Audio::DSP
