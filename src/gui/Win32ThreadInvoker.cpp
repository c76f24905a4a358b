#include "gui/Win32ThreadInvoker.h"

#include "core/Command.h"
#include "core/system/InvocationQueue.h"
#include "gui/WindowClassManager.h"
#include "platform/Threads.h"

#include <atomic>

namespace Orvel::GUI {

namespace {

/// Distinguishes the invoker's messages from others with the same number.
constexpr LPARAM kMarker = 0x4F494E56;

LRESULT InvokerWindowProc(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == WM_CREATE) {
        const auto& create = *reinterpret_cast<const CREATESTRUCTA*>(lParam);
        SetWindowLongPtrA(window, GWLP_USERDATA,
                          reinterpret_cast<std::intptr_t>(create.lpCreateParams));
    }
    auto* const invoker =
        reinterpret_cast<CWin32WindowThreadInvoker*>(GetWindowLongPtrA(window, GWLP_USERDATA));
    if (invoker && message == WM_DESTROY) invoker->Detach();
    if (invoker && message == CWin32WindowThreadInvoker::kMessage) {
        invoker->HandleInvokeMessage(wParam, lParam);
    }
    return DefWindowProcA(window, message, wParam, lParam);
}

HWND CreateInvokerWindow(HWND owner, CWin32WindowThreadInvoker* invoker) {
    if (!owner) return nullptr;
    const Core::CCharString name = CWin32WindowClassManager::GetInstance().RegisterClass(
        "::_Orvel_GUI_ThreadInvokerWindow64_", &InvokerWindowProc, 0, nullptr);
    return CreateWindowExA(0, name.GetString(), "", WS_DISABLED, 0, 0, 0, 0, owner, invoker);
}

}  // namespace

/// The data that other threads use. It is shared, because a command may destroy the invoker before
/// the call that posted the command returns.
struct CWin32WindowThreadInvoker::CState {
    void PostInvokeMessage() {
        if (const HWND target = window) {
            PostMessageA(target, kMessage, reinterpret_cast<WPARAM>(this), kMarker);
        }
    }

    System::CInvocationQueue queue;  // open while there is a window
    std::atomic<HWND> window{nullptr};
    std::atomic<DWORD> thread{0};  // 0 without a window
};

CWin32WindowThreadInvoker::CWin32WindowThreadInvoker() : state_(std::make_shared<CState>()) {}
CWin32WindowThreadInvoker::~CWin32WindowThreadInvoker() { Detach(); }

bool CWin32WindowThreadInvoker::InvokeSync(Core::ICommand* command, Core::EOwnership ownership) {
    const auto state = state_;
    if (state->thread == GetCurrentThreadId()) {
        const Core::TOwnership<Core::ICommand> holder(command, ownership);
        command->Execute();
        return true;
    }
    const auto call = state->queue.AddCall(command, ownership);
    state->PostInvokeMessage();
    return call && call->Wait();
}

bool CWin32WindowThreadInvoker::InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) {
    const auto state = state_;
    // Without a window, the queue refuses the command.
    if (!state->queue.AddCall(command, ownership)) return false;
    state->PostInvokeMessage();
    return true;
}

bool CWin32WindowThreadInvoker::IsOnOtherThread() const {
    const DWORD thread = state_->thread;
    return thread != 0 && thread != GetCurrentThreadId();
}

void CWin32WindowThreadInvoker::Attach(HWND window) {
    state_->thread = GetCurrentThreadId();
    state_->window = window;
    state_->queue.Open();
}

void CWin32WindowThreadInvoker::Detach() {
    const auto state = state_;
    state->thread = 0;
    state->window = nullptr;
    state->queue.Close();
    state->queue.Clear();
}

bool CWin32WindowThreadInvoker::HandleInvokeMessage(WPARAM wParam, LPARAM lParam) {
    const auto state = state_;
    if (lParam != kMarker || wParam != reinterpret_cast<WPARAM>(state.get())) return false;
    state->queue.RunNext();
    return true;
}

CWin32ThreadInvoker::CWin32ThreadInvoker(HWND owner) : window_(CreateInvokerWindow(owner, this)) {
    if (window_) Attach(window_);
}

CWin32ThreadInvoker::~CWin32ThreadInvoker() { DestroyWindow(window_); }

}  // namespace Orvel::GUI
