/*
 * Lets eight threads call all the getters at the same moment and expects the same pointers in each
 * thread. GetAll lists the pointers in one order, so the threads' lists can be compared directly.
 * The first calls compete only if nothing in the process has used the getters before.
 */
#include "math/FunctionsLibrary.h"

#include <gtest/gtest.h>

#include <barrier>
#include <set>
#include <thread>
#include <vector>

using namespace Orvel::Math::FunctionsLibrary;

namespace {

/// Returns all shared objects, in a fixed order.
std::vector<const void*> GetAll() {
    // A getter added here also raises the expected number of distinct objects below.
    return {
        GetIdentityFunction(),
        GetNegateFunction(),
        GetAbsFunction(),
        GetSquareFunction(),
        GetSquareRootFunction(),
        GetExpFunction(),
        GetLogFunction(),
        GetNotFunction(),
        GetCosFunction(),
        GetSinFunction(),
        GetTanFunction(),
        GetCoshFunction(),
        GetSinhFunction(),
        GetTanhFunction(),
        GetNormExpFunction(),
        GetNormLogFunction(),
        GetNormExp1Function(),
        GetNormLog1Function(),
        GetNormExp2Function(),
        GetNormLog2Function(),
        GetNormExp3Function(),
        GetNormLog3Function(),
        GetFloorFunction(),
        GetCeilFunction(),
        GetRoundFunction(),
        GetAverageFunction(),
        GetMaxFunction(),
        GetMinFunction(),
        GetSumFunction(),
        GetDifferenceFunction(),
        GetProductFunction(),
        GetPowerFunction(),
        GetDivisionFunction(),
        GetEqualityFunction(),
        GetNotEqualFunction(),
        GetLowerThanFunction(),
        GetLowerThanEqualFunction(),
        GetGreaterThanFunction(),
        GetGreaterThanEqualFunction(),
        GetAndFunction(),
        GetOrFunction(),
        GetXFunction(),
        GetYFunction(),
    };
}

}  // namespace

TEST(FunctionsLibrary, ThreadsShareOneObjectFromTheFirstCallOn) {
    constexpr int kThreads = 8;
    std::vector<std::vector<const void*>> objects(kThreads);
    std::barrier start(kThreads);
    {
        // The jthreads join at the end of this block, so the lists are complete before they are
        // compared.
        std::vector<std::jthread> threads;
        for (auto& seen : objects) {
            // `seen` refers to the vector's element, not to the loop variable, so it stays valid
            // after the iteration. Each thread writes only its own element and needs no lock.
            threads.emplace_back([&] {
                start.arrive_and_wait();
                seen = GetAll();
            });
        }
    }
    for (const auto& seen : objects) EXPECT_EQ(seen, objects[0]);
    // A set drops duplicates, so two getters that return the same object would lower the count.
    EXPECT_EQ(std::set(objects[0].begin(), objects[0].end()).size(), 43u);
}
