#pragma once

#include "core/CharString.h"

#include <set>
#include <string>
#include <unordered_set>

namespace Orvel::SkinEngine {

/// What of an object a skin uses, and a model therefore registers: the object itself, its
/// descriptors under "id.info" or "id.x_info" and the like, and the limits of a parameter under
/// "id.default", "id.min" and "id.max".
enum ESkinObjectFlags : unsigned {
    kRegisterObject = 1,
    kRegisterInfo = 2,
    kRegisterDefault = 4,
    kRegisterMin = 8,
    kRegisterMax = 16,
};

/// The names that a skin uses. A model file declares many more objects than that, which need not
/// be made.
class CSkinModelExposure {
public:
    /// In a name, '*' stands for any run of characters.
    void Record(const char* name);
    bool IsUsed(const char* name) const;

    // The `ESkinObjectFlags` for an object of that name; 0 when nothing uses it.
    unsigned GetParamFlags(const char* name) const;
    unsigned GetCurveFlags(const char* name) const;
    unsigned GetSurfaceFlags(const char* name) const;
    unsigned GetStringFlags(const char* name) const;

private:
    std::unordered_set<std::string> names_;
    std::set<std::string> patterns_;
};

}  // namespace Orvel::SkinEngine
