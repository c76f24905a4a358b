#pragma once

#include "dsp/FilterProductInfo.h"

namespace PluginsFilters {

// The names of the plug-in, and the ids by which hosts identify it.

inline constexpr char kFilterClassId[] = "{1AAD9718-F920-440E-B7D5-583624E7326C}";
inline constexpr char kPropertyPageClassId[] = "{0FEEC2C7-717E-495F-BCEF-FE65B9AC8514}";

inline constexpr char kPackageName[] = "Marvane's Spectrel 2";
inline constexpr char kPackageEdition[] = "Stereo";
inline constexpr char kLegalNotice[] = "Copyright Marvane Audio. All rights reserved.";

/// How often the plug-in updates its curves, in Hz.
inline constexpr double kRefreshRate = 50.0;

/// Returns the product info of the plug-in. The filter inside has its own.
const Orvel::Audio::DSP::IConstFilterProductInfo& GetPluginProductInfo();

}  // namespace PluginsFilters
