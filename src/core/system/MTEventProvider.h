#pragma once

#include "core/EventProvider.h"
#include "core/system/CriticalSection.h"

#include <memory>

namespace Orvel::System {

/// An event provider for several threads.
///
/// Its lock is held while the listeners run. So after `RemoveListener`, the listener is not running
/// on another thread and can be deleted. But listeners must not wait for a thread that uses the
/// same provider.
class CMTEventProvider : public Core::CEventProvider {
public:
    void AddListener(Core::INotify& listener) override;
    void AddListener(Core::INotify* listener) override;
    void RemoveListener(Core::INotify* listener) override;
    void RemoveListener(Core::INotify*& listener, bool destroy) override;
    void Notify() override;

private:
    // Shared with a running `Notify`, since a listener may destroy the provider.
    std::shared_ptr<CCriticalSection> lock_ = std::make_shared<CCriticalSection>();
};

}  // namespace Orvel::System
