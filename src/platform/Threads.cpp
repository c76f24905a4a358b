#include "platform/Threads.h"

#include <atomic>
#include <chrono>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <system_error>
#include <thread>
#include <vector>

namespace {

class CWaitable {
public:
    virtual ~CWaitable() = default;

    /// Returns false on a timeout.
    virtual bool Wait(DWORD timeoutMs) = 0;
};

class CEventObject : public CWaitable {
public:
    explicit CEventObject(bool manualReset) : manualReset_(manualReset) {}

    void Set() {
        std::unique_lock lock(mutex_);
        const bool endsOneWait = !manualReset_ && !waits_.empty();
        set_ = !endsOneWait;
        const auto end = endsOneWait ? waits_.begin() + 1 : waits_.end();
        for (auto wait = waits_.begin(); wait != end; ++wait) **wait = true;
        waits_.erase(waits_.begin(), end);
        lock.unlock();  // or threads would wake only to wait for the lock
        wake_.notify_all();
    }

    void Reset() {
        std::lock_guard lock(mutex_);
        set_ = false;
    }

    bool Wait(DWORD timeoutMs) override {
        std::unique_lock lock(mutex_);
        if (set_) {
            set_ = manualReset_;
            return true;
        }
        // Each wait has its own flag. So a `Reset` or another wait right after `Set` cannot make
        // this one miss the signal.
        bool released = false;
        const auto isReleased = [&released] { return released; };
        waits_.push_back(&released);
        if (timeoutMs == INFINITE) {
            wake_.wait(lock, isReleased);
        } else if (!wake_.wait_for(lock, std::chrono::milliseconds(timeoutMs), isReleased)) {
            std::erase(waits_, &released);
        }
        return released;
    }

private:
    const bool manualReset_;
    bool set_ = false;
    std::vector<bool*> waits_;
    std::mutex mutex_;
    std::condition_variable wake_;
};

class CThreadObject : public CWaitable {
public:
    ~CThreadObject() override {
        if (thread_.joinable()) thread_.detach();
    }

    /// The thread keeps `self` alive, even if its handle is closed.
    static void Start(const std::shared_ptr<CThreadObject>& self, DWORD (*function)(void*),
                      void* argument) {
        self->thread_ = std::thread([self, function, argument] {
            self->exitCode_ = function(argument);
            self->ended_.Set();
        });
    }

    bool Wait(DWORD timeoutMs) override {
        if (!ended_.Wait(timeoutMs)) return false;
        // The caller may unload the thread's code next, so wait for its last steps, too.
        std::lock_guard lock(joining_);
        if (thread_.joinable()) thread_.join();
        return true;
    }

    /// The thread must have ended.
    DWORD GetExitCode() const { return exitCode_; }

private:
    std::thread thread_;
    std::mutex joining_;
    CEventObject ended_{true};
    DWORD exitCode_ = 0;
};

/// The object behind a handle. Functions that use the object keep their own reference to it,
/// because a thread that they wake may close the handle at once.
struct CHandle {
    std::shared_ptr<CWaitable> object;
};

template <class T>
std::shared_ptr<T> ObjectOf(HANDLE handle) {
    return handle ? std::dynamic_pointer_cast<T>(static_cast<CHandle*>(handle)->object) : nullptr;
}

std::atomic<DWORD> lastThreadId{0};

}  // namespace

HANDLE CreateEventA(BOOL manualReset) {
    return new CHandle{std::make_shared<CEventObject>(manualReset != FALSE)};
}

BOOL SetEvent(HANDLE event) {
    const auto object = ObjectOf<CEventObject>(event);
    if (object) object->Set();
    return object != nullptr;
}

BOOL ResetEvent(HANDLE event) {
    const auto object = ObjectOf<CEventObject>(event);
    if (object) object->Reset();
    return object != nullptr;
}

HANDLE CreateThread(DWORD (*function)(void*), void* argument) {
    const auto thread = std::make_shared<CThreadObject>();
    try {
        CThreadObject::Start(thread, function, argument);
    } catch (const std::system_error&) {
        return nullptr;
    }
    return new CHandle{thread};
}

BOOL GetExitCodeThread(HANDLE thread, DWORD* exitCode) {
    const auto object = ObjectOf<CThreadObject>(thread);
    if (!object || !object->Wait(0)) return FALSE;
    *exitCode = object->GetExitCode();
    return TRUE;
}

DWORD GetCurrentThreadId() {
    thread_local const DWORD id = ++lastThreadId;
    return id;
}

DWORD WaitForSingleObject(HANDLE handle, DWORD timeoutMs) {
    const auto object = ObjectOf<CWaitable>(handle);
    if (!object) return WAIT_FAILED;
    return object->Wait(timeoutMs) ? WAIT_OBJECT_0 : WAIT_TIMEOUT;
}

BOOL CloseHandle(HANDLE handle) {
    delete static_cast<CHandle*>(handle);
    return handle != nullptr;
}
