#pragma once

#include "host/Options.h"

class Application;

// Plays the game in a window, or by a script, until it ends. Returns the exit status of the process.
[[nodiscard]] int play(Application& application, const Options& options);
