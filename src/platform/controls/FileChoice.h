#pragma once

#include "platform/controls/FileDialogs.h"

#include <string>
#include <vector>

namespace Platform {

struct CFileFilter {
    std::string description;
    /// Such as "*.xml".
    std::vector<std::string> patterns;

    /// Ignores case. Returns true if there are no patterns.
    bool Fits(const std::string& name) const;
};

struct CFolderEntry {
    std::string name;
    bool isFolder;
};

/// The part of a file dialog that needs no window: the folder, the filters, and the meaning of
/// typed names. Paths have the form C:\folder\file; typed ones may also be Linux paths.
class CFileChoice {
public:
    explicit CFileChoice(const OPENFILENAMEA& dialog);

    const std::string& GetFolder() const { return folder_; }
    const std::vector<CFileFilter>& GetFilters() const { return filters_; }

    /// Fails if the folder cannot be read.
    bool EnterFolder(const std::string& path);
    /// Returns the folders first, then the files that fit the filter.
    std::vector<CFolderEntry> List(std::size_t filter) const;
    /// Returns the full path of a typed name or path, without "." and "..".
    std::string Resolve(const std::string& typed) const;
    /// Appends the default extension, unless the path has that or an extension of the filters. An
    /// extension that differs only in case is corrected, since lists of presets need the exact one.
    std::string Complete(const std::string& path) const;

    static bool IsFolder(const std::string& path);
    static bool Exists(const std::string& path);

private:
    std::string folder_;
    std::vector<CFileFilter> filters_;
    std::string extension_;
};

}  // namespace Platform
