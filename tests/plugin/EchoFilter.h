/*
 * Gives plug-in tests a filter whose outputs follow its inputs in two steps. `SetProperties` takes
 * changed inputs over into `values_` and marks them; `PublishOutputs` passes them on to
 * `published_`, raises the flags in `dirty_` and clears the marks. Texts, curves, surfaces and
 * custom properties therefore appear only after publishing, while numeric outputs are read
 * directly from `values_`. There is one output of each kind, which is why the code looks only at
 * index 0.
 */
#pragma once

#include "core/ValueVector.h"
#include "dsp/FilterProperties.h"
#include "dsp/LegacyPresets.h"
#include "tests/dsp/DoublingFilter.h"

namespace Orvel::Audio::Plugin {

/// A filter with one input and one output of every kind, which copies its inputs to its outputs. It
/// can have a built-in preset of each type.
class CEchoFilter : public DSP::CDoublingFilter {
public:
    explicit CEchoFilter(bool hasPresets = true) {
        using namespace DataModel::Objects;
        const CParamInfo param(kContinuous, 0.0, 10.0, 1.0, "", "", "", nullptr);
        inputs_.params.SetSize(1, true);
        inputs_.params.GetStorage()[0] = param;
        inputs_.strings.SetSize(1, true);
        inputs_.strings.GetStorage()[0].SetDefaultText("empty");
        outputs_.params.SetSize(1, true);
        outputs_.params.GetStorage()[0] = param;
        outputs_.strings.SetSize(1, true);
        outputs_.curves.SetSize(1, true);
        outputs_.surfaces.SetSize(1, true);
        outputs_.customProperties.SetSize(1, true);
        // Both sets are laid out after this filter, so they are filled once the sizes above are
        // set.
        values_.ResetToDefaults(*this);
        published_.ResetToDefaults(*this);
        // `presets_` stays empty then, and `GetLegacyPresets` returns those of the base class.
        if (!hasPresets) return;
        DSP::CParamsValues seven(values_.GetParamsValues()), any(seven);
        seven.SetValueAt(0, 7.0);
        presets_.emplace(
            std::vector<DSP::CLegacyPreset>{{0, "Seven", "", seven}, {1, "Anything", "", any}});
    }

    void SetProperties(const DSP::IConstFilterProperties& properties) override {
        ++updates;
        // The cast to a reference throws `std::bad_cast` if the properties are of another class.
        values_.AssignChanged(dynamic_cast<const DSP::CFilterProperties&>(properties));
        for (int kind = 0; kind < DSP::kPropertyKinds; ++kind) {
            // Marks add up over several calls until `PublishOutputs` clears them, so a change is
            // not lost if the next call brings none.
            if (properties.GetDirty(kind).GetAt(0).IsDirty()) values_.SetDirty(kind, 0);
        }
    }
    void PublishOutputs() override {
        published_.AssignChanged(values_);
        for (int kind = 0; kind < DSP::kPropertyKinds; ++kind) {
            // Flags are only raised here. Resetting them is left to the code that gets them
            // through the getters below.
            if (values_.GetDirty(kind).GetAt(0).IsDirty()) dirty_[kind].SetDirty(0);
        }
        // This has to come last, since the loop above still reads the marks.
        values_.ClearDirty();
    }

    const DSP::IConstParamsValues& GetOutputParamsValues() const override {
        // Unlike the other outputs, these are visible right after `SetProperties`, without
        // publishing.
        return values_.GetParamsValues();
    }
    const DSP::IConstStringsValues& GetOutputStringsValues() const override {
        return published_.GetStringsValues();
    }
    DSP::IDirtyFlags& GetOutputStringsDirty() override { return dirty_[DSP::kStrings]; }
    const DSP::IConstCurvesValues& GetOutputCurvesValues() const override {
        return published_.GetCurvesValues();
    }
    DSP::IDirtyFlags& GetOutputCurvesDirty() override { return dirty_[DSP::kCurves]; }
    const DSP::IConstSurfacesValues& GetOutputSurfacesValues() const override {
        return published_.GetSurfacesValues();
    }
    DSP::IDirtyFlags& GetOutputSurfacesDirty() override { return dirty_[DSP::kSurfaces]; }
    const DSP::IConstCustomPropertiesValues& GetOutputCustomPropertiesValues() const override {
        return published_.GetCustomPropertiesValues();
    }
    DSP::IDirtyFlags& GetOutputCustomPropertiesDirty() override {
        return dirty_[DSP::kCustomProperties];
    }
    const DSP::ILegacyPresets& GetLegacyPresets() const override {
        return presets_ ? *presets_ : CDoublingFilter::GetLegacyPresets();
    }

    int updates = 0;  // calls of `SetProperties`

private:
    DSP::CFilterProperties values_;
    DSP::CFilterProperties published_;  // the outputs that other threads may read
    // The index is a kind such as `DSP::kCurves`. Each set has a single flag for the single object
    // of its kind.
    DSP::CDirtyFlags dirty_[DSP::kPropertyKinds] = {DSP::CDirtyFlags(1), DSP::CDirtyFlags(1),
                                                    DSP::CDirtyFlags(1), DSP::CDirtyFlags(1),
                                                    DSP::CDirtyFlags(1)};
    std::optional<DSP::CLegacyPresets> presets_;
};

}  // namespace Orvel::Audio::Plugin
