#include "battle/field/BattleScene.h"

#include "battle/BattleKit.h"
#include "battle/field/FighterObjects.h"
#include "battle/result/FightWinLoose.h"
#include "core/GameApplication.h"
#include "data/MapData.h"
#include "data/ProductData.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/system/Device.h"
#include "ui/HudLayers.h"

#include <algorithm>

namespace {

constexpr int kFieldLayer = 1;
constexpr int kDeepestFigure = 4; // field, scrolling layer, fighter, body

} // namespace

bool BattleScene::initBattle(const std::string& className, Size needed) {
    if (!initWithTouch())
        return false;
    coverMainScreen();
    Device::keepScreenOn(true);
    application->isGameScreenOpen = true;
    BattleKit::enterPlace(className);

    mapData = MapData::create(application->mapId, application->battleId);
    if (!mapData->battleInfo)
        mapData->battleInfo = DBBattleInfo::missing();
    loadBackgroundColor();
    backdropLayer->setOpacity(255);
    field = addField(needed, kFieldLayer);
    return true;
}

void BattleScene::removeFromParentAndCleanup(bool cleanup) {
    Device::keepScreenOn(false);
    application->isGameScreenOpen = false;
    Audio::playMusic(GameApplication::getBackSound());
    StorePanel::removeFromParentAndCleanup(cleanup);
}

int BattleScene::figureDepth() const {
    return kDeepestFigure;
}

Fighter::Team BattleScene::loadOwnTeam() {
    return Fighter::team(ProductData::getFighterList(GameApplication::sharedApplication()->fightType), true);
}

Fighter::Team BattleScene::loadOpponents() {
    return Fighter::team(ProductData::getOpponentFighterList(), false);
}

FighterObjects& BattleScene::addFigure(const Fighter::Pointer& fighter, Node& parent, Vec2 place, int z) {
    figures.push_back(parent.add(FighterObjects::create(fighter), z));
    figures.back()->setPosition(place);
    return *figures.back();
}

FighterObjects& BattleScene::figureOf(const Fighter& fighter) const {
    const auto found =
        std::ranges::find(figures, &fighter, [](const auto& figure) { return figure->fighter.get(); });
    ASSERT(found != figures.end(), "whoever fights stands on the field");
    return **found;
}

FighterObjects* BattleScene::figureWith(const FighterAnimation& body) {
    return dynamic_cast<FighterObjects*>(body.parent());
}

void BattleScene::openResult(int campaign, bool won, bool isTimeUp) {
    const FoughtBattle battle{campaign, mapData->mapId, mapData->battleId, resourcesRewardAmount(), isTimeUp,
                              this};
    application->hud->add(FightWinLoose::create(battle, won), HudLayers::kPanel);
}
