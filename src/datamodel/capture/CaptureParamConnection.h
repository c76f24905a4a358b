#pragma once

#include "datamodel/capture/CaptureListener.h"
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/capture/Link.h"
#include "datamodel/capture/ParamMapping.h"
#include "datamodel/capture/ParamSteps.h"

#include <optional>

namespace Orvel::DataModel::Objects {

/// Keeps two numbers in step: when one of them changes, the connection updates the other. When the
/// connection is enabled, the first number sets the second. Gestures on one number are forwarded to
/// the other, even while the connection is paused.
class CCaptureParamConnection : public CLink, public CParamMapping {
public:
    CCaptureParamConnection();
    ~CCaptureParamConnection() override { SetEnabled(false); }

    CCaptureParamConnection(const CCaptureParamConnection&) = delete;
    CCaptureParamConnection& operator=(const CCaptureParamConnection&) = delete;

    // Null disconnects.
    void SetFirst(ICaptureParam* param) { SetParam(first_, param); }
    void SetSecond(ICaptureParam* param) { SetParam(second_, param); }
    void Disconnect() override;

    /// Selects a curve of `Math::GetCurveFunctionPair`, which converts the first number to the
    /// second.
    void SetResponseCurve(int index);
    /// If true, and the range of one number limits a change, the other number is set back to match.
    void SetConstraint(bool constraint) { constraint_ = constraint; }
    /// If true, each change of one number is added to the other, instead of replacing its value.
    void SetDiffMode(bool diffMode);
    bool IsDiffMode() const { return diffMode_; }

protected:
    void OnMappingChanged() override { Update(first_); }

private:
    struct CSide {
        explicit CSide(CCaptureParamConnection& connection) : connection(connection) {}

        void OnValueChanged() { connection.Update(*this); }
        void OnBeginCapture() {
            // Listeners that were notified earlier may already have ended the gesture.
            if (param->IsCaptured()) connection.BeginOther(*this);
        }
        void OnEndCapture() { connection.EndOther(*this); }

        CCaptureParamConnection& connection;
        ICaptureParam* param = nullptr;
        double lastValue = 0.0;
        CParamSteps steps;              // in diff mode
        bool captureForwarded = false;  // the connection began the gesture on this side
        std::optional<TCaptureListener<CSide>> listener;
    };

    void Start() override;
    void Stop() override;
    void SetParam(CSide& side, ICaptureParam* param);
    CSide& GetOther(const CSide& side) { return &side == &first_ ? second_ : first_; }
    bool IsComplete() const { return first_.param && second_.param; }

    void BeginOther(const CSide& side);
    void EndOther(CSide& side);
    void EndForwardedCapture(CSide& side);

    /// Updates the other number after a change on `side`.
    void Update(const CSide& side);
    void Follow(const CSide& side);
    void Write(const CSide& from, CSide& to);
    void StoreLastValues();
    /// Converts a value of side `from` to the other side.
    double Map(const CSide& from, double value) const;

    CSide first_{*this};
    CSide second_{*this};
    const Math::IFunction* response_;
    const Math::IFunction* inverse_;
    bool constraint_ = false;
    bool diffMode_ = false;
    bool updating_ = false;  // true during a write: the events that it causes are ignored
};

}  // namespace Orvel::DataModel::Objects
