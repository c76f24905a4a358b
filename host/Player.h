#pragma once

#include <functional>
#include <stop_token>
#include <string>

class CPlugin;
class ISound;

struct CPlayback {
    /// In frames.
    int blockLength;
    /// The file for the plug-in's output. Empty if it is not saved.
    std::string output;
    /// Whether playing takes as long as the sound lasts. Otherwise it is as fast as possible.
    bool isRealTime;
    /// Whether the sound repeats until it is stopped.
    bool isEndless;
    /// Called once on the playing thread: when the sound has been played or stopped, before any
    /// endless repeats.
    std::function<void()> onEnd;
};

/// Plays the sound through the plug-in, until it ends, `stop` is requested or a signal arrives.
/// Repeats a sound that is too short for the analyser. Throws `CInputError` if the plug-in cannot
/// play the sound, or if its output cannot be saved.
void Play(CPlugin& plugin, ISound& sound, const CPlayback& playback, const std::stop_token& stop);
