#include "host/Options.h"

#include <charconv>
#include <filesystem>
#include <string_view>
#include <system_error>

namespace fs = std::filesystem;

namespace {

template <class T>
T ReadNumber(std::string_view text, T lowest, T highest) {
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    const bool isRead = error == std::errc() && end == text.data() + text.size();
    if (!isRead || !(number >= lowest && number <= highest)) {
        throw CInputError("Not a number that fits here: '" + std::string(text) + "'");
    }
    return number;
}

std::pair<int, float> ReadValue(std::string_view text) {
    const std::size_t sign = text.find('=');
    if (sign == text.npos) throw CInputError("--set takes INDEX=VALUE");
    return {ReadNumber(text.substr(0, sign), 0, 9999),
            ReadNumber(text.substr(sign + 1), 0.0f, 1.0f)};
}

int ReadFormat(std::string_view text) {
    if (text == "u8") return 8;
    if (text == "s16") return 16;
    if (text == "f32") return 32;
    throw CInputError("--format takes s16, u8 or f32");
}

/// Where a link leads, even to what does not exist yet.
fs::path Follow(fs::path file) {
    constexpr int kMaxLinks = 40;
    std::error_code error;
    for (int i = 0; i < kMaxLinks && fs::is_symlink(file, error); ++i) {
        file = file.parent_path() / fs::read_symlink(file, error);
    }
    return file;
}

/// Whether both names lead to one file, which need not exist yet.
bool IsSameFile(const fs::path& a, const fs::path& b) {
    std::error_code error;
    if (fs::exists(a, error) && fs::exists(b, error)) return fs::equivalent(a, b, error);
    const fs::path first = fs::absolute(Follow(a), error);
    const fs::path second = fs::absolute(Follow(b), error);
    return first.filename() == second.filename() &&
           fs::equivalent(first.parent_path(), second.parent_path(), error);
}

/// What is written must not be read, too, or written twice; but a state can be loaded and saved.
void CheckFiles(const COptions& options) {
    const std::pair<std::string, std::vector<std::string>> uses[] = {
        {options.output,
         {options.sound, options.skin, options.loadedState, options.picture, options.savedState}},
        {options.picture, {options.sound, options.skin, options.loadedState, options.savedState}},
        {options.savedState, {options.sound, options.skin}},
    };
    for (const auto& [written, others] : uses) {
        for (const std::string& other : others) {
            if (!IsSameFile(written, other)) continue;
            throw CInputError("Cannot write '" + written + "', which is used for something else");
        }
    }
}

}  // namespace

const char kHelp[] =
    R"(Usage: ./run [SOUND] [OPTION]...

Sends a sound file, or a test sound, through the plug-in and prints where its
curves are highest. The sound is measured and shown, not heard.
On a desktop it opens the plug-in's editor, which stays until you close it.
Until then the sound starts again at its end, unless --output or --picture keeps
something of it.

  --list               list the parameters and end: index, label, unit, range,
                       neutral and present value, as hosts see them: without
                       units, from 0 to 1
  --set INDEX=VALUE    set a parameter, from 0 to 1
  --at HZ              print the level of each curve at that frequency
  --format FORMAT      give the plug-in samples of s16, u8 or f32; without it,
                       those of the file
  --block FRAMES       give it so many frames at once (1024)
  --output FILE.wav    keep the sound that comes out
  --picture FILE.png   keep what the editor shows at the end, and end then
  --skin FILE.xml      show the editor in this skin
  --load-state FILE    begin with a state that was saved
  --save-state FILE    save what a host keeps with its project
  --help               print this
)";

COptions ReadOptions(const std::vector<std::string>& arguments) {
    COptions options;
    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
        const std::string& name = *argument;
        const auto take = [&]() -> const std::string& {
            // Empty is what a script gives whose variable is not set.
            if (++argument == arguments.end() || argument->empty()) {
                throw CInputError(name + " takes a value");
            }
            return *argument;
        };
        if (name == "--help") {
            options.isAskingForHelp = true;
        } else if (name == "--list") {
            options.isListing = true;
        } else if (name == "--set") {
            options.values.push_back(ReadValue(take()));
        } else if (name == "--at") {
            options.frequencies.push_back(ReadNumber(take(), 0.0, 1e6));
        } else if (name == "--format") {
            options.bits = ReadFormat(take());
        } else if (name == "--block") {
            options.blockLength = ReadNumber(take(), 1, 1 << 20);
        } else if (name == "--output") {
            options.output = take();
        } else if (name == "--picture") {
            options.picture = take();
        } else if (name == "--skin") {
            options.skin = take();
        } else if (name == "--save-state") {
            options.savedState = take();
        } else if (name == "--load-state") {
            options.loadedState = take();
        } else if (name.empty()) {
            throw CInputError("The sound has no name");
        } else if (name.starts_with("-") || !options.sound.empty()) {
            throw CInputError("Unknown option: " + name);
        } else {
            options.sound = name;
        }
    }
    CheckFiles(options);
    return options;
}
