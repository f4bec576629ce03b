#include "battle/map/MapDesignCampaign2.h"

#include "core/Numbers.h"
#include "data/Goal.h"
#include "data/MapData.h"
#include "engine/system/Audio.h"
#include "mine/hud/GameHud.h"
#include "ui/BouncingArrow.h"
#include "ui/ScrollableButton.h"

namespace {

constexpr float kArrowSwing = 15;
constexpr float kArrowGap = 10; // between the arrow's tip and the button

// As the button's child, the arrow stays beside it while the button pops up.
void addArrow(Node& button) {
    button
        .add(BouncingArrow::create(Folders::kReplaceStore + "btn-right.png", BouncingArrow::Pointing::Left))
        ->pointAt({button.contentSize().width / 2 + kArrowGap, 0}, 1, kArrowSwing);
}

} // namespace

bool MapDesignCampaign2::init() {
    static constexpr Look kLook{
        .className = "MapDesignCampaign2",
        .campaign = MapData::kSecondCampaign,
        .pictures = Folders::kReplaceFightFightDerudi3MapDesign,
        .smallPictures = Folders::kReplaceFightFightDerudi3MapDesign,
        .topBar = Folders::kReplaceFightFightDerudi3,
        .fightButton = Folders::kReplaceButton,
        .fightTitle = {35, kBlack, 3},
        .unlock = kSecondCampaignUnlock,
        .unlockSound = nullptr,
    };
    return initMap(kLook, MapData::getMapDataForCampaign2(false));
}

bool MapDesignCampaign2::isFinished() const {
    return mapData->getRunningBattleIndex() < 0;
}

int MapDesignCampaign2::highlightedBattle() const {
    return isFinished() ? static_cast<int>(mapData->battles.size()) - 1 : CampaignMap::highlightedBattle();
}

std::string MapDesignCampaign2::numberOf(int index) const {
    return mapData->battles[index]->numberText;
}

void MapDesignCampaign2::battleCallBack(int index) {
    Audio::playEffect(Folders::kReplaceSoundFight3 + "fight-button-map.mp3");
    const bool isDeveloper = GameApplication::isTolvey();
    if (!mapData->myBattles[index]->isOpen() && !isFinished() && !isDeveloper)
        return;
    MapData::loadOpponentFighter(*mapData);
    selectBattle(isDeveloper ? mapData->battles[index]->battleId : mapData->battleId);
    removeFromParent();
    GameHud::loadStorePanel(PanelId::kEnemyInfo);
}

void MapDesignCampaign2::decorateFightButton(int index, ScrollableButton& button) {
    const Goal& goals = *Goal::sharedManager();
    if (!goals.currentGoal.empty()) {
        const GoalData& goal = *goals.currentGoal.front();
        const bool isAskedFor = Goal::isGoalFightType(goal) &&
                                Numbers::toInt(goal.goalInfo->goalKey) == mapData->battles[index]->battleId;
        if (isAskedFor)
            addArrow(button);
    }
}
