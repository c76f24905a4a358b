#pragma once

namespace Orvel::Core {

/// For strings: grows by at least half, and shrinks only if less than two thirds of the capacity is
/// needed.
class CExpGrowthStrategy {
public:
    /// Returns `capacity` unchanged, or a new capacity, rounded up to a multiple of 4.
    int ComputeCapacity(int capacity, int request) const;
};

/// For lists: the capacity is exactly the requested size, but a list that loses only one element
/// keeps its memory.
class CStepGrowthStrategy {
public:
    int ComputeCapacity(int capacity, int request) const {
        return request == capacity - 1 ? capacity : request;
    }
};

}  // namespace Orvel::Core
