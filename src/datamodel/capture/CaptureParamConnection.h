#pragma once

#include "datamodel/capture/CaptureListener.h"
#include "datamodel/capture/CaptureObject.h"
#include "datamodel/capture/Link.h"
#include "datamodel/capture/ParamMapping.h"

#include <optional>

namespace Orvel::DataModel::Objects {

/// Keeps two numbers in step, whichever of them changes. When it starts the second follows the
/// first. Gestures on one also take hold of the other, even while the connection is paused.
class CCaptureParamConnection : public CLink, public CParamMapping {
public:
    CCaptureParamConnection();
    ~CCaptureParamConnection() override { SetEnabled(false); }

    CCaptureParamConnection(const CCaptureParamConnection&) = delete;
    CCaptureParamConnection& operator=(const CCaptureParamConnection&) = delete;

    // Null detaches.
    void SetFirst(ICaptureParam* param) { SetParam(first_, param); }
    void SetSecond(ICaptureParam* param) { SetParam(second_, param); }
    void Disconnect() override;

    /// The curve of `Math::GetCurveFunctionPair` that leads from the first to the second.
    void SetResponseCurve(int index);
    /// Lets a number that is stopped by its range pull back the one that it follows.
    void SetConstraint(bool constraint) { constraint_ = constraint; }
    /// Each number adds the movements of the other.
    void SetDiffMode(bool diffMode);
    bool IsDiffMode() const { return diffMode_; }

protected:
    void OnMappingChanged() override { Update(first_); }

private:
    struct CSide {
        explicit CSide(CCaptureParamConnection& connection) : connection(connection) {}

        void OnValueChanged() { connection.Update(*this); }
        void OnBeginCapture() {
            // Listeners before us may have ended it.
            if (param->IsCaptured()) connection.BeginOther(*this);
        }
        void OnEndCapture() { connection.EndOther(*this); }

        CCaptureParamConnection& connection;
        ICaptureParam* param = nullptr;
        double lastValue = 0.0;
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

    /// Brings the other side in step with this one.
    void Update(const CSide& side);
    void Follow(const CSide& side);
    void Write(const CSide& from, const CSide& to);
    void StoreLastValues();
    /// What the value of one side is on the other.
    double Map(const CSide& from, double value) const;

    CSide first_{*this};
    CSide second_{*this};
    const Math::IFunction* response_;
    const Math::IFunction* inverse_;
    bool constraint_ = false;
    bool diffMode_ = false;
    bool updating_ = false;  // what comes back meanwhile is our own doing
};

}  // namespace Orvel::DataModel::Objects
