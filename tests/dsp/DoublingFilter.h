#pragma once

#include "dsp/AudioStream.h"
#include "dsp/BaseCoreDSPFilter.h"
#include "dsp/FilterProductInfo.h"
#include "dsp/ProcessInfo.h"

#include <string>
#include <vector>

namespace Orvel::Audio::DSP {

/// Doubles its input, and records calls and data for tests.
class CDoublingFilter : public CBaseCoreDSPFilter {
public:
    explicit CDoublingFilter(int inputs = 1, int outputs = 1) : processInfo_(inputs, outputs) {
        inputs_.params.SetSize(3, true);
        inputs_.params.GetStorage()[2].SetDefault(0.25);
        inputs_.strings.SetSize(2, true);
        inputs_.curves.SetSize(1, true);
        inputs_.surfaces.SetSize(1, true);
        inputs_.customProperties.SetSize(1, true);
    }

    std::unique_ptr<IFilter> Clone() const override {
        return std::make_unique<CDoublingFilter>(*this);
    }
    const IProcessInfo& GetProcessInfo() const override { return processInfo_; }
    const IConstFilterProductInfo& GetProductInfo() const override {
        static const CFilterProductInfo info("Doubling", "", "", "", 7, "");
        return info;
    }
    void SetTailLength(int samples) { tailLength_ = samples; }

    std::vector<std::string> calls;  // the names of the called hooks
    std::vector<double> params;      // the values of the last `UpdateParams`
    std::vector<float> input;        // all samples of the last input stream, and 0 for skipped ones

protected:
    void SampleRateChanged(CFilterSetup&) override { calls.push_back("SampleRateChanged"); }
    void UpdateParams(const IConstParamsValues& values) override {
        calls.push_back("UpdateParams");
        params.clear();
        for (int i = 0; i < values.GetCount(); ++i) params.push_back(values.GetValueAt(i));
    }
    void OnReset() override { calls.push_back("OnReset"); }
    void AfterProcess(const CProcessData&) override { calls.push_back("AfterProcess"); }
    void SkipSamples(int count) override {
        calls.push_back("SkipSamples");
        input.resize(input.size() + count);
    }
    void ProcessStreams(const Containers::IConstVector<IAudioStream>& inputs,
                        Containers::IVector<IAudioStream>& outputs, int samplesCount,
                        const IConstFilterPropertiesVariations*) override {
        calls.push_back("ProcessStreams");
        for (int i = 0; i < samplesCount && inputs.GetCount() > 0; ++i) {
            input.push_back(GetSample(inputs.GetAt(inputs.GetCount() - 1), i));
        }
        for (int stream = 0; stream < outputs.GetCount(); ++stream) {
            IAudioStream& output = outputs.GetAt(stream);
            for (int i = 0; i < samplesCount; ++i) {
                output.GetBuffer()[i * output.GetStride()] =
                    stream < inputs.GetCount() ? 2 * GetSample(inputs.GetAt(stream), i) : 0.0f;
            }
        }
    }

private:
    static float GetSample(const IAudioStream& stream, int index) {
        return stream.GetConstBuffer()[index * stream.GetStride()];
    }

    CProcessInfo processInfo_;
};

/// A block of one channel, filled with `value`.
class CMonoBlock {
public:
    CMonoBlock(int samplesCount, float value) : samples_(samplesCount, value) {
        stream_.data = samples_.data();
        stream_.length = samplesCount;
    }

    CAudioStreamToStreams& GetStreams() { return streams_; }
    const std::vector<float>& GetSamples() const { return samples_; }

private:
    std::vector<float> samples_;
    CAudioStream stream_;
    CAudioStreamToStreams streams_{&stream_};
};

}  // namespace Orvel::Audio::DSP
