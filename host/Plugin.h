#pragma once

#include "dxplugin/DXCustomData.h"
#include "platform/media/Filter.h"
#include "platform/media/MediaParams.h"

#include <string>

/// One instance of the plug-in, created by its class id in the registry, as in any host, and used
/// through its COM interfaces.
class CPlugin {
public:
    /// Lets the module register itself, then creates the instance. Throws `CInputError` if either
    /// fails.
    explicit CPlugin(const std::string& modulePath);
    /// Also unloads the module, unless it is still in use.
    ~CPlugin();

    CPlugin(const CPlugin&) = delete;
    CPlugin& operator=(const CPlugin&) = delete;

    IBaseFilter& GetFilter() const { return *filter_; }
    /// Returns the first pin of this direction, or null.
    TComPtr<IPin> FindPin(PIN_DIRECTION direction) const;

    // Both throw `CInputError` if the file cannot be read or written.
    void LoadState(const std::string& path);
    void SaveState(const std::string& path) const;

    /// Sets the skin of the current program. The global skin stays the same. Throws `CInputError`
    /// if there is no such file.
    void SetSkin(const std::string& path);
    /// Returns true if the program has no skin of its own, or if the editor could not load it.
    bool ShowsGlobalSkin() const;

    /// Sets a parameter to a value in [0, 1]. Throws `CInputError` if there is no such parameter.
    void SetValue(int index, float value);
    /// Returns the number of frames after which the curves show any sound, even a very short one.
    double GetMeasuringLength() const;
    /// Prints one line for each parameter: index, label, unit, range, default and current value.
    void ListParams() const;

    /// Prints one line for each curve: its name, the frequency in Hz and the level there in dB.
    void PrintLevels(double frequency) const;
    /// Prints one line for each curve: its name, and the frequency and level of its highest point.
    void PrintPeaks() const;

private:
    Orvel::Audio::Plugin::IPluginGUI& GetEditor() const;

    TComPtr<IBaseFilter> filter_;
    TComPtr<IMediaParams> params_;
};
