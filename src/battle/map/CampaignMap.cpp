#include "battle/map/CampaignMap.h"

#include "battle/rules/TurnRules.h"
#include "core/Localized.h"
#include "core/Numbers.h"
#include "data/MapData.h"
#include "engine/nodes/ScrollView.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Screen.h"
#include "ui/Blink.h"
#include "ui/Layout.h"
#include "ui/ParticleStarExplosion.h"
#include "ui/ScrollableButton.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr Folder kFolder = Folders::kReplaceFightMapDesign;
constexpr int kPictures = 2, kBattlesPerPicture = 10;
constexpr int kFirstMapWithoutPictures = 5; // this map and all later ones show the pictures of map 1
constexpr float kUnderTopBar = 16;          // how far the map reaches under the bar's uneven edge

constexpr int kDotLayer = 1, kStoneLayer = 2, kFightLayer = 4, kBurstLayer = 10;

constexpr Size kBlankStone{90, 90};
constexpr TextSpot kNumber{.fontSize = 30, .at = {}, .color = {0, 255, 0}, .outline = 2};
constexpr Vec2 kFightShift{0, -60};
constexpr int kDots = 3;

constexpr float kScrollSpeed = 1500;

// The unlocking of a battle.
constexpr float kDotSeconds = 0.2f;
constexpr float kBeforePop = 1, kPopSeconds = 0.5f, kPopScale = 1.5f;
constexpr int kBurstStars = 300;

struct StoneLook {
    const char *normal, *pressed;
};
constexpr StoneLook kLocked{"btn-map-design-locked.png", "btn-map-design-locked.png"};
constexpr StoneLook kLockedBoss{"btn-map-design-boss-battle-locked.png",
                                "btn-map-design-boss-battle-locked.png"};
constexpr StoneLook kOpen{"btn-map-design-play-normal.png", "btn-map-design-play-selected.png"};
constexpr StoneLook kOpenBoss{"btn-map-design-boss-battle-played.png",
                              "btn-map-design-boss-battle-played.png"};

void highlight(ScrollableButton& stone) {
    startPulsing(stone, 1);
    startBlinking(*stone.picture());
}

void popUp(Node& node, std::function<void()> done) {
    node.setScale(0);
    node.run(act::sequence({act::delay(kBeforePop), act::scaleTo(kPopSeconds, kPopScale),
                            act::scaleTo(kPopSeconds, 1), act::call(std::move(done))}));
}

} // namespace

bool CampaignMap::initMap(const Look& campaignLook, std::shared_ptr<MapData> map) {
    if (!initWithTouch())
        return false;
    look = &campaignLook;
    mapData = std::move(map);
    coverMainScreen();
    BattleKit::enterPlace(look->className);

    loadBackgroundColor();
    backdropLayer->setOpacity(255);
    loadTopBar(look->topBar + "bg-store-panel-large-top.png");
    loadTitle("Battle Map");
    titleLabel->setColor(kWhite);
    titleLabel->setOutline(kBlack, application->deviceScale);
    loadCrossButton();
    if (!mapData || !mapData->battleInfo || mapData->mapInfo->campaign != look->campaign)
        return true;

    MapData::loadOpponentFighter(*mapData);
    loadGround();
    const int current = mapData->getRunningBattleIndex();
    const bool isNew = look->unlock.take(current);
    for (int index = 0; index < std::ssize(mapData->battles); ++index)
        loadBattle(index, isNew && index == current);
    if (isNew)
        playUnlock(current);
    scrollTo(mapData->getBattleIndex());
    return true;
}

int CampaignMap::highlightedBattle() const {
    return mapData->getRunningBattleIndex();
}

bool CampaignMap::isBoss(int index) const {
    const DBBattleInfo& battle = *mapData->battles[index];
    return TurnRules::isBossBattle(battle.battleId,
                                   GameApplication::componentsSeparatedByString(battle.enemies, ";").size());
}

Vec2 CampaignMap::placeOf(int index) const {
    const auto heightAndLeft =
        GameApplication::componentsSeparatedByString(mapData->battles[index]->mapPosition, ",");
    if (heightAndLeft.size() != 2)
        return {};
    return {Numbers::toFloat(heightAndLeft[1]),
            Numbers::toFloat(heightAndLeft[0]) +
                pictureHeight * static_cast<float>(index / kBattlesPerPicture)};
}

void CampaignMap::selectBattle(int battleId) const {
    application->mapId = mapData->mapId;
    application->battleId = battleId;
    application->fightType = look->campaign;
}

// -- building

void CampaignMap::loadGround() {
    const Rect safeArea = Screen::safeArea();
    const float barHeight =
        topBarSprite ? topBarSprite->scaledSize().height - kUnderTopBar * application->deviceScale : 0;
    const Size view{Screen::size().width, safeArea.top() - barHeight};
    scrollView = add(ScrollView::create(view));
    scrollView->setPosition(-safeArea.x, -safeArea.y);
    scrollView->setBounce(false);
    ground = scrollView->add(Node::create());
    ground->setScale(view.width / BattleKit::kDesign.width);

    const Folder folder = application->isLowDevice ? look->smallPictures : look->pictures;
    const int first = mapData->mapId < kFirstMapWithoutPictures ? kPictures * (mapData->mapId - 1) + 1 : 1;
    for (int storey = 0; storey < kPictures; ++storey) {
        const auto picture = ground->add(
            Sprite::create(folder + ("bg-map-design-" + std::to_string(first + storey) + ".jpg")));
        if (!picture)
            continue;
        picture->setScale(BattleKit::kDesign.width / picture->contentSize().width);
        if (storey == 0)
            pictureHeight = picture->scaledSize().height;
        picture->setAnchor({});
        picture->setY(pictureHeight * static_cast<float>(storey));
    }
    scrollView->setScrollSize({view.width, kPictures * pictureHeight * ground->scale()});
}

void CampaignMap::loadBattle(int index, bool isAboutToOpen) {
    const bool isLocked = mapData->myBattles[index]->isUnlock == 0 || isAboutToOpen;
    const auto stone = addStone(index, isLocked);
    decorateBattle(index);
    if (isAboutToOpen)
        lockedStone = stone;
    if (isLocked)
        return;
    addPathTo(index);
    if (index == highlightedBattle()) {
        highlight(*stone);
        startBlinking(*addFightButton(index)->picture());
    }
}

Weak<ScrollableButton> CampaignMap::addStone(int index, bool isLocked) {
    // A boss who has been beaten leaves a plain stone.
    const bool hasHorns = isBoss(index) && (isLocked || mapData->myBattles[index]->isOpen());
    const StoneLook& pictures =
        isLocked ? (hasHorns ? kLockedBoss : kLocked) : (hasHorns ? kOpenBoss : kOpen);
    const auto stone = ground->add(
        BattleKit::createButton(kFolder + pictures.normal, kFolder + pictures.pressed, kBlankStone),
        kStoneLayer);
    stone->setTag(index);
    stone->setPosition(placeOf(index));
    stone->setCallback([this, index](ScrollableButton&) { battleCallBack(index); });
    if (!isLocked)
        Layout(*stone, Layout::Units::Own).text(kNumber, numberOf(index));
    return stone;
}

Weak<ScrollableButton> CampaignMap::addFightButton(int index) {
    const auto button = ground->add(
        BattleKit::createGreenButton(look->fightButton, localized("Fight"), look->fightTitle), kFightLayer);
    button->setName("btnFight");
    button->setPosition(placeOf(index) + kFightShift);
    button->setCallback([this, index](ScrollableButton&) { battleCallBack(index); });
    decorateFightButton(index, *button);
    return button;
}

// Adds the footprints that lead from the previous battle to this one.
std::vector<Weak<Sprite>> CampaignMap::addPathTo(int index) {
    std::vector<Weak<Sprite>> dots;
    for (int step = 1; index > 0 && step <= kDots; ++step) {
        const Vec2 from = placeOf(index - 1);
        const Vec2 place = from + (placeOf(index) - from) * (static_cast<float>(step) / (kDots + 1));
        if (const auto dot = Layout(*ground, Layout::Units::Own)
                                 .picture({kFolder, "btn-map-design-play-dot.png", {}, place, kDotLayer}))
            dots.push_back(dot);
    }
    return dots;
}

// -- movement

void CampaignMap::playUnlock(int index) {
    float wait = 0;
    for (const auto& dot : addPathTo(index)) {
        dot->setScale(0);
        dot->run(act::sequence({act::delay(wait += kDotSeconds), act::scaleTo(kDotSeconds, 1)}));
    }

    const auto stone = addStone(index, false);
    popUp(*stone, [this, stone] {
        lockedStone->removeFromParent();
        if (const auto burst =
                ground->add(ParticleStarExplosion::createWithTotalParticles(kBurstStars), kBurstLayer)) {
            burst->setPosition(stone->position());
            burst->setRemoveWhenFinished(true);
        }
        if (look->unlockSound)
            Audio::playEffect(Folders::kReplaceSound + look->unlockSound);
        highlight(*stone);
    });
    const auto fight = addFightButton(index);
    popUp(*fight, [fight] { startBlinking(*fight->picture()); });
}

void CampaignMap::scrollTo(int index) {
    const float halfView = scrollView->viewSize().height / 2;
    scrollView->setOffset({0, -halfView});
    const float target = std::clamp(halfView - placeOf(index).y * ground->scale(),
                                    scrollView->minimumOffset().y, scrollView->maximumOffset().y);
    const float distance = std::abs(target - scrollView->offset().y) / ground->scale();
    scrollView->scrollTo({0, target}, distance / kScrollSpeed);
}
