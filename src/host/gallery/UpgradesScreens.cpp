#include "host/gallery/Gallery.h"
#include "upgrades/IdleBuyProduct.h"
#include "upgrades/IdleLevelUp.h"

std::vector<Gallery::Entry> Gallery::upgradesScreens() {
    return {
        {"upgrades", [] { return IdleLevelUp::create(); }},
        {"market", [] { return IdleBuyProduct::create(); }},
    };
}
