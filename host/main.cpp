#include <atomic>
#include <chrono>
#include <clocale>
#include <cstdio>
#include <filesystem>
#include <future>
#include <stop_token>
#include <string>

#include "host/Editor.h"
#include "host/Options.h"
#include "host/Output.h"
#include "host/Player.h"
#include "host/Plugin.h"
#include "host/Signals.h"
#include "host/Sound.h"
#include "platform/windowing/Desktop.h"

namespace {

using namespace std::chrono_literals;

void PrintLevels(const CPlugin& plugin, const COptions& options) {
    for (const double frequency : options.frequencies) plugin.PrintLevels(frequency);
    plugin.PrintPeaks();
    std::fflush(stdout);
}

/// Returns the code to end with.
int Complain(const std::string& text) {
    std::fprintf(stderr, "%s\n", text.c_str());
    return 2;
}

/// The editor has this thread, the sound another one. Returns the code to end with.
int PlayWithEditor(CPlugin& plugin, ISound& sound, const COptions& options, bool hasDisplay) {
    std::string complaint;
    CEditor editor(plugin.GetFilter(), hasDisplay ? nullptr : &complaint);
    if (!options.skin.empty() && !options.picture.empty() && plugin.ShowsGlobalSkin()) {
        throw CInputError("Cannot show the skin '" + options.skin +
                          (complaint.empty() ? "'" : "': " + complaint));
    }
    if (!complaint.empty()) std::fprintf(stderr, "%s\n", complaint.c_str());
    CPlayback playback{options.blockLength, options.output, hasDisplay};
    std::atomic<bool> isHeard = false;
    // An editor that stays open has something to show.
    if (options.output.empty() && options.picture.empty()) {
        playback.onEnd = [&isHeard] { isHeard = true; };
    }
    std::stop_source stop;
    auto played =
        std::async(std::launch::async, [&] { Play(plugin, sound, playback, stop.get_token()); });
    const auto endSound = [&] {
        stop.request_stop();
        if (played.valid()) played.get();
    };
    const bool isOpen = editor.RunUntil(
        [&] { return isHeard || played.wait_for(0s) == std::future_status::ready; });
    if (!isHeard) endSound();
    PrintLevels(plugin, options);
    int code = 0;
    if (!options.picture.empty()) {
        editor.Refresh();
        try {
            if (!IsInterrupted()) editor.SavePicture(options.picture);
        } catch (const CInputError& error) {
            code = Complain(error.what());
        }
    } else if (isOpen) {
        editor.RunUntil([] { return false; });
    }
    endSound();
    return code;
}

/// Keeps what can be kept, also when something else is lost. Returns the code to end with.
int Run(const COptions& options) {
    const auto sound = options.sound.empty() ? MakeTestSound(options.bits)
                                             : OpenSoundFile(options.sound, options.bits);
    CPlugin plugin(std::filesystem::read_symlink("/proc/self/exe").replace_filename("spectrel.so"));
    if (!options.loadedState.empty()) plugin.LoadState(options.loadedState);
    if (!options.skin.empty()) plugin.SetSkin(options.skin);
    for (const auto& [index, value] : options.values) plugin.SetValue(index, value);
    const bool hasDisplay = !options.isListing && Platform::ShowOnDisplay();
    CatchSignals();  // from here on, there is something to keep
    int code = 0;
    if (options.isListing) {
        plugin.ListParams();
    } else if (hasDisplay || !options.picture.empty()) {
        code = PlayWithEditor(plugin, *sound, options, hasDisplay);
    } else {
        Play(plugin, *sound, {options.blockLength, options.output, false}, {});
        PrintLevels(plugin, options);
    }
    if (sound->IsDamaged()) code = Complain("The sound '" + options.sound + "' is damaged");
    if (!options.savedState.empty()) plugin.SaveState(options.savedState);
    return code;
}

}  // namespace

int main(int count, char** arguments) {
    KeepStandardFiles();
    // How letters are typed that no key has depends on the user's language.
    std::setlocale(LC_CTYPE, "");
    int code = 0;
    try {
        const COptions options = ReadOptions({arguments + 1, arguments + count});
        if (options.isAskingForHelp) {
            std::fputs(kHelp, stdout);
        } else {
            code = Run(options);
        }
        // Who reads it may have ended by the same signal.
        if (!IsInterrupted()) FlushOutput();
    } catch (const CInputError& error) {
        code = Complain(error.what());
    }
    EndBySignal();
    return code;
}
