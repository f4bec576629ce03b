#pragma once

#include "core/ClickerCalculation.h"
#include "data/News.h"
#include "engine/Node.h"

#include <string>

class Label;
class MenuItem;

// The strip across the top of the main screen: income, gems and cash. It follows the wallets by itself. There
// is one for the whole run, made at first use; the HUD shows it, but it can be asked before and without that.
class IdleScoreBar : public Node, public WalletListener {
public:
    // Never null.
    static IdleScoreBar* sharedManager();
    bool init() override;

    // Cash per second: what the shafts at work bring, twice that while the boost was last seen to run.
    BigNumber getIdleCashAmount() const;

    // For a change of income that came without a change of the wallets.
    void updateScoreBar();
    // Looks whether the 4-hour boost runs; for its start and its end.
    void checkBoostOn();
    void updateTimerCount(const std::string& text);

    // Cash has arrived; gems are about to.
    void animateScoreBarCoinIcon();
    void animateScoreBarBucksIcon();

    void amountsChanged() override { updateScoreBar(); }

    // Where flights end: `cashBar->toWindow({})` is the counter's middle.
    Weak<Node> cashBar, bucksBar;

private:
    void loadBoostLabels();
    void loadInstantCashButton();

    bool isBoostOn = false;
    Weak<Node> incomeBar;
    Weak<Label> incomeLabel, cashLabel, bucksLabel, boostMark, boostTimer;
    Weak<MenuItem> instantCashButton;
};
