#pragma once

#include <functional>
#include <stop_token>
#include <string>

class CPlugin;
class ISound;

struct CPlayback {
    /// In frames.
    int blockLength;
    /// Where what comes out is written; empty for nowhere.
    std::string output;
    /// Playing takes as long as the sound lasts.
    bool isRealTime;
    /// Called at the end of the sound, which then begins anew; null to end there.
    std::function<void()> onEnd = nullptr;
};

/// Plays the sound through the plug-in, until its end or until it or the program shall stop. Throws
/// `CInputError`.
void Play(CPlugin& plugin, ISound& sound, const CPlayback& playback, const std::stop_token& stop);
