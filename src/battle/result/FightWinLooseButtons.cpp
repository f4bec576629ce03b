// The claim menu of the result: Collect, the double reward, Retry.
#include "battle/result/FightWinLoose.h"

#include "core/Localized.h"
#include "data/Resources.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "ui/Blink.h"
#include "ui/FitText.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr Folder kFolder = Folders::kReplaceFightWinLoose;
constexpr float kTextButtonSize = 40; // font size of a button whose picture is missing

constexpr int kMenuLayer = 1;
constexpr float kVariantMenuHeight = -390; // from the field's middle, after a win with the variant pictures
constexpr float kColumnGap = 40, kRowGap = 10;
constexpr float kBeforeCollect = 2;

// On the double button that stands above Collect.
constexpr TextSpot kDoubledAmount{.fontSize = 26, .shift = {58, 0}, .outline = 2};
constexpr float kDoubledAmountWidth = 130;
constexpr TextSpot kCaptionAbove{.fontSize = 24, .at = {0.5f, 1}, .shift = {0, 16}};
constexpr PictureSpot kShine{kFolder, "btn-shine.png", {0, 0.5f}, {30, 0}};
constexpr float kShineSeconds = 0.85f, kShineFadeSeconds = 0.9f, kShineBackSeconds = 0.1f,
                kShineInSeconds = 0.2f;

// On the double button that stands beside Collect.
constexpr PictureSpot kVideoSign{Folders::kImagesIdleGame, "buy-ad-icon.png", {0, 0.5f}, {48, 0}, 0, 1.5f};
constexpr float kTwiceSize = 34, kTwiceWidth = 170;
constexpr Vec2 kTwiceShift{36, 0};

// On the second campaign's buttons.
constexpr TextSpot kCaptionBelow{.fontSize = 20, .at = {0.5f, 0}, .shift = {0, -12}, .outline = 1};
constexpr float kWarRetryScale = 1.5f, kWarRetrySize = 28;

void addShine(MenuItem& button) {
    const auto shine = Layout(button, Layout::Units::Own).picture(kShine);
    if (!shine)
        return;
    const Vec2 start = shine->position(), end{button.contentSize().width - start.x, start.y};
    shine->run(act::forever(act::sequence({
        act::together({act::moveTo(kShineSeconds, end), act::fadeOut(kShineFadeSeconds)}),
        act::moveTo(kShineBackSeconds, start),
        act::fadeIn(kShineInSeconds),
    })));
}

void addTwiceTitle(MenuItem& button) {
    const Layout layout(button, Layout::Units::Own);
    layout.picture(kVideoSign);
    const auto title = button.add(
        StorePanel::createLabel(localized("Collect") + " x2", Folders::kFonts + "arialbd.ttf", kTwiceSize));
    title->setOutline(kBlack, 1);
    title->setPosition(layout.point({0.5f, 0.5f}, kTwiceShift));
    fitText(*title, kTwiceWidth);
}

} // namespace

void FightWinLoose::loadFirstCampaignButtons() {
    std::vector buttons{createCollectButton(rules.stacksButtons() ? "btn-fight-win-collect-variant.png"
                                                                  : "btn-fight-win-collect.png")};
    if (rules.offersDouble(levelBefore)) {
        buttons.push_back(createDoubleButton());
        if (rules.hasVariantLook())
            collectButton->setVisible(false);
        else
            startBlinking(*collectButton, kSoftBlink);
    }
    loadButtonMenu(buttons);
    claimMenu->setVisible(!hasChests);
}

void FightWinLoose::loadSecondCampaignButtons() {
    const auto twice =
        createButton(Folders::kReplaceFightFightDerudi3WinLoose + "btn-fight-win-collect2x.png");
    twice->setName("btnCLAIMx2");
    twice->setCallback([this](MenuItem&) { showVideoAdsBattleCampaign2(); });
    startBlinking(*twice, kSoftBlink);
    Layout(*twice, Layout::Units::Own).text(kCaptionBelow, localized("By Watching ads"));
    loadButtonMenu({createCollectButton("btn-fight-win-collect.png"), twice});
}

void FightWinLoose::loadRetryButton() {
    const auto button = createButtonOrText(campaign->retryButton, "Retry", kTextButtonSize);
    if (campaign->isRetryBlank && dynamic_cast<Sprite*>(button->normalPicture())) {
        button->setScale(kWarRetryScale);
        addButtonLowerText(*button, "Retry", kWarRetrySize, Layout(*button).point({0.5f, 0.5f}, {}));
    }
    button->setName("btnRetry");
    button->setCallback([this](MenuItem&) { retry(); });
    loadButtonMenu({button});
}

std::shared_ptr<MenuItem> FightWinLoose::createCollectButton(const char* file) {
    auto button = createButtonOrText(kFolder + file, localized("Collect"), kTextButtonSize);
    button->setName("BtnClaim");
    button->setCallback([this](MenuItem&) { collectCallBack(); });
    collectButton = button;
    return button;
}

std::shared_ptr<MenuItem> FightWinLoose::createDoubleButton() {
    auto button = createButton(kFolder + (rules.hasVariantLook() ? "btn-fight-win-collect2x-variant.png"
                                                                 : "btn-fight-win-collect2x.png"));
    button->setName("BtnClaim2x");
    button->setCallback([this](MenuItem&) { button2xCallBack(); });
    if (rules.hasVariantLook()) {
        addDoubledAmount(*button);
        Layout(*button, Layout::Units::Own).text(kCaptionAbove, localized("By Watching Ad"));
        addShine(*button);
    } else {
        startBlinking(*button, kSoftBlink);
        addTwiceTitle(*button);
    }
    doubleButton = button;
    return button;
}

void FightWinLoose::addDoubledAmount(MenuItem& button) const {
    const int coins = Resources::getAmountResource(battle.rewards, Resources::kCoins);
    if (coins <= 0)
        return;
    const std::string amount = rules.paysByIncome()
                                   ? ClickerCalculation::getAbbreviationForValue(
                                         ClickerCalculation::multiplication(cashFor(coins), "2"))
                                   : std::to_string(2LL * coins);
    fitText(*Layout(button, Layout::Units::Own).text(kDoubledAmount, amount), kDoubledAmountWidth);
}

// `buttons` begins with Collect or Retry.
void FightWinLoose::loadButtonMenu(std::vector<std::shared_ptr<MenuItem>> buttons) {
    if (rules.stacksButtons())
        std::ranges::reverse(buttons);
    claimMenu = field->add(Menu::create(buttons), kMenuLayer);
    claimMenu->setName("panelMenu");
    const float height = won && rules.hasVariantLook() ? kVariantMenuHeight : kMenuHeight;
    claimMenu->setPosition(Layout(*field, Layout::Units::Own).point({0.5f, 0.5f}, {0, height}));
    rules.stacksButtons() ? claimMenu->alignInColumn(kColumnGap) : claimMenu->alignInRow(kRowGap);
    if (rules.stacksButtons() && buttons.size() > 1)
        once("revealCollect", kBeforeCollect, [this] { revealCollect(); });
}

void FightWinLoose::revealCollect() {
    isCollectRevealed = true;
    collectButton->setVisible(true);
    if (crossButton)
        crossButton->setVisible(true);
}
