#pragma once

#include "core/Change.h"
#include "core/system/AliveMark.h"
#include "datamodel/capture/Reverse.h"
#include "datamodel/objects/ParamInfo.h"
#include "math/FunctionsLibrary.h"

#include <utility>

namespace Orvel::DataModel::Objects {

/// How a link converts numbers from one parameter to another. If the link is normalised, it
/// converts numbers as fractions of their ranges, otherwise it copies them. If it is reversed, the
/// target falls when the source rises.
class CParamMapping : public virtual IReverse {
public:
    void SetNormalized(bool normalized) {
        if (Core::Change(normalized_, normalized)) OnMappingChanged();
    }
    void SetReversed(bool reversed) override {
        if (!Core::Change(reversed_, reversed)) return;
        // Updating the targets may call this function again.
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
    /// Called when a setting has changed: updates the targets.
    virtual void OnMappingChanged() = 0;

    // To convert a source's value for a target, call `FromParam`, a response function, `Mirror` and
    // `ToParam`. `FromParam` and `ToParam` are inverse to each other, and `Mirror` to itself.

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
    System::CAliveMark alive_;  // a listener may destroy this object
};

}  // namespace Orvel::DataModel::Objects
