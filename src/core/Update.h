#pragma once

namespace Orvel::Core {

class IUpdate {
public:
    virtual ~IUpdate() = default;

    virtual void Update() = 0;
};

}  // namespace Orvel::Core
