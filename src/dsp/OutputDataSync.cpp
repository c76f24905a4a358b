/*
 * Times a filter's output updates by counted samples, and merges the timing of two filters. The
 * merging class has no counter of its own: it forwards each call to the objects that its filters
 * return at that moment.
 */
#include "dsp/OutputDataSync.h"

#include "core/Numbers.h"
#include "dsp/Filter.h"

#include <algorithm>

namespace Orvel::Audio::DSP {

void COutputDataSync::SetSampleRate(double sampleRate, double earlyPart) {
    sampleRate_ = sampleRate;
    counter_ = GetPeriod();
    // With a period of 480 samples and `earlyPart` 0.25, the first reset starts the count at 120:
    // the next update is due after 360 samples, later ones after 480.
    headStart_ = Core::ToInt(earlyPart * GetPeriod());
}

int COutputDataSync::GetPeriod() const {
    // Read once, since another thread could set 0 between the test and the division.
    const double rate = refreshRate_;
    return rate == 0.0 ? 0 : Core::ToInt(sampleRate_ / rate);
}

template <class TAction>
void COutputDataSyncMux::ForEach(TAction action) const {
    for (IFilter* filter : filters_) {
        if (IOutputDataSync* const sync = filter->GetOutputDataSync()) action(*sync);
    }
}

IOutputDataSync* COutputDataSyncMux::GetOutputDataSync() {
    bool any = false;
    ForEach([&](IOutputDataSync&) { any = true; });
    return any ? this : nullptr;
}

bool COutputDataSyncMux::IsTimeToUpdate() const {
    bool due = false;
    ForEach([&](IOutputDataSync& sync) { due = due || sync.IsTimeToUpdate(); });
    return due;
}

// Both counters restart even if only one was due, so the shorter period sets the pace.
void COutputDataSyncMux::ResetCounter() {
    ForEach([](IOutputDataSync& sync) { sync.ResetCounter(); });
}

void COutputDataSyncMux::SetRefreshRate(double rate) {
    ForEach([=](IOutputDataSync& sync) { sync.SetRefreshRate(rate); });
}

double COutputDataSyncMux::GetRefreshRate() const {
    double highest = 0.0;
    ForEach([&](IOutputDataSync& sync) { highest = std::max(highest, sync.GetRefreshRate()); });
    return highest;
}

}  // namespace Orvel::Audio::DSP
