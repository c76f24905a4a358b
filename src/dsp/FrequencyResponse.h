#pragma once

#include "core/DynamicVector.h"
#include "math/FunctionObject.h"
#include "runtime/ClassIds.h"

/// Curves over frequency, in hertz, that say what recursive filters do.
namespace Orvel::Audio::DSP::Algorithm {

/// A section's response at one frequency: two complex numbers.
struct CTransfer {
    double numeratorRe;
    double numeratorIm;
    double denominatorRe;
    double denominatorIm;
};

double GetGain(const CTransfer& transfer);
/// In turns, between -1 and 1, and not wrapped.
double GetPhaseShift(const CTransfer& transfer);

/// y[n] = b0 x[n] + b1 x[n-1] + a1 y[n-1], by the coefficients b (input) and a (output). As it is
/// made, it lets nothing through.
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

/// The same with b2 x[n-2] and a2 y[n-2]. As it is made, it lets everything through.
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

/// What `Measure` makes of a section's response; 0 above half the sample rate.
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

/// A linear gain in decibels, limited to a range.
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

/// The gain of second-order sections in a row, with a first-order one when their order is odd.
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
