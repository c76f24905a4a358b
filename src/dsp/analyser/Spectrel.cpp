#include "dsp/analyser/Spectrel.h"

#include "core/Numbers.h"
#include "dsp/AudioStream.h"
#include "dsp/FilterPropertiesVariations.h"
#include "dsp/ProcessInfo.h"
#include "dsp/analyser/Product.h"
#include "math/RandomGenerator.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <new>

namespace PluginsFilters {

using namespace Orvel;
using namespace Orvel::Audio::DSP;
using namespace Orvel::DataModel::Objects;

namespace {

constexpr double kFloorLevel = -200.0;
constexpr double kMaxFrequency = 22000.0;

struct CParam {
    const char* name;
    int type;
    double min, max, defaultValue;
    const char* unit;
    const char* comment;
};

constexpr CParam kParams[CSpectrel::kParamsCount] = {
    {"Precision", kInteger, 1, 10, 7, "", "Precision of the audio to frequencies transform."},
    {"Speed", kContinuous, 0, 200, 100, "%", ""},
    {"Attack", kContinuous, 0, 5000, 0, "ms", ""},
    {"Release", kContinuous, 0, 5000, 200, "ms", ""},
    {"Peak Reset", kContinuous, 0, 60, 0, "dB/s", ""},
    {"Abs Threshold", kContinuous, -120, 0, -120, "dB", ""},
    {"Rel Threshold", kContinuous, 0, 100, 0, "%", ""},
};

/// Limits the value to the parameter's range, since hosts and presets may send anything. NaN counts
/// as the minimum.
double ReadParam(const IConstParamsValues& values, CSpectrel::EParam param) {
    const CParam& info = kParams[param];
    const double value = values.GetValueAt(param);
    return value > info.min ? std::min(value, info.max) : info.min;
}

constexpr int kLongestFrame =
    CSpectrel::GetFrameLength(Core::ToInt(kParams[CSpectrel::kPrecision].max));

/// Returns how many frames overlap: enough for about 1 + 0.095 * speed new spectra per second, but
/// at least two. Each frame fades in and out, so a short sound between two frames that do not
/// overlap would be lost.
int GetFrameCount(double sampleRate, int frameLength, double speed) {
    const double count = frameLength / (sampleRate / (speed * 0.095 + 1.0));
    return Core::ToInt(std::max(count, 2.0) + 0.5);
}

}  // namespace

CSpectrel::CSpectrel() {
    inputs_.params.SetSize(kParamsCount, true);
    for (int i = 0; i < kParamsCount; ++i) {
        const auto& [name, type, min, max, defaultValue, unit, comment] = kParams[i];
        inputs_.params.GetStorage()[i] =
            CParamInfo(type, min, max, defaultValue, name, unit, comment, nullptr);
    }
    const CParamInfo frequency(kContinuous, 10, 22000, 10, "Frequency", "Hz", "", nullptr);
    const CParamInfo gain(kContinuous, -120, 0, -120, "Gain", "dB", "", nullptr);
    outputs_.curves.SetSize(kCurvesCount, true);
    outputs_.curves.GetStorage()[kInstant] = CCurveInfo("Instant Spectrum", frequency, gain);
    outputs_.curves.GetStorage()[kPeak] = CCurveInfo("Max Spectrum", frequency, gain);
    InitState();
}

CSpectrel::CSpectrel(const CSpectrel& other)
    : CBaseCoreDSPFilter(other),
      hasNewCurves_(other.hasNewCurves_),
      curvesDirty_(other.curvesDirty_) {
    InitState();
    ReserveRoom();
}

void CSpectrel::InitState() {
    for (int i = 0; i < kCurvesCount; ++i) {
        curvesValues_.GetStorage()[i] = &curves_[i];
        curves_[i].GetTable().Fill(kFloorLevel);
    }
    analyzer_.SetShrinking(false);
    analyzer_.SetFloorLevel(kFloorLevel);
    SetStartOffset(Math::CRandomGenerator().GetRandomUnit());
}

std::unique_ptr<IFilter> CSpectrel::Clone() const {
    return std::unique_ptr<IFilter>(new (std::nothrow) CSpectrel(*this));
}

const IConstFilterProductInfo& CSpectrel::GetProductInfo() const {
    static const CFilterProductInfo info("Marvane's Spectrel (Mono)", "2.0", kLegalNotice,
                                         "Spectrum Analyzer", 7, "");
    return info;
}

const IProcessInfo& CSpectrel::GetProcessInfo() const {
    static const CProcessInfo info(1, 0);
    return info;
}

int CSpectrel::GetTailLength() const {
    const double fall = std::abs(analyzer_.GetFloorLevel());
    const double peakFallRate = analyzer_.GetPeakFallRate();
    const double spectrumTail = fall * analyzer_.GetReleaseTime() * 0.05;
    const double peakTail = peakFallRate > 1e-5 ? fall / peakFallRate : 0.0;
    const double tail =
        std::trunc(std::max(spectrumTail, peakTail)) + 2.0 * analyzer_.GetFrameLength();
    return Core::ToInt(std::min<double>(tail, std::numeric_limits<int>::max()));
}

void CSpectrel::SampleRateChanged(CFilterSetup&) {
    // Hosts may pass on any rate from a damaged file. For very low ones, the analyser would need
    // gigabytes.
    constexpr double kLowestRate = 1000.0;
    if (!(sampleRate_ >= kLowestRate && std::isfinite(sampleRate_))) sampleRate_ = 0.0;
    ReserveRoom();
}

/// Allocates enough memory for the most demanding settings. Later changes then allocate nothing.
void CSpectrel::ReserveRoom() {
    if (sampleRate_ == 0.0) return;
    const int maxFrames = GetFrameCount(sampleRate_, kLongestFrame, kParams[kSpeed].max);
    analyzer_.Reserve(sampleRate_, kLongestFrame, maxFrames, kMaxFrequency);
}

void CSpectrel::UpdateParams(const IConstParamsValues& values) {
    if (sampleRate_ == 0.0) return;
    const double samplesPerMs = sampleRate_ * 0.001;
    // A link or a preset may set a number that is not whole. Round it as the editor does.
    const int frameLength =
        GetFrameLength(static_cast<int>(std::lrint(ReadParam(values, kPrecision))));
    analyzer_.Setup(sampleRate_, frameLength, ReadParam(values, kAttack) * samplesPerMs,
                    ReadParam(values, kRelease) * samplesPerMs,
                    GetFrameCount(sampleRate_, frameLength, ReadParam(values, kSpeed)),
                    kMaxFrequency);
    analyzer_.SetAbsoluteThreshold(std::pow(10.0, ReadParam(values, kAbsThreshold) * 0.1));
    analyzer_.SetRelativeThreshold(ReadParam(values, kRelThreshold) * 0.01);
    analyzer_.SetPeakFallRate(ReadParam(values, kPeakReset) / sampleRate_);
}

void CSpectrel::ProcessStreams(const Containers::IConstVector<IAudioStream>& inputs,
                               Containers::IVector<IAudioStream>&, int samplesCount,
                               const IConstFilterPropertiesVariations* variations) {
    if (inputs.GetCount() == 0) return;
    if (variations) SetProperties(*variations->GetCurrentProperties());
    const IAudioStream& input = inputs.GetAt(0);
    analyzer_.AddSamples(input.GetConstBuffer(), samplesCount, input.GetStride());
    if (variations) SetProperties(*variations->GetTargetProperties());
}

bool CSpectrel::UpdateOutputCurves() {
    const bool isChanged = analyzer_.UpdateCurves();
    hasNewCurves_ |= isChanged;
    return isChanged;
}

void CSpectrel::PublishOutputs() {
    if (!hasNewCurves_) return;
    hasNewCurves_ = false;
    Publish(kInstant, analyzer_.GetInstantCurve());
    Publish(kPeak, analyzer_.GetPeakCurve());
}

void CSpectrel::Publish(ECurve curve, const CAnalyzer::CCurve& source) {
    auto& table = curves_[curve].GetTable();
    // Allocate the memory here, not in `ReserveRoom`, since other threads may be reading the table
    // at that time. This is early enough: callers publish the outputs once between a new sample
    // rate and the first block.
    table.Reserve(CAnalyzer::GetBinCount(sampleRate_, kLongestFrame, kMaxFrequency));
    table = source.GetTable();
    // Until the analyser is set up, its tables are empty, and an empty table reads as 0 dB.
    if (table.GetCount() == 0) table.Fill(kFloorLevel);
    curvesDirty_.SetDirty(curve);
}

}  // namespace PluginsFilters
