#pragma once

#include "platform/media/MediaParams.h"

#include <atomic>
#include <condition_variable>
#include <limits>
#include <mutex>
#include <vector>

namespace OrvelExt::DXPlugin {

/// Tells the host what the user does. The host may wait there for its audio thread, which waits for
/// the filter's lock: who holds that delays the news.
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

    enum class ENews { kBegin, kValue, kEnd };

    /// It is part of `owner`.
    explicit CHostCallback(IUnknown& owner) : owner_(owner) {}

    /// Whoever holds the filter's lock may wait for this thread. So the host hears what comes from
    /// there on the thread that nobody waits for.
    void SetModelThread(DWORD id) { modelThread_ = id; }

    void Set(TComPtr<IMediaParamsUICallback> callback);
    /// The host hears nothing more when this returns, unless it was waiting for that.
    void Detach();

    /// Only `kValue` has values.
    HRESULT Tell(ENews kind, DWORD* indices, DWORD count, float* values = nullptr);

    /// Whether the host hears this value just now, perhaps long after the parameter had it.
    bool IsHeard(DWORD index, float value) const;

private:
    struct CValue {
        DWORD index;
        float value;  // not a number when there is none
    };
    struct CNews {
        ENews kind;
        CValue param;
    };
    using CQueue = std::vector<CNews>;
    static constexpr CValue kNoValue{0, std::numeric_limits<float>::quiet_NaN()};

    static CQueue MakeQueue();
    static HRESULT Tell(IMediaParamsUICallback& host, ENews kind, DWORD* indices, DWORD count,
                        float* values);

    /// A model may move more than the host has time for. Then it hears the newest value only, and
    /// gestures that follow each other become one.
    void AddFromModel(const CNews& news);
    void EndDelay();
    /// Runs on the thread that nobody waits for.
    void TellHandedOver();
    /// The lock is open while the host hears it.
    void TellNews(std::unique_lock<std::mutex>& lock);

    IUnknown& owner_;
    DWORD modelThread_ = 0;
    std::mutex lock_;
    TComPtr<IMediaParamsUICallback> callback_;
    int delaysCount_ = 0;
    DWORD teller_ = 0;  // the thread that tells, if there is one
    bool isHandedOver_ = false;
    std::condition_variable hasTold_;
    CQueue news_ = MakeQueue();
    CQueue told_ = MakeQueue();  // belongs to who tells
    std::atomic<CValue> heard_{kNoValue};
};

}  // namespace OrvelExt::DXPlugin
