#pragma once

namespace Orvel::Core {

/// The period of an object that refreshes itself, in milliseconds. Values below 1 count as 1.
class IRefreshTime {
public:
    virtual ~IRefreshTime() = default;

    virtual void SetRefreshTime(int periodMs) = 0;
    virtual int GetRefreshTime() const = 0;
};

}  // namespace Orvel::Core
