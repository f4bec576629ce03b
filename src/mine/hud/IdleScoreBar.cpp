#include "mine/hud/IdleScoreBar.h"

#include "core/GameApplication.h"
#include "core/SettingsKeys.h"
#include "core/TagManager.h"
#include "data/IdleResources.h"
#include "data/Resources.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "engine/tree/Action.h"
#include "engine/tree/Screen.h"
#include "mine/Income.h"
#include "mine/hud/GameHud.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "ui/ResourceFlyAnimation.h"
#include "ui/StorePanel.h"

namespace {

constexpr char kStripFile[] = "score-top-bar.png";
constexpr float kBarMargin = 20;
constexpr int kBarLayer = 12;

// Places count from the middle of the income bar. They keep the texts off the settings button.
constexpr TextSpot kBoostMark{.fontSize = 30, .at = {}, .shift = {-10, -32}, .z = 10, .outline = 2};
constexpr TextSpot kBoostTimer{.fontSize = 20,
                               .at = {},
                               .shift = {75, -34},
                               .z = 10,
                               .box = {120, 30},
                               .align = Align::Left,
                               .outline = 2};

constexpr PictureSpot kInstantCashButton{Folders::kReplaceInAppPurchase, "btn-inapp-plus.png", {}, {}, 15};
constexpr float kInstantCashOverhang = 8; // over the right end of the cash bar

constexpr Vec2 kIconShift{-75, 0}; // where flights end, from the middle of a bar

struct Pulse {
    float delay;
    float largest;
};
constexpr Pulse kCashPulse{0, 1.12f};
constexpr Pulse kGemsPulse{1.5f, 1.125f}; // when the first of the flying gems arrives
constexpr float kPulseSmallest = 0.9f, kPulseStepSeconds = 0.1f;

// Never destroyed: nodes are destroyed at the end of a frame, and when the process ends no frame runs.
std::shared_ptr<IdleScoreBar>& sharedBar() {
    static auto& bar = *new std::shared_ptr<IdleScoreBar>;
    return bar;
}

void pulse(const ResourceBar& bar, const Pulse& kind) {
    if (!bar.icon)
        return;
    std::vector<ActionPtr> steps{act::delay(kind.delay)};
    for (const float factor : {kind.largest, kPulseSmallest, kind.largest, 1.0f})
        steps.push_back(
            act::scaleTo(kPulseStepSeconds, factor * GameApplication::sharedApplication()->deviceScale));
    bar.icon->stopActions();
    bar.icon->run(act::sequence(std::move(steps)));
}

Weak<ResourceFlyAnimation> fly(int resource, Vec2 from, const ResourceBar& bar) {
    Node& hud = *GameApplication::sharedApplication()->hud;
    // The score bar has no place in the window until the HUD shows it.
    const Vec2 to = hud.toWindow(bar.position() + kIconShift * deviceScale());
    return hud.add(
        ResourceFlyAnimation::create(resource, ResourceFlight::kMostIcons, hud.fromWindow(from), to),
        HudLayers::kFlight);
}

} // namespace

std::shared_ptr<IdleScoreBar> IdleScoreBar::create() {
    return sharedBar() = makeNode<IdleScoreBar>();
}

IdleScoreBar* IdleScoreBar::sharedManager() {
    return (sharedBar() ? sharedBar() : create()).get();
}

bool IdleScoreBar::init() {
    const Rect safeArea = Screen::safeArea();
    setContentSize({safeArea.width, safeArea.height});
    loadStrip();
    loadBars();

    const Layout layout(*incomeBar);
    boostMark = layout.text(kBoostMark, "x2");
    boostMark->setName("lblResourceAmount2X");
    boostTimer = layout.text(kBoostTimer, "00:00:00");
    boostTimer->setName("lblResourceAmount2XTimer");

    News<WalletListener>::listen(this);
    News<MineItemListener>::listen(this);
    checkBoostOn();
    return true;
}

float IdleScoreBar::height() {
    const Size picture = Sprite::measure(Folders::kImagesResourceBar + kStripFile);
    return picture.width > 0 ? picture.height * Screen::size().width / picture.width : 0;
}

void IdleScoreBar::loadBars() {
    incomeBar = add(StorePanel::loadIdleResourceScorBar(IdleResources::kIdleCash), kBarLayer);
    cashBar = add(StorePanel::loadIdleResourceScorBar(IdleResources::kCash), kBarLayer);
    bucksBar = add(StorePanel::loadResourceScorBar(Resources::kGems, false), kBarLayer);

    const Size area = contentSize(), bar = incomeBar->scaledSize();
    const float y = area.height - std::max(height(), bar.height) / 2;
    const float side = bar.width / 2 + kBarMargin * GameApplication::sharedApplication()->deviceScale;
    incomeBar->setPosition(side, y);
    bucksBar->setPosition(area.width / 2, y);
    cashBar->setPosition(area.width - side, y);
}

void IdleScoreBar::loadStrip() {
    const auto strip = add(Sprite::create(Folders::kImagesResourceBar + kStripFile));
    if (!strip)
        return;
    strip->setScale(Screen::size().width / strip->contentSize().width);
    strip->setPosition(contentSize().width / 2, contentSize().height - height() / 2);
    StorePanel::extendIntoCutOut(*strip);
}

void IdleScoreBar::loadInstantCashButton() {
    const Layout layout(*this);
    instantCashButton = layout.button(kInstantCashButton, [](MenuItem&) {
        GameHud::loadStorePanel(PanelId::kInstantCash);
        Audio::playEffect(Folders::kReplaceSound + "tap-button.mp3");
    });
    instantCashButton->setName("btnInstantCash");
    const float toBarEnd = (cashBar->scaledSize().width - instantCashButton->scaledSize().width) / 2;
    instantCashButton->parent()->setPosition(cashBar->position() +
                                             Vec2{toBarEnd + kInstantCashOverhang * layout.unit(), 0});
}

BigNumber IdleScoreBar::getIdleCashAmount() const {
    return incomePerSecond(isBoostOn);
}

void IdleScoreBar::updateScoreBar() {
    const BigNumber income = getIdleCashAmount();
    if (!instantCashButton && !ClickerCalculation::isNumberZero(income) &&
        TagManager::coinBuyEnableStatus() != 0)
        loadInstantCashButton();

    const auto shortText = ClickerCalculation::getAbbreviationForValue;
    const BigNumber& cash = IdleResources::sharedManager()->amountOfIdleResource(IdleResources::kCash);
    const int gems = Resources::sharedManager()->amountOfResource(Resources::kGems);
    incomeBar->setAmount(shortText(income) + "/s");
    cashBar->setAmount(shortText(cash), instantCashButton);
    bucksBar->setAmount(shortText(std::to_string(gems)));
    News<WalletListener>::tell([](WalletListener& listener) { listener.incomeChanged(); });
}

void IdleScoreBar::checkBoostOn() {
    const std::int64_t start = Settings::getInt(SettingsKeys::kBoostStartTime);
    isBoostOn = start + Settings::getInt(SettingsKeys::kBoostTotalTime) > GameApplication::getTime();
    boostMark->setVisible(isBoostOn);
    boostTimer->setVisible(isBoostOn);
    updateScoreBar();
}

void IdleScoreBar::updateTimerCount(const std::string& text) {
    boostTimer->setText(text);
}

Weak<ResourceFlyAnimation> IdleScoreBar::flyCoinsToCounter(Vec2 from) const {
    return fly(Resources::kCoins, from, *cashBar);
}

Weak<ResourceFlyAnimation> IdleScoreBar::flyGemsToCounter(Vec2 from) const {
    return fly(Resources::kGems, from, *bucksBar);
}

void IdleScoreBar::animateScoreBarCoinIcon() {
    pulse(*cashBar, kCashPulse);
}

void IdleScoreBar::animateScoreBarBucksIcon() {
    pulse(*bucksBar, kGemsPulse);
}
