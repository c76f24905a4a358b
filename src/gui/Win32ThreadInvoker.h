#pragma once

#include "core/system/ThreadInvoker.h"
#include "platform/gdi/Gdi.h"

#include <memory>

namespace Orvel::GUI {

/// Runs commands on the thread of a window, while the window exists. `InvokeSync`, `InvokeAsync`
/// and `IsOnOtherThread` may be called from any thread, all other functions only from the window's
/// thread.
class CWin32WindowThreadInvoker : public virtual System::IThreadInvoker {
public:
    /// This message is posted to the window for each command. Its handler calls
    /// `HandleInvokeMessage`.
    static constexpr std::uint32_t kMessage = 0x8001;

    CWin32WindowThreadInvoker();
    ~CWin32WindowThreadInvoker() override;

    using System::IThreadInvoker::InvokeAsync;
    using System::IThreadInvoker::InvokeSync;
    /// On the window's thread, runs the command at once.
    bool InvokeSync(Core::ICommand* command, Core::EOwnership ownership) override;
    bool InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) override;

    /// Returns whether the window belongs to a thread other than the calling one.
    bool IsOnOtherThread() const;

    void Attach(HWND window);
    /// Discards the commands that have not run.
    void Detach();

    /// Runs the next command, which may destroy the invoker. Returns false if the message was not
    /// posted by this invoker.
    bool HandleInvokeMessage(WPARAM wParam, LPARAM lParam);

private:
    struct CState;

    std::shared_ptr<CState> state_;
};

/// Runs commands on the thread of `owner`, a window whose messages are handled by other code. The
/// invoker receives its own messages in a hidden window, which belongs to `owner`.
class CWin32ThreadInvoker : public CWin32WindowThreadInvoker {
public:
    explicit CWin32ThreadInvoker(HWND owner);
    ~CWin32ThreadInvoker() override;
    CWin32ThreadInvoker(const CWin32ThreadInvoker&) = delete;
    CWin32ThreadInvoker& operator=(const CWin32ThreadInvoker&) = delete;

private:
    const HWND window_;
};

}  // namespace Orvel::GUI
