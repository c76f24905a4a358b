#pragma once

#include "core/DynamicVector.h"
#include "math/FunctionObject.h"
#include "runtime/ClassIds.h"

/// The frequency responses of recursive filters, as functions of a frequency in hertz.
namespace Orvel::Audio::DSP::Algorithm {

/// The response of a filter section at one frequency, as a fraction of two complex numbers.
struct CTransfer {
    double numeratorRe;
    double numeratorIm;
    double denominatorRe;
    double denominatorIm;
};

double GetGain(const CTransfer& transfer);
/// Returns the phase shift in turns, in [-1, 1]. It is not wrapped.
double GetPhaseShift(const CTransfer& transfer);

/// The filter section y[n] = b0 x[n] + b1 x[n-1] + a1 y[n-1], where b are the input coefficients
/// and a the output coefficients. By default, its output is silent.
class CMonoQuadFrequencyResponse : public virtual Math::IFunction {
public:
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

    double inputCoeff0 = 0.0;
    double inputCoeff1 = 0.0;
    double outputCoeff1 = 0.0;
    double invSampleRate = 0.0;

protected:
    CTransfer GetTransfer(double angle) const;
};

/// Like `CMonoQuadFrequencyResponse`, plus b2 x[n-2] + a2 y[n-2]. By default, its output equals its
/// input.
class CBiquadFrequencyResponse : public virtual Math::IFunction {
public:
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

    double inputCoeff0 = 1.0;
    double inputCoeff1 = 0.0;
    double inputCoeff2 = 0.0;
    double outputCoeff1 = 0.0;
    double outputCoeff2 = 0.0;
    double invSampleRate = 0.0;

protected:
    CTransfer GetTransfer(double angle) const;
};

/// Applies `Measure` to the response of a section. The result is 0 above half the sample rate.
template <class C, class TSection, double (*Measure)(const CTransfer&)>
class TSectionResponse : public TSection, public Math::TFunctionObject<C, Math::IFunction> {
public:
    double GetValue(double frequency) const override {
        const double fraction = frequency * this->invSampleRate;
        return fraction > 0.5 ? 0.0 : Measure(this->GetTransfer(fraction * 6.283185307179586));
    }
};

class CMonoQuadGain : public TSectionResponse<CMonoQuadGain, CMonoQuadFrequencyResponse, GetGain> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kMonoQuadGain;
};

class CMonoQuadPhaseShift
    : public TSectionResponse<CMonoQuadPhaseShift, CMonoQuadFrequencyResponse, GetPhaseShift> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kMonoQuadPhaseShift;
};

class CBiquadGain : public TSectionResponse<CBiquadGain, CBiquadFrequencyResponse, GetGain> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kBiquadGain;
};

class CBiquadPhaseShift
    : public TSectionResponse<CBiquadPhaseShift, CBiquadFrequencyResponse, GetPhaseShift> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kBiquadPhaseShift;
};

/// Converts a linear gain to decibels, and limits the result to [mindB, maxdB].
class CTodBFunction : public Math::TFunctionObject<CTodBFunction, Math::IFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kTodBFunction;

    explicit CTodBFunction(double min = -200.0, double max = 200.0) : mindB(min), maxdB(max) {}

    double GetValue(double gain) const override;
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

    double mindB;
    double maxdB;
};

/// The gain of second-order sections in series, with a first-order section if the order is odd.
class CFilterCascadeGainResponse
    : public Math::TFunctionObject<CFilterCascadeGainResponse, Math::IFunction> {
public:
    static constexpr const char* kClassId = Runtime::ClassIds::kFilterCascadeGainResponse;

    double GetValue(double frequency) const override;
    bool Serialize(Serialization::IWriteDataStream& stream) const override;
    bool DeSerialize(const Serialization::IReadDataStream& stream) override;

    Core::TDynamicVector<CBiquadGain, Core::CStepGrowthStrategy, Core::TEqualOperatorCopier>
        biquads;
    bool useOddStage = false;
    CMonoQuadGain oddFilter;
};

}  // namespace Orvel::Audio::DSP::Algorithm
