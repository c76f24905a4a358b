#pragma once

#include "core/Notify.h"

#include <cstddef>
#include <utility>
#include <vector>

namespace Orvel::Core {

/// The source of one kind of event. It never owns its listeners: whoever registers one removes it
/// before it dies, or lets the second `RemoveListener` destroy it.
class IEventProvider {
public:
    virtual ~IEventProvider() = default;

    virtual void AddListener(INotify& listener) = 0;
    virtual void AddListener(INotify* listener) = 0;
    virtual void RemoveListener(INotify* listener) = 0;
    /// Removes the listener; when asked also destroys it and sets the caller's pointer to null.
    virtual void RemoveListener(INotify*& listener, bool destroy) = 0;
};

/// The same for events that carry an argument.
template <class A>
class TIArgEventProvider {
public:
    virtual ~TIArgEventProvider() = default;

    virtual void AddListener(TIArgNotify<A>& listener) = 0;
    virtual void AddListener(TIArgNotify<A>* listener) = 0;
    virtual void RemoveListener(TIArgNotify<A>* listener) = 0;
    virtual void RemoveListener(TIArgNotify<A>*& listener, bool destroy) = 0;
};

/// Calls its listeners in the order in which they were added. They may add and remove listeners,
/// notify again and even destroy the provider while they are called: one that was added is still
/// reached, one that was removed is not, and none is entered again before it has returned.
template <class TProvider, class TListener, class... A>
class TBroadcaster : public virtual TProvider, public virtual TListener {
public:
    TBroadcaster() = default;
    TBroadcaster(const TBroadcaster&) = delete;
    TBroadcaster& operator=(const TBroadcaster&) = delete;
    ~TBroadcaster() override {
        if (gone_) *gone_ = true;
    }

    void AddListener(TListener& listener) override { this->AddListener(&listener); }
    void AddListener(TListener* listener) override { entries_.push_back({listener, false}); }

    void RemoveListener(TListener* listener) override {
        for (CEntry& entry : entries_) {
            if (entry.listener == listener) entry.listener = nullptr;
        }
        if (!gone_) DropRemoved();
    }

    void RemoveListener(TListener*& listener, bool destroy) override {
        if (!listener) return;
        TBroadcaster::RemoveListener(listener);
        // The pointer may lie in the listener itself.
        if (destroy) delete std::exchange(listener, nullptr);
    }

    void Notify(A... arguments) override {
        const CBroadcast broadcast(*this);
        for (std::size_t i = 0; !broadcast.IsProviderGone() && i < entries_.size(); ++i) {
            if (!entries_[i].listener || entries_[i].busy) continue;
            entries_[i].busy = true;
            entries_[i].listener->Notify(arguments...);
            if (!broadcast.IsProviderGone()) entries_[i].busy = false;
        }
    }

private:
    /// While a broadcast runs, entries keep their places: a removed one only loses its listener.
    struct CEntry {
        TListener* listener;
        bool busy;
    };

    /// One run through the listeners. The outermost one cleans up, and its stack holds the mark by
    /// which the nested ones, too, learn that the provider is gone.
    class CBroadcast {
    public:
        explicit CBroadcast(TBroadcaster& provider)
            : provider_(provider), outermost_(!provider.gone_) {
            if (outermost_) provider.gone_ = &ownMark_;
            gone_ = provider.gone_;
        }
        ~CBroadcast() {
            if (!outermost_ || *gone_) return;
            provider_.gone_ = nullptr;
            provider_.DropRemoved();
        }

        CBroadcast(const CBroadcast&) = delete;
        CBroadcast& operator=(const CBroadcast&) = delete;

        bool IsProviderGone() const { return *gone_; }

    private:
        TBroadcaster& provider_;
        bool outermost_;
        bool ownMark_ = false;
        const bool* gone_;
    };

    void DropRemoved() {
        std::erase_if(entries_, [](const CEntry& entry) { return !entry.listener; });
    }

    std::vector<CEntry> entries_;
    bool* gone_ = nullptr;  // null while no broadcast runs
};

extern template class TBroadcaster<IEventProvider, INotify>;

/// The ordinary provider. As a listener of another provider it passes that one's events on. It has
/// no lock: all its operations belong on one thread.
class CEventProvider : public TBroadcaster<IEventProvider, INotify> {};

template <class A>
class TArgEventProvider : public TBroadcaster<TIArgEventProvider<A>, TIArgNotify<A>, A> {};

}  // namespace Orvel::Core
