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

/// Shows the plug-in's editor in a window of the host, and notifies the host when the program has
/// changed in the editor. Use a page only on the thread of that window.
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

    /// Returns true from `Activate` until `Deactivate` or `SetObjects`, unless the parent window
    /// was destroyed.
    bool IsActive() const { return IsWindow(timerWindow_); }
    /// Returns whether this page was the last one to open the editor.
    bool HasEditor() const { return editor_ && filter_->GetEditorPage() == this; }
    /// Returns false if the editor did not open, or if the host has meanwhile removed the plug-in
    /// or this page. After false, this page may be destroyed, so do not use its members.
    bool OpenEditor(HWND parent, const RECT* rectangle);
    /// Replaces the plug-in whose editor is shown. `filter` may be null.
    void SetFilter(TComPtr<IDXCustomData> filter);
    void OnEditorChanged();
    void OnEditorSizeChanged();
    void NotifySite(DWORD status);

    const CModuleObject module_;
    TComPtr<IPropertyPageSite> site_;
    TComPtr<IDXCustomData> filter_;
    /// Owned by `filter_`.
    Orvel::Audio::Plugin::IPluginGUI* editor_ = nullptr;
    std::optional<TListener> editorChanged_;
    std::optional<TListener> editorSizeChanged_;
    /// Its timer calls the editor's `OnIdle`.
    HWND timerWindow_ = nullptr;
    /// Parent of the editor if the host asks for its size before `Activate`.
    const HWND dummyWindow_;
    bool isDirty_ = false;
    /// Set by `Show`: the next `Apply` then leaves the page dirty.
    bool isApplying_ = false;
    Orvel::System::CAliveMark alive_;
};

/// Returns null and an error code in `result` on failure.
CUnknown* CreatePropPageInstance(IUnknown* outer, HRESULT* result);

}  // namespace OrvelExt::DXPlugin
