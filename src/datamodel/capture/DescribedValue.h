#pragma once

#include "datamodel/capture/CaptureObject.h"

namespace Orvel::DataModel {

/// Base class of values with a descriptor. It has the descriptor and the events, and the derived
/// class adds the value. TInterface is a read-only interface, such as `IConstCaptureParam`. A class
/// whose value can be written also derives from `Core::TCapture` and from the writable interface.
template <class TInterface, class CInfo, class TEventProvider = Core::CEventProvider>
class TDescribedValue : public virtual Core::TConstCapture<TEventProvider>,
                        public virtual TInterface {
public:
    Core::IEventProvider& GetValueChangedEventProvider() override { return valueChanged_; }
    const CInfo& GetInfo() const override { return info_; }
    /// For the owner, which fills in the descriptor.
    CInfo& GetInfo() { return info_; }

protected:
    void NotifyValueChanged() { valueChanged_.Notify(); }

private:
    CInfo info_;
    TEventProvider valueChanged_;
};

}  // namespace Orvel::DataModel
