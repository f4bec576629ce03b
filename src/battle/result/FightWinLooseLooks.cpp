// What the result shows: sky and band, a defeat's ribbon, the reward's tiles or chests, and flying icons.
#include "battle/result/FightWinLoose.h"

#include "battle/BattleKit.h"
#include "battle/map/MapDesign.h"
#include "battle/result/RewardChests.h"
#include "core/CreatureNoun.h"
#include "data/IdleResources.h"
#include "data/Resources.h"
#include "data/records/DBProductInfo.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "ui/Counters.h"
#include "ui/FighterAnimation.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/ResourceFlyAnimation.h"
#include "ui/WalletBars.h"
#include "ui/WindowArea.h"

namespace {

constexpr Folder kFolder = Folders::kReplaceFightWinLoose;
constexpr Vec2 kMiddle{0.5f, 0.5f};

// -- a win, in the two sets of pictures

struct WinLook {
    const char *sky, *band, *tile, *coin;
    float tilesHeight; // from the middle
    bool hasStrip;     // under a tile's amount
};
constexpr WinLook kPlain{
    "bg-win-background.png", "bg-win-midst.png", "bg-win-resource.png", "win-resource-coin.png", -60, false};
constexpr WinLook kVariant{"bg-win-background-variant.png",
                           "bg-win-midst-variant.png",
                           "bg-win-resource-variant.png",
                           "win-resource-coin-variant.png",
                           -20,
                           true};

constexpr float kBandHeight = 225, kBandSeconds = 0.5f;
constexpr int kWinner = 7615, kWinnerLayer = 11;
constexpr float kWinnerScale = 1.1f;
constexpr float kBeforeRewards = 0.1f, kBeforeCounting = 1.3f;
constexpr TextSpot kRewardTitle{
    .fontSize = 25, .shift = {0, kBandHeight - 10}, .z = kWinnerLayer, .outline = 2};

// Tiles. On a tile, shifts and heights count from its middle.
constexpr float kTileStep = 185;
constexpr TextSpot kAmount{.fontSize = 32, .at = {}, .shift = {0, -95}, .outline = 2};
constexpr PictureSpot kStrip{kFolder, "amount-bg.png", {}, {0, -115}};
constexpr Vec2 kCashIconShift{-64, -115};
constexpr float kCashIconWidth = 36, kRoomBesideIcon = 120, kRoomOnStrip = 156, kTextBesideIcon = 18;
constexpr float kCaptiveWidth = 140, kCaptiveStarWidth = 28, kCaptiveStarGap = 5, kCaptiveStarsHeight = -124;
constexpr Vec2 kFlightShift{0, 16};

// Where the flying icons of a resource land in the panel when the resource has no visible bar.
struct Landing {
    int resourceId;
    Vec2 at, shift;
};
constexpr Landing kLandings[] = {
    {Resources::kFood, {1, 1}, {-40, -41}},
    {Resources::kEvolution, {1, 1}, {-40, -41}},
    {Resources::kGems, {1, 1}, {-40, -91}},
    {Resources::kExperience, {0, 1}, {68.25f, -35.75f}},
};
constexpr int kFlightLayer = 100;

// -- a defeat

constexpr PictureSpot kRibbon{kFolder, "ribbon-defeat.png", {}};
constexpr PictureSpot kBrokenShield{kFolder, "DEFEATED.png", {}, {0, 66}};
constexpr PictureSpot kPatient{kFolder, "2376a.png", kMiddle, {0, -70}};
// The shift counts from the middle, the start from the top.
constexpr Vec2 kRibbonShift{0, 130}, kRibbonStart{0, 160};
constexpr float kRibbonSeconds = 1;
constexpr TextSpot kDefeatTitle{.fontSize = 30, .shift = {0, 270}, .outline = 2};

// -- the notice that there is no video

constexpr TextSpot kNotice{.fontSize = 40, .shift = {0, -230}, .z = 100, .box = {600, 0}};
constexpr Vec2 kNoticeShadow{2, -2}, kNoticeRise{0, 150};
constexpr float kRiseSeconds = 2, kRiseEase = 1.5f, kNoticeFadeSeconds = 1;

const WinLook& lookOf(const ResultRules& rules) {
    return rules.hasVariantLook() ? kVariant : kPlain;
}

const char* prizePicture(int resourceId, const WinLook& look) {
    switch (resourceId) {
    case Resources::kCoins:
        return look.coin;
    case Resources::kFood:
        return "win-resource-food.png";
    case Resources::kGems:
        return "win-resource-gems.png";
    case Resources::kEvolution:
        return "win-resource-evo.png";
    case Resources::kExperience:
        return "win-resource-xp.png";
    default:
        return kPlain.tile;
    }
}

// The creature that the map has shown in a cage. The player does not get it.
std::shared_ptr<Node> captiveTile(int productId) {
    auto tile = Node::create();
    tile->add(Sprite::create(kFolder + kPlain.tile));
    Layout(*tile, Layout::Units::Own).picture(Objects::productFace(productId), kCaptiveWidth, {}, {});
    const auto stars = tile->add(StorePanel::loadProductStar(*DBProductInfo::getProductInfo(productId),
                                                             kCaptiveStarWidth, kCaptiveStarGap));
    stars->setPosition(-stars->contentSize().width / 2, kCaptiveStarsHeight);
    return tile;
}

void stretchToWindow(Sprite& picture, const Node& field) {
    picture.setScale(windowIn(field).width / picture.contentSize().width, 1);
}

} // namespace

void FightWinLoose::loadVictory() {
    const WinLook& look = lookOf(rules);
    const Layout layout(*field, Layout::Units::Own);
    loadBackground(kFolder + look.sky);
    if (const auto glow =
            hasChests ? field->add(Sprite::create(kFolder + "bg-win-background-glow.png")) : nullptr) {
        const Rect window = windowIn(*field);
        glow->setContentSize({window.width, window.height});
        glow->setPosition(window.center());
    }
    if (const auto band = layout.picture({kFolder, look.band, {-0.5f, 0.5f}, {0, kBandHeight}})) {
        stretchToWindow(*band, *field);
        band->run(act::moveTo(kBandSeconds, layout.point(kMiddle, {0, kBandHeight})));
    }
    const auto winner = field->add(
        FighterAnimation::create(kWinner, Objects::kYoung, true, Folders::kReplaceSkeletalAnimationOther),
        kWinnerLayer);
    winner->setScale(kWinnerScale);
    winner->setPosition(layout.point(kMiddle, {0, kBandHeight}));
    winner->startNewAnimation(0);

    once("loadRewards", kBeforeRewards,
         [this] { hasChests ? loadBoxRewardBestPrize() : loadRewardResource(); });
    updateScoreBarIn(kBeforeCounting);
}

void FightWinLoose::loadDefeat() {
    const Layout layout(*field, Layout::Units::Own);
    loadBackground(campaign->sky);
    layout.picture(kPatient);
    layout.text(kDefeatTitle, battle.isTimeUp ? "Time's Up" : "Don't Give Up");

    const auto banner = field->add(Node::create());
    const Layout onBanner(*banner, Layout::Units::Own);
    if (const auto ribbon = onBanner.picture(kRibbon))
        stretchToWindow(*ribbon, *field);
    onBanner.picture(kBrokenShield);
    addLabelShadow(*onBanner.text(campaign->hint, "Level Up or get more powerful " + creaturePlural() +
                                                      " to boost up your team"));
    banner->setPosition(layout.point({0.5f, 1}, kRibbonStart));
    banner->run(act::moveTo(kRibbonSeconds, layout.point(kMiddle, kRibbonShift)));
}

// -- the reward

void FightWinLoose::loadRewardResource() {
    const WinLook& look = lookOf(rules);
    Layout(*field, Layout::Units::Own).text(kRewardTitle, "Your Reward");

    auto rewards = readResourceList(battle.rewards);
    std::erase_if(rewards, [](const ResourceEntry& reward) { return reward.amount <= 0; });
    std::vector<std::shared_ptr<Node>> tiles;
    for (const ResourceEntry& reward : rewards)
        tiles.push_back(rewardResource(reward));
    if (rules.hasCaptives && MapDesign::canShowRescueProductInMap(battle.battleId))
        tiles.push_back(captiveTile(MapDesign::getRescueProduct(battle.battleId)));
    BattleKit::addRow(*field, tiles, {0, look.tilesHeight}, kTileStep);
    for (std::size_t i = 0; i < rewards.size(); ++i)
        fly(rewards[i].id, tiles[i]->toWindow(kFlightShift));
}

std::shared_ptr<Node> FightWinLoose::rewardResource(const ResourceEntry& reward) const {
    const WinLook& look = lookOf(rules);
    auto tile = Node::create();
    tile->add(Sprite::create(kFolder + look.tile));
    tile->add(Sprite::create(kFolder + prizePicture(reward.id, look)));

    const bool isCash = reward.id == Resources::kCoins;
    const Layout layout(*tile, Layout::Units::Own);
    TextSpot spot = kAmount;
    if (look.hasStrip) {
        layout.picture(kStrip);
        spot.shift = kStrip.shift + Vec2{isCash ? kTextBesideIcon : 0, 0};
        if (isCash)
            layout.picture(Counters::idleIcon(IdleResources::kCash), kCashIconWidth, {}, kCashIconShift);
    }
    const std::string amount = isCash && rules.paysByIncome()
                                   ? ClickerCalculation::getAbbreviationForValue(cashFor(reward.amount))
                                   : getStringFromValue(reward.amount);
    fitText(*layout.text(spot, amount), isCash ? kRoomBesideIcon : kRoomOnStrip);
    return tile;
}

void FightWinLoose::loadBoxRewardBestPrize() {
    const auto revealed = [this](int resourceId, Vec2 place) {
        Audio::playEffect(Folders::kReplaceSound + "boxOpen.mp3");
        fly(resourceId, place);
        updateScoreBarIn(kBeforeCounting);
        claimMenu->setVisible(true);
    };
    const auto contents = BattleRewards::drawChests(levelBefore, battle.rewards);
    field->add(RewardChests::create(contents, revealed), kWinnerLayer)
        ->setPosition(Layout(*field, Layout::Units::Own).point(kMiddle, {}));
}

void FightWinLoose::fly(int resourceId, Vec2 from) {
    const Layout layout(*this);
    Vec2 to = toWindow(layout.point({1, 1}, {}));
    for (const Landing& landing : kLandings)
        if (landing.resourceId == resourceId)
            to = toWindow(layout.point(landing.at, landing.shift));
    if (const ResourceBar& cash = *bars->cashBar; resourceId == Resources::kCoins && cash.icon)
        to = cash.toWindow(cash.icon->position());
    add(ResourceFlyAnimation::create(resourceId, ResourceFlight::kMostIcons, fromWindow(from), to),
        kFlightLayer);
}

void FightWinLoose::updateScoreBarIn(float seconds) {
    run(act::sequence({act::delay(seconds), act::call([this] { bars->update(Resources::kCoins); })}));
}

void FightWinLoose::showNotice(const std::string& text) {
    field->removeChild(notice);
    notice = Layout(*field, Layout::Units::Own).text(kNotice, text);
    notice->setShadow(kBlack, kNoticeShadow, 0);
    notice->run(act::sequence({act::easeOut(act::moveBy(kRiseSeconds, kNoticeRise), kRiseEase),
                               act::fadeOut(kNoticeFadeSeconds), act::removeSelf()}));
}
