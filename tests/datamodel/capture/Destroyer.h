#pragma once

#include "core/EventProvider.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>

/// A listener that destroys an object at one of the events that it is notified of.
class CDestroyer : public Orvel::Core::INotify {
public:
    explicit CDestroyer(int eventsBefore) : eventsLeft_(eventsBefore) {}

    void ListenTo(Orvel::Core::IEventProvider& provider) { provider.AddListener(*this); }
    /// Listens to the changes of `value`, and to the start and end of its gestures.
    template <class TValue>
    void ListenToAll(TValue& value) {
        ListenTo(value.GetBeginCaptureEventProvider());
        ListenTo(value.GetValueChangedEventProvider());
        ListenTo(value.GetEndCaptureEventProvider());
    }
    /// The scene must end with `object.reset()`, which clears the pointer before it deletes the
    /// object. The destructor of `unique_ptr` does not clear it, so an event during the deletion
    /// could delete the object again.
    template <class T>
    void SetVictim(std::unique_ptr<T>& object) {
        destroy_ = [&object] { object.reset(); };
    }
    bool IsDone() const { return eventsLeft_ < 0; }

    void Notify() override {
        if (eventsLeft_-- == 0) destroy_();
    }

private:
    int eventsLeft_;
    std::function<void()> destroy_;
};

/// Runs the scene once for each of its events. Each time, a different event destroys the object.
/// In a last run, none does.
inline void DestroyAtEachEvent(const std::function<void(CDestroyer&)>& scene) {
    for (int event = 0;; ++event) {
        CDestroyer destroyer(event);
        scene(destroyer);
        if (destroyer.IsDone()) continue;
        EXPECT_GT(event, 0) << "The scene has no event.";
        break;
    }
}
