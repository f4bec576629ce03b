#include "features/RewardCollectPanel.h"

#include "core/GameApplication.h"
#include "data/IdleItemData.h"
#include "data/IdleResources.h"
#include "data/ProductData.h"
#include "data/Resources.h"
#include "data/RewardQueue.h"
#include "data/records/DBIdleMyItem.h"
#include "data/records/DBMyProduct.h"
#include "data/records/DBProductInfo.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "features/jigsaw/JigsawProgress.h"
#include "mine/ControlNode.h"
#include "mine/hud/GameHud.h"
#include "mine/shaft/ProductionCell.h"
#include "ui/Counters.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/ResourceFlyAnimation.h"

#include <algorithm>

namespace {

// Places count from the middle of the field.
constexpr Size kField{640, 900};
constexpr Vec2 kMiddle{0.5f, 0.5f};
constexpr float kTitleOutline = 1;

constexpr int kOpening = 7731; // a skeleton
constexpr Vec2 kOpeningShift{-9, -183};
constexpr PictureSpot kPack{Folders::kReplaceStore, "default-reward-pack.png", kMiddle, {0, 210}, 100};
constexpr float kOpeningSeconds = 2.5f, kPackStepSeconds = 0.25f, kPackGoneSeconds = 0.5f;
constexpr float kBetweenCardsSeconds = 1, kAfterCardsSeconds = 1.5f;
constexpr float kSqueezed = 0.9f; // the pack, when it lets a card out

// -- cards

constexpr int kMostCards = 5;
constexpr Vec2 kCardStart{0, 150};
constexpr float kRowHeight = -250, kRowWidth = 600, kCardWidth = 165;
constexpr Vec2 kFlightBend{150, 250}; // from the card's place in the row, to either side in turn
constexpr float kCardWaitSeconds = 0.1f, kCardGrowSeconds = 0.1f, kCardFlightSeconds = 1.1f;
constexpr float kLoneGemsScale = 2;
// In a card, whose origin is the middle of its picture.
constexpr PictureSpot kCardSpot{Folders::kImagesInApp, "inapp-reward-spot.png", {}, {0, -60}, -1};
constexpr float kCardAmountHeight = -95, kCardAmountShift = -0.25f; // shift: share of the amount's width

const char* cardPicture(int type) {
    switch (type) {
    case Resources::kCoins:
        return "inapp-reward-coins.png";
    case Resources::kFood:
        return "inapp-reward-foods.png";
    case Resources::kGems:
        return "inapp-reward-bucks.png";
    case Resources::kEvolution:
        return "inapp-reward-evo.png";
    default:
        return "inapp-info-products-back.png";
    }
}

// -- counters: one below the other, from the panel's top right corner

constexpr Vec2 kFirstBarShift{-10, -90};
constexpr float kBarDistance = 50;
constexpr int kBarLayer = 10;
constexpr Vec2 kClaimStart{0, 190};
constexpr float kBeforeCountSeconds = 1;

// -- the creature

constexpr Vec2 kFaceShift{0, 200}, kStarsShift{0, -20};
constexpr float kFaceScale = 0.75f, kFaceLargest = 1.75f, kFaceAtRest = 1.5f;
constexpr float kFaceFadeSeconds = 0.5f, kFaceGrowSeconds = 0.75f, kFaceSeconds = 3;
constexpr float kStarWidth = 35, kStarGap = 5;

constexpr Vec2 kOkShift{0, 60}; // from the middle of the lower edge
constexpr float kOkScale = 1.5f, kOkTextSize = 35;

void play(const std::string& sound) {
    Audio::playEffect(Folders::kReplaceSound + sound);
}

bool isCreature(const ResourceEntry& reward) {
    return reward.id == RewardQueue::kCreature;
}

std::shared_ptr<Node> rewardResource(const ResourceEntry& reward) {
    const auto card = Node::create();
    const Layout layout(*card, Layout::Units::Own);
    layout.picture(kCardSpot);
    layout.picture({Folders::kImagesInApp, cardPicture(reward.id)});
    const auto row = card->add(StorePanel::loadResourceData(reward.id, reward.amount, true));
    row->setPosition(kCardAmountShift * row->contentSize().width, kCardAmountHeight);
    Label& amount = *row->childNamed<Label>("lblResource");
    amount.setColor(kWhite);
    StorePanel::addLabelShadow(amount);
    return card;
}

// The first shaft that is on offer, or new and empty; null when there is none.
ProductionCell* shaftForCreature() {
    if (const ControlNode* const mine = ControlNode::sharedManager())
        for (ProductionCell* cell : mine->cells)
            if (cell->level() == 0 || (cell->level() == 1 && cell->item().myItem->myProductId == 0))
                return cell;
    return nullptr;
}

// The game may have been killed after the jigsaw's creature was made and before its entry left the queue. The
// creature is then the newest of all, and idle.
bool isJigsawsMadeAlready(int productId) {
    const ProductData::List& owned = ProductData::allActiveProductData();
    return !owned.empty() && owned.back()->myProduct->productId == productId &&
           !IdleItemData::isAtWork(owned.back()->myProduct->myProductId);
}

// False when the player did not get the creature.
bool collectCreature(int productId) {
    const bool isJigsaws = JigsawProgress::isPrizeInQueue(productId);
    ProductionCell* const shaft = isJigsaws ? nullptr : shaftForCreature();
    GameApplication::sharedApplication()->placementItemIndex = shaft ? shaft->itemIndex : -1;
    if (!isJigsaws || !isJigsawsMadeAlready(productId)) {
        const Transaction together; // so the mine hears of the creature after its shaft has opened
        if (!ProductData::createProductInDatabase(productId, false, 1, isJigsaws ? "0" : "", !isJigsaws))
            return false;
        if (shaft && shaft->level() == 0)
            shaft->unlockComplete();
    }
    if (isJigsaws) {
        const int key = ProductData::allActiveProductData().back()->myProduct->myProductId;
        RewardQueue::setCollectProductFromJigsaw(false, RewardQueue::Flush::Later);
        RewardQueue::setJigsawCollectedProductActiveId(productId, key, RewardQueue::Flush::Later);
        if (GameHud* const hud = GameHud::sharedManager())
            hud->hideFinishedJigsaw();
    }
    return true;
}

} // namespace

bool RewardCollectPanel::init() {
    rewardList = RewardQueue::rewards();
    if (rewardList.empty() && !RewardQueue::isEmpty()) {
        RewardQueue::dropDamagedEntries();
        return false;
    }
    if (!initWithTouch())
        return false;
    cardCount = std::min<int>(std::ranges::find_if(rewardList, isCreature) - rewardList.begin(), kMostCards);

    loadBackgroundColor();
    loadBackground(Folders::kReplaceInAppPurchase + "reward-collect-bg.png");
    coverMainScreen();
    loadTopBar();
    loadTitle("Reward");
    titleLabel->setColor(kWhite);
    titleLabel->setOutline(kBlack, kTitleOutline * application->deviceScale);
    field = addField(kField);
    play("reward-panel.mp3");
    loadInAppImage();
    return true;
}

// -- the reveal

void RewardCollectPanel::loadInAppImage() {
    const Layout layout(*field, Layout::Units::Own);
    if (const auto opening = field->add(loadSpineAnimation(kOpening, "b", "1"))) {
        opening->play("1", false);
        opening->setPosition(layout.point(kMiddle, kOpeningShift));
    }
    // The pack's actions time the whole reveal, so an empty node replaces a missing pack.
    Weak<Node> pack = layout.picture(kPack);
    if (!pack)
        pack = field->add(Node::create());
    pack->setOpacity(0);

    std::vector<ActionPtr> steps{act::delay(kOpeningSeconds), act::fadeIn(kPackStepSeconds)};
    for (int index = 0; index < std::min<int>(std::ssize(rewardList), kMostCards); ++index) {
        if (index > 0)
            steps.insert(steps.end(), {act::scaleTo(kPackStepSeconds, 1), act::delay(kBetweenCardsSeconds)});
        steps.insert(steps.end(), {act::scaleTo(kPackStepSeconds, kSqueezed),
                                   act::call([this, index] { showCard(index); })});
    }
    steps.insert(steps.end(), {act::scaleTo(kPackStepSeconds, 1), act::delay(kAfterCardsSeconds),
                               act::call([this] { loadProductFront(); }), act::fadeOut(kPackGoneSeconds)});
    pack->run(act::sequence(std::move(steps)));
}

void RewardCollectPanel::showCard(int index) {
    if (index >= cardCount)
        return;
    const auto card = field->add(rewardResource(rewardList[index]));
    card->setPosition(Layout(*field, Layout::Units::Own).point(kMiddle, kCardStart));
    card->once("flight", kCardWaitSeconds, [this, card, index] { startRewardAnimation(*card, index); });
    setVisibleScoreBar(rewardList[index]);
}

void RewardCollectPanel::startRewardAnimation(Node& card, int index) {
    const Layout layout(*field, Layout::Units::Own);
    if (rewardList.size() == 1) {
        if (rewardList.front().id == Resources::kGems) {
            card.setPosition(layout.point(kMiddle, {}));
            card.run(act::scaleTo(kCardGrowSeconds, kLoneGemsScale));
        }
        return;
    }
    const float distance = std::min(kCardWidth, kRowWidth / cardCount);
    const Vec2 slot = layout.point(kMiddle, {distance * (index - (cardCount - 1) / 2.f), kRowHeight});
    card.run(act::scaleTo(kCardGrowSeconds, distance / kCardWidth));
    if (index + 1 == std::ssize(rewardList)) {
        card.run(act::moveTo(kCardGrowSeconds, slot));
        return;
    }
    const Vec2 bend = slot + Vec2{index % 2 == 0 ? kFlightBend.x : -kFlightBend.x, kFlightBend.y};
    card.run(act::sequence({act::bezierTo(kCardFlightSeconds, card.position(), bend, slot),
                            act::call([index] { play("reward-" + std::to_string(index + 1) + ".mp3"); })}));
}

void RewardCollectPanel::setVisibleScoreBar(const ResourceEntry& reward) {
    if (reward.id < Resources::kCoins || reward.id > Resources::kEvolution)
        return;
    const bool isCash = reward.id == Resources::kCoins;
    const Layout layout(*this);
    Weak<ResourceBar>& bar = bars[reward.id];
    if (!bar) {
        bar = add(isCash ? loadIdleResourceScorBar(IdleResources::kCash)
                         : loadResourceScorBar(reward.id, false),
                  kBarLayer);
        const float line = kBarDistance * static_cast<float>(bars.size() - 1);
        const Size size = bar->contentSize();
        bar->setPosition(layout.point({1, 1}, kFirstBarShift - Vec2{0, line}) -
                         Vec2{size.width, size.height} * 0.5f);
    }
    add(ResourceClaimAnimation::create(isCash ? IdleResources::kCash : reward.id, ResourceFlight::kMostIcons,
                                       layout.point(kMiddle, kClaimStart), bar->toWindow({})),
        kBarLayer);
    if (isCash)
        return;
    const int current = Resources::sharedManager()->amountOfResource(reward.id);
    const int before = std::max(Numbers::sum(current, -std::int64_t{reward.amount}), 0);
    bar->setAmount(getStringFromValue(before));
    bar->once("count", kBeforeCountSeconds, [bar, before, current] { bar->count(before, current); });
}

void RewardCollectPanel::loadProductFront() {
    if (rewardList.empty() || !isCreature(rewardList.back()))
        return loadOkButton();
    const Layout layout(*field, Layout::Units::Own);
    const auto creature = DBProductInfo::create(rewardList.back().amount);
    if (const auto face = field->add(Sprite::create(Objects::productFace(creature->productId)))) {
        face->setPosition(layout.point(kMiddle, kFaceShift));
        face->setScale(kFaceScale);
        face->setOpacity(0);
        face->run(act::sequence({act::fadeIn(kFaceFadeSeconds), act::scaleTo(kFaceGrowSeconds, kFaceLargest),
                                 act::scaleTo(kFaceGrowSeconds, kFaceAtRest)}));
    }
    const auto stars = field->add(loadProductStar(*creature, kStarWidth, kStarGap));
    stars->setPosition(layout.point(kMiddle, kStarsShift - Vec2{stars->contentSize().width / 2, 0}));
    play("reward-4.mp3");
    once("buttons", kFaceSeconds, [this] { loadOkButton(); });
}

void RewardCollectPanel::loadOkButton() {
    const auto ok = createButtonOrText(Folders::kReplaceButton + "btn-rect-green.png", "OK", kOkTextSize);
    if (dynamic_cast<Sprite*>(ok->normalPicture()))
        Layout(*ok, Layout::Units::Own).text({.fontSize = kOkTextSize}, "OK");
    ok->setScale(kOkScale);
    ok->setCallback([this](MenuItem& sender) { crossCallBack(&sender); });
    field->add(Menu::create({ok}))
        ->setPosition(Layout(*field, Layout::Units::Own).point({0.5f, 0}, kOkShift));
    loadCrossButton();
}

// -- collecting

void RewardCollectPanel::crossCallBack(MenuItem* sender) {
    collectReward();
    StorePanel::crossCallBack(sender);
}

// Each creature is written before its entry leaves the queue, so none is lost if the game is killed in
// between.
void RewardCollectPanel::collectReward() {
    for (const ResourceEntry& reward : std::exchange(rewardList, {}))
        if (!isCreature(reward) || collectCreature(reward.amount))
            RewardQueue::removeRewardFromGacha(reward.id, reward.amount);
    RewardQueue::dropDamagedEntries();
}
