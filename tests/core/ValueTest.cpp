/*
 * Tests values that tell listeners about their changes, and factories that hand out copies, for
 * numbers, enums, texts and cloneable objects. Each test registers a listener with the value's
 * event provider, writes to the value, then compares the number of notifications and the stored
 * value or pointer. Ownership decides what a write keeps: without an argument the value stores a
 * copy, kBorrowed keeps the caller's pointer, and kOwned hands the pointer over.
 */
#include "core/ValueFactory.h"

#include "core/FunctionCommand.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <string>

using namespace Orvel::Core;

namespace {

struct CCurve {
    explicit CCurve(int number) : number(number) {}
    std::unique_ptr<CCurve> Clone() const {
        // A negative number makes the clone fail with null, so a test can see what a value does
        // when it gets no copy.
        return number < 0 ? nullptr : std::make_unique<CCurve>(number);
    }
    int number;
};

/// Counts the changes of a value, and reads the value at each change.
template <class TWatched>
class TWatcher : public INotify {
public:
    // Keeps a reference to the value, so the value has to be declared before its watcher.
    explicit TWatcher(TWatched& value) : value_(value) {
        value_.GetValueChangedEventProvider().AddListener(*this);
    }

    void Notify() override {
        ++count;
        // Read during the callback, so that a test can check that the new value is already in
        // place when listeners run.
        seen = value_.GetPointer();
    }

    int count = 0;
    const void* seen = nullptr;

private:
    TWatched& value_;
};

}  // namespace

TEST(Value, NumbersNotifyOnlyChanges) {
    int changes = 0;
    CFunctionCommand counter([&] { ++changes; });
    TValue<double> value;
    value.GetValueChangedEventProvider().AddListener(counter);
    // Each step holds the value written, the value read back and the total of notifications so
    // far. Writing -0.0 equals the initial 0, the second 1 is no change, and NAN is refused, so 1
    // stays. The final 0 is the second change.
    const struct {
        double written, read;
        int changes;
    } steps[] = {{-0.0, 0, 0}, {1, 1, 1}, {1, 1, 1}, {NAN, 1, 1}, {0, 0, 2}};
    for (const auto& step : steps) {
        value.SetValue(step.written);
        EXPECT_EQ(value.GetValue(), step.read);
        EXPECT_EQ(changes, step.changes);
    }

    // A copy does not take over the listeners, so writing 5 to it leaves the total at 2.
    TValue<double> copy(value);
    copy.SetValue(5);
    EXPECT_EQ(changes, 2);

    enum class EState { kUp, kDown };
    TValue<EState> state(EState::kDown);
    state.GetValueChangedEventProvider().AddListener(counter);
    state.SetValue(EState::kDown);
    EXPECT_EQ(changes, 2);
    state.SetValue(EState::kUp);
    EXPECT_EQ(changes, 3);
}

TEST(Value, TextsAreCopied) {
    TValue<const char*> value;
    TWatcher watcher(value);
    // A new text value already holds null, so this write is no change.
    value.SetValue(nullptr);
    EXPECT_EQ(watcher.count, 0);
    value.SetValue("");
    EXPECT_EQ(watcher.count, 1);

    std::string text = "text";
    value.SetValue(text.c_str());
    EXPECT_EQ(watcher.count, 2);
    EXPECT_EQ(watcher.seen, value.GetValue());
    // The value keeps its own copy, which a change of the source buffer must not reach.
    text[0] = 'n';
    EXPECT_STREQ(value.GetValue(), "text");
    // Texts are compared by content, so an equal text at another address does not notify.
    value.SetValue("text");
    EXPECT_EQ(watcher.count, 2);
    // The argument points into the value's own buffer, so the new copy must be made before the old
    // text is freed. Skipping two characters of "text" leaves "xt".
    value.SetValue(value.GetValue() + 2);
    EXPECT_STREQ(value.GetValue(), "xt");
}

TEST(Value, TextsCanBePassedWithoutACopy) {
    TValue<const char*> value;
    TWatcher watcher(value);
    char text[] = "a";
    value.SetValue(text, kBorrowed);
    EXPECT_EQ(watcher.count, 1);
    text[0] = 'b';
    value.SetValue(text, kBorrowed);  // the same text, but it may have changed since it was set
    EXPECT_EQ(watcher.count, 2);
    value.SetValue(CopyValue("b").release(), kOwned);
    EXPECT_EQ(watcher.count, 3);
    // An equal text handed over with kOwned does not notify, yet the value switches to the new
    // pointer. Writing that same pointer once more must not free the text that the value goes on
    // using.
    char* const equal = CopyValue("b").release();
    value.SetValue(equal, kOwned);
    EXPECT_EQ(watcher.count, 3);
    EXPECT_EQ(value.GetValue(), equal);
    value.SetValue(equal, kOwned);
    EXPECT_STREQ(value.GetValue(), "b");

    // The buffer holds "b" by now, so neither write notifies. The second still replaces the
    // borrowed pointer with a copy, and the later change to "c" does not show.
    value.SetValue(text, kBorrowed);
    value.SetValue("b");
    EXPECT_EQ(watcher.count, 3);
    text[0] = 'c';
    EXPECT_STREQ(value.GetValue(), "b");
}

TEST(Value, ObjectsAlwaysNotify) {
    TValue<const CCurve&> value;
    TWatcher watcher(value);
    const CCurve curve(1);
    value.SetValue(curve);
    const void* const first = watcher.seen;
    EXPECT_NE(first, &curve);
    // Objects are not compared, so setting the value to itself notifies again. The new clone must
    // be made while the old object still exists, which also gives it a different address.
    value.SetValue(value.GetValue());
    EXPECT_NE(watcher.seen, first);
    EXPECT_EQ(value.GetValue().number, 1);
    EXPECT_EQ(watcher.count, 2);

    value.SetValue(&curve, kBorrowed);
    EXPECT_EQ(&value.GetValue(), &curve);
    value.SetValue(new CCurve(2), kOwned);
    EXPECT_EQ(watcher.count, 4);
    value.SetValue(CCurve(-1));
    EXPECT_EQ(value.GetValue().number, 2) << "a copy for which there is no memory changes nothing";
}

TEST(ValueFactory, ReturnsCopies) {
    TValueFactory<const char*> texts;
    EXPECT_EQ(texts.GetValue(), nullptr);
    texts.SetValue("text");
    // Each call returns a new copy that the caller owns, hence the unique_ptr.
    const std::unique_ptr<char[]> a(texts.GetValue()), b(texts.GetValue());
    EXPECT_NE(a, b);
    EXPECT_STREQ(a.get(), "text");

    TValueFactory<const CCurve&> curves;
    EXPECT_EQ(curves.GetValue(), nullptr);
    curves.SetValue(CCurve(3));
    const std::unique_ptr<CCurve> curve(curves.GetValue());
    EXPECT_EQ(curve->number, 3);
}
