#include "math/RandomGenerator.h"

#include <chrono>

namespace Orvel::Math {

void CRandomGenerator::Seed() {
    engine_.seed(std::chrono::steady_clock::now().time_since_epoch().count());
    // Make the seeds very different even if their times are almost the same.
    engine_.seed(Draw());
    engine_.discard(Draw() % 10);
}

double CRandomGenerator::GetRandomValue(double min, double max) {
    return Draw() * (1.0 / 32767.0) * (max - min) + min;
}

float CRandomGenerator::GetRandomUnit() { return Draw() * (1.0f / 32767.0f); }

int CRandomGenerator::Draw() {
    return engine_() >> 16;  // the upper 15 of its 31 bits
}

}  // namespace Orvel::Math
