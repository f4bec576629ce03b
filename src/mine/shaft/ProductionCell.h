#pragma once

#include "ads/ConditionalAdsManager.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "mine/MineBooks.h"

#include <memory>
#include <string>
#include <vector>

class BoostButton;
class Breeding;
class BuilderCircle;
class CoinBox;
class GuideArrow;
class IdleItemData;
class IdleProduct;
class Label;
class MenuItem;
class ProductData;
class Sprite;
struct MineLook;

// One shaft: locked (level -1), on offer (0) or open, with its creatures, its coin box and the builder's
// circles. The mine view builds one for each shaft item and keeps it: a shaft changes its state in place.
// ProductionCellPictures.cpp has its looks.
class ProductionCell : public Node, public ConditionalVideoAdsDelegate {
public:
    // Breeding may add a third.
    static constexpr std::size_t kMostBoughtCreatures = 2;

    static std::shared_ptr<ProductionCell> create(int itemIndex) {
        return makeNode<ProductionCell>(itemIndex);
    }
    bool init(int itemIndex);

    IdleItemData& item() const;
    int level() const;
    // Whether the creatures work without a tap.
    bool isAutomatic() const;
    // Whether the creatures need a tap, and none of them is under way.
    bool waitsForTap() const;

    // -- creatures

    // Sets the creature to work here, unless it is there already.
    void addIdleProducts(const std::shared_ptr<ProductData>& product);
    // Shows the breeding for which the shaft qualifies, unless it is there already.
    void loadBreed();
    // The creatures stop and face each other, or go back to work.
    void setBreeding(bool isOn);

    // -- coin box

    const BigNumber& boxAmount() const { return coins; }
    void dropLoad(const BigNumber& load);
    void takeForElevator(const BigNumber& amount);
    // All that the elevator has taken from here since its last landing; the caller must book it.
    BigNumber handOverTaken();
    // For builder and assistant. The new amount is saved at once.
    void takeFromBox(const BigNumber& amount);
    void showCoinFlyToElevator(bool toBuilder);

    // -- level-up and boost

    // Pays cash, or calls `showCashShortage`.
    void levelUpCell(int levels);
    void boostAction();

    // -- unlock

    BigNumber getUnlockPrice() const;
    // What is left to pay.
    BigNumber getCurrentUnlockPrice() const;
    int getTotalNumberOfAdsNeed() const;
    int getTotalNumberOfAdsSeen() const;

    // The builder has stopped on the main circle: the instalments begin, or a window opens.
    void setProductionCellSelected();
    void removeJoystickProgressBar();
    // Pays one instalment and starts the next.
    void callAfterAnimation();
    void btnAdLvlUnlockCallback(MenuItem* sender);
    void provideContentForConditionalAd(const std::string& text) override;
    // `unlockFinish` pays all that is left.
    enum Payment { WithCash = 0, WithGems = 1 };
    void unlockFinish(int payment);
    // Opens the shaft for free, if it is on offer.
    void unlockComplete();
    // Shows the price if the shaft is on offer.
    void showOffer();
    // Adds the rail's end to the top of a `ground` that the elevator does not reach.
    static Weak<Sprite> addRailEnd(Node& ground, const std::string& folder);

    // -- hints

    // The circle that the guided goal needs next in this shaft; null when it needs none.
    BuilderCircle* guidedCircle() const;
    // Points an arrow at `guidedCircle` or, without one, at the first creature if the shaft waits for a tap.
    // Returns null when there is nothing to point at.
    GuideArrow* loadTutorialArrow();
    void removeTutorialArrow();
    // Ends the tutorial's step for the creature, and shows the one for the elevator.
    void passTutorialToElevator();
    // Names a feature that opens with this shaft; `icon` is a picture's name in the folder of locked
    // features.
    void showLockedInfo(const std::string& icon, const std::string& name, int mineNumber, int level);

    int itemIndex = 0;   // in the application's `idleItemList`
    int shaftNumber = 0; // from 0, and the place in the mine view's `cells`
    std::vector<Weak<IdleProduct>> miners;
    MineRules::Strength strength; // of each miner
    float walkingTime = 0;
    bool isBreeding = false;

    Weak<Sprite> background; // rail, circles and creatures stand on it, in its units
    Weak<Sprite> railSprite;
    // Null or hidden while the shaft has no such circle; `BuilderCircle::isUnder` is false then.
    Weak<BuilderCircle> mainCircle, buyCircle, collectCircle;

private:
    void loadValues();
    void loadUnlockedContent();
    void loadMiners();
    bool hasMiner(const ProductData& product) const;
    void startRestingMiners();
    void pose(IdleProduct& miner);
    void onTouchBegan(const Touch& touch);
    void setBoosted(bool isOn);
    void buyWithCash();
    void buyWithGems();
    void showPayment(MineBooks::Paid paid);
    void unlockCell();
    void showGemReward();

    std::string getCellBgImageName() const;
    void loadBG();
    void loadBarrier();
    void loadElevatorPanel();
    void loadCoinBucket();
    void loadBoostBtn();
    void boostBtnVisible();
    void loadHumanCircle();
    void setHumanCircleVisible();
    void loadPriceCircle();
    void setUnlockPriceText();

    std::shared_ptr<const MineLook> look;
    BigNumber coins;       // in the box
    BigNumber takenAmount; // by the elevator; the shaft's saved amount includes it until the landing
    bool isBoosted = false;

    Weak<CoinBox> coinBox;
    Weak<Breeding> breeding;
    Weak<BoostButton> boostButton;
    Weak<Label> unlockPriceLabel, circleVideoText;
    Weak<Sprite> unlockPriceIcon, railEnd;
    Weak<GuideArrow> guideArrow;
    Weak<Sprite> lockedInfo, lockedInfoIcon;
    Weak<Label> lockedInfoName, lockedInfoText;
};
