#pragma once

#include "core/Change.h"
#include "core/system/AliveMark.h"
#include "datamodel/capture/Reverse.h"
#include "datamodel/objects/ParamInfo.h"
#include "math/FunctionsLibrary.h"

#include <utility>

namespace Orvel::DataModel::Objects {

/// How a link takes numbers from one parameter to another: as they are or, when normalised, as
/// fractions of their ranges; reversed, the target runs the other way.
class CParamMapping : public virtual IReverse {
public:
    void SetNormalized(bool normalized) {
        if (Core::Change(normalized_, normalized)) OnMappingChanged();
    }
    void SetReversed(bool reversed) override {
        if (!Core::Change(reversed_, reversed)) return;
        // What is written then may be this very setting.
        const bool wasReversing = std::exchange(isReversing_, true);
        alive_.WhileAlive(
            [&] {
                if (!wasReversing) OnMappingChanged();
            },
            [&] { isReversing_ = wasReversing; }, [&] { reversedChanged_.Notify(); });
    }
    bool IsReversed() const override { return reversed_; }
    Core::IEventProvider& GetReversedChangedEventProvider() override { return reversedChanged_; }

protected:
    /// Writes what the new settings make of the present values.
    virtual void OnMappingChanged() = 0;

    // The way from a source to a target is `FromParam`, a response, `Mirror` and `ToParam`. The
    // first and the last undo each other, and `Mirror` undoes itself.

    double FromParam(double value, const IConstParamInfo& param) const {
        using Math::FunctionsLibrary::Normalize;
        return normalized_ ? Normalize(value, param.GetMin(), param.GetMax()) : value;
    }
    double Mirror(double value, const IConstParamInfo& target) const {
        if (!reversed_) return value;
        return (normalized_ ? 1.0 : target.GetMax() + target.GetMin()) - value;
    }
    double ToParam(double value, const IConstParamInfo& param) const {
        using Math::FunctionsLibrary::Lerp;
        return normalized_ ? Lerp(value, param.GetMin(), param.GetMax()) : value;
    }

private:
    bool normalized_ = false;
    bool reversed_ = false;
    bool isReversing_ = false;
    Core::CEventProvider reversedChanged_;
    System::CAliveMark alive_;  // a listener may destroy us
};

}  // namespace Orvel::DataModel::Objects
