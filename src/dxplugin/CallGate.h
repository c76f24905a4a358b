#pragma once

#include <condition_variable>
#include <mutex>

namespace OrvelExt::DXPlugin {

/// Protects an object that its callers may outlive. `Close` waits for running calls and rejects all
/// later ones.
class CCallGate {
public:
    /// Each call needs a pass while it runs. The pass is false if the gate is closed:
    /// `if (const CCallGate::CPass pass(gate_); pass) ...`
    class CPass {
    public:
        explicit CPass(CCallGate& gate) : gate_(gate), isInside_(gate.Enter()) {}
        ~CPass() {
            if (isInside_) gate_.Leave();
        }

        CPass(const CPass&) = delete;
        CPass& operator=(const CPass&) = delete;

        explicit operator bool() const { return isInside_; }

    private:
        CCallGate& gate_;
        const bool isInside_;
    };

    void Close() {
        std::unique_lock lock(mutex_);
        isClosed_ = true;
        left_.wait(lock, [this] { return callsCount_ == 0; });
    }

private:
    bool Enter() {
        std::lock_guard lock(mutex_);
        if (isClosed_) return false;
        ++callsCount_;
        return true;
    }
    void Leave() {
        std::lock_guard lock(mutex_);
        if (--callsCount_ == 0) left_.notify_all();
    }

    std::mutex mutex_;
    std::condition_variable left_;
    int callsCount_ = 0;
    bool isClosed_ = false;
};

}  // namespace OrvelExt::DXPlugin
