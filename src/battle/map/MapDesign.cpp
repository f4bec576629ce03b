#include "battle/map/MapDesign.h"

#include "battle/map/NewChooseTeam.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/MapData.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "services/Analytics.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/ProductBody.h"

#include <cstdlib>

namespace {

constexpr Folder kFolder = Folders::kReplaceFightMapDesign;

// The boss, the captive, his cage and his cry are placed from the middle of the battle's stone.
constexpr int kCreatureLayer = 3;
constexpr Vec2 kBossShift{0, 30}, kCaptiveShift{0, 10}, kCageShift{0, 40}, kCryShift{15, 135};
constexpr float kBossScale = 0.7f;
constexpr float kFaceScale = 0.5f; // a weak device shows a face in place of the body
constexpr int kRestingSequence = 1;

constexpr float kCryRest = 1.5f, kCrySwingSeconds = 0.1f;
constexpr float kCryDegrees[] = {-10, 0, 10, 0};

constexpr int kBattlesPerCaptive = 10;
constexpr int kCaptives[] = {2317, 2813, 2809, 2802, 2338, 2806, 2818, 2869, 2988, 5933};

} // namespace

bool MapDesign::init() {
    static constexpr Look kLook{
        .className = "MapDesign",
        .campaign = MapData::kFirstCampaign,
        .pictures = kFolder,
        .smallPictures = Folders::kReplaceFightMapDesignLowResulation,
        .topBar = Folders::kReplaceStore,
        .fightButton = Folders::kReplaceFight,
        .fightTitle = {35, {20, 174, 34}, 3, 4},
        .unlock = kFirstCampaignUnlock,
        .unlockSound = "new-battle-unlock.mp3",
    };
    if (!initMap(kLook, MapData::getCurrentOrLastMapData()))
        return false;
    sendPlainEvent("gaeMapDesign");
    BattleKit::sendScreen("Battle", kLook.className);
    return true;
}

bool MapDesign::canShowRescueProductInMap(int battleId) {
    return battleId % kBattlesPerCaptive == 0;
}

int MapDesign::getRescueProduct(int battleId) {
    const int tens = (battleId + kBattlesPerCaptive - 1) / kBattlesPerCaptive;
    return kCaptives[std::abs(tens - 1) % std::size(kCaptives)];
}

void MapDesign::battleCallBack(int index) {
    // Developers may fight any battle.
    if (!mapData->myBattles[index]->isOpen() && !GameApplication::isTolvey())
        return;
    const auto battle = MapData::create(mapData->mapId, mapData->battles[index]->battleId);
    MapData::loadOpponentFighter(*battle);
    selectBattle(battle->battleId);
    NewChooseTeam::open();
    removeFromParent();
    Audio::playEffect(Folders::kReplaceSound + "fight-button.mp3");
}

std::string MapDesign::numberOf(int index) const {
    return std::to_string(mapData->battles[index]->battleId);
}

void MapDesign::decorateBattle(int index) {
    const DBBattleInfo& battle = *mapData->battles[index];
    if (!TagManager::getRescueMeEnable()) {
        if (isBoss(index))
            addCreature(Numbers::toInt(battle.enemies), Objects::kAdult, kBossScale,
                        placeOf(index) + kBossShift);
    } else if (canShowRescueProductInMap(battle.battleId) && mapData->myBattles[index]->isClaim == 0) {
        addCage(battle.battleId, placeOf(index));
    }
}

void MapDesign::addCreature(int productId, int age, float scale, Vec2 place) {
    const auto holder = ground->add(Node::create(), kCreatureLayer);
    holder->setPosition(place);
    if (!application->isLowDevice) {
        holder->setScale(scale);
        holder->add(ProductBody::create(productId, age, false))->startNewAnimation(kRestingSequence);
    } else if (const auto face = holder->add(Sprite::create(Objects::productFace(productId)))) {
        face->setScale(kFaceScale);
        face->setAnchor({0.5f, 0});
    }
}

// A tap on the cage reaches the stone behind it.
void MapDesign::addCage(int battleId, Vec2 place) {
    addCreature(getRescueProduct(battleId), Objects::kYoung, 1, place + kCaptiveShift);
    const Layout layout(*ground, Layout::Units::Own);
    layout.picture({kFolder, "rescue-cage.png", {}, place + kCageShift, kCreatureLayer});
    const auto cry = layout.picture({kFolder, "rescue-me-icon.png", {}, place + kCryShift, kCreatureLayer});
    if (!cry)
        return;
    std::vector<ActionPtr> steps{act::delay(kCryRest)};
    for (const float degrees : kCryDegrees)
        steps.push_back(act::rotateTo(kCrySwingSeconds, degrees));
    steps.push_back(act::delay(kCryRest));
    cry->run(act::forever(act::sequence(std::move(steps))));
}
