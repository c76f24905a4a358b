#pragma once

#include "platform/Path.h"

#include <cstring>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include <gtest/gtest.h>
#include <png.h>
#include <unistd.h>

/// A folder of pictures that lives as long as the test.
class CPictureFolder {
public:
    CPictureFolder()
        : folder_(testing::TempDir() + "pictures" + std::to_string(getpid()) + "_" +
                  testing::UnitTest::GetInstance()->current_test_info()->name()) {
        std::filesystem::create_directory(folder_);
    }
    ~CPictureFolder() { std::filesystem::remove_all(folder_); }

    /// Returns the path by which the system knows the file.
    std::string Write(const std::string& name, const std::string& content) const {
        std::ofstream(folder_ + "/" + name, std::ios::binary) << content;
        return GetPath(name);
    }
    /// The pixels hold alpha, red, green and blue, the first row first.
    std::string WritePng(const std::string& name, int width, int height,
                         const std::vector<unsigned>& pixels) const {
        png_image picture{};
        picture.version = PNG_IMAGE_VERSION;
        picture.width = width;
        picture.height = height;
        picture.format = PNG_FORMAT_BGRA;
        png_image_write_to_file(&picture, (folder_ + "/" + name).c_str(), 0, pixels.data(), 0,
                                nullptr);
        return GetPath(name);
    }
    void Remove(const std::string& name) const { std::filesystem::remove(folder_ + "/" + name); }
    std::string GetPath(const std::string& name) const {
        return Platform::FromNativePath(folder_ + "/" + name);
    }

private:
    std::string folder_;
};

/// 3 x 2 pixels, half of them more or less transparent.
inline std::string GetSmallPng() {
    static constexpr char kBase64[] =
        "iVBORw0KGgoAAAANSUhEUgAAAAMAAAACCAYAAACddGYaAAAAHUlEQVR42mP4z/C/gUtE7j8QMIDBiRQjxpOpxv8AkS"
        "gKdVQPly0AAAAASUVORK5CYII=";
    static constexpr char kAlphabet[] =
        "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    std::string bytes;
    unsigned bits = 0;
    int count = 0;
    for (const char* c = kBase64; *c != '='; ++c) {
        bits = bits << 6 | static_cast<unsigned>(std::strchr(kAlphabet, *c) - kAlphabet);
        count += 6;
        if (count < 8) continue;
        count -= 8;
        bytes += static_cast<char>(bits >> count);
    }
    return bytes;
}
