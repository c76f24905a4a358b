#pragma once

#include "core/EventProvider.h"

#include <gtest/gtest.h>

#include <functional>
#include <memory>

/// A listener that destroys an object at one of the events that it hears.
class CDestroyer : public Orvel::Core::INotify {
public:
    explicit CDestroyer(int eventsBefore) : eventsLeft_(eventsBefore) {}

    void Hear(Orvel::Core::IEventProvider& provider) { provider.AddListener(*this); }
    /// Takes a value with capture.
    template <class TValue>
    void HearAll(TValue& value) {
        Hear(value.GetBeginCaptureEventProvider());
        Hear(value.GetValueChangedEventProvider());
        Hear(value.GetEndCaptureEventProvider());
    }
    /// The scene ends with a `reset` of its own.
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

/// Plays the scene as often as it has events, each time with another one destroying its victim.
inline void DestroyAtEachEvent(const std::function<void(CDestroyer&)>& scene) {
    for (int event = 0;; ++event) {
        CDestroyer destroyer(event);
        scene(destroyer);
        if (destroyer.IsDone()) continue;
        EXPECT_GT(event, 0) << "The scene has no event.";
        break;
    }
}
