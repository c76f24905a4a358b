#pragma once

#include "datamodel/capture/ComputedCapture.h"
#include "datamodel/capture/DescribedValue.h"
#include "datamodel/capture/ReactionLimiter.h"
#include "datamodel/objects/CurveInfo.h"
#include "datamodel/objects/SurfaceInfo.h"

#include <array>
#include <memory>
#include <optional>

namespace Orvel::DataModel::Objects {

/// The value of a curve or surface at the point that other numbers, the variables, define. It is
/// computed on each `GetValue`, and has the descriptor of the function's values. If a source is
/// missing, `GetValue` returns the descriptor's default. If the value depends on itself, the inner
/// call of `GetValue` does.
///
/// TISource is `IConstCaptureCurve` or `IConstCaptureSurface`. The sources must outlive their
/// connection. Null disconnects. Connecting a source does not fire the value-changed event.
template <class TISource, int kVariables>
class TFunctionValueParam
    : public TDescribedValue<TIConstCaptureObjectWrapper<double, IConstParamInfo>, CParamInfo>,
      public CComputedCapture {
public:
    ~TFunctionValueParam() override { TFunctionValueParam::Disconnect(); }

    double GetValue() const override;
    void Disconnect() override;

protected:
    void SetFunction(TISource* function);
    void SetVariable(int index, IConstCaptureParam* variable);

private:
    template <class TSource>
    struct CConnection {
        CConnection(TFunctionValueParam& owner, TSource& object)
            : source(object),
              capture(owner, object),
              changed(object.GetValueChangedEventProvider(), &owner,
                      &TFunctionValueParam::OnSourceChanged) {}

        TSource& source;
        CShare capture;
        Core::TListener<TFunctionValueParam> changed;
    };
    template <class TSource>
    void Connect(std::unique_ptr<CConnection<TSource>>& connection, TSource* source);

    void OnSourceChanged() {
        limiter_.Run([this] { this->NotifyValueChanged(); });
    }
    void CopyInfo();

    std::unique_ptr<CConnection<TISource>> function_;
    std::array<std::unique_ptr<CConnection<IConstCaptureParam>>, kVariables> variables_;
    std::optional<Core::TListener<TFunctionValueParam>> infoChanged_;
    mutable bool reading_ = false;
    CReactionLimiter limiter_;
};

extern template class TFunctionValueParam<IConstCaptureCurve, 1>;
extern template class TFunctionValueParam<IConstCaptureSurface, 2>;

class CCaptureCurveValueParam : public TFunctionValueParam<IConstCaptureCurve, 1> {
public:
    explicit CCaptureCurveValueParam(IConstCaptureCurve* curve = nullptr,
                                     IConstCaptureParam* x = nullptr) {
        SetCurve(curve);
        SetXParam(x);
    }

    void SetCurve(IConstCaptureCurve* curve) { SetFunction(curve); }
    void SetXParam(IConstCaptureParam* x) { SetVariable(0, x); }
};

class CCaptureSurfaceValueParam : public TFunctionValueParam<IConstCaptureSurface, 2> {
public:
    explicit CCaptureSurfaceValueParam(IConstCaptureSurface* surface = nullptr,
                                       IConstCaptureParam* x = nullptr,
                                       IConstCaptureParam* y = nullptr) {
        SetSurface(surface);
        SetXParam(x);
        SetYParam(y);
    }

    void SetSurface(IConstCaptureSurface* surface) { SetFunction(surface); }
    void SetXParam(IConstCaptureParam* x) { SetVariable(0, x); }
    void SetYParam(IConstCaptureParam* y) { SetVariable(1, y); }
};

}  // namespace Orvel::DataModel::Objects
