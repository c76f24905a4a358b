#pragma once

#include "core/Notify.h"

#include <cstddef>
#include <utility>
#include <vector>

namespace Orvel::Core {

/// The source of one kind of event. It does not own its listeners: remove each listener before
/// destroying it, or let `RemoveListener` destroy it.
class IEventProvider {
public:
    virtual ~IEventProvider() = default;

    virtual void AddListener(INotify& listener) = 0;
    virtual void AddListener(INotify* listener) = 0;
    virtual void RemoveListener(INotify* listener) = 0;
    /// Removes the listener. If `destroy` is set, also deletes it and sets the caller's pointer to
    /// null.
    virtual void RemoveListener(INotify*& listener, bool destroy) = 0;
};

/// Like `IEventProvider`, but for events that carry an argument.
template <class A>
class TIArgEventProvider {
public:
    virtual ~TIArgEventProvider() = default;

    virtual void AddListener(TIArgNotify<A>& listener) = 0;
    virtual void AddListener(TIArgNotify<A>* listener) = 0;
    virtual void RemoveListener(TIArgNotify<A>* listener) = 0;
    virtual void RemoveListener(TIArgNotify<A>*& listener, bool destroy) = 0;
};

/// Notifies its listeners in the order in which they were added. During a notification, they may
/// add and remove listeners, start another notification and even destroy the provider. Added
/// listeners are notified, too, removed ones are not, and no listener is called again before it has
/// returned.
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
        // The pointer may be a member of the listener itself.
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
    /// While a broadcast runs, no entry is erased: removing a listener only sets its pointer to
    /// null.
    struct CEntry {
        TListener* listener;
        bool busy;
    };

    /// One loop over the listeners. Broadcasts can be nested: the outermost one erases the removed
    /// entries at its end. Nested broadcasts share the flag of the outermost one, which is set when
    /// the provider is destroyed.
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
    bool* gone_ = nullptr;  // the flag of the outermost broadcast; null while none runs
};

extern template class TBroadcaster<IEventProvider, INotify>;

/// The usual provider. It can be a listener of another provider, whose events it then forwards. It
/// has no lock: use it on one thread only.
class CEventProvider : public TBroadcaster<IEventProvider, INotify> {};

template <class A>
class TArgEventProvider : public TBroadcaster<TIArgEventProvider<A>, TIArgNotify<A>, A> {};

}  // namespace Orvel::Core
