// The start-up code of the shared library, as Main.cpp is that of the Linux program.
#include "engine/tree/Application.h"

// A phone's host app makes the game by loading it.
[[gnu::constructor]] static void makeApplication() {
    createApplication();
}
