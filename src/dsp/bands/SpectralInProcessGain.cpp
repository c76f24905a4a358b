/*
 * Scales up to three bands of one audio channel, with fades for mute, solo and bypass.
 * `UpdateParams` turns the parameters into linear gains and angles in `glides_[0]`, and
 * `ReadVariations` puts their changes per sample into the next two entries. `ProcessStreams` then
 * splits, scales and joins each sample before `Glide` moves the values on. Nothing is updated
 * until `SampleRateChanged` has seen a usable rate, because angles and fade steps depend on it.
 */
#include "dsp/bands/SpectralInProcessGain.h"

#include "core/Numbers.h"
#include "dsp/AudioStream.h"
#include "dsp/FilterProductInfo.h"
#include "dsp/FilterPropertiesVariations.h"
#include "dsp/ProcessInfo.h"
#include "math/FunctionsLibrary.h"

#include <algorithm>
#include <cmath>
#include <new>
#include <numbers>

namespace Orvel::Audio::DSP::Filters {

using namespace DataModel::Objects;
using Math::FunctionsLibrary::FromdB;

namespace {

// The parameters: the number of bands, and then for each band its switches and gain, followed by
// the crossover to the next band.
constexpr int kBandsCount = 0;
constexpr int kFirstBand = 1;
constexpr int kParamsPerBand = 6;
enum EBandParam { kBypass, kMute, kSolo, kGain, kFrequency, kOrder };

// For example, the gain of the middle band has index 1 + 6 * 1 + 3 = 10.
constexpr int GetIndex(int band, EBandParam param) {
    return kFirstBand + kParamsPerBand * band + param;
}

bool IsOn(const IConstParamsValues& values, int band, EBandParam param) {
    return values.GetValueAt(GetIndex(band, param)) > 0.5;
}

// The limits keep the result within what the band arrays and the filter sections can hold.
int ReadCount(const IConstParamsValues& values, int index, int max) {
    return std::clamp(Core::ToInt(values.GetValueAt(index) + 0.5), 1, max);
}

}  // namespace

CSpectralInProcessGain::CSpectralInProcessGain() {
    constexpr int kHighestOrder = Algorithm::TButterworthFilter<double>::kHighestOrder;
    // The last band has no crossover above it, so its last two names are null. The loop below ends
    // before it would read them.
    static const char* const kNames[kBands][kParamsPerBand] = {
        {"Low Bypass", "Low Mute", "Low Solo", "Low Gain", "Low Crossover", "Low Slope"},
        {"Mid Bypass", "Mid Mute", "Mid Solo", "Mid Gain", "High Crossover", "High Slope"},
        {"High Bypass", "High Mute", "High Solo", "High Gain"},
    };
    // The gain of the last band is the last parameter: 1 + 6 * 2 + 3 + 1 = 17 in all.
    inputs_.params.SetSize(GetIndex(kBands - 1, kGain) + 1, true);
    auto& params = inputs_.params.GetStorage();
    params[kBandsCount] = CParamInfo(kInteger, 1, kBands, kBands, "Bands", "", "", nullptr);
    for (int band = 0; band < kBands; ++band) {
        const char* const* const names = kNames[band];
        for (const EBandParam param : {kBypass, kMute, kSolo}) {
            params[GetIndex(band, param)] =
                CParamInfo(kBoolean, 0, 1, 0, names[param], "", "", nullptr);
        }
        params[GetIndex(band, kGain)] =
            CParamInfo(kContinuous, -60, 20, 0, names[kGain], "dB", "", nullptr);
        if (band == kCrossovers) break;
        params[GetIndex(band, kFrequency)] = CParamInfo(
            kContinuous, 20, 20000, band == 0 ? 200 : 2000, names[kFrequency], "Hz", "", nullptr);
        params[GetIndex(band, kOrder)] =
            CParamInfo(kInteger, 1, kHighestOrder, 4, names[kOrder], "", "", nullptr);
    }

    const CParamInfo frequency(kContinuous, 0, 22000, 0, "Frequency", "Hz", "", nullptr);
    const CParamInfo gain(kContinuous, -200, 200, 0, "Gain", "dB", "", nullptr);
    outputs_.curves.SetSize(Algorithm::CBandCurves::kCount, true);
    int curve = 0;
    // The order must match `CBandCurves`, which puts the whole before the bands.
    for (const char* name : {"Total", "Low", "Mid", "High"}) {
        outputs_.curves.GetStorage()[curve++] = CCurveInfo(name, frequency, gain);
    }
}

// `CBandCurves` cannot be copied, so this constructor cannot be defaulted. The members not listed
// here start from their default values, so each ramp is at rest.
CSpectralInProcessGain::CSpectralInProcessGain(const CSpectralInProcessGain& other)
    : CBaseCoreDSPFilter(other), splitter_(other.splitter_) {}

std::unique_ptr<IFilter> CSpectralInProcessGain::Clone() const {
    // If there is no memory for the object, the result is an empty pointer instead of an
    // exception.
    return std::unique_ptr<IFilter>(new (std::nothrow) CSpectralInProcessGain(*this));
}

const IConstFilterProductInfo& CSpectralInProcessGain::GetProductInfo() const {
    static const CFilterProductInfo info("Spectral Gain", "1.0", "Marvane Audio",
                                         "Gain in three bands", 7, "");
    return info;
}

const IProcessInfo& CSpectralInProcessGain::GetProcessInfo() const {
    static const CProcessInfo info(1, 1);
    return info;
}

void CSpectralInProcessGain::SampleRateChanged(CFilterSetup&) {
    constexpr double kFadeSeconds = 0.01;
    const bool isKnown = sampleRate_ > 0.0 && std::isfinite(sampleRate_);
    // Zero, negative, infinite and NaN rates all become 0, the one value that `UpdateParams` has
    // to test.
    if (!isKnown) sampleRate_ = 0.0;
    anglePerHertz_ = isKnown ? 2.0 * std::numbers::pi / sampleRate_ : 0.0;
    // At 48000 Hz the step is 1 / 480, so a full fade takes 480 samples.
    rampSpeed_ = isKnown ? static_cast<float>(1.0 / (kFadeSeconds * sampleRate_)) : 0.0f;
}

void CSpectralInProcessGain::UpdateParams(const IConstParamsValues& values) {
    if (sampleRate_ == 0.0) return;

    CGlide& current = glides_[0];
    for (int band = 0; band < kBands; ++band) {
        current.gains[band] = static_cast<float>(FromdB(values.GetValueAt(GetIndex(band, kGain))));
    }
    // The count must be set before `UpdateSwitches` and `Design`, since both of them handle only
    // the bands or crossovers in use.
    splitter_.SetBandsCount(ReadCount(values, kBandsCount, kBands));
    for (int i = 0; i < kCrossovers; ++i) {
        current.frequencies[i] =
            static_cast<float>(values.GetValueAt(GetIndex(i, kFrequency)) * anglePerHertz_);
        // Orders are set for unused crossovers too. `Design` needs the order, because the angles
        // of the poles depend on it.
        splitter_.SetOrder(i, ReadCount(values, GetIndex(i, kOrder),
                                        Algorithm::TButterworthFilter<double>::kHighestOrder));
    }
    UpdateSwitches(values);
    splitter_.Design(current.frequencies);
}

void CSpectralInProcessGain::UpdateSwitches(const IConstParamsValues& values) {
    bool isAnySolo = false;
    // Only bands in use count here. Otherwise a solo left on in an unused band would silence all
    // the others.
    for (int band = 0; band < splitter_.GetBandsCount(); ++band) {
        isAnySolo |= IsOn(values, band, kSolo);
    }
    for (int band = 0; band < kBands; ++band) {
        const bool isAudible =
            !IsOn(values, band, kMute) && (!isAnySolo || IsOn(values, band, kSolo));
        // `Set` changes only the direction of a fade. The value goes on from where it is, so a
        // switch that is reversed halfway does not jump.
        bands_[band].level.Set(isAudible, rampSpeed_);
        // A bypassed band keeps its level and loses only its gain, so it passes unchanged.
        bands_[band].gain.Set(isAudible && !IsOn(values, band, kBypass), rampSpeed_);
    }
    // A switch that is off never counts as at rest, so the slower path in `ProcessSample` stays in
    // use for as long as its band needs it.
    isSwitching_ = std::any_of(
        bands_.begin(), bands_.begin() + splitter_.GetBandsCount(),
        [](const CBand& band) { return !band.gain.IsAtRest() || !band.level.IsAtRest(); });
}

void CSpectralInProcessGain::SkipSamples(int count) {
    // A count of 0 is no gap in the signal, so the running state is kept.
    if (count > 0) Reset();
}

// The limit makes a rising ramp end at exactly 1.0, the value that `IsAtRest` compares with.
void CSpectralInProcessGain::CRamp::Advance() { value = std::clamp(value + step, 0.0, 1.0); }

// Keeps at most the linear and the quadratic term. Without variations the loop does not run, so
// `getChange` never reads index -1.
int CSpectralInProcessGain::ReadVariations(const IConstFilterPropertiesVariations& variations) {
    const auto& coefficients = variations.GetVariations(kParams);
    const int count = std::min(coefficients.GetCount(), 2);
    // After t samples, a value is start + c1 t + c2 t^2. So its change grows by 2 c2 per sample.
    const auto getChange = [&coefficients, count](int order, int param) {
        const double last = coefficients.GetAt(count - 1).GetValueAt(param);
        if (order == 2) return 2.0 * last;
        // The linear change starts at c1 - c2, because `Glide` adds 2 c2 to it before its first
        // use. With c1 = 5 and c2 = 1 it starts at 4, then the steps are 6 and 8. Their sum of 14
        // is 5 * 2 + 1 * 2^2.
        return count == 1 ? last : coefficients.GetAt(0).GetValueAt(param) - last;
    };
    for (int order = 1; order <= count; ++order) {
        CGlide& change = glides_[order];
        for (int band = 0; band < kBands; ++band) {
            // Adding decibels means multiplying linear gains, so the changes of gains are stored
            // as factors.
            change.gains[band] =
                static_cast<float>(FromdB(getChange(order, GetIndex(band, kGain))));
        }
        for (int i = 0; i < kCrossovers; ++i) {
            change.frequencies[i] =
                static_cast<float>(getChange(order, GetIndex(i, kFrequency)) * anglePerHertz_);
        }
    }
    return count;
}

void CSpectralInProcessGain::Glide(int variationsCount) {
    // The highest order goes first, so that the change is already up to date when it is applied to
    // the value.
    for (int i = variationsCount; i > 0; --i) {
        const CGlide& change = glides_[i];
        CGlide& value = glides_[i - 1];
        for (int band = 0; band < kBands; ++band) value.gains[band] *= change.gains[band];
        for (int k = 0; k < kCrossovers; ++k) value.frequencies[k] += change.frequencies[k];
    }
    // The filters are designed again for each sample that glides, which costs much more than
    // filtering with fixed values.
    splitter_.Design(glides_[0].frequencies);
}

void CSpectralInProcessGain::ProcessStreams(const Containers::IConstVector<IAudioStream>& inputs,
                                            Containers::IVector<IAudioStream>& outputs,
                                            int samplesCount,
                                            const IConstFilterPropertiesVariations* variations) {
    if (inputs.GetCount() == 0 || outputs.GetCount() == 0) return;

    int variationsCount = 0;
    if (variations) {
        // The start values must be in place before the loop, since `Glide` changes them step by
        // step.
        SetProperties(*variations->GetCurrentProperties());
        variationsCount = ReadVariations(*variations);
    }
    const float* const in = inputs.GetAt(0).GetConstBuffer();
    float* const out = outputs.GetAt(0).GetBuffer();
    const int inStride = inputs.GetAt(0).GetStride();
    const int outStride = outputs.GetAt(0).GetStride();
    for (int i = 0; i < samplesCount; ++i) {
        out[i * outStride] = ProcessSample(in[i * inStride]);
        // The values move after the sample, so the first sample of a block still uses the start
        // values.
        if (variationsCount > 0) Glide(variationsCount);
    }
    if (variations) SetProperties(*variations->GetTargetProperties());
}

// Both paths give the same factor when the ramps are at 1, so it does no harm that `isSwitching_`
// stays true after a fade until the next `UpdateSwitches`.
float CSpectralInProcessGain::ProcessSample(float x) {
    CBandSplitter::CBands samples;
    splitter_.Split(x, samples);
    for (int i = 0; i < splitter_.GetBandsCount(); ++i) {
        const double gain = glides_[0].gains[i];
        if (!isSwitching_) {
            samples[i] *= gain;
            continue;
        }
        CBand& band = bands_[i];
        // The gain ramp blends between 1 and the gain. A gain of 4 with the ramp at 0.5 and a full
        // level gives 1 + 3 * 0.5 = 2.5.
        samples[i] *= band.level.value * (1.0 + (gain - 1.0) * band.gain.value);
        band.level.Advance();
        band.gain.Advance();
    }
    const auto y = static_cast<float>(splitter_.Join(samples));
    // The conversion to float can turn a small double into a denormal number or a large one into
    // infinity, so the check comes after it.
    return std::isnormal(y) ? y : 0.0f;
}

void CSpectralInProcessGain::PublishOutputs() {
    CBandSplitter::CBands gains;
    for (int i = 0; i < kBands; ++i) {
        const CBand& band = bands_[i];
        // The sign of the step shows where a fade is heading, so the curves show its end at once.
        // The level is tested first, because a silent band has its gain switched off too.
        gains[i] = band.level.step < 0.0 ? 0.0 : band.gain.step < 0.0 ? 1.0 : glides_[0].gains[i];
    }
    curves_.Update(splitter_, gains, sampleRate_);
    for (int i = 0; i < curvesDirty_.GetCount(); ++i) curvesDirty_.SetDirty(i);
}

}  // namespace Orvel::Audio::DSP::Filters
