#include "battle/field/FightDerudi_Auto_3.h"
#include "battle/field/FighterObjects.h"
#include "battle/field/PowerCard.h"
#include "battle/map/MapDesign.h"
#include "battle/map/NewChooseTeam.h"
#include "data/records/DBFighterInfo.h"
#include "data/records/DBMyFighter.h"
#include "engine/nodes/Label.h"
#include "engine/system/Audio.h"
#include "engine/system/Device.h"
#include "engine/system/Settings.h"
#include "engine/tree/Random.h"
#include "support/BattlePlayer.h"
#include "ui/ProductCard.h"

#include <set>

namespace {

using namespace MainScreen;

constexpr int kFirst = MapData::kFirstCampaign, kWar = MapData::kSecondCampaign;
constexpr char kOpenBattles[] = "SELECT battleid FROM my_battle WHERE is_unlock=1 AND is_claim=0";
constexpr char kTeams[] = "SELECT team_info FROM my_fighter WHERE ownership=1";

// The buttons of both campaigns show, and nothing in the mine earns.
struct BattleGame : WholeGame {
    BattleGame(int creatures, int level, GameSetup setup = {}) : WholeGame(prepared(setup)) {
        BattlePlayer::giveCreatures(creatures, level);
    }

    static GameSetup prepared(GameSetup setup) {
        setup.saveSql += openShafts(3);
        setup.ads = {{"consent", ""}};
        return setup;
    }

    static void reachWar(int battleId) {
        for (int won = 2001; won < battleId; ++won)
            MapData::writeWin(5, won);
    }

    // `index` counts the cards of the team choice from the top left.
    void tapCard(int index) {
        const auto cards = all<ProductCard>();
        tap(**std::ranges::find(cards, index, &Node::tag));
        step();
    }

    int timesPlayed(const std::string& sound) const {
        return std::ranges::count_if(Audio::recorded(),
                                     [&](const auto& line) { return line.ends_with(sound); });
    }

    BattlePlayer player{*this};
};

} // namespace

TEST(Campaign, ABeginnerChoosesHisTeamWinsAndFindsTheNextBattleOpening) {
    bool isScreenKeptOn = false;
    Device::setHost({.keepScreenOn = [&](bool on) { isScreenKeptOn = on; }});
    const std::string cashAfter = std::to_string(
        20010 + amountOf(1, content("SELECT battle_reward FROM battle_info WHERE battle_id=1")));
    const TemporaryFolder folder;
    {
        BattleGame game(3, 1, {.folder = folder.path});
        game.player.goToTeamChoice(kFirst);
        game.tapCard(0);
        game.tapCard(1);
        game.player.startBattle();
        game.tap("OK");
        EXPECT_TRUE(game.player.shows<NewChooseTeam>()) << "one fighter is no team";
        game.tapCard(1);
        game.player.startBattle();
        EXPECT_EQ(game.all<FighterObjects>().size(), 3u);
        EXPECT_TRUE(game.app.isGameScreenOpen && isScreenKeptOn);
        EXPECT_FALSE(game.player.sees("btnBattle"));

        ASSERT_TRUE(game.player.waitForResult());
        EXPECT_EQ(cash(), cashAfter);
        EXPECT_TRUE(game.label("20010")) << "until the coins have flown";
        game.player.letResultSettle();
        EXPECT_TRUE(game.label(cashAfter));
        game.player.tap("BtnClaim");
        EXPECT_EQ(game.saved("SELECT level FROM users"), "2");
        EXPECT_FALSE(game.app.isGameScreenOpen || isScreenKeptOn);

        for (int opening = 0; opening < 2; ++opening) {
            game.player.openMap(kFirst);
            EXPECT_EQ(game.timesPlayed("new-battle-unlock.mp3"), 1);
            EXPECT_TRUE(game.label("2"));
            game.player.closeMap();
        }
    }
    BattleGame game(0, 1, {.folder = folder.path});
    EXPECT_EQ(game.saved(kTeams), "1,0,-1;2,1,1;1,1,1;2,1,2;1,1,3;2,1,3");
    EXPECT_EQ(game.saved(kOpenBattles), "2");
    EXPECT_EQ(cash(), cashAfter);
}

TEST(Campaign, GoalsHearOfStartAndWin) {
    constexpr char kGuideIsOver[] =
        "INSERT INTO my_goal (goal_id, goal_current_step, goal_status) SELECT value, 1, 3 "
        "FROM json_each('[1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14]');";
    constexpr char kSteps[] =
        "SELECT goal_current_step FROM my_goal WHERE goal_id IN (504, 601) ORDER BY goal_id";
    BattleGame game(2, 5, {.saveSql = kGuideIsOver, .hasOpenGoals = true});
    game.player.wait(1);
    EXPECT_TRUE(game.player.fight(kFirst));
    EXPECT_EQ(game.saved(kSteps), "0;1");
    game.player.goToTeamChoice(kFirst);
    game.player.startBattle();
    EXPECT_EQ(game.saved(kSteps), "1;1");
}

TEST(Campaign, AWeakTeamLosesBothKindsOfBattleAndGetsNothing) {
    BattleGame game(2, 1);
    MapData::setCompleteMapDataToBattle(14);
    game.reachWar(2010);
    EXPECT_FALSE(game.player.fight(kFirst));
    EXPECT_FALSE(game.player.fight(kWar));
    EXPECT_EQ(game.saved(kOpenBattles), "15;2010");
    EXPECT_EQ(cash() + " " + gems(), "20010 24");
    EXPECT_TRUE(game.player.sees("btnWar"));
}

TEST(Campaign, CrossesLeadBack) {
    BattleGame game(2, 1);
    game.player.goToTeamChoice(kFirst);
    game.player.tapCross();
    EXPECT_TRUE(game.player.shows<MapDesign>());
    game.player.closeMap();

    game.player.openMap(kWar);
    game.player.tap("btnFight");
    const int reward = amountOf(1, content("SELECT battle_reward FROM battle_info WHERE battle_id=2001"));
    EXPECT_TRUE(game.label("Battle 1") && game.label(StorePanel::getStringFromValue(reward)));
    game.player.tapCross();
    game.player.goToTeamChoice(kWar);
    game.player.tapCross();
    EXPECT_TRUE(game.player.sees("btnWar"));
    EXPECT_EQ(game.app.fightType, kFirst);
}

TEST(Campaign, AMapHasItsFightButtonWhateverTheNoteSaysUntilAllIsWon) {
    BattleGame game(0, 1);
    MapData::setCompleteMapDataToBattle(2);
    for (const int index : {-1, 1, 20}) {
        Settings::setBool(kFirstCampaignUnlock.flagKey, true);
        Settings::setInt(kFirstCampaignUnlock.indexKey, index);
        game.player.tap("btnBattle");
        const auto& fight = dynamic_cast<ScrollableButton&>(*named(game, "btnFight").at(0));
        EXPECT_EQ(fight.scale(), 1) << index;
        game.player.openMap(kFirst); // waits until the map lies still
        const Vec2 place = game.middle(*fight.picture());
        game.press(place);
        for (float way = 0; way <= 40; way += 5)
            game.move(place + Vec2{0, way});
        game.release();
        EXPECT_TRUE(game.player.shows<CampaignMap>()) << "a careful scroll opens no battle";
        game.player.closeMap();
    }
    MapData::setCompleteMapDataToBattle(60);
    MapData::unload();
    game.player.openMap(kFirst);
    ASSERT_TRUE(game.label("41") && game.label("60"));
    EXPECT_TRUE(Screen::safeArea().contains(game.middle(*game.label("60")))) << "the last battle is in view";
    EXPECT_FALSE(game.player.sees("btnFight"));
}

TEST(Campaign, TheSecondHalfOfADoubleTapOnStartTakesNobodyOutOfTheTeam) {
    BattleGame game(6, 1);
    game.player.openMap(kWar);
    game.player.tap("btnFight");
    const Vec2 start = named(game, "btnStart").at(0)->toWindow({});
    for (const auto& [pause, members] : {std::pair{0.f, 6u}, {0.3f, 6u}, {0.5f, 5u}}) {
        game.run(pause);
        game.tap(start);
        game.step();
        EXPECT_EQ(named(game, "iconImage").size(), members);
    }
}

TEST(Campaign, TheTeamHasSixSlotsOfWhichTheLowestIsFilledFirst) {
    BattleGame game(8, 1);
    ProductData::allActiveProductData()[7]->myFighter->addFighterInTeam(kFirst, 7);
    game.player.goToTeamChoice(kFirst);
    const auto slots = [] {
        std::string text;
        for (const auto& creature : ProductData::allActiveProductData())
            text += std::to_string(std::max(creature->myFighter->getFighterOrder(kFirst), 0));
        return text;
    };
    game.tapCard(6);
    EXPECT_EQ(slots(), "12345600");
    for (const int card : {4, 1, 7})
        game.tapCard(card);
    EXPECT_EQ(slots(), "10340602");
    EXPECT_EQ(named(game, "iconImage").size(), 5u);
    EXPECT_EQ(named(game, "selMarkSpr").size(), 5u);
}

TEST(TurnBattle, NoHealthIsLostBeforeItsBlowHasBeenSeenAndNoEffectStays) {
    BattleGame game(6, 22);
    MapData::setCompleteMapDataToBattle(20);
    game.player.goToTeamChoice(kFirst);
    game.player.startBattle();
    const auto figures = game.all<FighterObjects>();
    std::map<FighterObjects*, int> health;
    std::map<FighterObjects*, float> flinched; // for how many seconds without a break
    std::size_t lastBodies = 0;
    game.player.waitForResult([&] {
        for (FighterObjects* figure : figures) {
            if (figure->fighter->health < health[figure]) {
                EXPECT_GT(flinched[figure], 0.5f);
            }
            health[figure] = figure->fighter->health;
            const bool flinches = figure->fightAnimation == FighterObjects::kFlinch;
            flinched[figure] = flinches ? flinched[figure] + game.player.frame : 0;
        }
        lastBodies = game.all<ProductBody>().size();
    });
    const auto isAlive = [](const FighterObjects* figure) { return figure->fighter->isAlive(); };
    EXPECT_EQ(lastBodies, std::ranges::count_if(figures, isAlive));
}

TEST(Battles, EndAlsoWithASkeletonAndWithoutSkills) {
    BattleGame game(0, 1, {.settings = {{"deviceUuid", "7"}}});
    for (const int kind : {2864, 2808})
        ProductData::createProductInDatabase(kind, false, 3, "", false);
    ProductData::allActiveProductData()[1]->fighterInfo->skills = "";
    MapData::setCompleteMapDataToBattle(3);
    EXPECT_TRUE(game.player.fight(kFirst));
    EXPECT_TRUE(game.player.fight(kWar));
    const auto tellsOfAWin = [](const std::string& report) {
        return report.find("&Attempt=0&Loose=0&Win=1&") != std::string::npos;
    };
    EXPECT_EQ(std::ranges::count_if(game.web.requests(), tellsOfAWin), 2);
}

TEST(Battles, EndAlsoWhenNoFigureEverReportsAnEnd) {
    BattleGame game(2, 1);
    for (const int campaign : {kFirst, kWar}) {
        game.player.goToTeamChoice(campaign);
        game.player.startBattle();
        EXPECT_TRUE(game.player.waitForResult([&] {
            for (ProductBody* body : game.all<ProductBody>())
                body->stopAllPartsActions();
        }));
        game.player.leaveResult();
        game.player.closeMap();
    }
}

TEST(WaveBattle, TapsAtRandomNeverSkipAWaveOrLetTheDeadStrike) {
    BattleGame game(6, 9);
    game.reachWar(2010);
    for (int seed = 1; seed <= 3; ++seed) {
        SCOPED_TRACE(seed);
        Random::seed(seed);
        game.player.goToTeamChoice(kWar);
        game.player.startBattle();
        const auto& battle = *game.player.shows<FightDerudi_Auto_3>();
        const auto figures = game.all<FighterObjects>();
        const auto cards = game.all<PowerCard>();
        const auto healthOf = [&](bool owned, int wave) {
            int sum = 0;
            for (const FighterObjects* figure : figures)
                if (const Fighter& one = *figure->fighter;
                    one.owned == owned && (owned || WaveRules::waveOf(one) == wave))
                    sum += one.health;
            return sum;
        };
        int wave = 1, own = healthOf(true, 0), foes = healthOf(false, 1);
        const bool isWon = game.player.waitForResult([&] {
            EXPECT_TRUE(own > 0 || healthOf(false, wave) == foes);
            EXPECT_TRUE(foes > 0 || healthOf(true, 0) == own);
            EXPECT_TRUE(battle.currentWave() == wave ||
                        (battle.currentWave() == wave + 1 && healthOf(false, wave) == 0));
            wave = battle.currentWave();
            own = healthOf(true, 0);
            foes = healthOf(false, wave);
            game.tap(Random::below(20) == 0 ? *named(game, "btnAutoPower").at(0) : *cards[Random::below(6)]);
        });
        EXPECT_EQ(isWon, healthOf(true, 0) > 0);
        const std::string paid = cash();
        game.player.leaveResult();
        EXPECT_EQ(cash(), paid);
    }
}

TEST(WaveBattle, PowersTakeTurnsAndDoNotKeepTheOpponentsFromStriking) {
    BattleGame game(6, 1);
    game.player.goToTeamChoice(kWar);
    game.player.startBattle();
    game.player.tap("btnAutoPower");
    const auto figures = game.all<FighterObjects>();
    for (FighterObjects* figure : figures)
        figure->fighter->health = 100'000;
    const auto ownHealth = [&] {
        int sum = 0;
        for (const FighterObjects* figure : figures)
            sum += figure->fighter->owned ? figure->fighter->health : 0;
        return sum;
    };
    game.player.wait(10); // all cards are charged
    const int before = ownHealth();
    std::set<FighterObjects*> heroes;
    for (int frame = 0; frame < 140; ++frame) {
        game.step(0.1f);
        for (FighterObjects* figure : figures)
            if (figure->scaleY() > figure->usualScale.y)
                heroes.insert(figure);
    }
    EXPECT_EQ(heroes.size(), 6u);
    EXPECT_LT(ownHealth(), before);
}

TEST(WaveBattle, BlowsFallOneAfterTheOther) {
    BattleGame game(6, 9);
    game.reachWar(2010);
    game.player.goToTeamChoice(kWar);
    game.player.startBattle();
    game.player.wait(3);
    const auto blows = [&] {
        return std::ranges::count_if(Audio::recorded(), [](const std::string& line) {
            return line.find("Fight3/hit-") != std::string::npos;
        });
    };
    for (int frame = 0; frame < 200 && blows() < 8; ++frame) {
        const auto before = blows();
        game.step(0.03f);
        EXPECT_LE(blows(), before + 1);
    }
    EXPECT_EQ(blows(), 8);
}

TEST(WaveBattle, AWaveWithoutOpponentsIsLostByTheClock) {
    BattleGame game(2, 1);
    game.player.goToTeamChoice(kWar);
    DBMyFighter::deleteOpponentDatabase();
    game.player.startBattle();
    game.player.frame = 0.5f;
    EXPECT_FALSE(game.player.waitForResult());
    EXPECT_TRUE(game.label("Time's Up"));
}
