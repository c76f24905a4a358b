#pragma once

// Ctrl-C, and other signals that end a program. The first one only asks, so that all is kept that
// can be; the next one ends the program at once.

/// From now on. Signals that are ignored stay so, as `nohup` wants it.
void CatchSignals();
/// Whether the program shall end.
bool IsInterrupted();
/// Ends the program by the signal that has come, if any: a loop in a shell ends then, too.
void EndBySignal();
