/*
 * Describes a curve by an x axis, a y axis and a default function. The base class stores all three
 * and turns a change of an axis into an event of the descriptor.
 */
#pragma once

#include "datamodel/objects/FunctionInfo.h"
#include "math/Constants.h"

namespace Orvel::DataModel::Objects {

/// Describes a curve: its axes and its default.
class IConstCurveInfo : public virtual IConstObjectInfo {
public:
    virtual const IConstParamInfo& GetXInfo() const = 0;
    virtual IParamInfo& GetXInfo() = 0;
    virtual const IConstParamInfo& GetYInfo() const = 0;
    virtual IParamInfo& GetYInfo() = 0;
    virtual const Math::IFunction& GetDefaultCurve() const = 0;
};

class CCurveInfo : public TFunctionInfo<Math::IFunction, Math::CConstantFunction, 2>,
                   public virtual IConstCurveInfo {
public:
    CCurveInfo() : TFunctionInfo("", "") {}
    CCurveInfo(const char* name, const IConstParamInfo& x, const IConstParamInfo& y);
    explicit CCurveInfo(const IConstCurveInfo& source);
    // The base registers the copy with its own axes, so later changes of the source do not reach
    // it.
    CCurveInfo(const CCurveInfo& other) = default;
    CCurveInfo& operator=(const CCurveInfo& other) {
        // Keeps the listeners of this object and notifies them, even on self-assignment.
        Assign(other);
        return *this;
    }

    const CParamInfo& GetXInfo() const override { return GetAxis(0); }
    CParamInfo& GetXInfo() override { return GetAxis(0); }
    const CParamInfo& GetYInfo() const override { return GetAxis(1); }
    CParamInfo& GetYInfo() override { return GetAxis(1); }

    // Until a curve is set, this is a constant made from the default of y: with 0.5, the curve is
    // 0.5 everywhere. Do not keep the reference, since changing an axis or setting a curve can
    // replace the function.
    const Math::IFunction& GetDefaultCurve() const override { return GetDefaultFunction(); }
    /// Stores a copy, and fires no event.
    void SetDefaultCurve(const Math::IFunction& curve) { SetDefaultFunction(&curve); }

    /// Copies the whole descriptor, and notifies once.
    void Assign(const IConstCurveInfo& source);
};

}  // namespace Orvel::DataModel::Objects
