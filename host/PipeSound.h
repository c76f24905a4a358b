#pragma once

#include "host/Sound.h"

#include <memory>

/// Makes a sound that is read from a pipe, but never blocks for long: a thread of its own reads the
/// source ahead of the player. Short sounds can repeat.
std::unique_ptr<ISound> MakePipeSound(std::unique_ptr<ISound> source);
