/*
 * Remembers the names that a skin refers to and tells which parts of a declared object are
 * therefore needed. `Record` keeps exact names and patterns apart, `IsUsed` consults both, and the
 * flag functions ask it once for each suffix of their kind of object.
 */
#include "SkinEngine/SkinModelExposure.h"

#include "core/TextUtilities.h"

#include <algorithm>
#include <initializer_list>
#include <utility>

namespace Orvel::SkinEngine {

namespace {

// The suffixes are tested independently. If "cutoff" and "cutoff.min" are recorded, a parameter
// "cutoff" gets 1 | 8 = 9; with "cutoff.min" alone it gets 8, without `kRegisterObject`.
unsigned GetFlags(const CSkinModelExposure& exposure, const char* name,
                  std::initializer_list<std::pair<const char*, unsigned>> suffixes) {
    unsigned flags = 0;
    for (const auto& [suffix, flag] : suffixes) {
        if (exposure.IsUsed(CoreUtilities::Join({name, suffix}).GetString())) flags |= flag;
    }
    return flags;
}

}  // namespace

void CSkinModelExposure::Record(const char* name) {
    // A `std::string` cannot be made from null, so null is recorded as the empty name.
    if (!name) name = "";
    if (CoreUtilities::HasWildcard(name)) {
        patterns_.insert(name);
    } else {
        names_.insert(name);
    }
}

bool CSkinModelExposure::IsUsed(const char* name) const {
    // The patterns are tried one by one, but not if the exact name is found first.
    return names_.contains(name) || std::ranges::any_of(patterns_, [=](const std::string& pattern) {
               return CoreUtilities::WildcardMatch(name, pattern.c_str());
           });
}

unsigned CSkinModelExposure::GetParamFlags(const char* name) const {
    return GetFlags(*this, name,
                    {{"", kRegisterObject},
                     {".info", kRegisterInfo},
                     {".default", kRegisterDefault},
                     {".min", kRegisterMin},
                     {".max", kRegisterMax}});
}

unsigned CSkinModelExposure::GetCurveFlags(const char* name) const {
    // Both axes share one flag, so the use of "x_info" alone also requests the descriptor of the
    // other axis.
    return GetFlags(
        *this, name,
        {{"", kRegisterObject}, {".x_info", kRegisterInfo}, {".y_info", kRegisterInfo}});
}

unsigned CSkinModelExposure::GetSurfaceFlags(const char* name) const {
    return GetFlags(*this, name,
                    {{"", kRegisterObject},
                     {".x_info", kRegisterInfo},
                     {".y_info", kRegisterInfo},
                     {".z_info", kRegisterInfo}});
}

unsigned CSkinModelExposure::GetStringFlags(const char* name) const {
    return GetFlags(*this, name, {{"", kRegisterObject}});
}

}  // namespace Orvel::SkinEngine
