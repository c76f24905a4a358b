#pragma once

#include <string>
#include <string_view>

namespace Platform {

// Inside the system a path is 'C:\folder\file'. Every file access turns it into this machine's own
// form here, and what comes from this machine is turned back.

/// 'C:\data\a.xml' is /data/a.xml, 'a\b' is a/b. For a name that is missing, the same name in other
/// letter case is taken. Other drives and network paths name nothing here: they give "", which no
/// file access accepts.
std::string ToNativePath(const char* path);
std::string FromNativePath(std::string path);

/// Less than, equal to or greater than 0, like `strcmp`, but A to Z count as a to z.
int CompareNames(std::string_view a, std::string_view b);

}  // namespace Platform
