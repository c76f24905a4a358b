#pragma once

#include "core/Listener.h"
#include "core/system/AliveMark.h"
#include "core/system/RefreshTimer.h"
#include "datamodel/capture/CaptureObjectProxy.h"

#include <atomic>
#include <thread>

namespace Orvel::DataModel {

/// Base class of proxies that check their source on a timer. The source may change on any thread,
/// where the proxy only sets a flag. The proxy must be used on the timer's thread, where it fires
/// its events. It notices changes of the source only on ticks, so it misses a gesture that is
/// shorter than the time between two.
///
/// The source must outlive the proxy, and its event providers must be thread-safe. A listener may
/// destroy the proxy.
template <class T, class Info, class TSource>
class TTimerProxy : public virtual Core::TConstCapture<>,
                    public virtual TIConstCaptureObjectTimerProxy<TIConstCaptureObject<T, Info>>,
                    protected System::CAliveMark {
public:
    Core::IEventProvider& GetValueChangedEventProvider() override { return valueChanged_; }
    const Info& GetInfo() const override { return source_.GetInfo(); }

    void SetRefreshTime(int periodMs) override { timer_.SetRefreshTime(periodMs); }
    int GetRefreshTime() const override { return timer_.GetRefreshTime(); }

    /// A paused proxy fires no events for its source. The first tick after the pause fires them.
    bool IsPaused() const { return paused_; }
    void SetPaused(bool paused) { paused_ = paused; }

    /// Called on each timer tick. A gesture begins before the proxy notifies of its values, and
    /// ends after that.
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

    /// Writes a value that the proxy already shows. The event that this write causes is ignored,
    /// but other changes meanwhile are not.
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
    std::atomic<std::thread::id> writer_;  // the thread whose next event `WriteWithoutEcho` causes
    bool paused_ = false;
    System::TRefreshTimer<TTimerProxy> timer_;
    Core::TListener<TTimerProxy> sourceChanged_;
};

}  // namespace Orvel::DataModel
