#pragma once

#include "ads/ConditionalAdsManager.h"
#include "data/News.h"
#include "ui/AlertView.h"
#include "ui/StorePanel.h"

#include <memory>
#include <string>
#include <vector>

class Elevator;
class Human;
class ProductionCell;
class ScrollView;
class VirtualJoystick;
struct MineLook;

// The mine on screen: one tall column with the surface on top and the shafts below it, the builder who walks
// through it, and the camera that follows him. The HUD owns this node for the whole run.
class ControlNode : public StorePanel,
                    public AlertViewDelegate,
                    public ConditionalVideoAdsDelegate,
                    public MineItemListener {
public:
    // Null, with one log line, when the content lacks one of the mine's items.
    static std::shared_ptr<ControlNode> create() { return makeNode<ControlNode>(); }
    // Null while there is no mine.
    static ControlNode* sharedManager();
    // Shafts count from 0. Null for a shaft that the mine lacks, and while there is no mine.
    static ProductionCell* cellAt(int shaft);
    bool init();

    // -- builder

    // `humanLevelUpCallBack` sells one level of speed, the first for cash, every further one for a video;
    // `humanLevelUp` gives one for nothing.
    void humanLevelUpCallBack(MenuItem* sender);
    void humanLevelUp();
    // Cash falls onto the builder, and then this shaft gets its instalment.
    void loadNodeInstallment(ProductionCell& shaft);
    void removeNodeInstallment();
    // A finger has taken the joystick: the builder stops paying.
    void stickGrabbed();
    // Something else answers this tap, such as a creature or the cart: it is not meant for the circle on
    // which the builder stands.
    void spendTap(const Touch& touch);
    // Calls `spendTap` for each tap on this menu button of the column, and keeps a finger that steers from
    // pressing it. The HUD's buttons do not need it, as they lie above the joystick.
    static void spendTapsOn(MenuItem& button);
    // For a circle whose ring has filled: opens the upgrade window, unless another window is open.
    void openUpgrades();
    // Stops every ring that is filling, so that none opens the upgrade window.
    void endRings();

    // -- for shafts and neighbours

    // Offers the next shaft down; after the last shaft, the rail gets its end.
    void shaftOpened(const ProductionCell& shaft);
    // A creature that a breeding of this kind may yield; 0 when the content has none.
    static int getProductFor(int kind);
    // The alert's button leads to the feature that `tag` names.
    enum Feature { FreeRewards = 1, Battle = 3, Boost = 5, Boost100 = 6, Jigsaw = 8 };
    void showAlertForNewFeatureUnlock(const std::string& name, int tag, Vec2 from);

    // -- tutorial

    // The steps of a tutorial that never runs: every launch sets the stored progress beyond `LastStep`.
    enum TutorialStep {
        BuyCreature = 1,
        TapCreature,
        TapElevator,
        TapCart,
        LevelUpShaft,
        BuySecondCreature = 8,
        LastStep,
    };
    static int getTutorialProgress();
    static void setTutorialProgress(int step);
    // Moves on by one if the progress stands at `step`.
    static void finishTutorialStep(int step);
    // The tutorial's hand or arrow, with its tip at (x, y); the caller adds it. Never null.
    static std::shared_ptr<Sprite> loadTutorialArrow(float x, float y, float scale);

    void alertViewCallBack(int alertTag, int buttonTag) override;
    void provideContentForConditionalAd(const std::string& text) override;
    void creatureCameToWork(std::shared_ptr<IdleItemData> item) override;
    void removeFromParentAndCleanup(bool cleanup) override;

    std::shared_ptr<const MineLook> look;
    Size skySize;
    float cellHeight = 0;
    float artScale = 1; // window units for one pixel of the mine's pictures

    Weak<ScrollView> scrollView;
    std::vector<Weak<ProductionCell>> cells; // from the top, locked ones included
    Weak<Human> builder;                     // in the scroll view's content
    Weak<VirtualJoystick> joystick;

private:
    void measure();
    void loadScrollView();
    void loadLockedCell();
    void loadBuilder();
    void loadJoystick();
    void updateAll();
    void showBuilderLevelUp();

    Weak<Elevator> elevator;
    Weak<Sprite> railEnd;
    Weak<Node> installmentNode;
    bool hasGrabEndedPayment = false;
    float builderSpeed = 0;
};
