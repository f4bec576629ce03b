#include "features/wheel/LuckyGiftsPanel.h"

#include "core/Localized.h"
#include "engine/nodes/Shapes.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "features/wheel/LuckyGifts.h"
#include "ui/Counters.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/WalletBars.h"

#include <algorithm>

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameLuckyGift;
constexpr auto kOwn = Layout::Units::Own;
constexpr Vec2 kMiddle{0.5f, 0.5f}, kFoot{0.5f, 0};

constexpr Size kField{640, 920};
constexpr WalletBars::Look kBars{.scale = 0.8f, .cashShift = {-10, -3}, .gemsShift = {-10, -39}};
constexpr float kTitleOutline = 2;

// The reel's frame lies on the machine; the window is the frame without its two sides.
constexpr Vec2 kReelPlace{0, 75};
constexpr PictureSpot kMachine{kFolder, "gift-machine.png", kMiddle, kReelPlace};
constexpr PictureSpot kFrame{kFolder, "gift-slot-frame.png"};
constexpr Rect kWindow{-222.5f, -130, 445, 260};
constexpr PictureSpot kWinningCell{kFolder, "gift-reward-box.png"};
constexpr TextSpot kAmount{.fontSize = 32, .shift = {0, -54}, .z = 1, .outline = 2};

constexpr Vec2 kChestPlace{0, -170};
constexpr PictureSpot kChestGlow{kFolder, "glow.png", kMiddle, kChestPlace};
constexpr PictureSpot kChest{kFolder, "gift-chest-box.png", kMiddle, kChestPlace};

constexpr TextSpot kCountdownTitle{.fontSize = 20, .shift = {0, -305}, .outline = 2};
constexpr TextSpot kCountdown{.fontSize = 26, .shift = {0, -330}, .outline = 2};

// Heights of the buttons' middles above the field's foot. In a low window the paid buttons lie lower, namely
// `kPaidBelowMiddle` below the field's middle, to leave the countdown free.
constexpr float kFreeHeight = 115, kPaidHeight = 140, kGoneHeight = -200;
constexpr float kPaidBelowMiddle = 395;
constexpr float kButtonGap = 25, kSlideSeconds = 0.5f;
constexpr TextSpot kSpinText{.fontSize = 32, .shift = {-66, 3}, .color = {0, 68, 6}};
constexpr TextSpot kCost{.fontSize = 36, .shift = {24, 3}, .outline = 2};
constexpr float kCostRoom = 84, kGemWidth = 44;
constexpr Vec2 kGemPlace{93, 2};

// The prize swings out to the right on its way down.
constexpr Vec2 kPrizeBends[] = {{100, -25}, {100, 10}};
constexpr float kFlightSeconds = 1, kPauseSeconds = 0.2f;
constexpr float kShakeDegrees[] = {-30, 0, 30, 0, -30, 0, 30, 0};
constexpr float kShakeSeconds = 0.15f, kOpenSeconds = 1;

} // namespace

bool LuckyGiftsPanel::init() {
    if (!initWithTouch())
        return false;
    loadBackground(kFolder + "lucky-gift-bg.png");
    coverMainScreen();
    loadTopBar();
    loadCrossButton();
    loadTitle(localized("Lucky Gifts!"));
    titleLabel->setColor(kWhite);
    titleLabel->setOutline(kBlack, kTitleOutline * application->deviceScale);
    bars = WalletBars::addTo(*this, kBars);

    field = addField(kField);
    loadMachine();
    loadButtons();
    updatedSpinButton();
    eachSecond("updateFreeTimer", [this] { updatedSpinButton(); });

    reportOpening();
    Audio::playEffect(Folders::kReplaceSound + "get-free-gems.mp3");
    return true;
}

void LuckyGiftsPanel::loadMachine() {
    const Layout layout(*field, kOwn);
    layout.picture(kMachine);
    slotFrame = field->add(Node::create());
    slotFrame->setPosition(layout.point(kMiddle, kReelPlace));
    Layout(*slotFrame, kOwn).picture(kFrame);
    loadReel();
    Layout(*slotFrame, kOwn).picture(kWinningCell);

    layout.picture(kChestGlow);
    chest = field->add(Sprite::create());
    chest->setPicture(kChest.folder + kChest.file);
    chest->setPosition(layout.point(kChest.at, kChest.shift));
}

void LuckyGiftsPanel::loadReel() {
    reelMover = slotFrame->add(ClipNode::create(kWindow))->add(Node::create());
    const Layout layout(*reelMover, kOwn);
    for (int cell = 0; cell < Reel::kCells; ++cell) {
        const float x = Reel::kCellWidth * (cell - Reel::kCells / 2);
        const std::string file = "gift-" + std::to_string(Reel::pictureOf(cell)) + ".png";
        layout.picture({kFolder, file.c_str(), {}, {x, 0}});
        layout.text(kAmount, std::to_string(LuckyGifts::kPrizes[Reel::slotOf(cell)].amount))->setX(x);
    }
}

void LuckyGiftsPanel::loadButtons() {
    countdown = field->add(Node::create());
    countdown->setContentSize(field->contentSize());
    Layout(*countdown, kOwn).text(kCountdownTitle, "Next Free Spin in:");
    countdownLabel = Layout(*countdown, kOwn).text(kCountdown, "");

    const auto button = [this](const char* name, const char* file, void (LuckyGiftsPanel::*callback)()) {
        const auto item = createButton(kFolder + file);
        item->setName(name);
        item->setCallback([this, callback](MenuItem&) { (this->*callback)(); });
        return item;
    };
    const auto gems = button("btnSpinByGems", "btn-open.png", &LuckyGiftsPanel::btnOpenByGemsCallBack);
    const Layout onGems(*gems, kOwn);
    onGems.text(kSpinText, "Spin");
    costLabel = onGems.text(kCost, "");
    onGems.picture(Counters::icon(Resources::kGems), kGemWidth, kMiddle, kGemPlace);

    paidMenu = field->add(Menu::create(
        {gems, button("btnSpinByVideo", "btn-watch-ads.png", &LuckyGiftsPanel::btnWatchAdsCallBack)}));
    paidMenu->alignInRow(kButtonGap);
    paidMenu->setPosition(paidMenuPlace());
    freeMenu = field->add(
        Menu::create({button("btnFreeSpin", "btn-free-spin.png", &LuckyGiftsPanel::btnSpinCallBack)}));
    freeMenu->setPosition(Layout(*field, kOwn).point(kFoot, {0, kFreeHeight}));
}

Vec2 LuckyGiftsPanel::paidMenuPlace() const {
    const Size size = field->contentSize();
    return {size.width / 2, std::min(kPaidHeight, size.height / 2 - kPaidBelowMiddle)};
}

// Reads the clock each time: ticks are lost in the background.
void LuckyGiftsPanel::updatedSpinButton() {
    if (isBusy)
        return;
    const int remaining = LuckyGifts::getFreeSpinRemainingTime();
    freeMenu->setVisible(remaining == 0);
    paidMenu->setVisible(remaining > 0);
    countdown->setVisible(remaining > 0);
    countdownLabel->setText(getClockTimeString(remaining));
    costLabel->setText(std::to_string(LuckyGifts::getSpinOpenByGemsAmount()));
    fitText(*costLabel, kCostRoom);
}

void LuckyGiftsPanel::updateBars() {
    bars->gemsBar->setAmount(
        getStringFromValue(Resources::sharedManager()->amountOfResource(Resources::kGems)));
    bars->update(Resources::kCoins);
}

void LuckyGiftsPanel::hideWhenSpinStart() {
    countdown->setVisible(false);
    for (Menu* menu : {freeMenu.get(), paidMenu.get()}) {
        menu->stopActions();
        menu->run(act::moveTo(kSlideSeconds, Layout(*field, kOwn).point(kFoot, {0, kGoneHeight})));
    }
}

void LuckyGiftsPanel::showAfterSpinStop() {
    paidMenu->run(act::moveTo(kSlideSeconds, paidMenuPlace()));
    freeMenu->run(act::moveTo(kSlideSeconds, Layout(*field, kOwn).point(kFoot, {0, kFreeHeight})));
    slotFrame->setVisible(true);
    chest->setPicture(kChest.folder + kChest.file);
}

void LuckyGiftsPanel::flyPrizeToChest() {
    const Layout layout(*field, kOwn);
    const auto icon = field->add(Sprite::create());
    icon->setPicture(Counters::icon(LuckyGifts::kPrizes[*unpaidSlot].type));
    icon->setPosition(slotFrame->position());
    icon->run(
        act::sequence({act::bezierTo(kFlightSeconds, layout.point(kMiddle, kPrizeBends[0]),
                                     layout.point(kMiddle, kPrizeBends[1]), chest->position()),
                       act::delay(kPauseSeconds), act::call([this] { openChestBox(); }), act::removeSelf()}));
}

void LuckyGiftsPanel::openChestBox() {
    slotFrame->setVisible(false);
    Audio::playEffect(Folders::kReplaceSound + "boxOpen.mp3");
    std::vector<ActionPtr> shake;
    for (const float degrees : kShakeDegrees)
        shake.push_back(act::rotateTo(kShakeSeconds, degrees));
    const auto open = [this] {
        Audio::playEffect(Folders::kImagesMiniGamePuzzleGame + "box-open.mp3");
        chest->setPicture(kFolder + "gift-chest-box-open.png");
    };
    chest->run(act::sequence({act::sequence(std::move(shake)), act::delay(kPauseSeconds), act::call(open),
                              act::delay(kOpenSeconds), act::call([this] { offerPrize(); })}));
}
