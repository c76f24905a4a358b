#pragma once

#include "core/EventProvider.h"

/// Counts the notifications of a provider. Each call returns the number since the last call.
class CListenerCount : public Orvel::Core::INotify {
public:
    explicit CListenerCount(Orvel::Core::IEventProvider& provider) : provider_(provider) {
        provider_.AddListener(*this);
    }
    ~CListenerCount() override { provider_.RemoveListener(this); }

    void Notify() override { ++count_; }
    int operator()() { return std::exchange(count_, 0); }

private:
    Orvel::Core::IEventProvider& provider_;
    int count_ = 0;
};
