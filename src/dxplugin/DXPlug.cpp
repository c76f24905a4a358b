/*
 * Connects the audio processor to the host as a filter with one input and one output. State
 * changes from the host go through `Stop`, `Pause` and `Run`, which keep the base filter, the
 * input pin and the processor in step under one lock. The processor is prepared only on the way
 * out of the stopped state, and `Run` goes through `Pause` for that. Other requests are answered
 * by handing out interfaces of this object or of the processor's parameters.
 */
#include "dxplugin/DXPlug.h"

#include "dsp/analyser/Product.h"
#include "dsp/analyser/StereoSpectrel.h"
#include "dxplugin/ClassTable.h"
#include "dxplugin/DXPlugPropPage.h"
#include "plugin/PackageInfo.h"
#include "plugin/gui/AudioPluginSkinGUI.h"
#include "platform/TaskMemory.h"

#include <new>

namespace OrvelExt::DXPlugin {

using namespace Orvel::Audio;

// Base classes are constructed before members, so `CHostState` and `CSoftSynth` must not use
// `processor_` in their constructors.
CDXPlug::CDXPlug(IUnknown* outer, std::unique_ptr<DSP::IFilter> filter,
                 std::unique_ptr<Plugin::IPluginGUI> gui, double refreshRate,
                 const DSP::IConstFilterProductInfo* productInfo,
                 const Plugin::IPackageInfo* packageInfo)
    : CBaseFilter(outer, &lock_, *GetFilterSetup().classId),
      CHostState(processor_),
      CSoftSynth(lock_, processor_),
      isSoftSynth_(IsRegisteredAsSoftSynth()),
      processor_(*GetOwner(), std::move(filter), std::move(gui), refreshRate, productInfo,
                 packageInfo) {}

// This runs before the members are destroyed, so the parameters are detached while the processor
// still exists.
CDXPlug::~CDXPlug() { processor_.GetMediaParams().Detach(); }

HRESULT CDXPlug::NonDelegatingQueryInterface(const IID& id, void** object) {
    if (id == ISpecifyPropertyPages::kId) return GetInterface<ISpecifyPropertyPages>(this, object);
    if (id == IPersistStream::kId) return GetInterface<IPersistStream>(this, object);
    if (id == IDXCustomData::kId) return GetInterface<IDXCustomData>(this, object);
    if (id == IStaticFilterPreset::kId) return GetInterface<IStaticFilterPreset>(this, object);
    // Unless the filter is registered as an instrument, requests for the MIDI interfaces go on to
    // the base class like unknown ones.
    if (isSoftSynth_ && id == IMfxInputPort::kId) return GetInterface<IMfxInputPort>(this, object);
    if (isSoftSynth_ && id == IMfxSoftSynth::kId) return GetInterface<IMfxSoftSynth>(this, object);
    // The parameter interfaces belong to a separate object inside the processor, so the pointers
    // come from `params` and not from `this`.
    CMediaParams& params = processor_.GetMediaParams();
    if (id == IMediaParams::kId) return GetInterface<IMediaParams>(&params, object);
    if (id == IMediaParamInfo::kId) return GetInterface<IMediaParamInfo>(&params, object);
    if (id == IMediaParamsSetUICallback::kId) {
        return GetInterface<IMediaParamsSetUICallback>(&params, object);
    }
    if (id == IMediaParamsUICallback::kId) {
        return GetInterface<IMediaParamsUICallback>(&params, object);
    }
    return CBaseFilter::NonDelegatingQueryInterface(id, object);
}

CBasePin* CDXPlug::GetPin(int index) {
    switch (index) {
        case 0:
            return &input_;
        case 1:
            return &output_;
        default:
            return nullptr;
    }
}

const AMOVIESETUP_FILTER* CDXPlug::GetSetupData() { return &GetFilterSetup(); }

HRESULT CDXPlug::Stop() {
    if (GetState() == State_Stopped) return S_OK;
    // The next filter may block a running `Receive` until this flush.
    input_.BeginFlush();
    HRESULT result;
    {
        // Locals are destroyed in reverse order, so `delay` ends after the lock is released.
        // Swapping the two lines would end it while the lock is still held.
        const auto delay = processor_.DeferHostCalls();
        std::lock_guard lock(lock_);
        result = CBaseFilter::Stop();
        processor_.EndProcessing();
        DropEvents();
    }
    // The flush ends only once the filter is stopped and the processor has finished.
    input_.EndFlush();
    return result;
}

HRESULT CDXPlug::Pause() {
    {
        const auto delay = processor_.DeferHostCalls();
        std::lock_guard lock(lock_);
        const FILTER_STATE before = GetState();
        // Pausing twice changes nothing, and does not signal the end of the stream again.
        if (before == State_Paused) return S_OK;
        HRESULT result = CBaseFilter::Pause();
        // Only a start from the stopped state resets the position and prepares the processor. A
        // pause while running keeps both.
        if (SUCCEEDED(result) && before == State_Stopped) {
            input_.ResetPosition();
            result = processor_.PrepareToProcess(input_.GetMaxFramesCount());
            // The base filter is already paused here, so it is stopped again to match the
            // processor. The caller still gets the first error.
            if (FAILED(result)) CBaseFilter::Stop();
        }
        if (FAILED(result)) return result;
        input_.ExpectJump();
        processor_.PauseProcessing();
    }
    // Without a connection no data will ever arrive, so the end of the stream is signalled here,
    // after the lock is released.
    if (!input_.IsConnected()) input_.EndOfStream();
    return S_OK;
}

HRESULT CDXPlug::Run(REFERENCE_TIME start) {
    // A start straight from the stopped state must prepare the processor first, and a failure
    // there leaves the filter stopped.
    if (GetState() == State_Stopped) {
        const HRESULT result = Pause();
        if (FAILED(result)) return result;
    }
    const HRESULT result = CBaseFilter::Run(start);
    if (SUCCEEDED(result) && !input_.IsConnected()) input_.EndOfStream();
    return result;
}

HRESULT CDXPlug::GetPages(CAUUID* pages) {
    if (!pages) return E_POINTER;
    // The count stays 0 until the memory exists, so a failed call never announces an element. By
    // COM convention the caller frees the array.
    pages->cElems = 0;
    pages->pElems = static_cast<GUID*>(CoTaskMemAlloc(sizeof(GUID)));
    if (!pages->pElems) return E_OUTOFMEMORY;
    pages->cElems = 1;
    *pages->pElems = kPropertyPageClassId;
    return S_OK;
}

Plugin::IPluginGUIConnections* CDXPlug::GetGUIConnections() {
    return &processor_.GetCore().GetGUIConnections();
}

Plugin::IPluginGUI* CDXPlug::GetPluginGUI() { return processor_.GetCore().GetGUI(); }

CUnknown* CreateDXPlugInstance(IUnknown* outer, std::unique_ptr<DSP::IFilter> filter,
                               std::unique_ptr<Plugin::IPluginGUI> gui, double refreshRate,
                               const DSP::IConstFilterProductInfo* productInfo,
                               const Plugin::IPackageInfo* packageInfo) {
    DSP::CFilterSetup setup{.applyDefaults = true};
    // The filter gets a usable rate before any connection supplies one. This must come before the
    // move, which leaves `filter` empty.
    filter->SetSampleRate(44100.0, setup);
    return new CDXPlug(outer, std::move(filter), std::move(gui), refreshRate, productInfo,
                       packageInfo);
}

CUnknown* CreateFilterInstance(IUnknown* outer, HRESULT* result) {
    try {
        // The package is passed on by address, so it is static and outlives each plug-in that uses
        // it.
        static const Plugin::CPackageInfo package(PluginsFilters::kPackageName,
                                                  PluginsFilters::kPackageEdition);
        auto filter = std::make_unique<PluginsFilters::CStereoSpectrel>();
        auto gui = std::make_unique<Plugin::CAudioPluginSkinGUI>();
        *result = S_OK;
        // If memory runs out in here, the handler replaces the S_OK set above, and the smart
        // pointers free what was already created.
        return CreateDXPlugInstance(outer, std::move(filter), std::move(gui),
                                    PluginsFilters::kRefreshRate,
                                    &PluginsFilters::GetPluginProductInfo(), &package);
    } catch (const std::bad_alloc&) {
        *result = E_OUTOFMEMORY;
        return nullptr;
    }
}

}  // namespace OrvelExt::DXPlugin
