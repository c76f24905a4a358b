#pragma once

namespace Orvel::Core {

/// For texts: grows by half at least, and keeps its room while two thirds of it are used.
class CExpGrowthStrategy {
public:
    /// Always a multiple of 4, unless the capacity stays.
    int ComputeCapacity(int capacity, int request) const;
};

/// For lists: exactly what is asked for, except that one free element stays.
class CStepGrowthStrategy {
public:
    int ComputeCapacity(int capacity, int request) const {
        return request == capacity - 1 ? capacity : request;
    }
};

}  // namespace Orvel::Core
