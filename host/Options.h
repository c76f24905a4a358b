#pragma once

#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

/// What is wrong with the command line or the files that it names.
struct CInputError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct COptions {
    /// Empty for the built-in test sound.
    std::string sound;
    bool isListing = false;
    bool isAskingForHelp = false;
    /// Parameters by their index, from 0 to 1.
    std::vector<std::pair<int, float>> values;
    /// Where to read the curves, in Hz.
    std::vector<double> frequencies;
    /// The bits of a sample; 0 keeps those of the sound.
    int bits = 0;
    int blockLength = 1024;
    std::string output;
    /// Where the editor's last picture goes.
    std::string picture;
    /// The editor's, in place of the one that the plug-in would take.
    std::string skin;
    std::string savedState;
    std::string loadedState;
};

/// What the command line takes, for the user.
extern const char kHelp[];

/// Throws `CInputError`.
COptions ReadOptions(const std::vector<std::string>& arguments);
