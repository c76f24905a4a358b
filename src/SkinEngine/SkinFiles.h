#pragma once

#include <map>
#include <string>

namespace Orvel::SkinEngine {

/// Remembers which files exist while a skin is loaded, since skins ask for many that do not.
class CSkinFiles {
public:
    /// False for null and "".
    bool Exists(const char* path);
    void Forget() { found_.clear(); }

private:
    std::map<std::string, bool, std::less<>> found_;
};

}  // namespace Orvel::SkinEngine
