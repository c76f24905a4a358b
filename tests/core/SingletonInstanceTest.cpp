/*
 * Checks, in a child process, that a static singleton instance does not use its lock after the
 * lock's destruction.
 */
#include "core/SingletonInstance.h"

#include <cstdlib>

#include <gtest/gtest.h>

using namespace Orvel::Core;

namespace {

/// Ends the process if it is used after its destruction.
class CMortalLock : public ILock {
public:
    ~CMortalLock() override { alive_ = false; }

    void Lock() override {
        if (!alive_) std::_Exit(1);
    }
    void Unlock() override {}

private:
    // Volatile keeps the destructor's write from being dropped as a dead store.
    volatile bool alive_ = true;
};

}  // namespace

TEST(SingletonInstanceDeathTest, IsDestroyedBeforeTheSharedData) {
    const auto claimAndExit = [] {
        static TSingletonInstance<int, CMortalLock> claim;
        *claim.GetInstance() = 1;
        // std::exit destroys the static claim; a late Lock would turn exit code 0 into 1.
        std::exit(0);
    };
    EXPECT_EXIT(claimAndExit(), testing::ExitedWithCode(0), "");
}
