#pragma once

#include "platform/Path.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

#include <gtest/gtest.h>

/// Creates a new folder, since tests run in parallel, and deletes it at the end.
class CTemporaryFolder {
public:
    CTemporaryFolder() {
        std::string name = testing::TempDir() + "XXXXXX";
        native_ = mkdtemp(name.data());
    }
    ~CTemporaryFolder() { std::filesystem::remove_all(native_); }

    CTemporaryFolder(const CTemporaryFolder&) = delete;
    CTemporaryFolder& operator=(const CTemporaryFolder&) = delete;

    const std::filesystem::path& GetNative() const { return native_; }
    std::filesystem::path GetNative(const std::string& name) const { return native_ / name; }
    /// Returns the path of a file in the form of the plug-in's system: `C:\folder\file`.
    std::string GetPath(const std::string& name) const {
        return Platform::FromNativePath(native_ / name);
    }
    /// Writes the file and returns `GetPath(name)`.
    std::string Write(const std::string& name, const std::string& content) const {
        std::ofstream(native_ / name, std::ios::binary) << content;
        return GetPath(name);
    }
    void Remove(const std::string& name) const { std::filesystem::remove(native_ / name); }

private:
    std::filesystem::path native_;
};
