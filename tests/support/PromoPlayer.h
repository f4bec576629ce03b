#pragma once

#include "ads/AdViewPanel.h"
#include "ads/promo/OwnAdPanel.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"
#include "support/WholeGame.h"
#include "ui/ScrollableButton.h"

// Plays own ad, free gems and quit dialog by touches, on any save.
namespace PromoPlayer {

// The topmost button of the topmost screen of this kind.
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

// After a video button: sits through whatever has come up, a network's ad or the game's own, and returns when
// the reward is paid. False when nothing came.
inline bool watchAnyAd(WholeGame& game) {
    if (game.all<OwnAdPanel>().empty())
        return game.watchAd();
    while (!tapCross<OwnAdPanel>(game))
        game.step(0.5f);
    game.step();
    return true;
}

// With "Free Gems" open: watches that many ads, and closes it.
inline bool earnFreeGems(WholeGame& game, int videos = 1) {
    for (int i = 0; i < videos; ++i) {
        game.tap(Screen::size().center());
        if (!watchAnyAd(game))
            return false;
    }
    return tapCross<AdViewPanel>(game);
}

// From the main screen and back: the back key, a card, back from the store, and "No".
inline void lookAtSiblings(WholeGame& game) {
    game.back();
    game.step();
    game.tap(*game.all<ScrollableButton>().at(0)->picture());
    game.closeAd();
    game.tap("No");
    game.step();
}

} // namespace PromoPlayer
