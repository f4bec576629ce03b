#pragma once

#include "host/Options.h"

class Application;

// Runs the game until it ends. Returns the exit status of the process.
[[nodiscard]] int play(Application& application, const Options& options);
