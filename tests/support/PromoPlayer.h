#pragma once

#include "ads/AdViewPanel.h"
#include "ads/promo/OwnAdPanel.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"
#include "support/WholeGame.h"
#include "ui/ScrollableButton.h"

// Plays the game's own ad, the free gems and the quit dialog by touches, on any save.
namespace PromoPlayer {

// Taps the topmost button of the topmost screen of this kind.
template <class Panel> bool tapCross(WholeGame& game) {
    const auto panels = game.all<Panel>();
    if (panels.empty())
        return false;
    const auto& children = panels.back()->children();
    for (auto child = children.rbegin(); child != children.rend(); ++child)
        if (dynamic_cast<Menu*>(child->get()) && (*child)->isVisible()) {
            game.tap(*(*child)->children().at(0));
            return true;
        }
    return false;
}

// After a tap on a video button: watches the ad that has come up, a network's or the game's own, and returns
// when the reward is paid. False when no ad came.
inline bool watchAnyAd(WholeGame& game) {
    if (game.all<OwnAdPanel>().empty())
        return game.watchAd();
    while (!tapCross<OwnAdPanel>(game))
        game.step(0.5f);
    game.step();
    return true;
}

// With "Free Gems" open: watches that many ads, then closes the panel.
inline bool earnFreeGems(WholeGame& game, int videos = 1) {
    for (int i = 0; i < videos; ++i) {
        game.tap(Screen::size().center());
        if (!watchAnyAd(game))
            return false;
    }
    return tapCross<AdViewPanel>(game);
}

// Begins and ends on the main screen: opens the quit dialog with the back key, taps a sibling's card, comes
// back from the store, and answers "No".
inline void lookAtSiblings(WholeGame& game) {
    game.back();
    game.step();
    game.tap(*game.all<ScrollableButton>().at(0)->picture());
    game.closeAd();
    game.tap("No");
    game.step();
}

} // namespace PromoPlayer
