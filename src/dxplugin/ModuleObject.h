#pragma once

#include <atomic>

namespace OrvelExt::DXPlugin {

/// The module stays loaded while any of these objects exists. Each class in this folder that has a
/// reference count of its own also has one of these as a member.
class CModuleObject {
public:
    CModuleObject() { ++count_; }
    ~CModuleObject() { --count_; }

    CModuleObject(const CModuleObject&) = delete;
    CModuleObject& operator=(const CModuleObject&) = delete;

    static bool Exists() { return count_ > 0; }

private:
    inline static std::atomic<int> count_ = 0;
};

}  // namespace OrvelExt::DXPlugin
