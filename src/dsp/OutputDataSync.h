#pragma once

#include <atomic>
#include <cstdint>
#include <utility>

namespace Orvel::Audio::DSP {

class IFilter;

/// Says when a filter's outputs are to be computed and published: not after every block, but at a
/// rate.
class IOutputDataSync {
public:
    virtual ~IOutputDataSync() = default;

    virtual bool IsTimeToUpdate() const = 0;
    virtual void ResetCounter() = 0;
    /// In Hz; with 0, outputs are due after every block.
    virtual void SetRefreshRate(double rate) = 0;
    virtual double GetRefreshRate() const = 0;
};

/// Counts the samples that its owner reports. Any thread may set the refresh rate meanwhile.
class COutputDataSync : public virtual IOutputDataSync {
public:
    /// Makes outputs due at once. The next time comes early by a part of the period, which spreads
    /// the work of many instances that start together.
    void SetSampleRate(double sampleRate, double earlyPart = 0.0);
    void CountSamples(int count) { counter_ += count; }

    bool IsTimeToUpdate() const override { return counter_ >= GetPeriod(); }
    void ResetCounter() override { counter_ = std::exchange(headStart_, 0); }
    void SetRefreshRate(double rate) override { refreshRate_ = rate; }
    double GetRefreshRate() const override { return refreshRate_; }

private:
    /// The samples between two updates.
    int GetPeriod() const;

    std::int64_t counter_ = 0;  // samples since the last reset
    int headStart_ = 0;         // what the next reset starts with
    std::atomic<double> refreshRate_ = 0.0;
    double sampleRate_ = 0.0;
};

/// Stands for those of two filters, as far as they have any: outputs are due when one says so.
class COutputDataSyncMux : public virtual IOutputDataSync {
public:
    COutputDataSyncMux(IFilter* first, IFilter* second) : filters_{first, second} {}

    /// Null when neither filter has one.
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
