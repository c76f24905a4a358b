#pragma once

#include "platform/media/BaseFilter.h"
#include "platform/media/BasePins.h"

/// The first or the last filter of the chain. The constructor of `Pin` takes the filter and its
/// lock.
template <class Pin>
class TOnePinFilter : private CCritSec, public CBaseFilter {
public:
    TOnePinFilter() : CBaseFilter(nullptr, this, GUID_NULL), pin(this, this) {}

    int GetPinCount() override { return 1; }
    CBasePin* GetPin(int index) override { return index == 0 ? &pin : nullptr; }

    Pin pin;
};
