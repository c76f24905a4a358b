/*
 * Drives an incremental history with a small target whose state is one text, and compares that
 * text and three event counters with the expected ones. The history calls the target's Serialize
 * to save a state and its DeSerialize to bring one back, so the tests set the text directly and
 * then see what the history makes of it. The last test takes a target with a large block instead
 * and measures the memory of the process.
 */
#include "serialization/incremental/IncrementalHistoryManager.h"

#include "serialization/StreamUtilities.h"
#include "tests/serialization/TestObjects.h"

#include <gtest/gtest.h>

#include <array>
#include <fstream>

using namespace Orvel;
using namespace Orvel::Serialization;

namespace {

class CText : public virtual ISerializable {
public:
    bool Serialize(IWriteDataStream& stream) const override {
        return WriteValue(stream, "text", text);
    }
    bool DeSerialize(const IReadDataStream& stream) override {
        // Runs before the text is read, so a callback acts in the middle of the move, while the
        // target still has its old text.
        if (onChange) onChange();
        return ReadValue(stream, "text", text);
    }

    Core::CCharString text;
    std::function<void()> onChange;
};

/// The history of one text, with counters for its events.
class IncrementalHistoryManager : public testing::Test {
protected:
    struct CCounter : Core::INotify {
        void Notify() override { ++count; }
        int count = 0;
    };
    using CCounts = std::array<int, 3>;  // events: can undo, can redo, new state

    // The order of the counters must match CCounts, because GetCounts copies them by index.
    IncrementalHistoryManager() {
        history_.GetCanUndoChangedEventProvider().AddListener(counters_[0]);
        history_.GetCanRedoChangedEventProvider().AddListener(counters_[1]);
        history_.GetHistoryChangedEventProvider().AddListener(counters_[2]);
    }

    void Save(const char* text) {
        target_.text = text;
        history_.SaveState();
    }
    CCounts GetCounts() const {
        return {counters_[0].count, counters_[1].count, counters_[2].count};
    }

    CCounter counters_[3];
    CText target_;
    // Declared last and so destroyed first, while the target and the counters it was given still
    // exist.
    CIncrementalHistoryManager history_{&target_};
};

}  // namespace

TEST_F(IncrementalHistoryManager, MovesThroughTheStatesAndNotifiesChanges) {
    history_.Clear();
    // Clearing an empty history changes nothing and so sends no event.
    EXPECT_EQ(GetCounts(), (CCounts{0, 0, 0}));
    Save("A");
    // A single state leaves nothing to go back to, so undo becomes possible only with the second
    // one.
    EXPECT_EQ(GetCounts(), (CCounts{0, 0, 1}));
    Save("B");
    EXPECT_EQ(GetCounts(), (CCounts{1, 0, 2}));
    Save("C");
    // Saving an unchanged text adds no state and sends no event.
    Save("C");
    EXPECT_EQ(GetCounts(), (CCounts{1, 0, 3}));

    const auto undo = [this] { history_.Undo(); };
    const auto redo = [this] { history_.Redo(); };
    const auto change = [this] { Save("D"); };
    // The counts are running totals, and the first two grow only when the answer to "can undo" or
    // "can redo" changes. Undo from B to A raises the first from 1 to 2, as A is the oldest state;
    // another undo there does nothing. Saving D at B drops C, so redo ends (1 to 2) and the new
    // state is counted (3 to 4).
    const struct {
        std::function<void()> act;
        const char* text;
        CCounts counts;
    } steps[] = {
        {undo, "B", {1, 1, 3}}, {undo, "A", {2, 1, 3}},   {undo, "A", {2, 1, 3}},
        {redo, "B", {3, 1, 3}}, {change, "D", {3, 2, 4}}, {redo, "D", {3, 2, 4}},
        {undo, "B", {3, 3, 4}},
    };
    for (const auto& [act, text, counts] : steps) {
        act();
        EXPECT_STREQ(target_.text.GetString(), text);
        EXPECT_EQ(GetCounts(), counts) << text;
    }
    // The history stands at B, between A and D, so clearing it ends both undo and redo. No new
    // state is reported.
    history_.Clear();
    EXPECT_EQ(GetCounts(), (CCounts{4, 4, 4}));
    EXPECT_FALSE(history_.CanUndo() || history_.CanRedo());
}

TEST_F(IncrementalHistoryManager, DeletesTheOldestStateAboveTheMaximum) {
    history_.SetMaximumCount(2);
    for (const char* text : {"A", "B", "C"}) Save(text);
    history_.Undo();
    history_.Undo();
    // Saving C pushed out A, so the second undo has nowhere to go and the text stays B.
    EXPECT_TRUE(target_.text == "B");
    EXPECT_TRUE(history_.CanRedo());

    history_.Clear();
    // Even with a maximum of 0, saving works, but no second state is kept to move to.
    history_.SetMaximumCount(0);
    Save("D");
    Save("E");
    EXPECT_FALSE(history_.CanUndo() || history_.CanRedo());
}

TEST_F(IncrementalHistoryManager, RestoreStateReplacesTheCurrentState) {
    target_.text = "A";
    // On an empty history this stores the current text as the first state; the last undo below
    // comes back to it.
    history_.RestoreState();
    Save("B");
    Save("C");
    history_.Undo();
    const CCounts counts = GetCounts();
    target_.text = "b";
    // The states A, B, C become A, b, C: only the current one is replaced, C stays reachable by
    // redo, and no event is sent.
    history_.RestoreState();
    EXPECT_EQ(GetCounts(), counts);

    history_.Redo();
    EXPECT_TRUE(target_.text == "C");
    history_.Undo();
    EXPECT_TRUE(target_.text == "b");
    history_.Undo();
    EXPECT_TRUE(target_.text == "A");
}

TEST_F(IncrementalHistoryManager, MovingBackRestoresUnsavedChanges) {
    Save("A");
    Save("B");
    target_.text = "b";
    // Before moving, the history puts the unsaved text into the state it leaves. The states A, B
    // thus become A, b here and a, b after the redo below.
    history_.Undo();
    EXPECT_TRUE(target_.text == "A");
    target_.text = "a";
    history_.Redo();
    EXPECT_TRUE(target_.text == "b");
    history_.Undo();
    EXPECT_TRUE(target_.text == "a");
}

TEST_F(IncrementalHistoryManager, MayBeClearedWhileTheTargetChanges) {
    Save("A");
    Save("B");
    // Clears the history from within DeSerialize, during the undo. The text is read only after
    // that, so the state being read must stay alive until DeSerialize returns.
    target_.onChange = [this] { history_.Clear(); };
    history_.Undo();
    EXPECT_TRUE(target_.text == "A");
    EXPECT_FALSE(history_.CanUndo() || history_.CanRedo());
}

TEST(IncrementalHistory, AStateNeedsMemoryOnlyForItsChanges) {
    struct CProgram : virtual ISerializable {
        bool Serialize(IWriteDataStream& stream) const override {
            // The block lies in a nested object, so memory is saved only if unchanged values are
            // shared below the top level as well.
            const CWriter nested([this](IWriteDataStream& s) {
                return s.WriteData("block", block.data(), block.size()) &&
                       s.WriteInt("counter", counter);
            });
            return stream.WriteObject("nested", nested);
        }
        bool DeSerialize(const IReadDataStream& stream) override {
            CReader nested([this](const IReadDataStream& s) {
                return ReadBlock(s, "block", block) && s.ReadInt("counter", counter);
            });
            return stream.ReadObject("nested", nested);
        }
        std::vector<unsigned char> block = std::vector<unsigned char>(1 << 20, 'x');
        int counter = 0;
    } program;
    const auto getResidentMegabytes = [] {
        long total = 0, resident = 0;
        std::ifstream("/proc/self/statm") >> total >> resident;
        // The second number in statm counts resident pages, taken here as 4096 bytes each; the
        // shift by 20 turns bytes into MiB.
        return resident * 4096 >> 20;
    };

    CIncrementalHistoryManager history(&program);
    history.SetMaximumCount(128);
    const long before = getResidentMegabytes();
    // The loop variable is the target's own counter, so the states hold 1 to 200 and differ in
    // nothing else.
    for (program.counter = 1; program.counter <= 200; ++program.counter) history.SaveState();
    // 128 full copies of the 1 MiB block would need 128 MiB.
    EXPECT_LT(getResidentMegabytes() - before, 8);

    // The newest 128 of the 200 states remain, 73 to 200, so 127 steps back from 200 end at 73,
    // the oldest.
    for (int i = 0; i < 127; ++i) history.Undo();
    EXPECT_EQ(program.counter, 73);
    EXPECT_FALSE(history.CanUndo());
    EXPECT_EQ(program.block.size(), 1u << 20);
}
