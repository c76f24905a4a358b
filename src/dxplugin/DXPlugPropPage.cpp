/*
 * Puts the plug-in's editor into a window of the host. The host hands over the plug-in through
 * `SetObjects`, which takes the editor from it and listens to its events. `Activate` and
 * `GetPageInfo` open that editor, and its events travel back to the site as status changes. The
 * filter records the page that opened the editor last, and a page shows, moves or closes the
 * editor only while that record names it.
 */
#include "dxplugin/DXPlugPropPage.h"

#include "gui/WindowClassManager.h"
#include "platform/TaskMemory.h"
#include "platform/WideText.h"
#include "platform/media/MediaParams.h"
#include "plugin/PluginGUI.h"

#include <memory>
#include <new>
#include <span>
#include <utility>

namespace OrvelExt::DXPlugin {

using Orvel::Audio::Plugin::IPluginGUI;

namespace {

constexpr int kTitleSize = 256;
constexpr UINT kTickMs = 50;

// The window is created with the class name that the manager returns, not with `className` itself.
// `parameter` reaches the window procedure in the `WM_CREATE` message.
HWND CreateHiddenWindow(const char* className, WNDPROC procedure, const char* title, DWORD style,
                        int size, HWND parent, void* parameter) {
    const auto name = Orvel::GUI::CWin32WindowClassManager::GetInstance().RegisterClass(
        className, procedure, 0, nullptr);
    return CreateWindowExA(0, name.GetString(), title, style, 0, 0, size, size, parent, parameter);
}

}  // namespace

CDXPlugPropPage::CDXPlugPropPage(IUnknown* outer)
    : CUnknown(outer),
      dummyWindow_(CreateHiddenWindow("::_DummyDXPlugPropPageWindowClass64_", DefWindowProcA,
                                      "Dummy", 0, 10, nullptr, nullptr)) {}

CDXPlugPropPage::~CDXPlugPropPage() {
    // The order matters: first the timer stops calling the editor, then `SetFilter` closes the
    // editor if this page has it, and only then does the window go that may be the editor's
    // parent.
    DestroyWindow(timerWindow_);
    SetFilter(nullptr);
    DestroyWindow(dummyWindow_);
}

HRESULT CDXPlugPropPage::NonDelegatingQueryInterface(const IID& id, void** object) {
    if (id == IPropertyPage::kId) return GetInterface<IPropertyPage>(this, object);
    return CUnknown::NonDelegatingQueryInterface(id, object);
}

HRESULT CDXPlugPropPage::SetPageSite(IPropertyPageSite* site) {
    // Only changes from no site to a site and back are accepted. To replace a site, the host must
    // first pass null.
    if (bool(site) == bool(site_)) return E_UNEXPECTED;
    site_ = site;
    return S_OK;
}

HRESULT CDXPlugPropPage::Activate(HWND parent, const RECT* rectangle, BOOL) {
    if (!editor_) return E_FAIL;
    if (!rectangle) return E_POINTER;
    if (IsActive()) return E_UNEXPECTED;
    // This window must exist before the editor opens, because `IsActive` tests it to find out
    // whether the host deactivated the page meanwhile. As a child of `parent`, it is also
    // destroyed together with it.
    timerWindow_ =
        CreateHiddenWindow("_TimerWindowClass_", TimerWindowProc, "", WS_CHILD, 0, parent, this);
    // `OpenEditor` may show a message box, during which the host can deactivate the page.
    if (!IsActive() || !OpenEditor(parent, rectangle) || !IsActive()) return E_FAIL;
    Move(rectangle);
    if (HasEditor()) editor_->Show(true);
    return S_OK;
}

HRESULT CDXPlugPropPage::Deactivate() {
    // This comes before the check, so that the page becomes inactive even if there is no editor
    // and the call fails.
    DestroyWindow(timerWindow_);
    if (!editor_) return E_FAIL;
    if (HasEditor()) editor_->Close();
    return S_OK;
}

HRESULT CDXPlugPropPage::GetPageInfo(PROPPAGEINFO* info) {
    if (!editor_) return E_FAIL;
    if (!info) return E_POINTER;
    *info = {};
    // Open the editor first, since its size depends on the skin that it loads. An editor that is
    // already open stays in its window.
    if (!editor_->GetHandle() && !OpenEditor(dummyWindow_, nullptr)) return E_FAIL;
    // The caller frees the title with `CoTaskMemFree`, so it must come from the COM allocator.
    info->pszTitle = static_cast<WCHAR*>(CoTaskMemAlloc(kTitleSize * sizeof(WCHAR)));
    if (!info->pszTitle) return E_OUTOFMEMORY;
    Platform::CopyText(MultiByteToWideChar(editor_->GetTitle()), info->pszTitle, kTitleSize);
    const Orvel::Core::C2DSize size = editor_->GetSize();
    info->size = {size.GetWidth(), size.GetHeight()};
    return S_OK;
}

HRESULT CDXPlugPropPage::SetObjects(ULONG count, IUnknown** objects) {
    if (count > 0 && !objects) return E_POINTER;
    // The timer belongs to the previous plug-in's activation. The host must call `Activate` again
    // after this.
    DestroyWindow(timerWindow_);
    TComPtr<IDXCustomData> filter;
    for (const TComPtr<IUnknown> object : std::span(objects, count)) {
        if (!object.Query<IMediaParams>()) continue;
        // The first object with `IMediaParams` decides. If it lacks `IDXCustomData`, the page has
        // no editor, and later objects are not tried.
        filter = object.Query<IDXCustomData>();
        break;
    }
    SetFilter(std::move(filter));
    return S_OK;
}

HRESULT CDXPlugPropPage::Show(UINT command) {
    isApplying_ = true;
    if (!editor_) return E_FAIL;
    if (command != SW_HIDE && command != SW_SHOWNORMAL && command != SW_SHOW) return E_INVALIDARG;
    if (HasEditor()) editor_->Show(command != SW_HIDE);
    return S_OK;
}

HRESULT CDXPlugPropPage::Move(const RECT* rectangle) {
    if (!editor_) return E_FAIL;
    if (!rectangle) return E_POINTER;
    if (HasEditor()) editor_->SetRect(*rectangle);
    return S_OK;
}

HRESULT CDXPlugPropPage::IsPageDirty() {
    if (!editor_) return E_FAIL;
    return isDirty_ ? S_OK : S_FALSE;
}

HRESULT CDXPlugPropPage::Apply() {
    if (!editor_) return E_FAIL;
    // The order of the operands keeps `isDirty_` untouched if `Show` came before. After a change,
    // the calls `Show`, `Apply`, `Apply` leave the page dirty at the first `Apply` and clean it at
    // the second.
    if (!std::exchange(isApplying_, false) && std::exchange(isDirty_, false)) {
        NotifySite(PROPPAGESTATUS_CLEAN);
    }
    return S_OK;
}

HRESULT CDXPlugPropPage::Help(const WCHAR*) { return E_FAIL; }

HRESULT CDXPlugPropPage::TranslateAccelerator(MSG*) { return E_NOTIMPL; }

LRESULT CDXPlugPropPage::TimerWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_CREATE: {
            const auto* const creation = reinterpret_cast<const CREATESTRUCTA*>(lParam);
            // Store the page before the timer starts, since each `WM_TIMER` reads it from here.
            SetWindowLongPtrA(window, GWLP_USERDATA,
                              reinterpret_cast<std::intptr_t>(creation->lpCreateParams));
            SetTimer(window, 0, kTickMs);
            return 0;
        }
        case WM_TIMER: {
            auto* const page =
                reinterpret_cast<CDXPlugPropPage*>(GetWindowLongPtrA(window, GWLP_USERDATA));
            if (page->editor_) page->editor_->OnIdle();
            return 0;
        }
        default:
            return DefWindowProcA(window, message, wParam, lParam);
    }
}

bool CDXPlugPropPage::OpenEditor(HWND parent, const RECT* rectangle) {
    const TComPtr filter = filter_;  // keeps the editor alive
    const std::weak_ptr<void> alive = alive_.Watch();
    // Claim the editor before opening it, so that `HasEditor` is already true for calls that
    // arrive during `Open`.
    filter->GetEditorPage() = this;
    // `alive` is a local variable and is tested before `editor_`, which must not be read once the
    // page is destroyed.
    return editor_->Open(parent, rectangle) && !alive.expired() && editor_;
}

void CDXPlugPropPage::SetFilter(TComPtr<IDXCustomData> filter) {
    editorChanged_.reset();
    editorSizeChanged_.reset();
    // `HasEditor` reads `filter_` and `editor_`, so ask it before both are replaced.
    const bool hadEditor = HasEditor();
    const TComPtr oldFilter = std::exchange(filter_, std::move(filter));  // keeps its editor alive
    IPluginGUI* const old = std::exchange(editor_, filter_ ? filter_->GetPluginGUI() : nullptr);
    if (editor_) {
        editorChanged_.emplace(editor_->GetGUIChangedEventProvider(), this,
                               &CDXPlugPropPage::OnEditorChanged);
        editorSizeChanged_.emplace(editor_->GetSizeChangedEventProvider(), this,
                                   &CDXPlugPropPage::OnEditorSizeChanged);
    }
    // If the new filter has the same editor, that editor stays open and keeps its record of the
    // page.
    if (!hadEditor || old == editor_) return;
    oldFilter->GetEditorPage() = nullptr;
    old->Close();
}

void CDXPlugPropPage::OnEditorChanged() {
    // Without a site, a change is not remembered either, and the page stays as it was.
    if (!site_) return;
    isDirty_ = true;
    NotifySite(PROPPAGESTATUS_DIRTY);
}

void CDXPlugPropPage::OnEditorSizeChanged() { NotifySite(kPageSizeChanged); }

void CDXPlugPropPage::NotifySite(DWORD status) {
    // A copy: the host may remove the site or destroy this page during the call.
    const TComPtr site = site_;
    if (site) site->OnStatusChange(status);
}

CUnknown* CreatePropPageInstance(IUnknown* outer, HRESULT* result) {
    try {
        *result = S_OK;
        return new CDXPlugPropPage(outer);
    } catch (const std::bad_alloc&) {
        *result = E_OUTOFMEMORY;
        return nullptr;
    }
}

}  // namespace OrvelExt::DXPlugin
