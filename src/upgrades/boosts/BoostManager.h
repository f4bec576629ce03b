#pragma once

#include "core/Countdown.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>

class Label;
class MenuItem;
struct BoostOffer;

// Runs the two boosts that videos buy, four hours of double cash and half a minute of hundredfold cash, and
// carries their buttons. The boosts' panels start the boosts and show the time left. The HUD owns the manager
// for the whole run.
class BoostManager : public Node {
public:
    // The new manager becomes the `sharedManager`.
    static std::shared_ptr<BoostManager> create() { return makeNode<BoostManager>(); }
    // Null until the HUD is complete.
    static BoostManager* sharedManager();
    bool init();

    // -- the boosts

    // Seconds left of the 4-hour boost, 0 without one.
    int timeLeft() const { return doubling.left(); }
    // What the button and the panel of the 4-hour boost show.
    std::string timeLeftText() const;
    void addFourHours();

    // Seconds of the hundredfold boost that are still to be played; at the end 0 for one second, then -1.
    int boost100TimeLeft() const { return hundredfoldLeft; }
    void startBoost100();

    // -- their buttons

    // Show the button once the mine earns and the boost's gate is reached; with
    // `FeatureGate::kLocksOnButtons` it doesn't wait for the gate, but carries a lock until then. To be
    // called after every unlock and level-up.
    void loadHudButton();
    void loadHudButtonBoost100();
    // Announces, once each, the boosts whose gate has just been reached. To be called only while
    // `TagManager::lockHudButtons` is `FeatureGate::kLocksOnShafts`.
    void showBoostUnlockAlert();
    // Do what the buttons do when tapped; for the alerts that announce the boosts.
    void adBtnCallBack();
    void boost100CallBack();

private:
    struct Button {
        Weak<MenuItem> item; // built when it is first shown
        Weak<Node> lock;
    };

    void loadBoostData();
    void updateTimeLeft();
    void showTimeLeft();
    void loadBoost100Data();
    void updateBoost100TimeLeft();

    // True when the button has been built just now.
    bool loadButton(Button& button, const BoostOffer& offer);

    Countdown doubling;
    int hundredfoldLeft = -1;
    Button boostButton, boost100Button;
    Weak<Label> boostTitleLabel;
    Weak<Node> boost100Glow;
};
