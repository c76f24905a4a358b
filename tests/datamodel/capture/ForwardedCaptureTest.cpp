/*
 * Checks that a gesture which moves from one object to another ends on the first, also when a
 * listener destroys its owner on the way.
 */
#include "datamodel/capture/ForwardedCapture.h"

#include "tests/datamodel/capture/Destroyer.h"
#include "tests/datamodel/capture/TestParam.h"

using namespace Orvel::DataModel;

/// A listener to `first` or `second` may destroy the owner, whose destructor ends the gesture.
TEST(ForwardedCapture, EndsOnOneObjectWhenItBeginsOnAnother) {
    struct COwner {
        ~COwner() { capture.End(); }
        CForwardedCapture capture;
    };
    DestroyAtEachEvent([](CDestroyer& destroyer) {
        CTestParam first(0, 1, 0);
        CTestParam second(0, 1, 0);
        auto owner = std::make_unique<COwner>();
        destroyer.SetVictim(owner);
        destroyer.ListenToAll(first);
        destroyer.ListenToAll(second);
        owner->capture.Begin(first);
        // The first call may already have destroyed the owner. Then nothing may begin a gesture on
        // `second`, as the check below expects.
        if (owner) owner->capture.Begin(second);
        EXPECT_FALSE(first.IsCaptured());
        EXPECT_EQ(second.IsCaptured(), owner != nullptr);
        owner.reset();
        EXPECT_FALSE(second.IsCaptured());
    });
}
