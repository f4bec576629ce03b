#include "host/gallery/Gallery.h"

std::vector<Gallery::Entry> Gallery::puzzlesScreens() {
    return {};
}
