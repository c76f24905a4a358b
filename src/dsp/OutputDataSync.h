#pragma once

#include <atomic>
#include <cstdint>
#include <utility>

namespace Orvel::Audio::DSP {

class IFilter;

/// Decides when to compute and publish a filter's outputs: at a certain rate, instead of after
/// every block.
class IOutputDataSync {
public:
    virtual ~IOutputDataSync() = default;

    virtual bool IsTimeToUpdate() const = 0;
    virtual void ResetCounter() = 0;
    /// In Hz; with 0, outputs are due after every block.
    virtual void SetRefreshRate(double rate) = 0;
    virtual double GetRefreshRate() const = 0;
};

/// Measures the time by counting samples. Any thread may set the refresh rate.
class COutputDataSync : public virtual IOutputDataSync {
public:
    /// Makes outputs due at once. The update after that comes early by `earlyPart` of a period, in
    /// [0, 1]: different values spread the work of many instances that start together.
    void SetSampleRate(double sampleRate, double earlyPart = 0.0);
    void CountSamples(int count) { counter_ += count; }

    bool IsTimeToUpdate() const override { return counter_ >= GetPeriod(); }
    void ResetCounter() override { counter_ = std::exchange(headStart_, 0); }
    void SetRefreshRate(double rate) override { refreshRate_ = rate; }
    double GetRefreshRate() const override { return refreshRate_; }

private:
    /// Returns the number of samples between two updates.
    int GetPeriod() const;

    std::int64_t counter_ = 0;  // samples since the last reset
    int headStart_ = 0;         // the value of `counter_` after the next reset
    std::atomic<double> refreshRate_ = 0.0;
    double sampleRate_ = 0.0;
};

/// Combines the `IOutputDataSync` objects of two filters: outputs are due if they are due for
/// either filter. Filters without such an object are ignored.
class COutputDataSyncMux : public virtual IOutputDataSync {
public:
    COutputDataSyncMux(IFilter* first, IFilter* second) : filters_{first, second} {}

    /// Returns null if neither filter has one.
    IOutputDataSync* GetOutputDataSync();

    bool IsTimeToUpdate() const override;
    void ResetCounter() override;
    void SetRefreshRate(double rate) override;
    double GetRefreshRate() const override;

private:
    template <class TAction>
    void ForEach(TAction action) const;

    IFilter* const filters_[2];
};

}  // namespace Orvel::Audio::DSP
