#pragma once

#include "dxplugin/DXCustomData.h"
#include "platform/media/Filter.h"
#include "platform/media/MediaParams.h"

#include <string>

/// The plug-in as a host finds it: by its class id in the registry. Everything goes through its COM
/// interfaces.
class CPlugin {
public:
    /// Loads the module and lets it register itself. Throws `CInputError`.
    explicit CPlugin(const std::string& modulePath);
    /// Unloads the module, too.
    ~CPlugin();

    CPlugin(const CPlugin&) = delete;
    CPlugin& operator=(const CPlugin&) = delete;

    IBaseFilter& GetFilter() const { return *filter_; }
    /// Null when it has no such pin.
    TComPtr<IPin> FindPin(PIN_DIRECTION direction) const;

    /// Both throw `CInputError` for files that cannot be used.
    void LoadState(const std::string& path);
    void SaveState(const std::string& path) const;

    /// This editor alone shows it, like the own skin of a preset. Throws `CInputError`.
    void SetSkin(const std::string& path);
    /// Also after the editor has found that its own skin is broken.
    bool ShowsGlobalSkin() const;

    /// From 0 to 1. Throws `CInputError` when there is no such parameter.
    void SetValue(int index, float value);
    /// One line for each: index, label, unit, range, neutral and current value.
    void ListParams() const;

    /// One line for each curve: its name, the frequency and the level there.
    void PrintLevels(double frequency) const;
    /// One line for each curve: where it is highest.
    void PrintPeaks() const;

private:
    Orvel::Audio::Plugin::IPluginGUI& GetEditor() const;

    TComPtr<IBaseFilter> filter_;
    TComPtr<IMediaParams> params_;
};
