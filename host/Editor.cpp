#include "host/Editor.h"

#include "dxplugin/DXCustomData.h"
#include "host/Options.h"
#include "host/Output.h"
#include "host/Signals.h"
#include "platform/ClassObjects.h"
#include "platform/Modules.h"
#include "platform/TaskMemory.h"
#include "platform/windowing/Desktop.h"
#include "platform/windowing/Messages.h"
#include "platform/windowing/WindowPlace.h"

#include <algorithm>
#include <chrono>
#include <ctime>
#include <string>
#include <thread>
#include <utility>

#include <png.h>

namespace {

constexpr char kClassName[] = "Spectrel";

/// How often the window checks whether the system has asked the program to end, as with SIGTERM.
constexpr UINT kSignalPeriodMs = 50;

// `Refresh` handles messages this many times, after a pause each time. Together, the pauses are
// longer than the editor needs to notice a change (50 ms) and to finish an animation (250 ms) with
// its last step (50 ms).
constexpr std::chrono::milliseconds kTurnTime{10};
constexpr int kRefreshTurns = 40;
/// `Refresh` stops handling messages after this much processor time, since a heavy skin always has
/// more of them. Real time would also pass while a busy machine runs other programs.
constexpr std::chrono::milliseconds kLongestRefresh{500};

/// Returns the processor time that this thread has used.
std::chrono::nanoseconds GetWorkTime() {
    std::timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

/// Makes a window that paints nothing itself, since the editor covers it. The user cannot change
/// its size, which is always that of the editor.
HWND MakeWindow(WNDPROC procedure, const std::string& title) {
    const WNDCLASSA description{0, procedure, GetModuleHandleA(), nullptr, kClassName};
    RegisterClassA(&description);
    constexpr DWORD kStyle = WS_OVERLAPPEDWINDOW & ~WS_THICKFRAME;
    return CreateWindowExA(0, kClassName, title.c_str(), kStyle, CW_USEDEFAULT, CW_USEDEFAULT, 0, 0,
                           nullptr, nullptr);
}

/// Makes the plug-in's first property page. Returns null if there is none.
TComPtr<IPropertyPage> MakePage(const TComPtr<IUnknown>& plugin) {
    const auto pages = plugin.Query<ISpecifyPropertyPages>();
    CAUUID ids{};
    void* page = nullptr;
    if (pages && SUCCEEDED(pages->GetPages(&ids)) && ids.cElems > 0) {
        CoCreateInstance(ids.pElems[0], nullptr, IPropertyPage::kId, &page);
    }
    CoTaskMemFree(ids.pElems);
    TComPtr<IPropertyPage> holder;
    *holder.Receive() = static_cast<IPropertyPage*>(page);
    return holder;
}

/// Closes the active message box, and returns its text in one line.
std::string CloseBox() {
    const HWND box = GetActiveWindow();
    const HWND label = GetWindow(box, GW_CHILD);
    std::string text(GetWindowTextLengthA(label), ' ');
    GetWindowTextA(label, text.data(), static_cast<int>(text.size()) + 1);
    std::ranges::replace(text, '\n', ' ');
    SendMessageA(box, WM_CLOSE, 0, 0);
    return text;
}

}  // namespace

/// Receives the notifications that the page sends when its size has changed.
class CEditor::CSite : public CUnknown, public IPropertyPageSite {
public:
    explicit CSite(CEditor& editor) : editor_(editor) {}

    DECLARE_IUNKNOWN
    HRESULT NonDelegatingQueryInterface(const IID& id, void** object) override {
        if (id == IPropertyPageSite::kId) return GetInterface<IPropertyPageSite>(this, object);
        return CUnknown::NonDelegatingQueryInterface(id, object);
    }

    HRESULT OnStatusChange(DWORD status) override {
        if (status == OrvelExt::DXPlugin::kPageSizeChanged) editor_.FitWindow();
        return S_OK;
    }

private:
    CEditor& editor_;
};

CEditor::CEditor(TComPtr<IPropertyPage> page, const std::string& title)
    : window_(MakeWindow(WindowProc, title)), page_(std::move(page)) {
    SetTimer(window_, 0, kSignalPeriodMs);
}

CEditor::CEditor(IUnknown& plugin, const std::string& title, std::string* error)
    : CEditor(MakePage(&plugin), title) {
    if (error) {
        Platform::SetModalIdleHandler([error] {
            const std::string text = CloseBox();
            if (error->empty()) *error = text;
        });
    }
    IUnknown* object = &plugin;
    RECT place{};
    const bool isOpen = page_ && SUCCEEDED(page_->SetPageSite(new CSite(*this))) &&
                        SUCCEEDED(page_->SetObjects(1, &object)) && FitWindow() &&
                        GetClientRect(window_, &place) &&
                        SUCCEEDED(page_->Activate(window_, &place, FALSE));
    Platform::SetModalIdleHandler(nullptr);
    if (!isOpen) throw CInputError("Cannot open the plug-in's editor");
    ShowWindow(window_, SW_SHOWNORMAL);
}

CEditor::~CEditor() {
    if (page_) {
        page_->Deactivate();
        page_->SetObjects(0, nullptr);
        page_->SetPageSite(nullptr);
    }
    DestroyWindow(window_);
}

bool CEditor::RunUntil(const std::function<bool()>& isOver) {
    while (!isOver()) {
        MSG message;
        if (!PeekMessageA(&message, nullptr, 0, 0, PM_REMOVE)) {
            // Waits until the next timer message at the latest.
            WaitMessage();
            continue;
        }
        if (message.message == WM_QUIT) return false;
        TranslateMessage(&message);
        DispatchMessageA(&message);
    }
    return true;
}

void CEditor::Refresh() {
    const auto end = GetWorkTime() + kLongestRefresh;
    for (int turn = 0; turn < kRefreshTurns; ++turn) {
        std::this_thread::sleep_for(kTurnTime);
        RunUntil([end] {
            MSG message;
            return GetWorkTime() >= end || !PeekMessageA(&message, nullptr, 0, 0, PM_NOREMOVE);
        });
    }
    // Finish painting without handling other messages.
    for (MSG message; PeekMessageA(&message, nullptr, WM_PAINT, WM_PAINT, PM_REMOVE);) {
        DispatchMessageA(&message);
    }
}

void CEditor::SavePicture(const std::string& path) const {
    const std::string failure = "Cannot save the picture '" + path + "': ";
    RECT place{};
    if (!GetClientRect(window_, &place)) throw CInputError(failure + "the display is gone");
    const BITMAPINFO info{place.right, place.bottom, 24, {}};
    const HBITMAP bitmap = CreateDIBSection(&info);
    const HDC source = GetDC(window_);
    const HDC target = CreateCompatibleDC(nullptr);
    SelectObject(target, bitmap);
    BitBlt(target, 0, 0, place.right, place.bottom, source, 0, 0);
    ReleaseDC(window_, source);
    DeleteDC(target);

    BITMAP pixels{};
    GetObject(bitmap, &pixels);
    png_image picture{};
    picture.version = PNG_IMAGE_VERSION;
    picture.width = pixels.bmWidth;
    picture.height = pixels.bmHeight;
    picture.format = PNG_FORMAT_BGR;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(picture);
    std::string content(size, '\0');
    const bool isMade = png_image_write_to_memory(&picture, content.data(), &size, 0, pixels.bmBits,
                                                  -pixels.bmWidthBytes, nullptr);
    DeleteObject(bitmap);
    if (!isMade) throw CInputError(failure + picture.message);
    content.resize(size);
    SaveFile("picture", path, content);
}

LRESULT CEditor::WindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    switch (message) {
        case WM_TIMER:  // also arrives while a menu or a dialog is open
            if (IsInterrupted()) PostQuitMessage(0);
            return 0;
        case WM_CLOSE:
        case WM_DESTROY:  // also after losing the display
            PostQuitMessage(0);
            return 0;
        default:
            return DefWindowProcA(window, message, wParam, lParam);
    }
}

bool CEditor::FitWindow() const {
    PROPPAGEINFO info{};
    if (FAILED(page_->GetPageInfo(&info))) return false;
    CoTaskMemFree(info.pszTitle);
    RECT place{};
    GetWindowRect(window_, &place);
    const auto [x, y] = Platform::PlaceResized(place, info.size);
    const UINT keptPosition = x == place.left && y == place.top ? SWP_NOMOVE : 0;
    return SetWindowPos(window_, nullptr, x, y, info.size.cx, info.size.cy,
                        SWP_NOZORDER | keptPosition);
}
