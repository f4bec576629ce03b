#pragma once

#include "battle/field/BattleScene.h"
#include "battle/map/CampaignMap.h"
#include "battle/result/FightWinLoose.h"
#include "data/MapData.h"
#include "support/MainScreen.h"

// Plays the team battles by touches alone, from the main screen and back to it. The save needs two creatures
// and an open second shaft, which brings the battle buttons.
//
//     BattlePlayer player(game);
//     EXPECT_TRUE(player.fight(MapData::kFirstCampaign));
class BattlePlayer {
public:
    explicit BattlePlayer(WholeGame& game) : game(game) {}

    // Gives the first creatures of the market, levelled up as the mine does it. The first six join the teams
    // of both campaigns.
    static void giveCreatures(int count, int level) {
        constexpr int kKinds[] = {2808, 2317, 2338, 2357, 2358, 2359, 2376, 2406};
        for (int i = 0; i < count; ++i) {
            ProductData::createProductInDatabase(kKinds[i], false, 1, "", false);
            ProductData::allActiveProductData().back()->addLevels(level - 1);
        }
    }

    // Fights the campaign's current battle with the stored team. Returns whether it was won.
    bool fight(int campaign) {
        goToTeamChoice(campaign);
        startBattle();
        const bool isWon = waitForResult();
        leaveResult();
        closeMap();
        return isWon;
    }

    // -- step by step

    void openMap(int campaign) {
        if (!shows<CampaignMap>())
            tap(campaign == MapData::kFirstCampaign ? "btnBattle" : "btnWar");
        wait(2.2f); // the map scrolls, and may open a battle
    }

    void closeMap() {
        if (shows<CampaignMap>())
            tapCross();
    }

    void goToTeamChoice(int campaign) {
        openMap(campaign);
        tap("btnFight");
        if (campaign == MapData::kSecondCampaign)
            tap("btnStart");
        wait(0.6f);
    }

    void startBattle() { tap("btnFight"); }

    // Stops in the frame in which the result appears, and returns whether it is a win.
    bool waitForResult(const std::function<void()>& eachFrame = {}) {
        for (float time = 0; time < kLongestBattle && !result(); time += frame) {
            if (eachFrame)
                eachFrame();
            game.step(frame);
        }
        EXPECT_TRUE(result()) << "the battle does not end";
        return !sees("btnRetry");
    }

    // Waits until all buttons of the result can be reached.
    void letResultSettle() {
        wait(5.8f);
        game.closeAd();
    }

    // Takes no offer. A map may follow.
    void leaveResult() {
        letResultSettle();
        if (topPanel() != result()) // the chest board
            tapCross();
        if (sees("btnChest") && !sees("BtnClaim")) {
            tap("btnChest");
            wait(0.6f);
        }
        tap(sees("btnRetry") ? "btnRetry" : "BtnClaim");
        game.closeAd();
        EXPECT_FALSE(result());
    }

    // -- eyes and fingers

    template <class Panel> Panel* shows() const {
        for (const auto& child : game.app.hud->children())
            if (auto* const panel = dynamic_cast<Panel*>(child.get()))
                return panel;
        return nullptr;
    }
    FightWinLoose* result() const { return shows<FightWinLoose>(); }
    bool sees(std::string_view name) const { return !MainScreen::named(game, name).empty(); }
    void tap(std::string_view name) { MainScreen::tapButton(game, name); }

    void tapCross() { MainScreen::tapCross(game); }

    void wait(float seconds) { game.wait(seconds, frame); }

    float frame = 0.1f; // seconds; long, so that the tests are fast

private:
    static constexpr float kLongestBattle = 600;

    Node* topPanel() const {
        Node* top = nullptr;
        for (const auto& child : game.app.hud->children())
            if (dynamic_cast<StorePanel*>(child.get()))
                top = child.get();
        return top;
    }

    WholeGame& game;
};
