#pragma once

#include "core/CharString.h"

#include <set>
#include <string>
#include <unordered_set>

namespace Orvel::SkinEngine {

/// The parts of an object that a skin uses, and that a model must therefore register: the object
/// itself, its descriptors under "id.info" or "id.x_info" and the like, and the limits of a
/// parameter under "id.default", "id.min" and "id.max".
enum ESkinObjectFlags : unsigned {
    kRegisterObject = 1,
    kRegisterInfo = 2,
    kRegisterDefault = 4,
    kRegisterMin = 8,
    kRegisterMax = 16,
};

/// The names that a skin uses. A model file declares many more objects, which need not be created.
class CSkinModelExposure {
public:
    /// A '*' in the name stands for any characters.
    void Record(const char* name);
    bool IsUsed(const char* name) const;

    // These functions return the `ESkinObjectFlags` for an object with this name, or 0 if the skin
    // does not use it.
    unsigned GetParamFlags(const char* name) const;
    unsigned GetCurveFlags(const char* name) const;
    unsigned GetSurfaceFlags(const char* name) const;
    unsigned GetStringFlags(const char* name) const;

private:
    std::unordered_set<std::string> names_;
    std::set<std::string> patterns_;
};

}  // namespace Orvel::SkinEngine
