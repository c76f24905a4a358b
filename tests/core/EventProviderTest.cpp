/*
 * Checks that a broadcast survives whatever its listeners do: nested broadcasts, changes to the
 * list, and the destruction of a listener or of the provider itself. Test listeners append their
 * name to a shared text when called and '~' when destroyed, so one string shows the exact order of
 * events. The last tests cover duplicate entries, the passing of arguments and connectors.
 */
#include "core/EventProvider.h"

#include "core/Connect.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <string>

using namespace Orvel::Core;

namespace {

/// Appends its name to a shared text, then runs the test's action.
class CListener : public virtual INotify {
public:
    // The text is held by reference and written to by the destructor too, so it must outlive the
    // listener.
    CListener(std::string& calls, char name, std::function<void()> action = {})
        : calls_(calls), name_(name), action_(std::move(action)) {}
    ~CListener() override { calls_ += '~'; }

    void Notify() override {
        // The name comes before the action, so calls from a nested broadcast follow the one that
        // caused them.
        calls_ += name_;
        if (!action_) return;
        const auto action = action_;  // a copy: the action may delete this listener
        action();
    }

private:
    std::string& calls_;
    char name_;
    std::function<void()> action_;
};

}  // namespace

TEST(EventProvider, CyclesOfProvidersEnd) {
    std::string calls;
    CEventProvider a, b;
    CListener l1(calls, '1'), l2(calls, '2');
    a.AddListener(b);
    a.AddListener(l1);
    b.AddListener(a);
    b.AddListener(l2);
    a.Notify();
    // An entry whose call is still running is skipped. a calls b, and b calls a again; this inner
    // a skips b and calls 1. Then b goes on to 2, and the outer a to its own 1.
    EXPECT_EQ(calls, "121");

    calls.clear();
    CEventProvider self;
    self.AddListener(self);
    self.AddListener(l1);
    self.Notify();
    // The inner broadcast skips the provider's own entry and calls 1, then the outer one calls 1.
    EXPECT_EQ(calls, "11");
}

// The provider has the listeners 1, 2 and 3; the action runs in the first call of 2.
TEST(EventProvider, ListenersMayChangeTheListDuringABroadcast) {
    struct CCase {
        const char* what;
        // The array is passed by reference, so that a removal that destroys a listener also sets
        // its element to null.
        std::function<void(CEventProvider&, INotify* (&)[4], INotify& extra)> action;
        const char* calls;
        const char* nextCalls;
    };
    // The texts are those of the broadcast with the action and of the next one. A removal must
    // neither skip nor repeat a listener, and one added during the broadcast is still called in
    // it. In "12133" the nested broadcast skips 2, which is still running, and gives "13"; the
    // outer one then ends with 3.
    const CCase cases[] = {
        {"removes itself", [](auto& p, auto& l, auto&) { p.RemoveListener(l[2]); }, "123", "13"},
        {"destroys itself", [](auto& p, auto& l, auto&) { p.RemoveListener(l[2], true); }, "12~3",
         "13"},
        {"removes the next", [](auto& p, auto& l, auto&) { p.RemoveListener(l[3]); }, "12", "12"},
        {"destroys the previous", [](auto& p, auto& l, auto&) { p.RemoveListener(l[1], true); },
         "12~3", "23"},
        {"adds another", [](auto& p, auto&, auto& extra) { p.AddListener(extra); }, "123+", "123+"},
        {"notifies again", [](auto& p, auto&, auto&) { p.Notify(); }, "12133", "123"},
        {"destroys itself in a nested call",
         [](auto& p, auto& l, auto&) {
             p.RemoveListener(l[2], true);
             p.Notify();
         },
         "12~133", "13"},
    };
    for (const CCase& c : cases) {
        SCOPED_TRACE(c.what);
        std::string calls;
        CEventProvider provider;
        CListener extra(calls, '+');
        INotify* listeners[4] = {};
        bool done = false;
        const std::function<void()> once = [&] {
            // The flag is set before the action runs, so neither a nested broadcast nor the second
            // one below can start it again.
            if (!std::exchange(done, true)) c.action(provider, listeners, extra);
        };
        for (int i = 1; i <= 3; ++i) {
            listeners[i] =
                new CListener(calls, char('0' + i), i == 2 ? once : std::function<void()>());
            provider.AddListener(listeners[i]);
        }
        provider.Notify();
        EXPECT_EQ(calls, c.calls);
        calls.clear();
        provider.Notify();
        EXPECT_EQ(calls, c.nextCalls);
        // Destroyed listeners have become null, as element 0 has been from the start, and deleting
        // null does nothing. Those merely removed still belong to the test.
        for (INotify* listener : listeners) delete listener;
    }
}

TEST(EventProvider, IsDestroyedByAListener) {
    std::string calls;
    auto provider = std::make_unique<CEventProvider>();
    // Two broadcasts are under way when this runs. Both must stop without using the provider
    // again, which is why 'l' is missing from the result.
    CListener destroys(calls, 'd', [&] { provider.reset(); });
    // `destroys` runs in the nested broadcast.
    bool nested = false;
    CListener notifies(calls, 'n', [&] {
        if (!std::exchange(nested, true)) provider->Notify();
    });
    CListener last(calls, 'l');
    for (INotify* listener : {&notifies, &destroys, &last}) provider->AddListener(listener);
    provider->Notify();
    EXPECT_EQ(calls, "nd");
}

TEST(EventProvider, RemovesEveryEntryOfAListener) {
    std::string calls;
    CEventProvider provider;
    INotify* listener = new CListener(calls, 'l');
    INotify* const same = listener;
    provider.AddListener(listener);
    provider.AddListener(listener);
    provider.Notify();
    EXPECT_EQ(calls, "ll");

    // One removal drops both entries. Without the permission to destroy, the listener and the
    // caller's pointer stay as they are.
    provider.RemoveListener(listener, false);
    provider.Notify();
    EXPECT_EQ(calls, "ll");
    EXPECT_EQ(listener, same);

    // The listener has no entry any more but is still destroyed. The last call below shows that a
    // null pointer is accepted.
    provider.RemoveListener(listener, true);
    EXPECT_EQ(calls, "ll~");
    EXPECT_EQ(listener, nullptr);
    provider.RemoveListener(listener, true);
}

TEST(EventProvider, PassesTheArgumentItself) {
    // Keeps the address and not the value, so a copy made on the way would be noticed.
    struct CKeepsAddress : TIArgNotify<const int&> {
        void Notify(const int& argument) override { address = &argument; }
        const int* address = nullptr;
    } first, second;
    TArgEventProvider<const int&> provider;
    provider.AddListener(first);
    provider.AddListener(&second);
    const int argument = 1;
    provider.Notify(argument);
    EXPECT_EQ(first.address, &argument);
    EXPECT_EQ(second.address, &argument);
}

TEST(EventConnector, StaysConnectedUntilDisconnect) {
    std::string calls;
    CEventProvider provider;
    CListener listener(calls, 'l');
    { CEventConnector forgotten(&provider, &listener); }
    provider.Notify();
    EXPECT_EQ(calls, "l");

    // Adds a second entry for the same listener. Disconnect removes both, including the one left
    // by the forgotten connector, and may be repeated.
    CEventConnector connector(&provider, &listener);
    connector.Disconnect();
    connector.Disconnect();
    provider.Notify();
    EXPECT_EQ(calls, "l");
}
