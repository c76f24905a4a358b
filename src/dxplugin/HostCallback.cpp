#include "dxplugin/HostCallback.h"

#include "core/FunctionCommand.h"
#include "dxplugin/HostThread.h"
#include "platform/Threads.h"

#include <algorithm>
#include <chrono>
#include <utility>

namespace OrvelExt::DXPlugin {

void CHostCallback::Set(TComPtr<IMediaParamsUICallback> callback) {
    // The old one is released outside the lock.
    std::lock_guard lock(lock_);
    std::swap(callback_, callback);
}

void CHostCallback::Detach() {
    // A host that hears something on this very thread, or waits there for it, goes on.
    constexpr std::chrono::seconds kPatience{1};
    Set(nullptr);
    std::unique_lock lock(lock_);
    hasTold_.wait_for(lock, kPatience,
                      [this] { return !teller_ || teller_ == GetCurrentThreadId(); });
}

HRESULT CHostCallback::Tell(ENews kind, DWORD* indices, DWORD count, float* values) {
    std::unique_lock lock(lock_);
    const bool isModel = GetCurrentThreadId() == modelThread_;
    if (delaysCount_ == 0 && (!isModel || !callback_)) {
        const TComPtr host = callback_;
        lock.unlock();
        return host ? Tell(*host.Get(), kind, indices, count, values) : S_OK;
    }
    for (DWORD i = 0; i < count; ++i) {
        const CNews news{kind, {indices[i], values ? values[i] : kNoValue.value}};
        isModel ? AddFromModel(news) : news_.push_back(news);
    }
    // Whoever has a delay tells this, too. Who tells already does not stay for it: a model may go
    // on for ever.
    if (!isModel || isHandedOver_ || (delaysCount_ > 0 && !teller_)) return S_OK;
    isHandedOver_ = true;
    ++delaysCount_;
    lock.unlock();
    const TComPtr owner = &owner_;
    auto tell = Orvel::Core::MakeCommand([this, owner] { TellHandedOver(); });
    if (!CHostThread::InvokeAsync(std::move(tell))) TellHandedOver();
    return S_OK;
}

HRESULT CHostCallback::Tell(IMediaParamsUICallback& host, ENews kind, DWORD* indices, DWORD count,
                            float* values) {
    switch (kind) {
        case ENews::kBegin:
            return host.ParamsBeginCapture(indices, count);
        case ENews::kValue:
            return host.ParamsChanged(indices, count, values);
        default:
            return host.ParamsEndCapture(indices, count);
    }
}

bool CHostCallback::IsHeard(DWORD index, float value) const {
    const CValue heard = heard_;
    return index == heard.index && value == heard.value;
}

CHostCallback::CQueue CHostCallback::MakeQueue() {
    CQueue queue;
    // For a block full of controllers. More take memory once, and what stays unused takes none.
    queue.reserve(16384);
    return queue;
}

void CHostCallback::AddFromModel(const CNews& news) {
    constexpr std::size_t kLongQueue = 100;
    const auto last = std::find_if(news_.rbegin(), news_.rend(), [&](const CNews& other) {
        return other.param.index == news.param.index;
    });
    const auto follows = [&](ENews first, ENews second) {
        return last->kind == first && news.kind == second;
    };
    if (news_.size() < kLongQueue || last == news_.rend()) {
        news_.push_back(news);
    } else if (follows(ENews::kValue, ENews::kValue)) {
        last->param = news.param;
    } else if (follows(ENews::kEnd, ENews::kBegin)) {
        news_.erase(std::next(last).base());
    } else {
        news_.push_back(news);
    }
}

void CHostCallback::EndDelay() {
    std::unique_lock lock(lock_);
    // One at a time tells, also what comes meanwhile.
    while (!teller_ && !isHandedOver_ && !news_.empty()) TellNews(lock);
    --delaysCount_;
}

void CHostCallback::TellHandedOver() {
    std::unique_lock lock(lock_);
    hasTold_.wait(lock, [this] { return !teller_; });
    while (!news_.empty()) TellNews(lock);
    isHandedOver_ = false;
    --delaysCount_;
}

void CHostCallback::TellNews(std::unique_lock<std::mutex>& lock) {
    teller_ = GetCurrentThreadId();
    news_.swap(told_);
    for (CNews& news : told_) {
        // It may take the callback back meanwhile.
        TComPtr host = callback_;
        lock.unlock();
        heard_ = news.param;
        if (host) Tell(*host.Get(), news.kind, &news.param.index, 1, &news.param.value);
        host.Reset();
        lock.lock();
    }
    heard_ = kNoValue;
    told_.clear();
    teller_ = 0;
    hasTold_.notify_all();
}

}  // namespace OrvelExt::DXPlugin
