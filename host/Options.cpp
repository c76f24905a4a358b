/*
 * Turns the command line into a `COptions` whose numbers are in range and whose file names do not
 * clash. `ReadOptions` goes through the arguments once, takes the value that follows an option
 * where one is needed, and passes numbers, formats and parameter settings to the small readers
 * above it. Rules that involve several options are checked after that pass, because options may
 * come in any order. Invalid input ends in a `CInputError`. The file system is only queried here,
 * to compare names.
 */
#include "host/Options.h"

#include <charconv>
#include <filesystem>
#include <sstream>
#include <string_view>
#include <system_error>

namespace fs = std::filesystem;

namespace {

// `T` is deduced from both limits, so they must have the same type, which also decides what is
// accepted: with `int` limits, "1.5" stops at the point and is refused.
template <class T>
T ReadNumber(std::string_view text, T lowest, T highest) {
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be used up, so "10x" and an empty text fail.
    const bool isRead = error == std::errc() && end == text.data() + text.size();
    // The range test is negated as a whole because `from_chars` also reads "nan", for which every
    // comparison is false.
    if (!isRead || !(number >= lowest && number <= highest)) {
        std::ostringstream message;
        message << "Expected a number from " << lowest << " to " << highest << ", not '" << text
                << "'";
        throw CInputError(message.str());
    }
    return number;
}

// For "3=0.5", `sign` stops at the equals sign, which gives index 3 and leaves "0.5" for
// `ReadNumber`. The index itself has no range check here, since the number of parameters is not
// known yet.
std::pair<int, float> ReadValue(std::string_view text) {
    int index = 0;
    const char* const end = text.data() + text.size();
    const auto [sign, error] = std::from_chars(text.data(), end, index);
    if (error != std::errc() || sign == end || *sign != '=') {
        throw CInputError("--set needs INDEX=VALUE, not '" + std::string(text) + "'");
    }
    return {index, ReadNumber({sign + 1, end}, 0.0f, 1.0f)};
}

int ReadFormat(std::string_view text) {
    if (text == "u8") return 8;
    if (text == "s16") return 16;
    if (text == "f32") return 32;
    throw CInputError("--format needs s16, u8 or f32");
}

/// Returns the target of a symbolic link, which need not exist yet. Returns other paths unchanged.
fs::path Follow(fs::path file) {
    constexpr int kMaxLinks = 40;
    std::error_code error;
    for (int i = 0; i < kMaxLinks && fs::is_symlink(file, error); ++i) {
        // A relative target counts from the folder of the link: if out/a.wav points to b.wav, the
        // result is out/b.wav. An absolute target replaces the folder. The limit on the loop ends
        // links that point in a circle.
        file = file.parent_path() / fs::read_symlink(file, error);
    }
    return file;
}

/// Whether both paths name the same file, which need not exist yet.
bool IsSameFile(const fs::path& a, const fs::path& b) {
    std::error_code error;
    // Two existing files are compared by identity, so hard links and different spellings of a path
    // match too.
    if (fs::exists(a, error) && fs::exists(b, error)) return fs::equivalent(a, b, error);
    // A file that is yet to be created has no identity, so its name and its folder are compared
    // instead. `absolute` gives a bare name such as a.wav a parent folder to compare.
    const fs::path first = fs::absolute(Follow(a), error);
    const fs::path second = fs::absolute(Follow(b), error);
    return first.filename() == second.filename() &&
           fs::equivalent(first.parent_path(), second.parent_path(), error);
}

/// Throws if a file would be written twice, or written and read. Only a state may be loaded and
/// saved again in the same file.
void CheckFiles(const COptions& options) {
    // Each pair is listed once, under one of its written files: the clash of output and picture is
    // in the first row only.
    const std::pair<std::string, std::vector<std::string>> uses[] = {
        {options.output,
         {options.sound, options.skin, options.loadedState, options.picture, options.savedState}},
        {options.picture, {options.sound, options.skin, options.loadedState, options.savedState}},
        {options.savedState, {options.sound, options.skin}},
    };
    for (const auto& [written, others] : uses) {
        for (const std::string& other : others) {
            if (!IsSameFile(written, other)) continue;
            throw CInputError("Cannot write '" + written +
                              "': the same file is also used for something else");
        }
    }
}

}  // namespace

const char kHelp[] =
    R"(Usage: ./run [SOUND] [OPTION]...

Sends a sound file, or a test sound, through the plug-in and prints the peak of
each curve. The sound is analysed, not played aloud.
On a desktop it opens the plug-in's editor, which stays open until you close it.
The sound repeats until then, unless you use --output or --picture.

  --list               list the parameters as hosts see them, and exit: index,
                       label, unit (always empty), range (0 to 1), default and
                       current value
  --set INDEX=VALUE    set the parameter with this index to a value from 0 to 1
  --at HZ              print the level of each curve at this frequency, from 0
                       to 22000
  --format FORMAT      sample format for the plug-in: s16, u8 or f32 (default:
                       that of the file)
  --block FRAMES       frames per block (default: 1024)
  --output FILE.wav    save the plug-in's output
  --picture FILE.png   save a picture of the editor at the end, then exit
  --skin FILE.xml      show the editor in this skin
  --load-state FILE    load a saved state first
  --save-state FILE    save the state, as a host does with its project
  --help               print this
)";

COptions ReadOptions(const std::vector<std::string>& arguments) {
    COptions options;
    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
        const std::string& name = *argument;
        // Moves the loop's own iterator, so the loop does not see the value as an argument again.
        // `name` still refers to the option, as the error text needs.
        const auto take = [&]() -> const std::string& {
            // An empty value usually comes from a script's variable that is not set.
            if (++argument == arguments.end() || argument->empty()) {
                throw CInputError(name + " needs a value");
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
            options.frequencies.push_back(ReadNumber(take(), 0.0, 22000.0));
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
            // Without this case, an empty name would be stored as the sound, which means the test
            // sound.
            throw CInputError("The name of the sound file is empty");
        } else if (name.starts_with("-")) {
            throw CInputError("Unknown option: " + name + " (see ./run --help)");
        } else if (!options.sound.empty()) {
            throw CInputError("Two sounds, '" + options.sound + "' and '" + name +
                              "': a name with spaces needs quotes");
        } else {
            options.sound = name;
        }
    }
    const bool isPlaying =
        !options.output.empty() || !options.picture.empty() || !options.frequencies.empty();
    if (options.isListing && isPlaying) {
        throw CInputError("--list plays no sound: use it without --output, --picture and --at");
    }
    CheckFiles(options);
    return options;
}
