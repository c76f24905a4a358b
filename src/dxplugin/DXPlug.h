#pragma once

#include "dxplugin/DXCustomData.h"
#include "dxplugin/DXPlugPins.h"
#include "dxplugin/DXPlugProcessor.h"
#include "dxplugin/HostState.h"
#include "dxplugin/SoftSynth.h"
#include "platform/media/BaseFilter.h"
#include "platform/media/PropertyPages.h"

#include <memory>

namespace OrvelExt::DXPlugin {

/// The plug-in as hosts see it: a filter with an audio input and output, parameters that can be
/// automated, a state, and a property page. If it is registered as an instrument, it also receives
/// and sends MIDI.
class CDXPlug : public CBaseFilter,
                public CHostState,
                public CSoftSynth,
                public ISpecifyPropertyPages,
                public IDXCustomData {
public:
    CDXPlug(IUnknown* outer, std::unique_ptr<Orvel::Audio::DSP::IFilter> filter,
            std::unique_ptr<Orvel::Audio::Plugin::IPluginGUI> gui, double refreshRate,
            const Orvel::Audio::DSP::IConstFilterProductInfo* productInfo,
            const Orvel::Audio::Plugin::IPackageInfo* packageInfo);
    ~CDXPlug() override;

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    int GetPinCount() override { return 2; }
    CBasePin* GetPin(int index) override;
    const AMOVIESETUP_FILTER* GetSetupData() override;
    HRESULT GetClassID(CLSID* id) override { return CBaseFilter::GetClassID(id); }

    /// Flushes the stream first, since the next filter may block a running `Receive` until then.
    HRESULT Stop() override;
    HRESULT Pause() override;
    HRESULT Run(REFERENCE_TIME start) override;

    HRESULT GetPages(CAUUID* pages) override;

    Orvel::Audio::Plugin::IPluginGUIConnections* GetGUIConnections() override;
    Orvel::Audio::Plugin::IPluginGUI* GetPluginGUI() override;
    IPropertyPage*& GetEditorPage() override { return editorPage_; }

private:
    const CModuleObject module_;
    const bool isSoftSynth_;
    CCritSec lock_;  // "the plug-in's lock" in the comments of this folder
    CDXPlugProcessor processor_;
    CDXPlugInputPin input_{this, &lock_, processor_, *this, output_};
    CDXPlugOutputPin output_{this, &lock_, processor_, input_};
    IPropertyPage* editorPage_ = nullptr;
};

/// Creates a plug-in from a DSP filter and its editor, which may be null. The returned object has
/// no references yet.
CUnknown* CreateDXPlugInstance(IUnknown* outer, std::unique_ptr<Orvel::Audio::DSP::IFilter> filter,
                               std::unique_ptr<Orvel::Audio::Plugin::IPluginGUI> gui,
                               double refreshRate,
                               const Orvel::Audio::DSP::IConstFilterProductInfo* productInfo,
                               const Orvel::Audio::Plugin::IPackageInfo* packageInfo);

/// Creates the plug-in with the stereo analyser. Returns null and an error code in `result` on
/// failure.
CUnknown* CreateFilterInstance(IUnknown* outer, HRESULT* result);

}  // namespace OrvelExt::DXPlugin
