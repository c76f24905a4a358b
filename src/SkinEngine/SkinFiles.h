#pragma once

#include <map>
#include <string>

namespace Orvel::SkinEngine {

/// Remembers which files exist, since skins ask for many that do not. A file that was missing once
/// stays missing.
class CSkinFiles {
public:
    /// False for null and "".
    bool Exists(const char* path);

private:
    std::map<std::string, bool, std::less<>> found_;
};

}  // namespace Orvel::SkinEngine
