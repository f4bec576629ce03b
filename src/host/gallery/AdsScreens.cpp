#include "host/gallery/Gallery.h"

std::vector<Gallery::Entry> Gallery::adsScreens() {
    return {};
}
