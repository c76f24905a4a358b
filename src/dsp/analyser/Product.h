#pragma once

#include "dsp/FilterProductInfo.h"

namespace PluginsFilters {

// What the plug-in is called, and the ids by which hosts know it.

inline constexpr char kFilterClassId[] = "{1AAD9718-F920-440E-B7D5-583624E7326C}";
inline constexpr char kPropertyPageClassId[] = "{0FEEC2C7-717E-495F-BCEF-FE65B9AC8514}";

inline constexpr char kPackageName[] = "Marvane's Spectrel 2";
inline constexpr char kPackageEdition[] = "Stereo";
inline constexpr char kLegalNotice[] = "Copyright Marvane Audio. All rights reserved.";

/// In Hz: how often the host wrapper asks for new curves.
inline constexpr double kRefreshRate = 50.0;

/// The plug-in's own, which is not that of the filter inside it.
const Orvel::Audio::DSP::IConstFilterProductInfo& GetPluginProductInfo();

}  // namespace PluginsFilters
