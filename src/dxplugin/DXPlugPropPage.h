#pragma once

#include "core/Listener.h"
#include "core/system/AliveMark.h"
#include "dsp/analyser/Product.h"
#include "dxplugin/DXCustomData.h"
#include "dxplugin/ModuleObject.h"
#include "platform/Guid.h"
#include "platform/media/PropertyPages.h"
#include "platform/windowing/Windows.h"

#include <optional>

namespace OrvelExt::DXPlugin {

constexpr CLSID kPropertyPageClassId = Platform::MakeGuid(PluginsFilters::kPropertyPageClassId);

/// Shows the plug-in's editor in a window of the host, and tells the host when what it saves has
/// changed there. All of it belongs on the thread of that window.
class CDXPlugPropPage : public CUnknown, public IPropertyPage {
public:
    explicit CDXPlugPropPage(IUnknown* outer);
    ~CDXPlugPropPage() override;

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override;

    HRESULT SetPageSite(IPropertyPageSite* site) override;
    HRESULT Activate(HWND parent, const RECT* rectangle, BOOL isModal) override;
    HRESULT Deactivate() override;
    HRESULT GetPageInfo(PROPPAGEINFO* info) override;
    HRESULT SetObjects(ULONG count, IUnknown** objects) override;
    HRESULT Show(UINT command) override;
    HRESULT Move(const RECT* rectangle) override;
    HRESULT IsPageDirty() override;
    HRESULT Apply() override;
    HRESULT Help(const WCHAR* folder) override;
    HRESULT TranslateAccelerator(MSG* message) override;

private:
    using TListener = Orvel::Core::TListener<CDXPlugPropPage>;

    static LRESULT TimerWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam);

    /// From `Activate` on.
    bool IsActive() const { return IsWindow(timerWindow_); }
    /// From when this page opens it until another one does.
    bool HasEditor() const { return editor_ && filter_->GetEditorPage() == this; }
    /// False when the host has taken the filter away meanwhile, or this page: it may be gone then.
    bool OpenEditor(HWND parent, const RECT* rectangle);
    /// The filter, which may be null, owns the editor.
    void SetFilter(TComPtr<IDXCustomData> filter);
    void OnEditorChanged();
    void OnEditorSizeChanged();
    void NotifySite(DWORD status);

    const CModuleObject module_;
    TComPtr<IPropertyPageSite> site_;
    TComPtr<IDXCustomData> filter_;
    /// Lives as long as the filter.
    Orvel::Audio::Plugin::IPluginGUI* editor_ = nullptr;
    std::optional<TListener> editorChanged_;
    std::optional<TListener> editorSizeChanged_;
    /// Gives the editor its time.
    HWND timerWindow_ = nullptr;
    /// Holds the editor until the host has a place for it.
    const HWND dummyWindow_;
    bool isDirty_ = false;
    /// The first `Apply` after a `Show` cleans nothing.
    bool isApplying_ = false;
    Orvel::System::CAliveMark alive_;
};

/// Null, and the reason in `result`, when that fails.
CUnknown* CreatePropPageInstance(IUnknown* outer, HRESULT* result);

}  // namespace OrvelExt::DXPlugin
