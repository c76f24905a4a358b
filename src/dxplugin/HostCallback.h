#pragma once

#include "platform/media/MediaParams.h"

#include <condition_variable>
#include <functional>
#include <mutex>
#include <utility>
#include <vector>

namespace OrvelExt::DXPlugin {

/// Notifies the host of changed parameters. Threads that hold the plug-in's lock must delay these
/// calls: the host may wait in them for its audio thread, which may be waiting for that lock.
class CHostCallback {
public:
    /// While at least one delay exists, all calls are queued. The end of the last delay sends them,
    /// in the same order.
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

    /// Call this before notifying the host of changes by a model file (see `IAudioPluginModel`),
    /// whose links may go on changing a parameter for ever. Otherwise the thread that ends the last
    /// delay might never finish sending these changes.
    void WaitForDelays() {
        std::unique_lock lock(lock_);
        hasNoDelay_.wait(lock, [this] { return delaysCount_ == 0; });
    }

    void Set(TComPtr<IMediaParamsUICallback> callback) {
        // The old callback is released without the lock, when the function returns.
        std::lock_guard lock(lock_);
        std::swap(callback_, callback);
    }
    bool IsSet() {
        std::lock_guard lock(lock_);
        return static_cast<bool>(callback_);
    }

    /// Calls the function `call` of the callback, or queues the call while a delay exists.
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
        // Enough for a buffer with the maximum number of controllers. More calls than that allocate
        // memory once. Entries that are never used take no physical memory.
        calls.reserve(16384);
        return calls;
    }

    void EndDelay() {
        std::unique_lock lock(lock_);
        // Only the end of the last delay sends the calls, including those that are queued
        // meanwhile. Until then, another thread may still hold the plug-in's lock, or be loading a
        // program.
        while (delaysCount_ == 1 && !pending_.empty()) {
            pending_.swap(sending_);
            const TComPtr host = callback_;
            lock.unlock();
            for (const auto& call : sending_) {
                if (host) call(*host.Get());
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
