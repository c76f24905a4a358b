#include "host/Editor.h"
#include "host/Options.h"
#include "host/Output.h"
#include "host/Player.h"
#include "host/Plugin.h"
#include "host/Signals.h"
#include "host/Sound.h"
#include "platform/windowing/Desktop.h"

#include <chrono>
#include <clocale>
#include <cstdio>
#include <filesystem>
#include <functional>
#include <future>
#include <memory>
#include <stop_token>
#include <string>

namespace {

using namespace std::chrono_literals;

void PrintLevels(const CPlugin& plugin, const COptions& options) {
    for (const double frequency : options.frequencies) plugin.PrintLevels(frequency);
    plugin.PrintPeaks();
    std::fflush(stdout);
}

/// Returns the exit code.
int ReportError(const std::string& text) {
    std::fprintf(stderr, "%s\n", text.c_str());
    return 2;
}

std::unique_ptr<CEditor> OpenEditor(const CPlugin& plugin, const COptions& options,
                                    bool hasDisplay) {
    const bool hasOwnSkin = !plugin.ShowsGlobalSkin();
    const std::string sound = std::filesystem::path(options.sound).filename();
    std::string error;
    auto editor = std::make_unique<CEditor>(plugin.GetFilter(),
                                            sound.empty() ? "Spectrel" : sound + " - Spectrel",
                                            hasDisplay ? nullptr : &error);
    // A picture of another skin would be useless.
    if (hasOwnSkin && !options.picture.empty() && plugin.ShowsGlobalSkin()) {
        const std::string skin =
            options.skin.empty() ? "the program's skin" : "the skin '" + options.skin + "'";
        throw CInputError("Cannot show " + skin + (error.empty() ? "" : ": " + error));
    }
    if (!error.empty()) ReportError(error);
    return editor;
}

/// Returns the exit code.
int SavePicture(CEditor& editor, const std::string& path) {
    editor.Refresh();
    try {
        if (!IsInterrupted()) editor.SavePicture(path);
    } catch (const CInputError& error) {
        return ReportError(error.what());
    }
    return 0;
}

/// Runs the editor on this thread and the sound on another one. Returns the exit code.
int PlayWithEditor(CEditor& editor, const std::function<void(const std::stop_token&)>& play,
                   const std::string& picture) {
    std::stop_source stop;
    auto played = std::async(std::launch::async, [&] { play(stop.get_token()); });
    const bool isOpen =
        editor.RunUntil([&] { return played.wait_for(0s) == std::future_status::ready; });
    stop.request_stop();
    played.get();
    if (!picture.empty()) return SavePicture(editor, picture);
    if (isOpen) editor.RunUntil([] { return false; });
    return 0;
}

/// Returns the exit code. Saves the state even if the sound or the picture cannot be written.
int Run(const COptions& options) {
    if (!options.picture.empty()) CheckSaving("picture", options.picture);
    if (!options.savedState.empty()) CheckSaving("state", options.savedState);
    const auto sound = options.sound.empty() ? MakeTestSound(options.bits)
                                             : OpenSoundFile(options.sound, options.bits);
    CPlugin plugin(std::filesystem::read_symlink("/proc/self/exe").replace_filename("spectrel.so"));
    if (!options.loadedState.empty()) plugin.LoadState(options.loadedState);
    if (!options.skin.empty()) plugin.SetSkin(options.skin);
    for (const auto& [index, value] : options.values) plugin.SetValue(index, value);
    const bool hasDisplay = !options.isListing && Platform::ShowOnDisplay();
    CatchSignals();  // from here on, there is something to save
    const CPlayback playback{
        .blockLength = options.blockLength,
        .output = options.output,
        .isRealTime = hasDisplay,
        // An editor that stays open needs a sound to show.
        .isEndless = hasDisplay && options.output.empty() && options.picture.empty(),
        .onEnd = [&] { PrintLevels(plugin, options); },
    };
    const auto play = [&](const std::stop_token& stop) { Play(plugin, *sound, playback, stop); };
    int code = 0;
    if (options.isListing) {
        plugin.ListParams();
    } else {
        const bool hasEditor = hasDisplay || !options.picture.empty();
        const auto editor = hasEditor ? OpenEditor(plugin, options, hasDisplay) : nullptr;
        try {
            if (editor) {
                code = PlayWithEditor(*editor, play, options.picture);
            } else {
                play({});
            }
        } catch (const CInputError& error) {
            code = ReportError(error.what());
        }
    }
    if (sound->IsDamaged()) code = ReportError("The sound '" + options.sound + "' is damaged");
    if (!options.savedState.empty()) plugin.SaveState(options.savedState);
    return code;
}

}  // namespace

int main(int count, char** arguments) {
    KeepStandardFiles();
    // Letters that need several keys, such as an accent and then "e", depend on the user's locale.
    std::setlocale(LC_CTYPE, "");
    int code = 0;
    try {
        const COptions options = ReadOptions({arguments + 1, arguments + count});
        if (options.isAskingForHelp) {
            std::fputs(kHelp, stdout);
        } else {
            code = Run(options);
        }
        // After a signal, an incomplete output is no error: the signal may have ended its reader,
        // too.
        if (!IsInterrupted()) FlushOutput();
    } catch (const CInputError& error) {
        code = ReportError(error.what());
    }
    EndBySignal();
    return code;
}
