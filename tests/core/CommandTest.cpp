/*
 * Checks that commands and listeners bind an object to a method and call it on the right part of
 * that object. The test classes form a diamond with one shared virtual base, whose text records
 * the calls in order. Commands are executed directly first, then through event providers.
 */
#include "core/Listener.h"

#include <gtest/gtest.h>

#include <string>

using namespace Orvel::Core;

namespace {

class CBase {
public:
    virtual ~CBase() = default;

    virtual bool Run() { return Note("base"); }
    bool Note(const char* text) {
        calls += text;
        return true;
    }

    std::string calls;
};

// Virtual inheritance here and in CRight gives CObject a single CBase, so calls made through
// either side end up in the same text.
class CLeft : public virtual CBase {
public:
    int left = 1;
};

class CRight : public virtual CBase {
public:
    // Writes its own field, so a call with an unadjusted pointer would show up as a number other
    // than 2.
    virtual void Right() { calls += "right" + std::to_string(right); }
    int right = 2;
};

/// Its bases have different addresses, so that the test notices a wrong object pointer.
class CObject : public CLeft, public CRight {
public:
    bool Run() override { return Note("object"); }
    void Add(const std::string& text) { calls += text; }
    int Measure(int factor) const { return factor * static_cast<int>(calls.size()); }
    void Write(int* target) const { *target = right; }
};

}  // namespace

TEST(Command, CallsTheMethodsOfEveryBase) {
    CObject object;
    // Run is virtual, so naming the base's method still calls CObject's and records "object". Its
    // bool result is dropped.
    const auto ofVirtualBase = MakeCommand(&object, &CBase::Run);
    const auto ofSecondBase = MakeCommand(&object, &CRight::Right);
    TCommand<CObject> inherited(&object, &CObject::Right);
    TCommand<CBase> seenAsBase(&object, &CBase::Run);
    ofVirtualBase->Execute();
    ofSecondBase->Execute();
    inherited.Execute();
    seenAsBase.Execute();
    EXPECT_EQ(object.calls, "objectright2right2object");
}

TEST(Command, PassesArgumentsAndResults) {
    CObject object;
    object.calls = "abc";
    TReturnCommand<CObject, bool> run(&object, &CObject::Run);
    EXPECT_TRUE(run.Execute());
    TArgReturnCommand<const CObject, int, int> measure(&object, &CObject::Measure);
    // Run has appended "object" to "abc", which makes 9 characters, times 2.
    EXPECT_EQ(measure.Execute(2), 18);
    int target = 0;
    // The wrapper stores the argument, here the address of the target, so that Execute needs none.
    TArgCommandWrapper<TConstArgCommand<CObject, int*>> write(&object, &CObject::Write, &target);
    write.Execute();
    EXPECT_EQ(target, 2);
}

TEST(Command, KeepsAReferenceToItsArgument) {
    CObject object;
    std::string text = "a";
    // The command refers to the text without copying it: the second call sees "b". The text must
    // therefore outlive the command.
    const auto command = MakeArgCommand(&object, &CObject::Add, text);
    command->Execute();
    text = "b";
    command->Execute();
    EXPECT_EQ(object.calls, "ab");
}

TEST(Command, ListensToEvents) {
    CObject object;
    CEventProvider provider;
    INotify* listener = AddCommandListener(provider, &object, &CObject::Run);
    provider.Notify();
    EXPECT_EQ(object.calls, "object");
    // True also destroys the listener that AddCommandListener created, and the caller's pointer
    // becomes null.
    provider.RemoveListener(listener, true);
    EXPECT_EQ(listener, nullptr);
    provider.Notify();
    EXPECT_EQ(object.calls, "object");

    TArgEventProvider<const std::string&> texts;
    {
        // These listeners unregister themselves at the end of the block, so the two notifications
        // after it add nothing.
        TListener<CObject> runs(provider, &object, &CObject::Run);
        TListener<CObject, const std::string&> adds(texts, &object, &CObject::Add);
        texts.Notify("!");
        provider.Notify();
    }
    texts.Notify("!");
    provider.Notify();
    EXPECT_EQ(object.calls, "object!object");
}
