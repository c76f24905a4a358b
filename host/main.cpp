#include <cstdio>
#include <filesystem>

#include "host/Options.h"
#include "host/Player.h"
#include "host/Plugin.h"
#include "host/Sound.h"

namespace {

void Run(const COptions& options) {
    const auto sound = options.sound.empty() ? MakeTestSound(options.bits)
                                             : OpenSoundFile(options.sound, options.bits);
    CPlugin plugin(std::filesystem::read_symlink("/proc/self/exe").replace_filename("spectrel.so"));
    if (!options.loadedState.empty()) plugin.LoadState(options.loadedState);
    for (const auto& [index, value] : options.values) plugin.SetValue(index, value);
    if (options.isListing) {
        plugin.ListParams();
    } else {
        Play(plugin, *sound, options.blockLength, options.output);
        for (const double frequency : options.frequencies) plugin.PrintLevels(frequency);
        plugin.PrintPeaks();
    }
    if (!options.savedState.empty()) plugin.SaveState(options.savedState);
}

}  // namespace

int main(int count, char** arguments) {
    try {
        Run(ReadOptions({arguments + 1, arguments + count}));
        return 0;
    } catch (const CInputError& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
