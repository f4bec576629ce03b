#include "battle/result/RewardChests.h"

#include "battle/BattleKit.h"
#include "data/Resources.h"
#include "data/RewardData.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "services/Analytics.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/Counters.h"
#include "ui/FireWork.h"
#include "ui/Layout.h"
#include "ui/Sounds.h"
#include "ui/StorePanel.h"

#include <utility>

namespace {

constexpr Folder kFolder = Folders::kReplaceFightWinLoose;

constexpr float kHintSize = 30, kHintHeight = -165, kHintFadeSeconds = 0.5f;
constexpr int kFaintHint = 128;

constexpr float kSlotStep = 205, kSlotHeight = -30, kSlotScale = 0.95f;
constexpr float kTextButtonSize = 40;

// In a slot.
constexpr PictureSpot kChest{kFolder, "chest-box-locked-icon.png"};
constexpr TextSpot kOpenTag{.fontSize = 28, .at = {0.75f, 0}, .shift = {5, 25}, .outline = 2};
constexpr float kOpenTagDegrees = -20;
constexpr float kPrizeScale = 1.25f;
constexpr TextSpot kAmount{.fontSize = 32, .shift = {0, -30}};
constexpr TextSpot kMissed{
    .fontSize = 32, .at = {0.5f, 0}, .shift = {0, 25}, .color = {255, 0, 0}, .outline = 2};

constexpr float kPulseStagger = 0.08f, kPulseSeconds = 0.4f, kPulseRest = 2, kPulseScale = 1.1f;
constexpr float kOpeningSeconds = 0.5f;

void pay(const ResourceEntry& prize) {
    RewardData::pay(prize.id, prize.amount);
    sendPlainEvent("gaeFightWinCampaign_Box_ItemClicked");
    if (prize.id == Resources::kGems)
        ResourceEventsManager::getInstance()->addEvent(GemEvents::kEarn, "FightWinCampaignBox", "0",
                                                       prize.amount);
}

void showPrize(MenuItem& slot, const ResourceEntry& prize, bool isMissed) {
    const std::string niche = kFolder + "chest-box-slot-collected.png";
    slot.setPictures(niche, niche);
    const Layout layout(slot, Layout::Units::Own);
    if (const auto icon = slot.add(Sprite::create(Counters::icon(prize.id)))) {
        icon->setScale(kPrizeScale);
        icon->setPosition(layout.point({0.5f, 0.5f}, {0, icon->scaledSize().height / 2}));
    }
    layout.text(kAmount, StorePanel::getStringFromValue(prize.amount));
    if (isMissed)
        layout.text(kMissed, "MISSED");
}

} // namespace

std::shared_ptr<RewardChests> RewardChests::create(const BattleRewards::ChestContents& contents,
                                                   Revealed revealed) {
    return makeNode<RewardChests>(contents, std::move(revealed));
}

bool RewardChests::init(const BattleRewards::ChestContents& drawn, Revealed listener) {
    contents = drawn;
    revealed = std::move(listener);
    hint =
        add(StorePanel::createLabel("Tap to open a Chest", Folders::kFonts + "Georgia Bold.ttf", kHintSize));
    StorePanel::addLabelShadow(*hint);
    hint->setY(kHintHeight);
    hint->run(act::forever(
        act::sequence({act::fadeTo(kHintFadeSeconds, kFaintHint), act::fadeIn(kHintFadeSeconds)})));
    for (int slot = 0; slot < BattleRewards::kChests; ++slot)
        loadSlot(slot);
    return true;
}

void RewardChests::loadSlot(int slot) {
    // The slot can be tapped even without its picture: the result may have no other way out.
    const auto item =
        StorePanel::createButtonOrText(kFolder + "chest-box-slot-empty.png", "?", kTextButtonSize);
    item->setName("btnChest");
    item->setScale(kSlotScale);
    item->setCallback([this, slot](MenuItem&) { boxRewardItemsCallback(slot); });
    add(Menu::create({item}))->setPosition(kSlotStep * static_cast<float>(1 - slot), kSlotHeight);
    slots.push_back(item);

    const auto face = item->add(Node::create());
    face->setContentSize(item->contentSize());
    closedFaces.push_back(face);
    const Layout layout(*face, Layout::Units::Own);
    chests.push_back(layout.picture(kChest));
    layout.text(kOpenTag, "OPEN")->setRotation(kOpenTagDegrees);
    if (chests.back())
        chests.back()->run(act::sequence({
            act::delay(kPulseStagger * static_cast<float>(slot + 1)),
            act::forever(act::sequence({act::scaleTo(kPulseSeconds, kPulseScale),
                                        act::scaleTo(kPulseSeconds, 1), act::delay(kPulseRest)})),
        }));
}

void RewardChests::boxRewardItemsCallback(int slot) {
    if (std::exchange(isChosen, true))
        return;
    contents = BattleRewards::dealChests(contents, slot);
    playRewardTap();
    pay(contents[slot]);

    Audio::playEffect(Folders::kImagesMiniGamePuzzleGame + "box-open.mp3");
    if (const auto& chest = chests[slot]) {
        chest->setPicture(kFolder + "chest-box-open-box-icon.png");
        showFireWork(*chest->parent(), chest->position());
    }
    once("reveal", kOpeningSeconds, [this, slot] { reveal(slot); });
}

void RewardChests::reveal(int opened) {
    hint->setVisible(false);
    for (int slot = 0; slot < BattleRewards::kChests; ++slot) {
        closedFaces[slot]->removeFromParent();
        showPrize(*slots[slot], contents[slot], slot != opened);
    }
    revealed(contents[opened].id, slots[opened]->parent()->toWindow({}));
}
