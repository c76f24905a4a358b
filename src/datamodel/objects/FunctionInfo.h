#pragma once

#include "core/Command.h"
#include "core/Ownership.h"
#include "datamodel/objects/ParamInfo.h"

#include <array>
#include <memory>
#include <utility>

namespace Orvel::DataModel::Objects {

/// The common base of the descriptors of curves and surfaces: axes, whose changes also fire the
/// descriptor's own event, and a default function. If no default function is set, it is a constant
/// of class C with the default of the last axis, which describes the function's values.
template <class TFunction, class C, int kAxes>
class TFunctionInfo : public CInfoBase {
protected:
    using CAxes = std::array<const IConstParamInfo*, kAxes>;

    TFunctionInfo(const char* name, const char* comment)
        : CInfoBase(name, comment), axisCommand_(this, &TFunctionInfo::OnAxisInfoChanged) {
        for (CParamInfo& axis : axes_) axis.GetInfoChangedEventProvider().AddListener(axisCommand_);
    }
    TFunctionInfo(const TFunctionInfo& other) : TFunctionInfo(nullptr, nullptr) {
        CAxes axes;
        for (int i = 0; i < kAxes; ++i) axes[i] = &other.axes_[i];
        Store(other, axes, other.default_.Get());
    }

    CParamInfo& GetAxis(int index) { return axes_[index]; }
    const CParamInfo& GetAxis(int index) const { return axes_[index]; }

    const TFunction& GetDefaultFunction() const {
        if (default_.Get()) return *default_;
        if (!constant_) constant_ = std::make_unique<C>(axes_.back().GetDefault());
        return *constant_;
    }

    /// Stores a copy. Null restores the constant.
    void SetDefaultFunction(const TFunction* function) {
        default_.Set(function ? function->Clone() : nullptr);
        constant_.reset();
    }

    /// Copies another descriptor, without an event.
    void Store(const IConstObjectInfo& source, const CAxes& axes, const TFunction* function) {
        const bool wasStoring = std::exchange(isStoring_, true);
        for (int i = 0; i < kAxes; ++i) axes_[i].Assign(*axes[i]);
        isStoring_ = wasStoring;
        StoreName(source.GetName());
        StoreComment(source.GetComment());
        SetDefaultFunction(function);
    }

private:
    void OnAxisInfoChanged() {
        if (isStoring_) return;
        constant_.reset();
        NotifyChanged();
    }

    Core::TCommand<TFunctionInfo> axisCommand_;
    std::array<CParamInfo, kAxes> axes_;
    bool isStoring_ = false;
    Core::TOwnership<const TFunction> default_;
    mutable std::unique_ptr<const TFunction> constant_;  // created on demand
};

}  // namespace Orvel::DataModel::Objects
