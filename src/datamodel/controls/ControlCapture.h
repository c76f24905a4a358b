#pragma once

#include "core/Capture.h"
#include "core/system/AliveMark.h"
#include "datamodel/capture/ForwardedCapture.h"

namespace Orvel::DataModel::Controls {

/// The gesture of a control, which is forwarded to the object that the control changes. It always
/// ends on the object on which it began, even if a listener connects the control to another object
/// or destroys the control.
class CControlCapture : public virtual Core::CConstCapture, public virtual Core::ICapture {
public:
    explicit CControlCapture(Core::ICapture& object) : object_(&object) {}

    void BeginCapture() override {
        alive_.WhileAlive([&] { Begin(); },
                          [&] {
                              if (IsCaptured()) objectCapture_.Begin(*object_);
                          });
    }
    void EndCapture() override {
        alive_.WhileAlive([&] { End(); },
                          [&] {
                              if (!IsCaptured()) objectCapture_.End();
                          });
    }

protected:
    /// Ends the gesture on the old object, then calls `connect`.
    template <class TConnect>
    void ConnectCapture(Core::ICapture& object, TConnect connect) {
        object_ = &object;
        alive_.WhileAlive([&] { EndCapture(); }, connect);
    }

private:
    Core::ICapture* object_;
    CForwardedCapture objectCapture_;
    System::CAliveMark alive_;
};

}  // namespace Orvel::DataModel::Controls
