#pragma once

#include "core/CharString.h"
#include "datamodel/capture/CaptureFunction.h"
#include "datamodel/capture/ComputedCapture.h"
#include "datamodel/capture/ConstantToCaptureParamAdapter.h"
#include "datamodel/capture/Dependency.h"
#include "datamodel/capture/ReactionLimiter.h"
#include "math/FunctionPart.h"
#include "math/ParametrizedFunction.h"

#include <map>
#include <memory>
#include <type_traits>

namespace Orvel::DataModel::Objects {

/// A number, curve or surface that a formula computes from other values. Each name in the formula
/// can be bound to an object, whose changes and gestures this object then follows.
///
/// TFunction is the type of the formula's result, TPublished the class that shows the result.
template <class TFunction, class TPublished, class TIWrapper>
class TParametrizedCaptureObject : public TPublished,
                                   public CComputedCapture,
                                   public virtual TIWrapper,
                                   public virtual IDependent {
public:
    explicit TParametrizedCaptureObject(
        std::unique_ptr<Math::TIParametrizedFunction<TFunction>> function);
    ~TParametrizedCaptureObject() override;

    // These functions bind a name in the formula to a source, which replaces the previous one. The
    // source must outlive the binding. They return false, without binding the source, if the
    // formula would take too long to compute, or if the source is a curve or surface that depends
    // on this object: each would contain a copy of the other, and so grow with every change.
    bool ConnectConstantParameter(const char* name, IConstCaptureParam& source);
    bool ConnectFunctionParameter(const char* name, IConstCaptureCurve& source);
    bool ConnectBinaryFunctionParameter(const char* name, IConstCaptureSurface& source);

    /// Keeps the last values. If a gesture is in progress, it ends without an event.
    void Disconnect() override;

    IDependent::CSources GetSources() const override;

private:
    /// Binds one name to its source, as long as this object exists.
    template <class TSource>
    class THandler {
    public:
        THandler(TParametrizedCaptureObject& owner, const char* name, TSource& source)
            : owner_(owner),
              name_(name),
              source_(source),
              capture_(owner, source),
              changed_(source.GetValueChangedEventProvider(), this, &THandler::OnValueChanged) {}

        const TSource& GetSource() const { return source_; }
        void OnValueChanged() {
            const auto& value = source_.GetValue();
            if (!owner_.SetParameter(name_.GetString(), value)) return;
            owner_.DropUnaffordable(name_.GetString(), value);
            owner_.limiter_.Run([&owner = owner_] { owner.NotifyValueChanged(); });
        }

    private:
        TParametrizedCaptureObject& owner_;
        const Core::CCharString name_;
        TSource& source_;
        CShare capture_;
        Core::TListener<THandler> changed_;
    };
    template <class TSource>
    using THandlers = std::map<Core::CCharString, THandler<TSource>>;

    template <class TSource>
    bool Connect(THandlers<TSource>& handlers, const char* name, TSource& source);
    void Clear();

    bool SetParameter(const char* name, double value) {
        return function_->SetConstantParameter(name, value);
    }
    bool SetParameter(const char* name, const Math::IFunction& value) {
        return function_->SetFunctionParameter(name, value);
    }
    bool SetParameter(const char* name, const Math::IBinaryFunction& value) {
        return function_->SetBinaryFunctionParameter(name, value);
    }

    /// Returns true if the formula takes too long to compute with the new value of this name. If
    /// the value is a curve or surface, it is replaced by the default one.
    template <class TValue>
    bool DropUnaffordable(const char* name, const TValue&) {
        if (Math::IsAffordable(*function_->GetFunction())) return false;
        if constexpr (!std::is_same_v<TValue, double>) {
            SetParameter(name, *Math::GetDefaultFunction<TValue>());
        }
        return true;
    }

    const std::unique_ptr<Math::TIParametrizedFunction<TFunction>> function_;
    CReactionLimiter limiter_;
    THandlers<IConstCaptureParam> constants_;
    THandlers<IConstCaptureCurve> functions_;
    THandlers<IConstCaptureSurface> binaryFunctions_;
};

using CFormulaParam =
    TParametrizedCaptureObject<Math::IConstant, CConstantToCaptureParamAdapter,
                               TIConstCaptureObjectWrapper<double, IConstParamInfo>>;
using CFormulaCurve = TParametrizedCaptureObject<
    Math::IFunction, CConstCaptureCurve,
    TIConstCaptureObjectWrapper<const Math::IFunction&, IConstCurveInfo>>;
using CFormulaSurface = TParametrizedCaptureObject<
    Math::IBinaryFunction, CConstCaptureSurface,
    TIConstCaptureObjectWrapper<const Math::IBinaryFunction&, IConstSurfaceInfo>>;

extern template class TParametrizedCaptureObject<
    Math::IConstant, CConstantToCaptureParamAdapter,
    TIConstCaptureObjectWrapper<double, IConstParamInfo>>;
extern template class TParametrizedCaptureObject<
    Math::IFunction, CConstCaptureCurve,
    TIConstCaptureObjectWrapper<const Math::IFunction&, IConstCurveInfo>>;
extern template class TParametrizedCaptureObject<
    Math::IBinaryFunction, CConstCaptureSurface,
    TIConstCaptureObjectWrapper<const Math::IBinaryFunction&, IConstSurfaceInfo>>;

}  // namespace Orvel::DataModel::Objects
