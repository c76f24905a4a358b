/*
 * Runs two instances of one mono filter side by side and presents them to the host as a single
 * filter. Properties, sample rate and resets go to both instances, while an audio block is split
 * so that each instance gets the streams of its own channel. `UpdateOutputs` and then
 * `PublishOutputs` are passed on to both, and publishing also joins their value lists again.
 * Descriptors and dirty flags are joined once, during construction. The joined lists put the left
 * channel first, so an index means the same output in descriptors, values and flags.
 */
#pragma once

#include "core/Collection.h"
#include "core/VectorMux.h"
#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/CustomPropertyInfo.h"
#include "datamodel/objects/ParamInfo.h"
#include "datamodel/objects/StringInfo.h"
#include "datamodel/objects/SurfaceInfo.h"
#include "dsp/AudioStream.h"
#include "dsp/Filter.h"
#include "dsp/OutputDataSync.h"
#include "dsp/ParamsValues.h"
#include "dsp/ProcessInfo.h"

#include <algorithm>
#include <new>

namespace Orvel::Audio::DSP {

/// Makes the descriptors of a stereo filter's outputs from those of a mono filter. The outputs from
/// `first` to `last` (-1 means the last one) are listed twice, for the left and for the right
/// channel, and the others once.
template <class TInfo, class TInterface, class TVector>
class TMonoToStereoInfo : public CoreUtilities::TDynamicCollection<TInfo, TInterface, TVector> {
public:
    explicit TMonoToStereoInfo(const TVector& source, int first = 0, int last = -1) {
        const int count = source.GetCount();
        const int end = last == -1 ? count : last + 1;
        // `last` is inclusive and `end` exclusive, and 0 <= `first` <= `end` <= `count` must hold.
        // With four outputs, `first` 1 and `last` 2, `end` is 3 and the size 4 + 3 - 1 = 6: output
        // 0, outputs 1 and 2 for the left, 1 and 2 for the right, then output 3.
        this->SetSize(count + end - first, true);
        Add(source, 0, first, nullptr);
        Add(source, first, end, " (L)");
        Add(source, first, end, " (R)");
        Add(source, end, count, nullptr);
    }

private:
    // Appends the entries from `begin` up to, but not including, `end`. The order of the calls in
    // the constructor is therefore the order of the list. An empty range adds nothing, and a null
    // suffix keeps the name as it is.
    void Add(const TVector& source, int begin, int end, const char* suffix) {
        for (int i = begin; i < end; ++i) {
            TInfo& info = this->GetStorage()[added_++];
            info.Assign(source.GetAt(i));
            if (!suffix) continue;
            Core::CCharString name(info.GetName());
            name.Append(suffix, false);
            info.StoreName(name.GetString());
        }
    }

    // The next free entry, carried over from one `Add` call to the next. After the fourth call it
    // equals the size set by the constructor.
    int added_ = 0;
};

/// Combines two mono filters into a stereo filter. Both get the same parameters. The outputs of the
/// left channel are listed first, then those of the right channel.
template <class TMonoFilter>
class TStereoFromMonoFilter : public virtual IFilter {
public:
    TStereoFromMonoFilter() = default;
    // Copies just the two channels. The other members are built anew by their default
    // initialisers, because they must refer to the channels of this object and not to those of
    // `other`.
    TStereoFromMonoFilter(const TStereoFromMonoFilter& other)
        : left_(other.left_), right_(other.right_) {}
    TStereoFromMonoFilter& operator=(const TStereoFromMonoFilter&) = delete;

    // Returns null if there is no memory. A derived class has to override this, or else its clone
    // would be a plain `TStereoFromMonoFilter` without the derived part.
    std::unique_ptr<IFilter> Clone() const override {
        return std::unique_ptr<IFilter>(new (std::nothrow) TStereoFromMonoFilter(*this));
    }
    const IConstFilterProductInfo& GetProductInfo() const override {
        return left_.GetProductInfo();
    }
    // Both channels get the same `setup` object, so the right one sees whatever the left one has
    // changed in it.
    void SetSampleRate(double sampleRate, CFilterSetup& setup) override {
        left_.SetSampleRate(sampleRate, setup);
        right_.SetSampleRate(sampleRate, setup);
    }
    void Reserved() override {
        left_.Reserved();
        right_.Reserved();
    }

    // The inputs of the filter are not doubled as the outputs are: one set of properties serves
    // both channels, so the descriptors of the left one describe it completely.
    const IParamsInfo& GetParamsInfo() const override { return left_.GetParamsInfo(); }
    const IStringsInfo& GetStringsInfo() const override { return left_.GetStringsInfo(); }
    const ICurvesInfo& GetCurvesInfo() const override { return left_.GetCurvesInfo(); }
    const ISurfacesInfo& GetSurfacesInfo() const override { return left_.GetSurfacesInfo(); }
    const ICustomPropertiesInfo& GetCustomPropertiesInfo() const override {
        return left_.GetCustomPropertiesInfo();
    }
    void SetProperties(const IConstFilterProperties& properties) override {
        left_.SetProperties(properties);
        right_.SetProperties(properties);
    }

    const IProcessInfo& GetProcessInfo() const override { return processInfo_; }
    // The longer tail counts, since the stereo filter is not finished until both channels are.
    int GetTailLength() const override {
        return std::max(left_.GetTailLength(), right_.GetTailLength());
    }
    int GetLatency() const override { return std::max(left_.GetLatency(), right_.GetLatency()); }
    void Process(const CProcessData& data) override {
        ProcessChannel(left_, 0, data);
        ProcessChannel(right_, 1, data);
    }
    bool ProcessSilence(const CProcessData& data) override {
        const bool isLeftActive = ProcessChannelSilence(left_, 0, data);
        // The right channel is called before `||` looks at the left result. The other way round,
        // an active left channel would keep the right one from being processed at all.
        return ProcessChannelSilence(right_, 1, data) || isLeftActive;
    }
    void Reset() override {
        left_.Reset();
        right_.Reset();
    }

    IOutputDataSync* GetOutputDataSync() override { return outputDataSync_.GetOutputDataSync(); }
    bool UpdateOutputs() override {
        const bool isLeftChanged = left_.UpdateOutputs();
        // As in `ProcessSilence`, the order of the operands makes sure that the right channel is
        // updated even if the left one has already reported a change.
        return right_.UpdateOutputs() || isLeftChanged;
    }
    // Both channels must publish before their lists are joined again. The assignment replaces the
    // contents of `values_` in place, so references returned earlier by the getters of this class
    // still refer to existing objects.
    void PublishOutputs() override {
        left_.PublishOutputs();
        right_.PublishOutputs();
        // The getters of the channels may now return other lists than before.
        values_ = CValues(left_, right_);
    }

    const IParamsInfo& GetOutputParamsInfo() const override { return paramsInfo_; }
    const IConstParamsValues& GetOutputParamsValues() const override { return values_.params; }
    const IStringsInfo& GetOutputStringsInfo() const override { return stringsInfo_; }
    const IConstStringsValues& GetOutputStringsValues() const override { return values_.strings; }
    IDirtyFlags& GetOutputStringsDirty() override { return stringsDirty_; }
    const ICurvesInfo& GetOutputCurvesInfo() const override { return curvesInfo_; }
    const IConstCurvesValues& GetOutputCurvesValues() const override { return values_.curves; }
    IDirtyFlags& GetOutputCurvesDirty() override { return curvesDirty_; }
    const ISurfacesInfo& GetOutputSurfacesInfo() const override { return surfacesInfo_; }
    const IConstSurfacesValues& GetOutputSurfacesValues() const override {
        return values_.surfaces;
    }
    IDirtyFlags& GetOutputSurfacesDirty() override { return surfacesDirty_; }
    const ICustomPropertiesInfo& GetOutputCustomPropertiesInfo() const override {
        return customPropertiesInfo_;
    }
    const IConstCustomPropertiesValues& GetOutputCustomPropertiesValues() const override {
        return values_.customProperties;
    }
    IDirtyFlags& GetOutputCustomPropertiesDirty() override { return customPropertiesDirty_; }

    const ILegacyPresets& GetLegacyPresets() const override { return left_.GetLegacyPresets(); }

protected:
    TMonoFilter left_;
    TMonoFilter right_;

private:
    using CFlagsMux = Containers::TVectorMux<Core::IDirty>;

    /// The published values of both channels.
    struct CValues {
        // Left comes before right in each list, to match the order in which `TMonoToStereoInfo`
        // lists the descriptors. With two curves per channel, curve 1 of the right channel has
        // index 2 + 1 = 3.
        CValues(const IFilter& left, const IFilter& right)
            : params(left.GetOutputParamsValues(), right.GetOutputParamsValues()),
              strings(left.GetOutputStringsValues(), right.GetOutputStringsValues()),
              curves(left.GetOutputCurvesValues(), right.GetOutputCurvesValues()),
              surfaces(left.GetOutputSurfacesValues(), right.GetOutputSurfacesValues()),
              customProperties(left.GetOutputCustomPropertiesValues(),
                               right.GetOutputCustomPropertiesValues()) {}

        CConstParamsValuesMux params;
        Containers::TConstValueVectorMux<const char*> strings;
        Containers::TConstValueVectorMux<const Math::IFunction&> curves;
        Containers::TConstValueVectorMux<const Math::IBinaryFunction&> surfaces;
        Containers::TConstValueVectorMux<const DataModel::Objects::IDynamicPropertyValue&>
            customProperties;
    };

    /// Returns null if the host has no such channel.
    template <class TStreams>
    static auto* GetStream(TStreams* streams, int channel) {
        // Covers both a missing list and a short one: if the host passes a single stream, channel
        // 0 gets it and channel 1 gets null.
        return streams && channel < streams->GetCount() ? &streams->GetAt(channel) : nullptr;
    }

    // Takes `data` by value, so that replacing the streams changes a private copy and the call for
    // the other channel still finds the streams of the host. The two wrappers live only until this
    // method returns.
    void ProcessChannel(IFilter& filter, int channel, CProcessData data) {
        const bool hasInputs = processInfo_.GetInputsInfo().GetCount() > 0;
        // Streams are passed on just for directions that the mono filter declares. For one with an
        // input but no output, the outputs are made from null, even if the host supplies some.
        const bool hasOutputs = processInfo_.GetOutputsInfo().GetCount() > 0;
        const CConstAudioStreamToStreams inputs(hasInputs ? GetStream(data.inputs, channel)
                                                          : nullptr);
        CAudioStreamToStreams outputs(hasOutputs ? GetStream(data.outputs, channel) : nullptr);
        data.inputs = &inputs;
        data.outputs = &outputs;
        filter.Process(data);
    }
    // Works like `ProcessChannel`, but replaces only the outputs. The inputs in `data` stay those
    // of the caller.
    bool ProcessChannelSilence(IFilter& filter, int channel, CProcessData data) {
        const bool hasOutputs = processInfo_.GetOutputsInfo().GetCount() > 0;
        CAudioStreamToStreams outputs(hasOutputs ? GetStream(data.outputs, channel) : nullptr);
        data.outputs = &outputs;
        return filter.ProcessSilence(data);
    }

    static CProcessInfo MakeProcessInfo(const IProcessInfo& mono) {
        const auto name = [](auto& channels, const auto& monoChannels) {
            for (int i = 0; i < channels.GetCount(); ++i) {
                // Names are taken from the first mono channel for both sides. If the mono filter
                // has no channels in this direction, the loop does not run, so entry 0 of an empty
                // list is never read.
                channels.GetAt(i).SetName(monoChannels.GetAt(0).GetName());
                channels.GetAt(i).SetComment(monoChannels.GetAt(0).GetComment());
            }
        };
        // A mono filter with one input and no outputs gives two inputs and no outputs.
        CProcessInfo info(2 * mono.GetInputsInfo().GetCount(),
                          2 * mono.GetOutputsInfo().GetCount());
        name(info.GetInputsInfo(), mono.GetInputsInfo());
        name(info.GetOutputsInfo(), mono.GetOutputsInfo());
        return info;
    }

    // The initialisers from here on read `left_` and `right_`, which must therefore stay declared
    // above them, as members are initialised in the order of their declaration. The descriptors
    // come from the left channel alone and are not refreshed, so the mono filter must not change
    // its list of outputs later.
    const TMonoToStereoInfo<DataModel::Objects::CParamInfo, DataModel::Objects::IConstParamInfo,
                            IParamsInfo>
        paramsInfo_{left_.GetOutputParamsInfo()};
    const TMonoToStereoInfo<DataModel::Objects::CStringInfo, DataModel::Objects::IConstStringInfo,
                            IStringsInfo>
        stringsInfo_{left_.GetOutputStringsInfo()};
    const TMonoToStereoInfo<DataModel::Objects::CCurveInfo, DataModel::Objects::IConstCurveInfo,
                            ICurvesInfo>
        curvesInfo_{left_.GetOutputCurvesInfo()};
    const TMonoToStereoInfo<DataModel::Objects::CSurfaceInfo, DataModel::Objects::IConstSurfaceInfo,
                            ISurfacesInfo>
        surfacesInfo_{left_.GetOutputSurfacesInfo()};
    const TMonoToStereoInfo<DataModel::Objects::CCustomPropertyInfo,
                            DataModel::Objects::IConstCustomPropertyInfo, ICustomPropertiesInfo>
        customPropertiesInfo_{left_.GetOutputCustomPropertiesInfo()};
    CValues values_{left_, right_};
    // Unlike `values_`, the joined flags are not rebuilt when publishing. The channels must
    // therefore return the same flag objects throughout their lifetime.
    CFlagsMux stringsDirty_{left_.GetOutputStringsDirty(), right_.GetOutputStringsDirty()};
    CFlagsMux curvesDirty_{left_.GetOutputCurvesDirty(), right_.GetOutputCurvesDirty()};
    CFlagsMux surfacesDirty_{left_.GetOutputSurfacesDirty(), right_.GetOutputSurfacesDirty()};
    CFlagsMux customPropertiesDirty_{left_.GetOutputCustomPropertiesDirty(),
                                     right_.GetOutputCustomPropertiesDirty()};
    const CProcessInfo processInfo_ = MakeProcessInfo(left_.GetProcessInfo());
    // Receives the addresses of the channels inside this object, which is one more reason why the
    // copy constructor does not copy it.
    COutputDataSyncMux outputDataSync_{&left_, &right_};
};

}  // namespace Orvel::Audio::DSP
