#include "host/gallery/Gallery.h"

std::vector<Gallery::Entry> Gallery::ballJumpScreens() {
    return {};
}
