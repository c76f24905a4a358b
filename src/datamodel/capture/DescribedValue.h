#pragma once

#include "datamodel/capture/CaptureObject.h"

namespace Orvel::DataModel {

/// What described values share that have a descriptor and events of their own. Who derives from it
/// adds the value. TInterface is a read-only interface, such as `IConstCaptureParam`; a class that
/// can be written also derives from `Core::TCapture` and the writable one.
template <class TInterface, class CInfo, class TEventProvider = Core::CEventProvider>
class TDescribedValue : public virtual Core::TConstCapture<TEventProvider>,
                        public virtual TInterface {
public:
    Core::IEventProvider& GetValueChangedEventProvider() override { return valueChanged_; }
    const CInfo& GetInfo() const override { return info_; }
    /// For the owner, who fills the descriptor.
    CInfo& GetInfo() { return info_; }

protected:
    void NotifyValueChanged() { valueChanged_.Notify(); }

private:
    CInfo info_;
    TEventProvider valueChanged_;
};

}  // namespace Orvel::DataModel
