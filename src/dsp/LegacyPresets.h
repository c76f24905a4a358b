#pragma once

#include "core/CharString.h"
#include "dsp/ParamsValues.h"

#include <utility>
#include <vector>

namespace Orvel::Audio::DSP {

/// A preset that is built into a filter.
class ILegacyPreset {
public:
    virtual ~ILegacyPreset() = default;

    /// 0: the parameters get the values of the preset. 1: each parameter whose value in the preset
    /// is not 0 gets a random value.
    virtual int GetType() const = 0;
    virtual const char* GetName() const = 0;
    virtual const char* GetAuxText() const = 0;
    /// Returns one value for each input parameter of the filter.
    virtual const Containers::IConstValueVector<double>& GetParamsValues() const = 0;
};

class ILegacyPresets {
public:
    virtual ~ILegacyPresets() = default;

    virtual int GetCount() const = 0;
    virtual int GetAuxValue() const = 0;
    virtual const ILegacyPreset* GetAt(int index) const = 0;
};

class CLegacyPreset : public virtual ILegacyPreset {
public:
    CLegacyPreset(int type, const char* name, const char* auxText,
                  const Containers::IConstValueVector<double>& values)
        : type_(type), name_(name), auxText_(auxText), values_(values) {}

    int GetType() const override { return type_; }
    const char* GetName() const override { return name_.GetString(); }
    const char* GetAuxText() const override { return auxText_.GetString(); }
    const Containers::IConstValueVector<double>& GetParamsValues() const override {
        return values_;
    }

private:
    int type_;
    Core::CCharString name_;
    Core::CCharString auxText_;
    CParamsValues values_;
};

class CLegacyPresets : public virtual ILegacyPresets {
public:
    explicit CLegacyPresets(std::vector<CLegacyPreset> presets = {}, int auxValue = 0)
        : presets_(std::move(presets)), auxValue_(auxValue) {}

    int GetCount() const override { return static_cast<int>(presets_.size()); }
    int GetAuxValue() const override { return auxValue_; }
    const ILegacyPreset* GetAt(int index) const override { return &presets_[index]; }

private:
    const std::vector<CLegacyPreset> presets_;
    const int auxValue_;
};

}  // namespace Orvel::Audio::DSP
