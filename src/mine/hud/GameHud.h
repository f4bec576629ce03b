#pragma once

#include "engine/tree/MakeNode.h"
#include "mine/hud/PanelId.h"
#include "ui/HudNode.h"

#include <map>
#include <memory>
#include <string>

class MenuItem;
class SwingingBadge;
struct FeatureButton;

// The main screen: the mine view, above it score bar and feature buttons, and above those every pop-up of the
// game (ui/HudLayers.h). The main scene owns it for the whole run. The mine is built with it, the buttons a
// frame later. GameHudButtons.cpp has the table of buttons.
class GameHud : public HudNode {
public:
    static std::shared_ptr<GameHud> create() { return makeNode<GameHud>(); }
    // Null before the main scene is built, and in the gallery, where the application's `hud` is a plain
    // stage.
    static GameHud* sharedManager();
    bool init();

    // Opens the panel of this `PanelId` on the application's `hud`, even when the same one is open already.
    // False when nothing has opened.
    static bool loadStorePanel(int panelId);

    // -- feature buttons

    // Adds the buttons whose features have become available. To be called after every unlock and level-up.
    void loadAll();
    bool hasBattleButton() const;
    // Announces, once each, the features whose gate has just been reached. To be called only while
    // `lockHudButtons` is `FeatureGate::kLocksOnShafts`.
    void showUnlockAlert();
    static void showLockChainAnimation(MenuItem& button);
    // Places for buttons that other classes own. Each place lies next to the button that it is named after,
    // even while that button is missing.
    enum class Spot { AboveMiniGame, BelowDailyTask };
    Vec2 placeOf(Spot spot);
    void showBottomBar();
    // What the buttons do, for alerts and panels that lead to the same features. `sender` may be null.
    void freeRewardsCallBack(MenuItem* sender);
    void fightCallBack(MenuItem* sender);
    void warCallBack(MenuItem* sender);
    void jigsawButtonCallBack(MenuItem* sender);
    // The badge on the jigsaw's button swings if a free claim is left now.
    void jigsawExclamatoryAnimationShow();
    // Hides the jigsaw's button once the jigsaw has nothing more to give. To be called when a creature has
    // joined the mine, or waits for a place there.
    void hideFinishedJigsaw();

    // -- hints

    void removeSwipeAnimation();
    // While the swipe hint is held back, it is not seen and no touch removes it.
    void holdSwipeAnimation(bool isHeld);
    // The text rises from the middle of the screen for a second.
    void loadSpeedUpText(const std::string& text);

    // Tells the host app where the player is.
    static void updateUserInfo(const std::string& lastClass);

private:
    struct ShownButton {
        Weak<MenuItem> item;
        bool isLocked = false; // only with `FeatureGate::kLocksOnButtons`, until the gate is passed
        Weak<Node> lock;
    };

    void CallAfterLoad(const std::shared_ptr<Node>& scoreBar, bool beginsInHub);
    void bubleAnimation();
    void loadSwipeAnimation();

    void loadBottomBar();
    void loadSoundButton();
    void loadLockedInfo();
    void loadButton(const FeatureButton& row);
    void addButton(const FeatureButton& row);

    std::map<const FeatureButton*, ShownButton> buttons;
    Weak<SwingingBadge> jigsawBadge;
    Weak<Node> bottomBar, swipeHintNode;
};
