#include "host/Plugin.h"

#include "datamodel/objects/CurveInfo.h"
#include "dsp/analyser/Product.h"
#include "dsp/analyser/Spectrel.h"
#include "host/Options.h"
#include "host/Output.h"
#include "math/Function.h"
#include "platform/ClassObjects.h"
#include "platform/Path.h"
#include "platform/Registry.h"
#include "platform/WideText.h"
#include "platform/media/MemoryStream.h"
#include "plugin/GUIConnections.h"
#include "plugin/PluginGUI.h"
#include "serialization/XmlDataObject.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>
#include <sstream>
#include <system_error>
#include <vector>

using Orvel::Audio::Plugin::IPluginGUI;
using Orvel::Serialization::CXmlDataObject;
using OrvelExt::DXPlugin::IDXCustomData;

namespace {

/// A saved state consists of a version of this many bytes, the length of an XML text, and the text.
constexpr std::size_t kVersionSize = 24;

struct CCurve {
    std::string name;
    double lowest;
    double highest;
    std::unique_ptr<const Orvel::Math::IFunction> function;
};

/// Returns whether the content is a complete state, whose text the plug-in can parse.
bool IsState(const std::string& content) {
    DWORD length = 0;
    const std::size_t start = kVersionSize + sizeof length;
    if (content.size() < start) return false;
    std::memcpy(&length, content.data() + kVersionSize, sizeof length);
    if (content.size() - start < length) return false;
    const std::string text = content.substr(start, length);
    return CXmlDataObject("").LoadFromText(text.c_str(), std::strlen(text.c_str()));
}

/// Returns copies of the current curves. Any thread may call this.
std::vector<CCurve> GetCurves(const TComPtr<IBaseFilter>& filter) {
    const auto data = filter.Query<IDXCustomData>();
    auto* const curves = data ? data->GetGUIConnections()->GetOutputCurves() : nullptr;
    std::vector<CCurve> copies;
    for (int i = 0; curves && i < curves->GetCount(); ++i) {
        auto& curve = curves->GetAt(i);
        const auto& frequency = curve.GetInfo().GetXInfo();
        copies.push_back({curve.GetInfo().GetName(), frequency.GetMin(), frequency.GetMax(),
                          std::unique_ptr<const Orvel::Math::IFunction>(curve.GetValue())});
    }
    return copies;
}

/// Returns the frequency at which the curve is highest.
double FindPeak(const CCurve& curve) {
    constexpr int kStepsPerHz = 10;  // for peaks that are only a few hertz wide
    std::vector<double> levels;
    for (int i = 0; i <= (curve.highest - curve.lowest) * kStepsPerHz; ++i) {
        levels.push_back(
            curve.function->GetValue(curve.lowest + static_cast<double>(i) / kStepsPerHz));
    }
    auto peak = std::ranges::max_element(levels);
    // The analyser shows tones below bin 1 in bin 1, and the curve is flat up to there: the peak is
    // at the end of the flat part. Silence is flat everywhere, and stays at the lowest frequency.
    if (peak == levels.begin()) {
        const auto flatEnd = std::ranges::adjacent_find(levels, std::ranges::not_equal_to());
        if (flatEnd != levels.end()) peak = flatEnd;
    }
    return curve.lowest + static_cast<double>(peak - levels.begin()) / kStepsPerHz;
}

}  // namespace

CPlugin::CPlugin(const std::string& modulePath) {
    void* filter = nullptr;
    const std::string path = Platform::FromNativePath(std::filesystem::absolute(modulePath));
    if (FAILED(RegisterModule(path.c_str())) ||
        FAILED(CoCreateInstance(Platform::MakeGuid(PluginsFilters::kFilterClassId), nullptr,
                                IBaseFilter::kId, &filter))) {
        const std::string error = Platform::GetRegistryError();
        throw CInputError(error.empty() ? "Cannot load the plug-in '" + modulePath + "'"
                                        : "Cannot register the plug-in in " + error);
    }
    *filter_.Receive() = static_cast<IBaseFilter*>(filter);
    params_ = filter_.Query<IMediaParams>();
}

CPlugin::~CPlugin() {
    params_.Reset();
    filter_.Reset();
    CoFreeUnusedLibraries();
}

TComPtr<IPin> CPlugin::FindPin(PIN_DIRECTION wanted) const {
    TComPtr<IEnumPins> pins;
    TComPtr<IPin> pin;
    filter_->EnumPins(pins.Receive());
    while (pins->Next(pin.Receive()) == S_OK) {
        PIN_DIRECTION direction;
        if (SUCCEEDED(pin->QueryDirection(&direction)) && direction == wanted) return pin;
    }
    return nullptr;
}

void CPlugin::LoadState(const std::string& path) {
    std::ostringstream content;
    content << std::ifstream(path, std::ios::binary).rdbuf();
    const TComPtr<IStream> stream = new CMemoryStream(content.str());
    // Check the content first: the plug-in accepts any content, and resets its program if that is
    // not a state.
    if (!IsState(content.str()) || FAILED(filter_.Query<IPersistStream>()->Load(stream.Get()))) {
        throw CInputError("Cannot load the state '" + path + "'");
    }
}

void CPlugin::SaveState(const std::string& path) const {
    const TComPtr<CMemoryStream> stream = new CMemoryStream;
    if (FAILED(filter_.Query<IPersistStream>()->Save(stream.Get(), TRUE))) {
        throw CInputError("Cannot get the plug-in's state");
    }
    SaveFile("state", path, stream->GetContent());
}

IPluginGUI& CPlugin::GetEditor() const { return *filter_.Query<IDXCustomData>()->GetPluginGUI(); }

void CPlugin::SetSkin(const std::string& path) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) {
        throw CInputError("Cannot load the skin '" + path + "'");
    }
    // The same settings as in a preset with a skin of its own.
    CXmlDataObject state("GUI");
    GetEditor().Serialize(state);
    state.WriteBool("useDefault", false);
    state.WriteString("skinFile",
                      Platform::FromNativePath(std::filesystem::absolute(path)).c_str());
    GetEditor().DeSerialize(state);
}

bool CPlugin::ShowsGlobalSkin() const {
    CXmlDataObject state("GUI");
    bool isGlobal = false;
    return GetEditor().Serialize(state) && state.ReadBool("useDefault", isGlobal) && isGlobal;
}

void CPlugin::SetValue(int index, float value) {
    if (FAILED(params_->SetParam(index, value))) {
        throw CInputError("There is no parameter " + std::to_string(index));
    }
}

double CPlugin::GetMeasuringLength() const {
    using PluginsFilters::CSpectrel;
    const auto data = filter_.Query<IDXCustomData>();
    // Parameter 0 is the bypass.
    const double precision =
        data->GetGUIConnections()->GetInputParams()->GetAt(1 + CSpectrel::kPrecision).GetValue();
    // The analyser may skip the start of the sound, and then needs a whole FFT frame.
    return 2.5 * CSpectrel::GetFrameLength(static_cast<int>(std::lrint(precision)));
}

void CPlugin::ListParams() const {
    const auto infos = filter_.Query<IMediaParamInfo>();
    DWORD count = 0;
    infos->GetParamCount(&count);
    for (DWORD i = 0; i < count; ++i) {
        MP_PARAMINFO info{};
        float value = 0.0f;
        infos->GetParamInfo(i, &info);
        params_->GetParam(i, &value);
        std::printf("%u\t%s\t%s\t%g..%g\t%g\t%g\n", i, WideCharToMultiByte(info.szLabel).c_str(),
                    WideCharToMultiByte(info.szUnitText).c_str(), info.mpdMinValue,
                    info.mpdMaxValue, info.mpdNeutralValue, value);
    }
}

void CPlugin::PrintLevels(double frequency) const {
    for (const CCurve& curve : GetCurves(filter_)) {
        std::printf("%s\t%.10g\t%.3f\n", curve.name.c_str(), frequency,
                    curve.function->GetValue(frequency));
    }
}

void CPlugin::PrintPeaks() const {
    for (const CCurve& curve : GetCurves(filter_)) {
        const double peak = FindPeak(curve);
        std::printf("%-25s %8.0f Hz %8.2f dB\n", curve.name.c_str(), peak,
                    curve.function->GetValue(peak));
    }
}
