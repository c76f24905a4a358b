/*
 * Checks small state classes and the events they send, then the memory handling of CBuffer. The
 * event tests attach CCall listeners that append to a string, so that one comparison covers the
 * number of events, their order and the state visible during each.
 */
#include "core/Buffer.h"
#include "core/Capture.h"
#include "core/Connect.h"
#include "core/Enable.h"
#include "core/FunctionCommand.h"

#include <gtest/gtest.h>

#include <functional>
#include <string>

using namespace Orvel::Core;

namespace {

// Registers itself but never unregisters, so the provider must not notify after this object is
// gone.
struct CCall : CFunctionCommand {
    CCall(IEventProvider& provider, std::function<void()> action)
        : CFunctionCommand(std::move(action)) {
        provider.AddListener(*this);
    }
};

std::string Text(const IConstBuffer& buffer) {
    return buffer.GetData()
               ? std::string(reinterpret_cast<const char*>(buffer.GetData()), buffer.GetSize())
               : "none";
}

const unsigned char* Bytes(const char* text) {
    return reinterpret_cast<const unsigned char*>(text);
}

}  // namespace

TEST(Enable, NotifiesChangesOnly) {
    CEnable enable;
    std::string states;
    CCall changed(enable.GetEnableChangedEventProvider(),
                  [&] { states += enable.IsEnabled() ? '+' : '-'; });
    // A new CEnable is already enabled, so the first true sends nothing, and neither does the
    // repeated false.
    for (const bool enabled : {true, false, false, true}) enable.SetEnabled(enabled);
    EXPECT_EQ(states, "-+");
}

TEST(Capture, DoesNotNest) {
    CCapture capture;
    std::string states;
    CCall begun(capture.GetBeginCaptureEventProvider(),
                [&] { states += capture.IsCaptured() ? "b1" : "b0"; });
    CCall ended(capture.GetEndCaptureEventProvider(),
                [&] { states += capture.IsCaptured() ? "e1" : "e0"; });
    // An end without a beginning is silent, a second beginning is ignored, and a single end closes
    // the capture. Both listeners see the new state already.
    capture.EndCapture();
    capture.BeginCapture();
    capture.BeginCapture();
    capture.EndCapture();
    EXPECT_EQ(states, "b1e0");
}

TEST(ConnectablePointer, NotifiesBeforeAndAfterTheChange) {
    int first = 1, second = 2;
    TConnectablePointer<int> pointer(&first);
    std::string seen;
    CCall before(pointer.GetBeforeConnectEventProvider(),
                 [&] { seen += std::to_string(*pointer.Get()); });
    CCall after(pointer.GetAfterConnectEventProvider(),
                [&] { seen += std::to_string(*pointer.Get()); });
    pointer.Connect(second);
    // Connecting the same object again still notifies: the first call adds "12", this one "22".
    pointer.Connect(second);
    EXPECT_EQ(seen, "1222");
}

TEST(Buffer, KeepsTheBytesThatFit) {
    CBuffer buffer;
    buffer.Assign(Bytes("abcd"), 4);
    buffer.SetSize(8);
    // Only the old bytes are compared; what the four new ones hold is left open.
    EXPECT_EQ(Text(buffer).substr(0, 4), "abcd");
    buffer.SetSize(2);
    EXPECT_EQ(Text(buffer), "ab");
    // A negative size counts as 0 and leaves no block.
    buffer.SetSize(-1);
    EXPECT_EQ(buffer.GetSize(), 0);
    EXPECT_EQ(buffer.GetData(), nullptr);
}

TEST(Buffer, AssignsInPlaceWhereItCan) {
    CBuffer buffer;
    // Without a source, a new block is filled with zeros.
    buffer.Assign(nullptr, 6);
    EXPECT_EQ(Text(buffer), std::string(6, '\0'));
    buffer.Assign(Bytes("abcdef"), 6);
    const unsigned char* const block = buffer.GetData();
    // Without a source, shrinking keeps the bytes already there.
    buffer.Assign(nullptr, 5);
    EXPECT_EQ(Text(buffer), "abcde");
    // The source overlaps the target within the same block, so the bytes must be moved as by
    // memmove, and the block must not be released first.
    buffer.Assign(buffer.GetData() + 1, 4);
    EXPECT_EQ(Text(buffer), "bcde");
    EXPECT_EQ(buffer.GetData(), block);
}

TEST(Buffer, BorrowsAndOwnsBlocks) {
    unsigned char own[] = {'o', 'w', 'n'};
    CBuffer buffer;
    // The array is on the stack, so the buffer must never free it.
    buffer.SetData(own, 3, kBorrowed);
    EXPECT_EQ(Text(buffer), "own");

    // An owned block comes from ::operator new, to match the way the buffer releases it.
    auto* const block = static_cast<unsigned char*>(::operator new(3));
    block[0] = 'x';
    buffer.SetData(block, 3, kOwned);
    // The buffer already owns this block: it must take the new size without freeing the block.
    buffer.SetData(block, 1, kOwned);
    EXPECT_EQ(Text(buffer), "x");
}
