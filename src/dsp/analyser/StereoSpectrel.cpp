/*
 * Adds four curves to those of the two channel analysers: the average and the maximum of both
 * instant spectra and of both peak spectra. The list holds the four channel curves first, left
 * before right, and then the combined ones. Each publishing fetches the channel curves again,
 * links the combined ones to them and moves the change flags of the channels into the flags of
 * this class.
 */
#include "dsp/analyser/StereoSpectrel.h"

#include "dsp/analyser/Product.h"
#include "math/FunctionsLibrary.h"

#include <new>

namespace PluginsFilters {

using namespace Orvel;
using namespace Orvel::Audio::DSP;
using namespace Orvel::DataModel::Objects;
using namespace Orvel::Math::FunctionsLibrary;

namespace {

/// A curve that is computed from the same curve of both channels.
struct CCombinedCurve {
    const char* name;
    int channelCurve;
    Math::IBinaryFunction* (*getFunction)();
};

constexpr CCombinedCurve kCombined[] = {
    {"Average Instant Spectrum", CSpectrel::kInstant, GetAverageFunction},
    {"Average Peak Spectrum", CSpectrel::kPeak, GetAverageFunction},
    {"Max Instant Spectrum", CSpectrel::kInstant, GetMaxFunction},
    {"Max Peak Spectrum", CSpectrel::kPeak, GetMaxFunction},
};

}  // namespace

CStereoSpectrel::CStereoSpectrel() {
    // Each analyser has drawn its own random offset. With different ones, the combined curves
    // would mix spectra measured at different moments.
    right_.SetStartOffset(left_.GetStartOffset());
    const ICurvesInfo& channels = TStereoFromMonoFilter::GetOutputCurvesInfo();
    curvesInfo_.Assign(channels);
    curvesInfo_.SetSize(kCurvesCount, true);
    for (int i = 0; i < kCombinedCurves; ++i) {
        const IConstCurveInfo& source = channels.GetAt(kCombined[i].channelCurve);
        curvesInfo_.GetStorage()[kChannelCurves + i] =
            CCurveInfo(kCombined[i].name, source.GetXInfo(), source.GetYInfo());
    }
    LinkCombinedCurves();
}

// The copied channels draw new offsets, so these are matched again. The curve pointers are linked
// afresh, as they must lead to the channels of this copy.
CStereoSpectrel::CStereoSpectrel(const CStereoSpectrel& other)
    : TStereoFromMonoFilter(other),
      curvesDirty_(other.curvesDirty_),
      curvesInfo_(other.curvesInfo_) {
    right_.SetStartOffset(left_.GetStartOffset());
    LinkCombinedCurves();
}

std::unique_ptr<IFilter> CStereoSpectrel::Clone() const {
    return std::unique_ptr<IFilter>(new (std::nothrow) CStereoSpectrel(*this));
}

const IConstFilterProductInfo& CStereoSpectrel::GetProductInfo() const {
    static const CFilterProductInfo info("Marvane's Spectrel (Stereo)", "2.0", kLegalNotice,
                                         "Spectrum Analyzer (Stereo)", 7, "");
    return info;
}

void CStereoSpectrel::LinkCombinedCurves() {
    // The call names the base class because the override returns `curvesValues_`, the very list
    // being filled here.
    const IConstCurvesValues& channels = TStereoFromMonoFilter::GetOutputCurvesValues();
    auto& curves = curvesValues_.GetStorage();
    for (int i = 0; i < kChannelCurves; ++i) curves[i] = &channels.GetValueAt(i);
    for (int i = 0; i < kCombinedCurves; ++i) {
        const auto& [name, channelCurve, getFunction] = kCombined[i];
        // For "Max Peak Spectrum", `channelCurve` is 1: it combines curves 1 and 2 + 1 = 3 and is
        // stored at 4 + 3 = 7.
        combinedCurves_[i].SetFunctions(
            curves[channelCurve], curves[CSpectrel::kCurvesCount + channelCurve], getFunction());
        curves[kChannelCurves + i] = &combinedCurves_[i];
    }
}

void CStereoSpectrel::PublishOutputs() {
    TStereoFromMonoFilter::PublishOutputs();
    LinkCombinedCurves();

    IDirtyFlags& channelsDirty = TStereoFromMonoFilter::GetOutputCurvesDirty();
    bool isChanged = false;
    for (int i = 0; i < kChannelCurves; ++i) {
        if (!channelsDirty.GetAt(i).IsDirty()) continue;
        // Without this, an old change would be reported again at the next publishing.
        channelsDirty.GetAt(i).ClearDirty();
        curvesDirty_.SetDirty(i);
        isChanged = true;
    }
    for (int i = kChannelCurves; i < kCurvesCount && isChanged; ++i) curvesDirty_.SetDirty(i);
}

}  // namespace PluginsFilters
