#include "datamodel/capture/CaptureParamConnection.h"

#include "core/FunctionCommand.h"
#include "tests/datamodel/capture/BalancedGestures.h"
#include "tests/datamodel/capture/Destroyer.h"

using namespace Orvel;
using namespace Orvel::DataModel;
using namespace Orvel::DataModel::Objects;

namespace {

class CaptureParamConnection : public testing::Test {
protected:
    void Connect(CTestParam& first, CTestParam& second) {
        connection.SetFirst(&first);
        connection.SetSecond(&second);
        connection.SetEnabled(true);
    }

    CTestParam first{0, 10, 2};
    CTestParam second{0, 5, 0};
    CCaptureParamConnection connection;
};

}  // namespace

TEST_F(CaptureParamConnection, WorksBothWays) {
    connection.SetReversed(true);
    connection.SetConstraint(true);
    Connect(first, second);
    EXPECT_EQ(second.GetValue(), 3);
    EXPECT_EQ(first.GetValue(), 2);
    second.SetValue(1);
    EXPECT_EQ(first.GetValue(), 4);
    first.SetValue(9);
    EXPECT_EQ(second.GetValue(), 0);
    EXPECT_EQ(first.GetValue(), 5);
    connection.SetConstraint(false);
    first.SetValue(9);
    EXPECT_EQ(first.GetValue(), 9);

    constexpr int kSquare = 8;
    CTestParam wide(100, 200, 100);
    connection.SetSecond(&wide);
    connection.SetNormalized(true);
    connection.SetResponseCurve(kSquare);
    first.SetValue(5);
    EXPECT_DOUBLE_EQ(wide.GetValue(), 175);
    wide.SetValue(151);
    EXPECT_DOUBLE_EQ(first.GetValue(), 7);
    connection.Pause(true);
    first.SetValue(5);
    EXPECT_EQ(wide.GetValue(), 151);
    connection.Pause(false);
    EXPECT_DOUBLE_EQ(wide.GetValue(), 175);
    connection.Disconnect();
    first.SetValue(1);
    EXPECT_DOUBLE_EQ(wide.GetValue(), 175);
    EXPECT_TRUE(connection.IsEnabled());
}

TEST_F(CaptureParamConnection, SupportsDiffMode) {
    connection.SetDiffMode(true);
    Connect(first, second);
    EXPECT_EQ(second.GetValue(), 0);
    first.SetValue(4);
    EXPECT_EQ(second.GetValue(), 2);
    second.SetValue(1);
    EXPECT_EQ(first.GetValue(), 3);
    connection.SetDiffMode(false);
    EXPECT_EQ(second.GetValue(), 3);
}

TEST_F(CaptureParamConnection, AddsUpSmallStepsOfAWholeNumber) {
    CTruncatingParam whole(0, 10, 0);
    connection.SetDiffMode(true);
    Connect(first, whole);
    for (int i = 1; i <= 16; ++i) first.SetValue(2 + 0.25 * i);
    EXPECT_EQ(whole.GetValue(), 4);
    whole.SetValue(5);
    EXPECT_EQ(first.GetValue(), 7);
    for (int i = 1; i <= 16; ++i) first.SetValue(7 - 0.25 * i);
    EXPECT_EQ(whole.GetValue(), 1);
    connection.Disconnect();
}

TEST_F(CaptureParamConnection, EndsEachGestureThatItBegan) {
    ExpectBalancedGestures<CCaptureParamConnection>(
        [](CTestParam& source, CTestParam& target) {
            auto link = std::make_unique<CCaptureParamConnection>();
            link->SetFirst(&target);
            link->SetSecond(&source);
            return link;
        },
        {{"new first", [&](auto& link) { link->SetFirst(&first); }, true},
         {"new second", [&](auto& link) { link->SetSecond(&second); }, true}});
    EXPECT_FALSE(first.IsCaptured());
}

TEST_F(CaptureParamConnection, EndsAGestureEvenIfTheOtherNumberChanges) {
    Core::CFunctionCommand changeSecond([&] { second.SetValue(3); });
    first.GetEndCaptureEventProvider().AddListener(changeSecond);
    Connect(first, second);
    first.BeginCapture();
    first.EndCapture();
    EXPECT_FALSE(first.IsCaptured());
    EXPECT_FALSE(second.IsCaptured());
}

TEST_F(CaptureParamConnection, LeavesTheUsersOwnGestureAlone) {
    Connect(first, second);
    first.BeginCapture();
    EXPECT_TRUE(second.IsCaptured());
    connection.SetEnabled(false);
    EXPECT_TRUE(first.IsCaptured());
    EXPECT_FALSE(second.IsCaptured());
    connection.SetEnabled(true);
    second.EndCapture();
    second.BeginCapture();
    first.EndCapture();
    EXPECT_TRUE(second.IsCaptured());
}

TEST_F(CaptureParamConnection, MayBeDestroyedByListeners) {
    DestroyAtEachEvent([](CDestroyer& destroyer) {
        CTestParam one(0, 10, 2);
        CTestParam other(0, 5, 0);
        auto doomed = std::make_unique<CCaptureParamConnection>();
        destroyer.SetVictim(doomed);
        destroyer.ListenToAll(one);
        destroyer.ListenToAll(other);
        doomed->SetConstraint(true);
        doomed->SetFirst(&one);
        doomed->SetSecond(&other);
        one.BeginCapture();
        if (doomed) doomed->SetEnabled(true);
        one.SetValue(9);
        if (doomed) doomed->SetFirst(nullptr);
        one.EndCapture();
        doomed.reset();
        EXPECT_FALSE(other.IsCaptured());
    });
}

TEST_F(CaptureParamConnection, DisconnectsEvenIfAListenerEnablesIt) {
    Core::CFunctionCommand enable([&] { connection.SetEnabled(true); });
    connection.GetEnableChangedEventProvider().AddListener(enable);
    {
        CTestParam third(0, 9, 0);
        Connect(first, third);
        connection.SetSecond(nullptr);
    }
    connection.SetFirst(nullptr);
    connection.GetEnableChangedEventProvider().RemoveListener(&enable);
}
