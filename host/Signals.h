#pragma once

// Ctrl-C, and other signals that end a program, also SIGPIPE, when the reader of the output has
// ended. The first one only sets a flag, so that the program can save its results before it ends.
// The second one ends the program at once.

/// Starts to catch these signals, except those that were already ignored when the program started,
/// for example by `nohup`.
void CatchSignals();
/// Returns true after the first signal.
bool IsInterrupted();
/// After a signal, ends the program by that signal, so that a loop in a shell script ends, too.
void EndBySignal();
