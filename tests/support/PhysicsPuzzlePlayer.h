#pragma once

#include "minigames/MinigameGameOver.h"
#include "puzzles/bridge/BridgeCross.h"
#include "puzzles/bridge/PatternBrick.h"
#include "puzzles/bridge/PatternBrickBtn.h"
#include "puzzles/bridge/PatternBridge.h"
#include "puzzles/lava/LavaRescue.h"
#include "puzzles/pins/PullThePin.h"
#include "puzzles/pins/PullThePinLevels.h"
#include "support/MainScreen.h"

#include <optional>

// Plays the pin games, the lava and the bridge by touches inside the safe area. The game must be open.
class PhysicsPuzzlePlayer {
public:
    // One text for each level: the indexes of the pins to pull, or L, R or - for each pair of levers.
    static constexpr const char* kWinningPins[] = {"0", "01", "210", "1", "2"};
    static constexpr const char* kWinningLevers[] = {"R", "RL", "RLR", "RLRL", "L-RLR"};

    explicit PhysicsPuzzlePlayer(Bench& game, float frame = 1 / 30.f) : game(game), frame(frame) {}

    // Plays the game that is open, up to its result panel. False when none is open, or when it was not won.
    bool win() {
        wait(kPause);
        if (isOpen<PullThePinLevels>())
            pullPins(kWinningPins[PullThePinLevels::getPullThePinLevelsLevel() - 1]);
        else if (isOpen<PullThePin>())
            pullKeys("41");
        else if (isOpen<LavaRescue>())
            swingLevers(kWinningLevers[LavaRescue::getLavaRescueLevel() - 1]);
        else if (isOpen<BridgeCross>())
            buildBridge(requiredSlots());
        else if (!MainScreen::named(game, "keyA").empty())
            pullKeys("CAB");
        else
            return false;
        return result() == true;
    }

    void pullPins(std::string_view order) {
        for (const char index : order)
            for (const Node* pin : game.all<Node>())
                if (pin->name().starts_with("pin") && pin->tag() == index - '0') {
                    // On the pin's ring.
                    act(pin->toWindow(pin->name() == "pin" ? Vec2{45, 415} : Vec2{461, 38}));
                    break;
                }
    }

    // `order` names the keys: "1" to "4" in the chute, "A" to "C" in the cave.
    void pullKeys(std::string_view order) {
        for (const char key : order)
            if (const auto found = MainScreen::named(game, std::string("key") + key); !found.empty())
                act(Bench::middle(*found[0]));
    }

    void swingLevers(std::string_view sides) {
        std::vector<Vec2> knobs;
        for (const Node* lever : game.all<Node>())
            if (lever->name() == "lever")
                knobs.push_back(lever->toWindow({lever->tag() == LavaRescue::kLeft ? 24.f : 146.f, 101}));
        for (std::size_t pair = 0; pair < sides.size(); ++pair)
            if (sides[pair] != '-')
                act(knobs.at(2 * pair + (sides[pair] == 'R')));
    }

    // Where the finger takes the brick for a slot of the level's table, and where it lets go.
    std::pair<Vec2, Vec2> wayTo(int slot) const {
        const PatternBrick& target = *game.all<PatternBridge>().at(0)->slots().at(slot);
        const Vec2 drop = target.toWindow(target.dropArea().center() - Vec2{0, 75});
        for (const PatternBrickBtn* card : game.all<PatternBrickBtn>())
            if (BridgeRules::checkPatternType(card->brickType(), target.brickType()))
                return {card->toWindow({}), drop};
        ADD_FAILURE() << "no brick for slot " << slot;
        return {drop, drop};
    }

    // A brick for each of these slots, then GO.
    void buildBridge(const std::vector<int>& slots) {
        for (const int slot : slots) {
            const auto [card, drop] = wayTo(slot);
            game.drag(reachable(card), reachable(drop));
        }
        for (const Node* go : MainScreen::named(game, "btnGo"))
            game.tap(game.look(reachable(Bench::middle(*go))));
    }

    // Waits for the result panel: won, lost, or none within a quarter of a minute.
    std::optional<bool> result() {
        for (float time = 0; time < 15 && !isOpen<MinigameGameOver>(); time += frame)
            game.step(frame);
        const auto panels = game.all<MinigameGameOver>();
        return panels.empty() ? std::nullopt : std::optional(panels[0]->isWin());
    }

    void wait(float seconds) { game.wait(seconds, frame); }

private:
    static constexpr float kPause = 1; // between two touches

    template <class T> bool isOpen() const { return !game.all<T>().empty(); }

    static Vec2 reachable(Vec2 point) {
        EXPECT_TRUE(Screen::safeArea().contains(point)) << point.x << ", " << point.y;
        return point;
    }

    void act(Vec2 point) {
        if (isOpen<MinigameGameOver>())
            return;
        game.tap(game.look(reachable(point)));
        wait(kPause);
    }

    static std::vector<int> requiredSlots() {
        const auto& table = BridgeCrossGameLevel::of(BridgeCross::getBridgeCrossLevel()).slots;
        std::vector<int> slots;
        for (int slot = 0; slot < std::ssize(table); ++slot)
            if (table[slot].role == BridgeSlot::kRequired)
                slots.push_back(slot);
        return slots;
    }

    Bench& game;
    const float frame;
};
