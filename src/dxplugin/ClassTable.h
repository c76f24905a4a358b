#pragma once

#include "platform/Unknown.h"
#include "platform/media/FilterSetup.h"

#include <span>

namespace OrvelExt::DXPlugin {

/// A class that hosts can create by its id.
struct CClassEntry {
    const CLSID* classId;
    /// Returns null and an error code in `result` on failure.
    CUnknown* (*create)(IUnknown* outer, HRESULT* result);
    /// Null unless the class is a filter. Filters are also registered where hosts look for
    /// plug-ins.
    const AMOVIESETUP_FILTER* setup;
};

std::span<const CClassEntry> GetClasses();

/// Returns the description of the plug-in for the registry.
const AMOVIESETUP_FILTER& GetFilterSetup();

/// Returns whether all filters of this module are registered as instruments. Hosts send MIDI only
/// to instruments.
bool IsRegisteredAsSoftSynth();

}  // namespace OrvelExt::DXPlugin
