#pragma once

#include "core/system/ThreadInvoker.h"
#include "platform/gdi/Gdi.h"

#include <memory>

namespace Orvel::GUI {

/// Runs commands on the thread of a window, while that exists. Any thread may invoke; all else
/// belongs on the window's thread.
class CWin32WindowThreadInvoker : public virtual System::IThreadInvoker {
public:
    /// By this message the window learns that there is a command to run.
    static constexpr std::uint32_t kMessage = 0x8001;

    CWin32WindowThreadInvoker();
    ~CWin32WindowThreadInvoker() override;

    /// On the window's thread the command runs at once.
    using System::IThreadInvoker::InvokeAsync;
    using System::IThreadInvoker::InvokeSync;
    bool InvokeSync(Core::ICommand* command, Core::EOwnership ownership) override;
    bool InvokeAsync(Core::ICommand* command, Core::EOwnership ownership) override;

    /// Whether the window belongs to another thread than this one.
    bool IsOnOtherThread() const;

    void Attach(HWND window);
    /// Drops the commands that have not run.
    void Detach();

    /// Runs the next command, which may destroy the invoker. False when the message is not its own.
    bool HandleInvokeMessage(WPARAM wParam, LPARAM lParam);

private:
    struct CState;

    std::shared_ptr<CState> state_;
};

/// The same for a window whose messages belong to somebody else: a hidden window of its own, above
/// that one, gets them.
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
