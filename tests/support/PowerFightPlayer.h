#pragma once

#include "core/Numbers.h"
#include "engine/nodes/Label.h"
#include "minigames/MinigameGameOver.h"
#include "minigames/fights/PowerCreature.h"
#include "minigames/hub/PlayerSelection.h"
#include "support/MainScreen.h"

#include <algorithm>
#include <vector>

// Plays hub and power fights as a person does: reads the numbers on the screen, and acts by touches alone.
class PowerFightPlayer {
public:
    enum class Way { Drag, Tap };

    struct Enemy {
        int power;
        int twin; // 0 without one
        Vec2 number, chest, feet;
    };

    explicit PowerFightPlayer(WholeGame& game) : game(game) {}

    // In long frames, for speed.
    void wait(float seconds) { game.wait(seconds, kFrame); }

    // From the main screen and back. True when the round was won.
    bool playOnce(int hubId) {
        openHub();
        const bool isWon = isInHub() && startGame(hubId) && win(Way::Drag);
        if (result())
            leaveResult();
        closeHub();
        return isWon;
    }

    // -- the hub

    bool isInHub() const { return !game.all<PlayerSelection>().empty(); }

    void openHub() {
        if (!isInHub())
            MainScreen::tapButton(game, "btnMiniGame");
    }

    void closeHub() {
        if (isInHub())
            MainScreen::tapCross(game);
    }

    // Swipes to the card with this name and taps it.
    bool pickCreature(const std::string& name) {
        const auto place = [&] {
            const Label* const label = game.label(name);
            return label ? Bench::middle(*label) : Vec2{-1, -1};
        };
        return swipeAndTap(Bench::middle(*game.label(game.app.creatureNoun)).y, place);
    }

    // Scrolls to the first row of games and taps the card there.
    bool startGame(int hubId) {
        const Rect area = Screen::safeArea();
        swipe({area.center().x, area.y + area.height * 0.3f}, {0, 150 * game.app.deviceScale});
        const auto place = [&] {
            const auto cards = MainScreen::named(game, "btnMinigame" + std::to_string(hubId));
            const bool isInFirstRow = !cards.empty() && std::abs(cards[0]->toWindow({}).y - rowHeight) < 1;
            return isInFirstRow ? cards[0]->toWindow({}) : Vec2{-1, -1};
        };
        rowHeight = MainScreen::named(game, "btnMinigame1").at(0)->toWindow({}).y;
        return swipeAndTap(rowHeight, place) && !isInHub();
    }

    // -- a fight

    // 0 outside a fight.
    int power() const {
        const auto own = MainScreen::named(game, "lblLevel");
        return own.empty() ? 0 : valueOf(*own[0]);
    }

    PowerCreature& creature() const {
        const auto all = game.all<PowerCreature>();
        return **std::ranges::find_if(all, [](const Node* node) { return node->childNamed("lblLevel"); });
    }

    // The enemies whose numbers are in the safe area, the weakest first.
    std::vector<Enemy> enemies() const {
        std::vector<Enemy> seen;
        for (const Node* number : MainScreen::named(game, "enemyLevel")) {
            const Vec2 place = Bench::middle(*number);
            const Node* const twin = number->parent()->childNamed("enemyLevelExtra");
            for (const PowerCreature* owner : game.all<PowerCreature>())
                if (owner->power == valueOf(*number) && owner != &creature() && owner->isNumberAt(place) &&
                    Screen::safeArea().contains(place))
                    seen.push_back({owner->power, twin ? valueOf(*twin) : 0, place,
                                    owner->toWindow(owner->chest()), owner->toWindow({})});
        }
        std::ranges::stable_sort(seen, {}, &Enemy::power);
        return seen;
    }

    Enemy enemy(int power) const {
        const auto seen = enemies();
        const auto found = std::ranges::find(seen, power, &Enemy::power);
        ASSERT(found != seen.end(), "this number is on the screen");
        return *found;
    }

    void grab(int finger = 0) { game.press(game.look(creature().toWindow(creature().chest())), finger); }

    void attack(Vec2 target, Way way) {
        if (way == Way::Tap)
            return game.tap(game.look(target));
        grab();
        game.move(target);
        game.step();
        game.release();
    }

    // Each fight aims at another place than the one before: the enemy's number, chest or feet. Waits until
    // the next move can be made. False for a loss.
    bool fight(const Enemy& enemy, Way way) {
        const int sum = power() + enemy.power + enemy.twin;
        std::vector<Vec2> aims = {enemy.number, enemy.chest, enemy.feet};
        if (way == Way::Tap) // where the player's creature stands in front, a tap would only pick it up
            std::erase_if(
                aims, [this](Vec2 aim) { return creature().isBodyAt(aim) || creature().isNumberAt(aim); });
        attack(aims.at(moveCount++ % aims.size()), way);
        for (float time = 0; time < kLongestFight && !result() && power() != sum; time += kFrame)
            game.step(kFrame);
        const bool isWon = power() == sum;
        wait(kUntilNextMove);
        return isWon;
    }

    // Always attacks the weakest enemy that can be beaten. True when the round is won.
    bool win(Way way) {
        for (;;) {
            const auto seen = result() ? std::vector<Enemy>{} : enemies();
            const auto next = std::ranges::find_if(seen, [own = power()](const Enemy& enemy) {
                return enemy.twin < own && enemy.power < own + enemy.twin;
            });
            if (next == seen.end() || !fight(*next, way))
                return awaitResult() && result()->isWin();
        }
    }

    // -- the result

    MinigameGameOver* result() const {
        const auto panels = game.all<MinigameGameOver>();
        return panels.empty() ? nullptr : panels[0];
    }

    bool awaitResult() {
        for (float time = 0; time < kLongestFight && !result(); time += kFrame)
            game.step(kFrame);
        return result();
    }

    // Ends in the hub or in the mine.
    void leaveResult() {
        MainScreen::tapButton(game, result()->isWin() ? "BtnClaim" : "BtnClose");
        game.closeAd();
    }

private:
    static constexpr float kFrame = 0.1f, kLongestFight = 5, kUntilNextMove = 1.4f;
    static constexpr int kMostSwipes = 60;

    static int valueOf(const Node& number) {
        return Numbers::toInt(dynamic_cast<const Label&>(number).text());
    }

    // The finger rests before it lifts, so that the list does not scroll on. But it may have to come back
    // from beyond its end.
    void swipe(Vec2 from, Vec2 way) {
        game.press(game.look(from));
        game.move(from + way);
        for (int i = 0; i < 12; ++i)
            game.step();
        game.release();
        game.run(0.4f);
    }

    template <class Place> bool swipeAndTap(float height, Place place) {
        const float width = Screen::size().width;
        for (int i = 0; i < kMostSwipes; ++i) {
            if (const Vec2 point = place(); point.x > width * 0.1f && point.x < width * 0.9f) {
                game.tap(game.look(point));
                game.step();
                return true;
            }
            swipe({width * 0.8f, height}, {-width * 0.6f, 0});
        }
        return false;
    }

    WholeGame& game;
    int moveCount = 0;
    float rowHeight = 0;
};
