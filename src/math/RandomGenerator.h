#pragma once

#include <random>

namespace Orvel::Math {

/// Draws random numbers in 32768 even steps.
class CRandomGenerator {
public:
    CRandomGenerator() { Seed(); }

    /// Starts afresh from the time.
    void Seed();

    /// Both ends can come up.
    double GetRandomValue(double min, double max);
    /// Between 0 and 1.
    float GetRandomUnit();

private:
    int Draw();

    std::minstd_rand engine_;
};

}  // namespace Orvel::Math
