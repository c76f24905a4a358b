#pragma once

#include <string>

class CPlugin;
class ISound;

/// Plays the sound through the plug-in as fast as it goes. What comes out is written to the file,
/// if one is named. Throws `CInputError`.
void Play(CPlugin& plugin, ISound& sound, int blockLength, const std::string& output);
