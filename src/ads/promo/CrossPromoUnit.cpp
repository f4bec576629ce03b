#include "ads/promo/CrossPromoUnit.h"

#include "core/Folders.h"
#include "ui/StorePanel.h"

#include <algorithm>

namespace {

struct Sibling {
    const char* packageId;
    int videoId, logoVideoId;
    const char *displayName, *sound;
};

constexpr Sibling kSiblings[] = {
    {"com.ozu.harvestfowl", 7699, 7700, "Fowl.io", "fin-io.mp3"},
    {"com.pemo.pixietown", 7658, 7674, "Ember Clash", "ember-hamlet.mp3"},
    {"com.ozu.tidemogul", 7714, 7715, "Tide Fossil Realm Mogul", "fossil-mogul.mp3"},
    {"com.ozu.fangraid", 7702, 7701, "Fang Raid", "ember-hamlet.mp3"},
    {"com.ozu.hueweave", 7696, 7695, "Tint Spill", "tint-spill.mp3"},
    {"com.ozu.reefmogul", 7608, 7609, "Reef Fossil Mogul", "fbf-mogul.mp3"},
    {"com.ozu.tidefossil3d", 7402, 7401, "Tide Fossil Realm 3D", "tide-fossil.mp3"},
    {"com.pemo.finrealm", 7656, 7668, "Fin Realm", "tide-fossil.mp3"},
    {"com.pemo.boneacademy", 7657, 7675, "Bone Clash", "bone-park.mp3"},
    {"com.ozu.finstrike", 7694, 7693, "Fin Strike", "fin-io.mp3"},
    {"com.ozu.emberglen", 7710, 7769, "Ember Glen", "ember-hamlet.mp3"},
    {"com.kibrot.hoptrio", 7678, 7677, "Hop Trio", "jump.mp3"},
    {"com.olvanesta.tidefossil", 7655, 7661, "Tide Fossil Realm", "tide-fossil.mp3"},
    {"com.pemo.reefbeasttown", 7647, 7648, "Reef Beast Town", "tide-fossil.mp3"},
    {"com.kibrot.lazytank", 7692, 7646, "Lazy Tank", "lazy-tank.mp3"},
    {"com.ozu.reefreplica", 7708, 7707, "Reef Replica", "tide-fossil.mp3"},
    {"com.ludobrite.boneparkstar", 7657, 7673, "Bone Realm", "ember-hamlet.mp3"},
    {"com.ludobrite.bonehamlet", 7616, 7617, "Fossil Block Forge", "fossil-mogul.mp3"},
    {"com.ludobrite.emberglen", 7710, 7711, "Ember Glen", "ember-hamlet.mp3"},
    {"com.ludobrite.wobblefin", 7712, 7713, "Reef Fossil Forge", "tide-fossil.mp3"},
    {"com.kibrot.lazymagnate", 7683, 7684, "Lazy Magnate", "lazy-magnate.mp3"},
    {"com.pemo.arcaneemberhamlet", 7658, 7660, "Ember Hamlet", "ember-hamlet.mp3"},
    {"com.ludobrite.emberhamlet", 7603, 7604, "Ember Hamlet", "eh-mogul.mp3"},
};

} // namespace

CrossPromoUnit CrossPromoUnit::create(const PromoRecord& record) {
    const Sibling* const row = std::ranges::find(kSiblings, record.packageId, &Sibling::packageId);
    if (row == std::end(kSiblings))
        return {};
    return {.videoId = row->videoId,
            .logoVideoId = row->logoVideoId,
            .packageId = record.packageId,
            .iconName = record.icon,
            .displayName = row->displayName,
            .soundPath = Folders::kReplaceSoundAd + row->sound,
            .reportNumber = record.reportNumber,
            .isKnownTitle = true};
}

std::shared_ptr<Skeleton> CrossPromoUnit::getAnimationLogo() const {
    return StorePanel::loadSpineAnimation(logoVideoId, "a", "1");
}
