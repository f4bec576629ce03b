#pragma once

#include "engine/nodes/Menu.h"

class Fighter;
class Progress;

// The button of one of the player's fighters in a wave battle: the fighter's icon above a health bar and a
// power bar. The battle tells the card what to show.
class PowerCard : public MenuItem {
public:
    static std::shared_ptr<PowerCard> create(const Fighter& fighter);
    bool init(const Fighter& fighter);

    void updateOwnedHealthProgress(int percentage);
    void updateSkillProgress(float percentage);
    // The card shines while it is charged.
    void setCharged(bool charged);
    // Crosses the card out for the rest of the battle.
    void showDeath();

private:
    Weak<Sprite> glow, deathIcon;
    Weak<Progress> healthBar, powerBar;
    bool isCharged = false;
};
