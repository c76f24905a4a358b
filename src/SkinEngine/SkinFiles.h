#pragma once

#include <map>
#include <set>
#include <string>

namespace Orvel::SkinEngine {

/// Caches which files exist while a skin is being loaded, since a skin looks for many files that
/// do not exist.
class CSkinFiles {
public:
    /// Returns false for null and "".
    bool Exists(const char* path);
    /// Returns true for the first call with each path or other subject, so that each fault is
    /// reported only once.
    bool IsFirstReport(const char* subject) { return reported_.insert(subject).second; }
    void Forget() { *this = {}; }

private:
    std::map<std::string, bool, std::less<>> found_;
    std::set<std::string> reported_;
};

}  // namespace Orvel::SkinEngine
