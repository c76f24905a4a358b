#pragma once

#include <map>
#include <set>
#include <string>

namespace Orvel::SkinEngine {

/// Remembers which files exist while a skin is loaded, since skins ask for many that do not.
class CSkinFiles {
public:
    /// False for null and "".
    bool Exists(const char* path);
    /// True once for each path: what is wrong with a file needs to be said only once.
    bool IsFirstReport(const char* path) { return reported_.insert(path).second; }
    void Forget() { *this = {}; }

private:
    std::map<std::string, bool, std::less<>> found_;
    std::set<std::string> reported_;
};

}  // namespace Orvel::SkinEngine
