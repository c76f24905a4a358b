#pragma once

#include "platform/media/MediaParams.h"

#include <condition_variable>
#include <functional>
#include <mutex>
#include <utility>
#include <vector>

namespace OrvelExt::DXPlugin {

/// Tells the host what the user does. The host may wait there for its audio thread, which waits for
/// the filter's lock: who holds that delays the calls.
class CHostCallback {
public:
    /// What comes while one exists, the host hears afterwards, in the same order.
    class CDelay {
    public:
        explicit CDelay(CHostCallback& callback) : callback_(callback) {
            std::lock_guard lock(callback_.lock_);
            ++callback_.delaysCount_;
        }
        ~CDelay() { callback_.EndDelay(); }

        CDelay(const CDelay&) = delete;
        CDelay& operator=(const CDelay&) = delete;

    private:
        CHostCallback& callback_;
    };

    /// For who comes with calls without end: whoever ends a delay would tell them for ever.
    void WaitForDelays() {
        std::unique_lock lock(lock_);
        hasNoDelay_.wait(lock, [this] { return delaysCount_ == 0; });
    }

    void Set(TComPtr<IMediaParamsUICallback> callback) {
        // The old one is released outside the lock.
        std::lock_guard lock(lock_);
        std::swap(callback_, callback);
    }

    /// `call` is one of the callback's functions.
    template <auto call, class... TValue>
    HRESULT Call(DWORD* indices, DWORD count, TValue*... values) {
        std::unique_lock lock(lock_);
        if (delaysCount_ > 0) {
            for (DWORD i = 0; i < count; ++i) {
                pending_.push_back([index = indices[i], ... value = values[i]](auto& host) mutable {
                    (host.*call)(&index, 1, &value...);
                });
            }
            return S_OK;
        }
        const TComPtr host = callback_;
        lock.unlock();
        return host ? (host.Get()->*call)(indices, count, values...) : S_OK;
    }

private:
    using CCalls = std::vector<std::function<void(IMediaParamsUICallback&)>>;

    static CCalls MakeCalls() {
        CCalls calls;
        // For a block full of controllers. More take memory once, and what stays unused takes none.
        calls.reserve(16384);
        return calls;
    }

    void EndDelay() {
        std::unique_lock lock(lock_);
        // Only the last delay sends the calls, also those that arrive meanwhile. The others may end
        // while a program is still being loaded, or on the audio thread.
        while (delaysCount_ == 1 && !pending_.empty()) {
            pending_.swap(sending_);
            const TComPtr host = callback_;
            lock.unlock();
            for (const auto& tell : sending_) {
                if (host) tell(*host.Get());
            }
            sending_.clear();
            lock.lock();
        }
        if (--delaysCount_ == 0) hasNoDelay_.notify_all();
    }

    std::mutex lock_;
    TComPtr<IMediaParamsUICallback> callback_;
    int delaysCount_ = 0;
    std::condition_variable hasNoDelay_;
    CCalls pending_ = MakeCalls();
    CCalls sending_ = MakeCalls();  // used by the last delay only
};

}  // namespace OrvelExt::DXPlugin
