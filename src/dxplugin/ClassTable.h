#pragma once

#include "platform/Unknown.h"
#include "platform/media/FilterSetup.h"

#include <span>

namespace OrvelExt::DXPlugin {

/// A class that hosts create by its id.
struct CClassEntry {
    const CLSID* classId;
    /// Null, and the reason in `result`, when that fails.
    CUnknown* (*create)(IUnknown* outer, HRESULT* result);
    /// Null but for filters, which are also registered for hosts that look for plug-ins.
    const AMOVIESETUP_FILTER* setup;
};

std::span<const CClassEntry> GetClasses();

/// What the registry tells of the filter.
const AMOVIESETUP_FILTER& GetFilterSetup();

/// Hosts offer MIDI only to registered instruments. Whether all filters of this module are.
bool IsRegisteredAsSoftSynth();

}  // namespace OrvelExt::DXPlugin
