/*
 * Builds the panel that follows a minigame and decides where the player goes when it closes.
 * `init` lays out the backdrop and the wallet bars, then either shows and pays a prize or offers a
 * retry. The buttons pay nothing themselves: they leave, ask for a video or start the game again,
 * and the video's reward comes back through `provideContentForConditionalAd`, which pays the prize
 * a second time. Closing runs through `removeFromParentAndCleanup`, which may open the hub, while
 * a successful retry goes round it.
 */
#include "minigames/MinigameGameOver.h"

#include "ads/Ads.h"
#include "core/GameApplication.h"
#include "core/Localized.h"
#include "core/TagManager.h"
#include "data/IdleResources.h"
#include "data/Resources.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "engine/tree/Input.h"
#include "engine/tree/Screen.h"
#include "mine/hud/IdleScoreBar.h"
#include "minigames/MinigameLauncher.h"
#include "minigames/MinigameRules.h"
#include "minigames/hub/PlayerSelection.h"
#include "services/Analytics.h"
#include "ui/Counters.h"
#include "ui/FighterAnimation.h"
#include "ui/FitText.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/ResourceFlyAnimation.h"
#include "ui/WalletBars.h"

#include <utility>

namespace {

constexpr Folder kFolder = Folders::kReplaceFightWinLoose;
constexpr Vec2 kMiddle{0.5f, 0.5f};

constexpr PictureSpot kBand{kFolder, "bg-win-midst-variant.png", kMiddle, {0, 100}};
constexpr float kBandLift = 0.25f; // as a share of the band's height
constexpr float kEntranceSeconds = 0.5f;

// -- a win

constexpr int kLaurels = 7615; // the rig of an effect
constexpr Vec2 kLaurelsShift{0, 215};
constexpr float kLaurelsScale = 1.1f;
constexpr int kLaurelsLayer = 11;
// One layer above the laurels, so that the words are drawn over them.
constexpr TextSpot kWinTitle{.fontSize = 34, .shift = {0, 170}, .z = kLaurelsLayer + 1, .outline = 3};

constexpr PictureSpot kCoin{kFolder, "win-resource-coin-variant.png", kMiddle, {}, 1};
constexpr PictureSpot kRays{.folder = kFolder, .file = "bg-win-resource-variant.png", .z = -1};
constexpr int kRaysOpacity = 204;
constexpr float kRaysRoundSeconds = 10;

constexpr PictureSpot kPlate{kFolder, "amount-bg-2.png", kMiddle, {0, -100}};
constexpr Vec2 kPlateIconShift{-100, 0};
constexpr TextSpot kPlateAmount{.fontSize = 32};
constexpr float kPlateAmountRoom = 150;
constexpr float kCashIconWidth = 36;

// On the button for the video.
constexpr TextSpot kDoubleAmount{.fontSize = 26, .shift = {27, -17}, .color = {13, 77, 24}};
constexpr float kDoubleAmountRoom = 98;
constexpr Vec2 kDoubleIconShift{-67, -17};
constexpr TextSpot kDoubleHint{.fontSize = 22, .at = {0.5f, 1}, .shift = {0, 14}, .outline = 2};

constexpr Vec2 kLanding{-70, 0}; // from the cash bar's middle
constexpr int kFlightLayer = 1000;
// Sets both the wait before the cash bar catches up and the wait before the panel closes after a
// double, so a change moves the two together.
constexpr float kClaimSeconds = 2.5f;

// -- a loss

constexpr TextSpot kLossTitle{.fontSize = 72, .at = {0.5f, 1}, .shift = {0, 150}, .z = 1, .outline = 3};
constexpr Vec2 kLossTitleRest{0, 170}; // on the band
constexpr TextSpot kRetry{.fontSize = 32, .shift = {0, 4}, .outline = 2};

// -- a win or a loss

constexpr char kOnwardButton[] = "btn-fight-win-collect-variant.png";
constexpr Vec2 kMenuShift{0, -300};
constexpr float kButtonGap = 30;
constexpr float kTextButtonSize = 32;

// Worked out anew from the mine's income at each call. The plate, the button for the video and the
// payment all call it, so what is shown is what is paid as long as the income stays the same in
// between.
BigNumber prize() {
    return MinigameRules::prize(IdleScoreBar::sharedManager()->getIdleCashAmount());
}

void addCashIcon(const Layout& layout, Vec2 shift) {
    layout.picture(Counters::idleIcon(IdleResources::kCash), kCashIconWidth, kMiddle, shift);
}

} // namespace

std::shared_ptr<MinigameGameOver> MinigameGameOver::create(bool isWon, int gameOverId) {
    return makeNode<MinigameGameOver>(isWon, gameOverId);
}

bool MinigameGameOver::init(bool won, int id) {
    if (!initWithTouch())
        return false;
    isWon = won;
    gameOverId = id;
    coverMainScreen();
    TapRuns::rest();
    loadBackground(kFolder + "bg-win-background-variant.png");
    loadBand();
    // The bars must be there before `claimReward`, which aims the flying coins at the cash bar.
    bars = WalletBars::addTo(*this);
    bars->gemsBar->setVisible(false);
    if (isWon) {
        loadPrize();
        loadWinButtons();
        // The win is paid here, before a button can be tapped. "Claim" therefore only closes the
        // panel and must not pay again.
        claimReward();
    } else {
        loadLossTitle();
        loadLossButtons();
    }
    Audio::playEffect(Folders::kReplaceSoundMinigame + (isWon ? "game-win.mp3" : "game-lose.mp3"));
    if (!PlayerSelection::isShownAtFirstSession())
        PlayerSelection::updateShownAtFirstSession();
    return true;
}

// -- looks

void MinigameGameOver::loadBand() {
    const auto band = Layout(*this).picture(kBand);
    if (!band)
        return;
    // Stretches the band to the screen's width, whatever the size of its picture. The lift below
    // uses the scaled height, so this has to come first.
    band->setScale(Screen::size().width / band->contentSize().width);
    const Vec2 rest = band->position() + Vec2{0, band->scaledSize().height * kBandLift};
    // Starts at the mirrored x, left of the screen, and slides in at the final height. With a
    // resting x of 320 the band begins at -320 and travels 640.
    band->setPosition(-rest.x, rest.y);
    band->run(act::moveTo(kEntranceSeconds, rest));
}

void MinigameGameOver::loadPrize() {
    const Layout layout(*this);
    const auto laurels = add(
        FighterAnimation::create(kLaurels, Objects::kYoung, true, Folders::kReplaceSkeletalAnimationOther),
        kLaurelsLayer);
    laurels->setScale(kLaurelsScale * layout.unit());
    laurels->setPosition(layout.point(kMiddle, kLaurelsShift));
    laurels->startNewAnimation(0);
    layout.text(kWinTitle, "Your Reward");

    // The rays are a child of the coin with a negative z, so they turn behind it and are missing
    // when the coin's picture is. A full turn in 10 seconds makes 36 degrees a second.
    if (const auto coin = layout.picture(kCoin))
        if (const auto rays = Layout(*coin, Layout::Units::Own).picture(kRays)) {
            rays->setOpacity(kRaysOpacity);
            rays->run(act::forever(act::rotateBy(kRaysRoundSeconds, 360)));
        }
    if (const auto plate = layout.picture(kPlate)) {
        const Layout onPlate(*plate, Layout::Units::Own);
        addCashIcon(onPlate, kPlateIconShift);
        fitText(*onPlate.text(kPlateAmount, ClickerCalculation::getAbbreviationForValue(prize())),
                kPlateAmountRoom);
    }
}

// The title begins above the screen's top edge and drops onto the band in the same half second in
// which the band slides in.
void MinigameGameOver::loadLossTitle() {
    const Layout layout(*this);
    layout.text(kLossTitle, "GAME OVER")
        ->run(act::moveTo(kEntranceSeconds, layout.point(kMiddle, kLossTitleRest)));
}

void MinigameGameOver::loadWinButtons() {
    const auto twice = createButton(kFolder + "btn-fight-win-collect2x-variant2.png");
    twice->setName("BtnClaim2x");
    twice->setCallback([this](MenuItem&) { askForDouble(); });
    // The amount, hint and icon are laid out on the button's picture, so without a picture they
    // are left out. The button keeps its name and callback either way.
    if (twice->normalPicture()) {
        const Layout layout(*twice, Layout::Units::Own);
        // The button names the total, not the extra. If the prize is 500, the panel has already
        // paid 500, the button shows 1000, and the video adds the other 500.
        const BigNumber once = prize();
        fitText(*layout.text(kDoubleAmount, ClickerCalculation::getAbbreviationForValue(
                                                ClickerCalculation::addition(once, once))),
                kDoubleAmountRoom);
        layout.text(kDoubleHint, localized("By Watching Ad"));
        addCashIcon(layout, kDoubleIconShift);
    }

    const auto claim = createButtonOrText(kFolder + kOnwardButton, "Claim", kTextButtonSize);
    claim->setName("BtnClaim");
    claim->setCallback([this](MenuItem&) { leaveWithPrize(); });
    loadMenu(twice, claim);
}

void MinigameGameOver::loadLossButtons() {
    auto retry = createButton(Folders::kImagesIdleGameStorePlayerSelection + "retry-btn.png");
    // The label needs a picture to lie on. Without one a text button takes the variable over, and
    // this happens before the name and the callback are set, so that whichever button remains gets
    // both.
    if (retry->normalPicture())
        Layout(*retry, Layout::Units::Own).text(kRetry, "RETRY");
    else
        retry = createTextButton("RETRY", kTextButtonSize);
    retry->setName("BtnRetry");
    retry->setCallback([this](MenuItem&) { loadGamePanel(); });

    const auto close = createButtonOrText(kFolder + kOnwardButton, "Close", kTextButtonSize);
    close->setName("BtnClose");
    close->setCallback([this](MenuItem&) { removeFromParent(); });
    loadMenu(retry, close);
}

void MinigameGameOver::loadMenu(const std::shared_ptr<MenuItem>& upper,
                                const std::shared_ptr<MenuItem>& lower) {
    const Layout layout(*this);
    upper->setScale(layout.unit());
    lower->setScale(layout.unit());
    // Kept in a field because the doubled win takes the whole menu away later.
    buttonMenu = add(Menu::create({upper, lower}), 1);
    buttonMenu->setName("panelMenu");
    buttonMenu->alignInColumn(kButtonGap * layout.unit());
    buttonMenu->setPosition(layout.point(kMiddle, kMenuShift));
}

// -- paying

// The wallet has the prize at once; the bar shows it when the coins have arrived.
void MinigameGameOver::claimReward() {
    // Runs once from `init` and at most once more after the video, and pays the full prize each
    // time.
    IdleResources::sharedManager()->addResource(IdleResources::kCash, prize(), true);

    const Layout layout(*this);
    // In `init`, `toWindow` can't know yet where the panel will stand.
    const Rect safeArea = Screen::safeArea();
    // The bar's position counts from the corner of the safe area, so that corner is added by hand.
    // With a corner at (0, 40), a bar at (200, 900) and a unit of 1, the coins land at (130, 940).
    const Vec2 landing = Vec2{safeArea.x, safeArea.y} + bars->cashBar->position() + kLanding * layout.unit();
    add(ResourceFlyAnimation::create(Resources::kCoins, ResourceFlight::kMostIcons, layout.point(kMiddle, {}),
                                     landing),
        kFlightLayer);
    // Only the display waits. The cash was added above, so the payment doesn't depend on this
    // action running to its end.
    run(act::sequence({act::delay(kClaimSeconds), act::call([this] { bars->update(Resources::kCoins); })}));
}

void MinigameGameOver::askForDouble() {
    sendPlainEvent("MiniGamedoubleRewBtnClicked");
    // The panel passes itself as the delegate. Nothing is paid here; that waits for
    // `provideContentForConditionalAd`.
    ConditionalAdsManager::sharedManager()->showConditionalVideoAds(this, "MinigameGameOver");
}

void MinigameGameOver::provideContentForConditionalAd(const std::string&) {
    // The first call finds false, sets the flag and goes on. A repeated call finds true and
    // leaves, so one panel doubles its prize at most once.
    if (std::exchange(isDoubled, true))
        return;
    claimReward();
    // With the menu gone, neither button can be tapped while the second load of coins flies. The
    // cross lets the player leave before the timer does it.
    removeChild(buttonMenu);
    loadCrossButton();
    once("close", kClaimSeconds, [this] { removeFromParent(); });
}

// -- leaving

void MinigameGameOver::leaveWithPrize() {
    // While an ad is under way the tap does nothing and the panel stays, so the player can tap
    // again afterwards.
    if (Ads::isUnderWay())
        return;
    sendPlainEvent("MiniGameNoThanksClicked");
    if (MinigameRules::isInterstitialDue(PlayerSelection::getMinigameProgress(),
                                         TagManager::getMinigameAdInterval()))
        Ads::showInterstitial({.source = "Tower", .event = "gaeIdle_AllInterstitialShow_MinigameGameOver"});
    removeFromParent();
}

void MinigameGameOver::loadGamePanel() {
    // The new game is put on the HUD first. If none opens, the result panel stays, and the player
    // can still close it.
    if (!MinigameLauncher::retry(gameOverId))
        return;
    Audio::playEffect(Folders::kReplaceSound + "tap-button.mp3");
    StorePanel::removeFromParentAndCleanup(true); // the override would open the hub
}

void MinigameGameOver::removeFromParentAndCleanup(bool cleanup) {
    // Read before the removal, which cuts the tie to the parent. After the base call only this
    // local pointer and static functions are used, because the parent may have held the last
    // reference to the panel.
    Node* const hud = parent();
    StorePanel::removeFromParentAndCleanup(cleanup);
    // When the rules lead to the mine, nothing is added and the mine under the panel comes into
    // view. A loss leaves the progress as it was, so it is judged by the same number as the round
    // before it.
    if (hud && !MinigameRules::leadsToMine(PlayerSelection::getMinigameProgress(),
                                           TagManager::minigameHomeInterval()))
        hud->add(PlayerSelection::create(), HudLayers::kButtons);
}
