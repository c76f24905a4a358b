/*
 * Supplies the product info of the plug-in as a whole, created on the first call.
 */
#include "dsp/analyser/Product.h"

const Orvel::Audio::DSP::IConstFilterProductInfo& PluginsFilters::GetPluginProductInfo() {
    static const Orvel::Audio::DSP::CFilterProductInfo info(
        "Marvane's Spectrel 2 (Stereo)", "2.01", kLegalNotice, "", 0, "MV Spectrel 2 (Stereo)");
    return info;
}
