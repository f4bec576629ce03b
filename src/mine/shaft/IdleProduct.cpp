#include "mine/shaft/IdleProduct.h"

#include "core/Folders.h"
#include "core/TagManager.h"
#include "data/Goal.h"
#include "data/ProductData.h"
#include "data/records/DBMyProduct.h"
#include "engine/nodes/Skeleton.h"
#include "mine/ControlNode.h"
#include "mine/LoadBar.h"
#include "mine/MineLook.h"
#include "mine/MineReports.h"
#include "mine/builder/BuilderCircle.h"
#include "mine/builder/GuideArrow.h"
#include "mine/builder/Human.h"
#include "mine/shaft/ProductionCell.h"
#include "ui/BouncingArrow.h"
#include "ui/FighterAnimation.h"
#include "ui/Objects.h"

using namespace MineParts;

namespace {

// In the units of the shaft's background.
constexpr Place kRockFace{{1, 0}, {-170, 20}};
constexpr float kRowStep = 10; // where creatures stand one behind the other
constexpr float kBoxFromRail = 140;
constexpr Place kBreedingSpot{{0.5f, 0}, {0, 20}};
constexpr float kBreedingDistance = 130;
constexpr Place kBar{{}, {470, 120}, 2};
constexpr float kBarScale = 0.7f;
constexpr int kCoinBurst = 7745;
constexpr Place kCoinBurstAt{{1, 0}, {-50, 50}};
constexpr float kCoinBurstScale = 0.11f;

// In the creature's own units.
constexpr Vec2 kArrowTip{-80, 50};
constexpr int kBodyZ = 1;
constexpr int kEvolution = 7634, kEvolutionSequence = 1, kEvolutionZ = 100;
constexpr Vec2 kEvolutionAt{0, 60};
constexpr float kEvolutionScale = 0.6f, kEvolutionSeconds = 3;
constexpr Place kConfettiAt{{}, {0, 30}, 1};

constexpr int kWalk = 0, kRest = 1, kDig = 3; // sequences of the rig
constexpr int kSubstituteCreature = 2808;
constexpr float kDropSeconds = 0.5f;
constexpr float kSecondsOutOfStep = 1; // creatures that start together would otherwise hide one another

// Older creatures are drawn larger, and have to fit into the shaft all the same.
float scaleAt(int age) {
    return age == Objects::kLegendary ? 0.7f : age == Objects::kAdult ? 0.9f : 1;
}

} // namespace

bool IdleProduct::init(int cellIndex, std::shared_ptr<ProductData> data) {
    cell = ControlNode::sharedManager()->cells.at(cellIndex);
    place = static_cast<int>(cell->miners.size());
    productData = std::move(data);
    minerNode = add(Node::create());
    minerNode->setPosition(rockFaceSpot());
    mineCoinAnim = addFigure(*cell->background,
                             {figureFile(kCoinBurst), kCoinBurstAt, {kCoinBurstScale, kCoinBurstScale}});
    progressBar = LoadBar::addTo(*cell->background, kBar, kBarScale);
    loadProductBody();
    return true;
}

// -- looks

void IdleProduct::loadProductBody() {
    const DBMyProduct& row = *productData->myProduct;
    const int age = Objects::productAgeLevel(Objects::productLevel(row), *productData->fighterInfo);
    if (age == shownAgeLevel)
        return;
    const bool hasGrown = std::exchange(shownAgeLevel, age) > 0;
    remove(body);
    body = minerNode->add(
        ProductBody::create(row.productId != 0 ? row.productId : kSubstituteCreature, age, false), kBodyZ);
    face(facing, shownSequence);
    if (body && ControlNode::sharedManager()->look->shaft.hasMinerShadows)
        body->addShadow();
    if (hasGrown)
        loadConfetti();
}

void IdleProduct::loadConfetti() {
    Weak<Node> effect;
    if (TagManager::isEvolveVisualEnabled() == 1) {
        const std::string folder =
            Folders::kReplaceSkeletalAnimationSpineOther + std::to_string(kEvolution) + "/";
        // The actions run on a parent node, since a body stops its own actions.
        effect = minerNode->add(Node::create(), kEvolutionZ);
        effect->setPosition(kEvolutionAt);
        effect->setScale(kEvolutionScale / minerNode->scaleY());
        if (const auto ring =
                effect->add(FighterAnimation::create(kEvolution, Objects::kAdult, false, folder)))
            ring->startNewAnimation(kEvolutionSequence);
        effect->run(act::sequence({act::delay(kEvolutionSeconds), act::removeSelf()}));
        return playSound("product-update.mp3");
    }
    throwConfetti(*minerNode, kConfettiAt);
}

Vec2 IdleProduct::rockFaceSpot() const {
    const bool isInRows = TagManager::getProductPositionType() == 1;
    return kRockFace.in(*cell->background) + Vec2{0, isInRows ? kRowStep * static_cast<float>(place) : 0};
}

void IdleProduct::face(Facing direction, int sequence) {
    facing = direction;
    shownSequence = sequence;
    const float size = scaleAt(shownAgeLevel);
    minerNode->setScale(static_cast<float>(facing) * size, size);
    if (body)
        body->startNewAnimation(sequence);
}

bool IdleProduct::isTransporterTouched(const Touch& touch) const {
    return body && body->containsTouchLocation(touch);
}

GuideArrow* IdleProduct::loadArrowSprite() {
    if (working)
        return nullptr;
    if (!GuideArrow::isUp(arrowSprite)) {
        const auto arrow = BouncingArrow::create(Folders::kImagesIdleGame + "tutorial-arrow-left.png",
                                                 BouncingArrow::Pointing::Right);
        arrow->pointAt({}, 1);
        arrowSprite = GuideArrow::addFor(*minerNode, kArrowTip, arrow);
    }
    return arrowSprite;
}

void IdleProduct::removeArrowSprite() {
    remove(arrowSprite);
}

// -- the trip

void IdleProduct::transporterAnimation() {
    if (!cell->strength.canWork())
        return;
    working = true;
    face(ToRock, kDig);
    setShown(mineCoinAnim, true);
    progressBar->setVisible(TagManager::isProductProgressBarEnabled() == 1);
    getResourceFromMine();
}

void IdleProduct::getResourceFromMine() {
    const MineRules::Step step = MineRules::digStep(cell->strength, minerLoad);
    minerLoad = ClickerCalculation::addition(minerLoad, step.amount);
    if (mineCoinAnim)
        mineCoinAnim->play("1", false);
    progressBar->runTo(ClickerCalculation::getPercentage(minerLoad, cell->strength.capacity), step.seconds);
    runLeg(*minerNode, act::delay(step.seconds), [this, isFull = step.isLast] {
        isFull ? transporterAnimationAfterMining() : getResourceFromMine();
    });
}

void IdleProduct::transporterAnimationAfterMining() {
    face(ToElevator, kWalk);
    setShown(mineCoinAnim, false);
    progressBar->finish();
    const Vec2 rock = minerNode->position();
    const Vec2 box{cell->railSprite->boundingBox().right() + kBoxFromRail, rock.y};
    runLeg(*minerNode,
           act::sequence({
               act::moveTo(cell->walkingTime, box),
               act::call([this] { resetMinerLoad(); }),
               act::delay(kDropSeconds),
               act::call([this] { face(ToRock, kWalk); }),
               act::moveTo(cell->walkingTime, rock),
           }),
           [this] { finishTrip(); });
}

void IdleProduct::resetMinerLoad() {
    face(ToElevator, kDig);
    cell->dropLoad(std::exchange(minerLoad, {}));
    if (Human* builder = ControlNode::sharedManager()->builder;
        BuilderCircle::isUnder(cell->collectCircle, *builder))
        builder->startCollectCoin(cell->shaftNumber);

    // The tutorial does not wait for the way back, so in the first shaft a trip counts twice for the goal.
    if (cell->shaftNumber == 0 && TagManager::isTutorialFast() != 1) {
        MineReports::goalProgress(Goal::MinerDelivered, cell->item());
        cell->passTutorialToElevator();
    }
}

void IdleProduct::finishTrip() {
    working = false;
    face(ToElevator, kRest);
    MineReports::goalProgress(Goal::MinerDelivered, cell->item());
    if (cell->isAutomatic())
        transporterAnimation();
}

// -- breeding

void IdleProduct::loadBreedProducts(Side side) {
    working = false;
    stopLeg(*minerNode);
    progressBar->finish();
    setShown(mineCoinAnim, false);
    const bool isLeft = side == Side::Left;
    minerNode->setPosition(kBreedingSpot.in(*cell->background) +
                           Vec2{isLeft ? -kBreedingDistance : kBreedingDistance, 0});
    face(isLeft ? ToRock : ToElevator, kWalk);
}

void IdleProduct::resetBreedProducts() {
    minerNode->setPosition(rockFaceSpot());
    working = cell->strength.canWork();
    face(ToRock, kRest);
    runLeg(*minerNode, act::delay(kSecondsOutOfStep * static_cast<float>(place)),
           [this] { transporterAnimation(); });
}
