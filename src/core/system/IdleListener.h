#pragma once

namespace Orvel::System {

/// Called when the GUI thread has nothing to do.
class IIdleListener {
public:
    virtual ~IIdleListener() = default;

    virtual void OnIdle() = 0;
};

}  // namespace Orvel::System
