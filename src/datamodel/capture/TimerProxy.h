#pragma once

#include "core/Listener.h"
#include "core/system/AliveMark.h"
#include "core/system/RefreshTimer.h"
#include "datamodel/capture/CaptureObjectProxy.h"

#include <atomic>
#include <thread>

namespace Orvel::DataModel {

/// What proxies share that follow their source by a timer. The source may change on any thread,
/// which costs that thread one flag; all that a proxy announces it announces on the timer's thread,
/// where it belongs, at most once per tick. A gesture shorter than that goes unnoticed.
///
/// The source must have providers that several threads may use, and outlive the proxy. A listener
/// may destroy the proxy.
template <class T, class Info, class TSource>
class TTimerProxy : public virtual Core::TConstCapture<>,
                    public virtual TIConstCaptureObjectTimerProxy<TIConstCaptureObject<T, Info>>,
                    protected System::CAliveMark {
public:
    Core::IEventProvider& GetValueChangedEventProvider() override { return valueChanged_; }
    const Info& GetInfo() const override { return source_.GetInfo(); }

    void SetRefreshTime(int periodMs) override { timer_.SetRefreshTime(periodMs); }
    int GetRefreshTime() const override { return timer_.GetRefreshTime(); }

    /// A paused proxy announces nothing that its source does. The first tick afterwards catches up.
    bool IsPaused() const { return paused_; }
    void SetPaused(bool paused) { paused_ = paused; }

    /// The timer's tick: a gesture begins before the values that it brings, and ends after them.
    virtual void RefreshTick() {
        if (paused_) return;
        const bool captured = source_.IsCaptured();
        WhileAlive(
            [&] {
                if (captured) this->Begin();
            },
            [&] { this->UpdateValue(); },
            [&] {
                // A listener may have begun the next gesture.
                if (!captured && !source_.IsCaptured()) this->End();
            });
    }

protected:
    TTimerProxy(TSource& source, System::ITimerProvider& timers)
        : source_(source),
          timer_(&timers, this, &TTimerProxy::RefreshTick, 50),
          sourceChanged_(source.GetValueChangedEventProvider(), this,
                         &TTimerProxy::OnSourceValueChanged) {
        this->StoreCaptured(source.IsCaptured());
    }

    TSource& GetSource() const { return source_; }
    /// Whether the source has changed since the last call.
    bool TakeChange() { return hasChanged_.exchange(false); }
    void NotifyValueChanged() { valueChanged_.Notify(); }

    /// For a proxy that already shows what it writes: the source's answer is no news, but what
    /// others write meanwhile is.
    template <class TWritableSource>
    void WriteWithoutEcho(TWritableSource& source, T value) {
        hasChanged_ = false;
        writer_ = std::this_thread::get_id();
        WhileAlive([&] { source.SetValue(value); }, [&] { writer_ = std::thread::id(); });
    }

private:
    void OnSourceValueChanged() {
        std::thread::id writer = std::this_thread::get_id();
        if (!writer_.compare_exchange_strong(writer, std::thread::id())) hasChanged_ = true;
    }

    TSource& source_;
    Core::CEventProvider valueChanged_;
    std::atomic<bool> hasChanged_ = false;
    std::atomic<std::thread::id> writer_;  // whose next event is the echo
    bool paused_ = false;
    System::TRefreshTimer<TTimerProxy> timer_;
    Core::TListener<TTimerProxy> sourceChanged_;
};

}  // namespace Orvel::DataModel
