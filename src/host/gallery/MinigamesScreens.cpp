#include "host/gallery/Gallery.h"

std::vector<Gallery::Entry> Gallery::minigamesScreens() {
    return {};
}
