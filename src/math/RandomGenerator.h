#pragma once

#include <random>

namespace Orvel::Math {

/// Generates random numbers. There are 32768 different ones, evenly spaced.
class CRandomGenerator {
public:
    CRandomGenerator() { Seed(); }

    /// Restarts the generator with a seed from the current time.
    void Seed();

    /// Returns a number in [min, max].
    double GetRandomValue(double min, double max);
    /// Returns a number in [0, 1].
    float GetRandomUnit();

private:
    int Draw();

    std::minstd_rand engine_;
};

}  // namespace Orvel::Math
