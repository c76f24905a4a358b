/*
 * Answers file lookups from a map that remembers misses as well as hits until `Forget` empties it.
 */
#include "SkinEngine/SkinFiles.h"

#include "platform/Files.h"

namespace Orvel::SkinEngine {

bool CSkinFiles::Exists(const char* path) {
    if (!path || !*path) return false;
    const auto known = found_.find(path);
    if (known != found_.end()) return known->second;
    return found_[path] = _access(path, 0) == 0;
}

}  // namespace Orvel::SkinEngine
