#pragma once

#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

/// An error in the command line, or in a file or device that it names. Its text is for the user.
struct CInputError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct COptions {
    /// Empty for the built-in test sound.
    std::string sound;
    bool isListing = false;
    bool isAskingForHelp = false;
    /// Indices of parameters, and their values in [0, 1].
    std::vector<std::pair<int, float>> values;
    /// The frequencies at which to print the levels, in Hz.
    std::vector<double> frequencies;
    /// The bits per sample. 0 means those of the sound.
    int bits = 0;
    /// In frames.
    int blockLength = 1024;

    // Names of files. Empty if not given.
    std::string output;
    std::string picture;
    std::string skin;
    std::string savedState;
    std::string loadedState;
};

/// The text for `--help`.
extern const char kHelp[];

/// Throws `CInputError` if an argument is invalid.
COptions ReadOptions(const std::vector<std::string>& arguments);
