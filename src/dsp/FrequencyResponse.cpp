/*
 * Evaluates the gain and phase shift of filter sections from their coefficients, and stores those
 * coefficients by name. A section turns an angle per sample into a `CTransfer`, which `GetGain` or
 * `GetPhaseShift` reduces to one number; the cascade multiplies the gains of its sections. The
 * gain and phase shift classes of a section type share one field table, so they store the same
 * fields.
 */
#include "dsp/FrequencyResponse.h"

#include "math/FunctionsLibrary.h"
#include "runtime/StaticFactory.h"
#include "serialization/ContainerSerializer.h"
#include "serialization/DataStream.h"

#include <cmath>

namespace Orvel::Audio::DSP::Algorithm {

namespace {

/// A member of type double, and the name under which it is stored.
template <class T>
struct TField {
    const char* name;
    double T::*value;
};

// Stored data is looked up by these names, so renaming one cuts the link to data written before. A
// new coefficient needs just a row here to be both written and read.
constexpr TField<CMonoQuadFrequencyResponse> kMonoQuadFields[] = {
    {"inputCoeff0", &CMonoQuadFrequencyResponse::inputCoeff0},
    {"inputCoeff1", &CMonoQuadFrequencyResponse::inputCoeff1},
    {"outputCoeff1", &CMonoQuadFrequencyResponse::outputCoeff1},
    {"invSampleRate", &CMonoQuadFrequencyResponse::invSampleRate},
};

constexpr TField<CBiquadFrequencyResponse> kBiquadFields[] = {
    {"inputCoeff0", &CBiquadFrequencyResponse::inputCoeff0},
    {"inputCoeff1", &CBiquadFrequencyResponse::inputCoeff1},
    {"inputCoeff2", &CBiquadFrequencyResponse::inputCoeff2},
    {"outputCoeff1", &CBiquadFrequencyResponse::outputCoeff1},
    {"outputCoeff2", &CBiquadFrequencyResponse::outputCoeff2},
    {"invSampleRate", &CBiquadFrequencyResponse::invSampleRate},
};

constexpr TField<CTodBFunction> kTodBFields[] = {
    {"mindB", &CTodBFunction::mindB},
    {"maxdB", &CTodBFunction::maxdB},
};

template <class T, int N>
bool WriteFields(Serialization::IWriteDataStream& stream, const T& object,
                 const TField<T> (&fields)[N]) {
    bool written = true;
    for (const TField<T>& field : fields) {
        // `&=` does not stop at a failure: the remaining fields are still written, and the result
        // is true only if all succeeded.
        written &= stream.WriteDouble(field.name, object.*field.value);
    }
    return written;
}

template <class T, int N>
bool ReadFields(const Serialization::IReadDataStream& stream, T& object,
                const TField<T> (&fields)[N]) {
    bool read = true;
    for (const TField<T>& field : fields)
        read &= stream.ReadDouble(field.name, object.*field.value);
    return read;
}

/// Returns the angle of a complex number in turns, in [0, 1].
double ArgumentInTurns(double re, double im) {
    const double length = std::sqrt(re * re + im * im);
    if (!(length > 0.0)) return 0.0;
    const double turns = std::acos(re / length) * 0.15915494309189535;
    // `acos` covers just the upper half, 0 to 0.5 turns, so a negative imaginary part is mirrored:
    // for 0 - 1i, 0.25 becomes 0.75. A -0.0 counts as not negative, which keeps a positive real
    // number at 0 instead of 1.
    return im >= 0.0 ? turns : 1.0 - turns;
}

}  // namespace

double GetGain(const CTransfer& transfer) {
    const auto& [nRe, nIm, dRe, dIm] = transfer;
    return std::sqrt(nRe * nRe + nIm * nIm) / std::sqrt(dRe * dRe + dIm * dIm);
}

double GetPhaseShift(const CTransfer& transfer) {
    const auto& [nRe, nIm, dRe, dIm] = transfer;
    // An angle of 0.25 over one of 0.75 gives -0.5. The result can jump by a whole turn between
    // close frequencies, when one of the angles passes from 1 to 0.
    return ArgumentInTurns(nRe, nIm) - ArgumentInTurns(dRe, dIm);
}

// One sample of delay counts as cos + i sin of the angle, so a delay gives a positive phase shift:
// with `inputCoeff1` 1 and the rest 0, an angle of pi / 2 gives i / 1, or 0.25 turns. The output
// coefficient is subtracted because its term moves to the left side of the section's equation.
CTransfer CMonoQuadFrequencyResponse::GetTransfer(double angle) const {
    const double sin1 = std::sin(angle);
    const double cos1 = std::cos(angle);
    return {inputCoeff0 + inputCoeff1 * cos1, inputCoeff1 * sin1, 1.0 - outputCoeff1 * cos1,
            -outputCoeff1 * sin1};
}

bool CMonoQuadFrequencyResponse::Serialize(Serialization::IWriteDataStream& stream) const {
    return WriteFields(stream, *this, kMonoQuadFields);
}

bool CMonoQuadFrequencyResponse::DeSerialize(const Serialization::IReadDataStream& stream) {
    return ReadFields(stream, *this, kMonoQuadFields);
}

// Two samples of delay turn by twice the angle, hence the second sine and cosine.
CTransfer CBiquadFrequencyResponse::GetTransfer(double angle) const {
    const double sin1 = std::sin(angle);
    const double cos1 = std::cos(angle);
    const double sin2 = std::sin(angle * 2.0);
    const double cos2 = std::cos(angle * 2.0);
    return {inputCoeff0 + inputCoeff1 * cos1 + inputCoeff2 * cos2,
            inputCoeff1 * sin1 + inputCoeff2 * sin2,
            1.0 - outputCoeff1 * cos1 - outputCoeff2 * cos2,
            -outputCoeff1 * sin1 - outputCoeff2 * sin2};
}

bool CBiquadFrequencyResponse::Serialize(Serialization::IWriteDataStream& stream) const {
    return WriteFields(stream, *this, kBiquadFields);
}

bool CBiquadFrequencyResponse::DeSerialize(const Serialization::IReadDataStream& stream) {
    return ReadFields(stream, *this, kBiquadFields);
}

double CTodBFunction::GetValue(double gain) const {
    // NaN counts as silence. If `mindB` is above `maxdB`, the result is `maxdB`.
    double decibels = gain > 0.0 ? Math::FunctionsLibrary::TodB(gain) : mindB;
    // The negated test also catches a NaN in `mindB`: it selects that NaN, the comparison below
    // then fails, and the result is `maxdB`.
    if (!(decibels >= mindB)) decibels = mindB;
    return maxdB >= decibels ? decibels : maxdB;
}

bool CTodBFunction::Serialize(Serialization::IWriteDataStream& stream) const {
    return WriteFields(stream, *this, kTodBFields);
}

bool CTodBFunction::DeSerialize(const Serialization::IReadDataStream& stream) {
    return ReadFields(stream, *this, kTodBFields);
}

// Without sections, the gain is 1 at every frequency. A section contributes a factor of 0 above
// half of its own sample rate.
double CFilterCascadeGainResponse::GetValue(double frequency) const {
    double gain = useOddStage ? oddFilter.GetValue(frequency) : 1.0;
    for (const CBiquadGain& biquad : biquads) gain *= biquad.GetValue(frequency);
    return gain;
}

bool CFilterCascadeGainResponse::Serialize(Serialization::IWriteDataStream& stream) const {
    bool written =
        stream.WriteObject("biquads", Serialization::TVectorSerializer(biquads, "filter"));
    written &= stream.WriteBool("useOddStage", useOddStage);
    // Written even if `useOddStage` is false, so that the coefficients of an unused stage are kept
    // too.
    written &= stream.WriteObject("oddFilter", oddFilter);
    return written;
}

bool CFilterCascadeGainResponse::DeSerialize(const Serialization::IReadDataStream& stream) {
    Serialization::TDynamicVectorDeSerializer sections(biquads, "filter");
    bool read = stream.ReadObject("biquads", sections);
    read &= stream.ReadBool("useOddStage", useOddStage);
    read &= stream.ReadObject("oddFilter", oddFilter);
    return read;
}

}  // namespace Orvel::Audio::DSP::Algorithm

namespace Orvel {

using namespace Audio::DSP::Algorithm;

// Explicit instantiations generate the template's members for each class, even if nothing here
// uses them. They must stand in a namespace that encloses the template, so they are in `Orvel`.
template struct Runtime::TCreatable<CMonoQuadGain, Math::IFunction>;
template struct Runtime::TCreatable<CMonoQuadPhaseShift, Math::IFunction>;
template struct Runtime::TCreatable<CBiquadGain, Math::IFunction>;
template struct Runtime::TCreatable<CBiquadPhaseShift, Math::IFunction>;
template struct Runtime::TCreatable<CTodBFunction, Math::IFunction>;
template struct Runtime::TCreatable<CFilterCascadeGainResponse, Math::IFunction>;

}  // namespace Orvel
