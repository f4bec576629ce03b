#pragma once

#include "core/ClickerCalculation.h"
#include "data/News.h"
#include "engine/tree/Node.h"
#include "ui/Counters.h"

#include <memory>
#include <string>

class ResourceFlyAnimation;

// The strip across the top of the main screen: income, gems and cash. It follows wallets and mine by itself.
// It lives for the whole run, and can be asked for amounts even while no HUD shows it.
class IdleScoreBar : public Node, public WalletListener, public MineItemListener {
public:
    // From then on `sharedManager` returns the new strip.
    static std::shared_ptr<IdleScoreBar> create();
    // Never null.
    static IdleScoreBar* sharedManager();
    bool init();

    // Cash per second, twice as much while the boost runs.
    BigNumber getIdleCashAmount() const;
    void updateScoreBar();

    // Whether the 4-hour boost ran at the last `checkBoostOn`, which is called when the boost starts or ends.
    bool isBoostRunning() const { return isBoostOn; }
    void checkBoostOn();
    void updateTimerCount(const std::string& text);

    // Ten icons fly from a point of the window, in front of everything else. They pay nothing.
    Weak<ResourceFlyAnimation> flyCoinsToCounter(Vec2 from) const;
    Weak<ResourceFlyAnimation> flyGemsToCounter(Vec2 from) const;
    // The counter's icon pulses: for cash at once, for gems after the time that they take to fly there.
    void animateScoreBarCoinIcon();
    void animateScoreBarBucksIcon();

    void amountsChanged() override { updateScoreBar(); }
    void creatureCameToWork(std::shared_ptr<IdleItemData>) override { updateScoreBar(); }

    // Of the strip, in window units.
    static float height();

    // The counters at which flights end.
    Weak<ResourceBar> cashBar, bucksBar;

private:
    void loadStrip();
    void loadBars();
    void loadInstantCashButton();

    bool isBoostOn = false;
    Weak<ResourceBar> incomeBar;
    Weak<Label> boostMark, boostTimer;
    Weak<MenuItem> instantCashButton;
};
