#pragma once

#include "tests/TemporaryFolder.h"

#include <cstring>
#include <string>
#include <vector>

#include <png.h>

/// Writes a PNG file. Each pixel has its alpha in the highest byte, then red, green and blue; the
/// top row comes first. Returns the path under which the plug-in finds the file.
inline std::string WritePng(const CTemporaryFolder& folder, const std::string& name, int width,
                            int height, const std::vector<unsigned>& pixels) {
    png_image picture{};
    picture.version = PNG_IMAGE_VERSION;
    picture.width = width;
    picture.height = height;
    picture.format = PNG_FORMAT_BGRA;
    png_image_write_to_file(&picture, folder.GetNative(name).c_str(), 0, pixels.data(), 0, nullptr);
    return folder.GetPath(name);
}

/// Writes "knob.png": 101 frames of 20 x 20 pixels, where frame f has the grey level f.
inline void WriteKnob(const CTemporaryFolder& folder) {
    std::vector<unsigned> pixels;
    for (unsigned i = 0; i < 101 * 400; ++i) pixels.push_back(0xFF000000 + i / 400 * 0x010101);
    WritePng(folder, "knob.png", 20, 101 * 20, pixels);
}

/// Returns a PNG file of 3 x 2 pixels, of which only one is opaque.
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
