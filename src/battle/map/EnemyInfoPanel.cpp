#include "battle/map/EnemyInfoPanel.h"

#include "battle/BattleKit.h"
#include "battle/map/NewChooseTeam.h"
#include "data/MapData.h"
#include "data/ProductData.h"
#include "data/Resources.h"
#include "data/records/DBMyFighter.h"
#include "data/records/DBProductInfo.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "mine/hud/GameHud.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/ScrollableButton.h"

#include <set>

namespace {

constexpr Folder kFolder = Folders::kReplaceStoreEnemyInfo;
constexpr Size kNeeded{640, 940};
constexpr int kFirstBattleId = 2000; // the panel shows battle 2001 as "Battle 1"

constexpr Vec2 kMiddle{0.5f, 0.5f};
constexpr Color kGold{242, 197, 40};
constexpr PictureSpot kFrame{kFolder, "frame.png"};
constexpr PictureSpot kEnemiesFrame{kFolder, "inner-frame-1.png", kMiddle, {0, 170}};
constexpr PictureSpot kRewardsFrame{kFolder, "inner-frame-2.png", kMiddle, {0, -45}};
constexpr TextSpot kEnemiesTitle{.fontSize = 36, .shift = {0, 290}, .color = kGold};
constexpr TextSpot kRewardsTitle{.fontSize = 36, .shift = {0, 51}, .color = kGold};
constexpr Vec2 kStartShift{0, -230};
constexpr BattleKit::GreenTitle kStartTitle{38, kBlack, 2, 5};

// An enemy's card. The icon, the level and the stars are placed from the card's middle.
constexpr std::size_t kMostEnemies = 5;
constexpr float kCardStep = 110, kCardScale = 1.1f, kCardLift = 5;
constexpr float kIconWidth = 74;
constexpr Vec2 kIconShift{0, -5.5f};
constexpr TextSpot kLevel{.fontSize = 20, .at = {}, .shift = {0, 45}, .outline = 1};
constexpr float kStarWidth = 14, kStarGap = 2, kStarsHeight = -60;

// A piece of loot. The backlight and the amount are placed from the piece's middle.
constexpr float kLootStep = 110;
constexpr PictureSpot kBacklight{kFolder, "backlight.png", {}, {0, 8}};
constexpr TextSpot kLootAmount{.fontSize = 18, .at = {}, .shift = {0, -35}};

std::string lootPicture(int resourceId) {
    switch (resourceId) {
    case Resources::kCoins:
    case Resources::kFood: // is paid as coins
        return kFolder + "coin.png";
    case Resources::kGems:
        return kFolder + "gem.png";
    case Resources::kEvolution:
        return kFolder + "evo-material.png";
    case Resources::kExperience:
        return kFolder + "xp.png";
    default:
        return Folders::kReplaceFightWinLoose + "bg-win-resource.png";
    }
}

} // namespace

bool EnemyInfoPanel::init() {
    if (!initWithTouch())
        return false;
    coverMainScreen();
    const auto map = MapData::getMapDataForCampaign2(false);
    loadBackground(kFolder + "bg.png");
    loadCrossButton();
    loadTopBar(kFolder + "bg-store-panel-large-top.png");
    loadTitle("Battle " + std::to_string(map->battleId % kFirstBattleId));
    titleLabel->setColor(kWhite);
    titleLabel->setOutline(kBlack, application->deviceScale);

    field = addField(kNeeded);
    const Layout layout(*field, Layout::Units::Own);
    for (const PictureSpot& frame : {kFrame, kEnemiesFrame, kRewardsFrame})
        layout.picture(frame);
    layout.text(kEnemiesTitle, "Enemies");
    layout.text(kRewardsTitle, "Rewards");
    loadEnemies();
    loadLoots(map->battleInfo ? map->battleInfo->battleReward : "");
    loadStartButton();
    return true;
}

void EnemyInfoPanel::crossCallBack(MenuItem* sender) {
    StorePanel::crossCallBack(sender);
    GameHud::loadStorePanel(PanelId::kSecondCampaign);
}

void EnemyInfoPanel::loadEnemies() {
    ProductData::List enemies = ProductData::getOpponentFighterList();
    enemies.resize(std::min(enemies.size(), kMostEnemies));
    std::set<std::pair<int, int>> shown; // kind and level
    std::vector<std::shared_ptr<Node>> cards;
    for (const auto& enemy : enemies)
        if (shown.emplace(enemy->productInfo->productId, enemy->myFighter->fighterLevel).second)
            cards.push_back(getEnemyInfoNode(*enemy));
    BattleKit::addRow(*field, cards, kEnemiesFrame.shift + Vec2{0, kCardLift}, kCardStep);
}

std::shared_ptr<Node> EnemyInfoPanel::getEnemyInfoNode(const ProductData& enemy) {
    const DBProductInfo& kind = *enemy.productInfo;
    const int level = enemy.myFighter->fighterLevel;
    auto card = Node::create();
    card->setScale(kCardScale);
    card->add(Sprite::create(kFolder + ("element-" + std::to_string(kind.element) + ".png")));

    const Layout layout(*card, Layout::Units::Own);
    if (const auto icon =
            layout.picture(Objects::productIcon(level, *enemy.fighterInfo), kIconWidth, {}, kIconShift)) {
        icon->setName("Icon");
        icon->setScale(-icon->scaleX(), icon->scaleY());
    }
    layout.text(kLevel, std::to_string(level));
    const auto stars = card->add(loadProductStar(kind, kStarWidth, kStarGap));
    stars->setPosition(-stars->contentSize().width / 2, kStarsHeight);
    return card;
}

void EnemyInfoPanel::loadLoots(const std::string& rewards) {
    std::vector<std::shared_ptr<Node>> icons;
    for (const ResourceEntry& reward : readResourceList(rewards))
        if (reward.amount > 0)
            icons.push_back(rewardResource(reward));
    BattleKit::addRow(*field, icons, kRewardsFrame.shift, kLootStep);
}

std::shared_ptr<Node> EnemyInfoPanel::rewardResource(const ResourceEntry& reward) {
    auto loot = Node::create();
    const Layout layout(*loot, Layout::Units::Own);
    layout.picture(kBacklight);
    if (const auto icon = loot->add(Sprite::create(lootPicture(reward.id))))
        icon->setPosition(kBacklight.shift);
    layout.text(kLootAmount, getStringFromValue(reward.amount));
    return loot;
}

void EnemyInfoPanel::loadStartButton() {
    const auto button = field->add(BattleKit::createGreenButton(kFolder, "Start", kStartTitle));
    button->setName("btnStart");
    button->setPosition(Layout(*field, Layout::Units::Own).point(kMiddle, kStartShift));
    button->setCallback([this](ScrollableButton&) { startButtonCallback(); });
}

void EnemyInfoPanel::startButtonCallback() {
    Audio::playEffect(Folders::kReplaceSoundFight3 + "my-team.mp3");
    NewChooseTeam::open();
    removeFromParent();
    Audio::playEffect(Folders::kReplaceSoundFight3 + "fight-button-map.mp3");
}
