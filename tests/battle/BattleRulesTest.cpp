#include "battle/map/MapDesign.h"
#include "battle/rules/BattleRewards.h"
#include "battle/rules/ResultRules.h"
#include "battle/rules/TurnRules.h"
#include "battle/rules/WaveRules.h"
#include "data/ProductData.h"
#include "data/Resources.h"
#include "data/records/DBFighterInfo.h"
#include "data/records/DBMyFighter.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBSkillInfo.h"
#include "engine/tree/Random.h"
#include "support/SmallGame.h"

#include <gtest/gtest.h>

#include <set>

namespace {

enum Class { kNoClass, kMage, kRanger, kWarrior, kAssassin, kPriest };

struct Stats {
    int health = 100, speed = 1;
    int rarity = kWarrior;
    int wave = 1, star = 1;
};

// A plain blow of these fighters takes 15 health.
Fighter::Team team(const std::vector<Stats>& all, bool owned) {
    ProductData::List creatures;
    for (const Stats& stats : all) {
        ProductData creature;
        creature.myFighter = DBMyFighter::create();
        creature.myFighter->attack = 5;
        creature.myFighter->health = stats.health;
        creature.myFighter->speed = stats.speed;
        creature.myFighter->c1 = std::to_string(stats.wave);
        creature.fighterInfo = DBFighterInfo::create();
        creature.productInfo = DBProductInfo::create();
        creature.productInfo->rarity = stats.rarity;
        creature.productInfo->star = stats.star;
        creatures.push_back(std::make_shared<ProductData>(creature));
    }
    return Fighter::team(creatures, owned);
}

// "x.x": the second has fallen.
Fighter::Team opponents(const std::string& living) {
    std::vector<Stats> all;
    for (const char mark : living)
        all.push_back({.health = mark == 'x' ? 100 : 0});
    return team(all, false);
}

std::string indexes(const std::vector<Fighter*>& fighters) {
    std::string text;
    for (const Fighter* fighter : fighters)
        text += std::to_string(fighter->index);
    return text;
}

class BattleRules : public testing::Test {
    SmallGame game{"INSERT INTO skills (skillid) VALUES (8001), (8011)"};
};

} // namespace

TEST_F(BattleRules, TheFastestGoFirstAndTheFallenAreSkipped) {
    TurnRules rules(team({{.speed = 5}, {.speed = 5}, {.speed = 9}}, true),
                    team({{.speed = 5}, {.health = 0, .speed = 7}, {.speed = 1}}, false));
    std::string order;
    for (int i = 0; i < 6; ++i) {
        const Fighter& attacker = *rules.nextTurn()->attacker;
        order += (attacker.owned ? " own" : " foe") + std::to_string(attacker.index);
    }
    EXPECT_EQ(order, " own2 foe0 own1 own0 foe2 own2");
}

TEST_F(BattleRules, TheFrontRowDrawsMostBlows) {
    const struct {
        const char* living;
        std::uint32_t lot;
        const char* target;
    } cases[] = {
        {"xxx", 39, "0"}, {"xxx", 40, "1"}, {"xxx", 80, "2"}, {"xxx", 85, "0"},
        {".xx", 79, "1"}, {".xx", 80, "2"}, {"..xx", 4, "2"}, {"..xx", 5, "3"},
    };
    for (const auto& [living, lot, target] : cases) {
        TurnRules rules(team({{.speed = 9}}, true), opponents(living));
        Random::script({lot});
        EXPECT_EQ(indexes(rules.nextTurn()->targets), target) << living << " " << lot;
    }
}

TEST_F(BattleRules, EachClassHasItsSkill) {
    const struct {
        Class rarity;
        const char *living, *targets;
        int damage;
        const char* healed;
    } cases[] = {
        {kMage, "x", "0", 15, "023"}, {kRanger, "xxx.x", "24", 11, ""}, {kRanger, "xx...", "01", 11, ""},
        {kWarrior, "x", "0", 22, ""}, {kAssassin, ".xxx", "1", 15, ""}, {kAssassin, "..xxx", "23", 15, ""},
        {kPriest, "x", "0", 15, "0"}, {kNoClass, "x", "0", 15, ""},
    };
    for (const auto& [rarity, living, targets, damage, healed] : cases) {
        SCOPED_TRACE(testing::Message() << rarity << " " << living);
        TurnRules rules(team({{.speed = 9, .rarity = rarity}, {}, {}, {}, {}}, true), opponents(living));
        for (const int wounded : {0, 2, 3, 4})
            rules.own[wounded]->health = 80;
        rules.own[0]->skillEnergy = 110;
        const auto turn = *rules.nextTurn();
        EXPECT_EQ(turn.isSkill, rarity != kNoClass);
        EXPECT_EQ(indexes(turn.targets), targets);
        EXPECT_EQ(indexes(turn.healed), healed);

        TurnRules::resolve(turn);
        EXPECT_EQ(turn.targets.back()->health, 100 - damage);
        EXPECT_EQ(turn.targets.back()->skillEnergy, 80);
        EXPECT_EQ(rules.own[0]->health, *healed ? 100 : 80);
        EXPECT_EQ(rules.own[0]->skillEnergy, 0);
    }
}

TEST_F(BattleRules, WoundsAndHealsKeepToWhatAFighterHas) {
    const auto own = team({{.health = 50}}, true)[0], foe = team({{.health = 1000}}, false)[0];
    own->health = foe->health = 1;
    EXPECT_EQ(foe->healthPercentage(), 10);
    EXPECT_EQ(own->heal(), 15);
    EXPECT_EQ(foe->heal(), 200);
    foe->health = 12;
    EXPECT_EQ(own->strike(*foe).amount, 12);
    EXPECT_EQ(foe->healthPercentage(), 0);
}

TEST_F(BattleRules, ABattleWithAnEmptySideIsDecidedAtOnce) {
    for (const auto& [own, foes, isWon] :
         {std::tuple{1, "", true}, {1, "..", true}, {0, "x", false}, {0, ".", false}}) {
        TurnRules rules(team({{.health = own}}, true), opponents(foes));
        EXPECT_FALSE(rules.nextTurn());
        EXPECT_EQ(rules.isWon(), isWon) << own << foes;
    }
}

TEST_F(BattleRules, AFighterHasTheSkillsThatTheContentKnows) {
    const auto fighter = team({{}}, true)[0];
    fighter->product->myFighter->skills = "0-1,8011-0,9999-1,8011";
    const auto skills = fighter->loadSKillInfo();
    ASSERT_EQ(skills.size(), 2u);
    EXPECT_EQ(skills[0]->skillId, 8001);
    EXPECT_EQ(skills[1]->skillId, 8011);
    fighter->product->fighterInfo->skills = "0";
    EXPECT_TRUE(fighter->loadSKillInfo().empty());
}

TEST_F(BattleRules, CardsChargeByStarsAndShineASecondLater) {
    for (const auto& [stars, seconds] : {std::pair{1, 5}, {2, 4}, {3, 4}, {5, 3}}) {
        WaveRules::Card card(stars);
        for (int round = 0; round < 2; ++round) {
            for (int second = 1; second <= seconds + 2; ++second) {
                EXPECT_EQ(card.tick(), second > seconds);
                EXPECT_EQ(card.isFull(), second >= seconds);
                EXPECT_EQ(card.percentage() == 100, second >= seconds);
            }
            card.discharge();
        }
    }
}

TEST_F(BattleRules, AWaveIsBeatenOnlyByBeatingItsOpponents) {
    WaveRules rules(team({{}, {.health = 0}}, true), team({{.wave = 3}, {.health = 15, .wave = 1}}, false));
    EXPECT_FALSE(rules.drawTarget(*rules.own[1])) << "a fallen fighter strikes nobody";
    rules.own[0]->strike(*rules.drawTarget(*rules.own[0]));
    EXPECT_TRUE(rules.isWaveBeaten());
    ASSERT_TRUE(rules.tickClock() && rules.startNextWave());

    EXPECT_FALSE(rules.drawTarget(*rules.own[0]) || rules.isWaveBeaten());
    std::vector<std::string> shown;
    while (rules.tickClock())
        shown.push_back(WaveRules::getClockTimeString(rules.remainingSeconds));
    ASSERT_EQ(shown.size(), 120u);
    EXPECT_EQ(shown[0] + " " + shown[54] + " " + shown[60] + " " + shown[119], "1:59 1:05 00:59 00:00");
}

TEST(BattleRewards, EachCampaignPaysItsShareOfTheList) {
    EXPECT_EQ(BattleRewards::ofFirstCampaign("1,500;3,20;-1,7"), "1,500;3,20");
    EXPECT_EQ(BattleRewards::ofFirstCampaign("2,10"), "");
    EXPECT_EQ(BattleRewards::changeRewardFoodToCoin("2,50;3,2;-1,20"), "1,50;3,2;-1,20");
    EXPECT_EQ(MapDesign::getRescueProduct(20), 2813);
    EXPECT_EQ(MapDesign::getRescueProduct(110), 2317);
}

TEST(BattleRewards, OneOfThreeChestsHoldsManyGems) {
    Random::seed(1);
    std::set<std::size_t> placesOfBest;
    std::set<int> amountsByFood;
    for (int draw = 0; draw < 100; ++draw) {
        const auto chests = BattleRewards::drawChests(7, "1,100");
        int best = 0;
        for (std::size_t place = 0; place < chests.size(); ++place)
            if (const auto [id, amount, _] = chests[place]; id != Resources::kGems) {
                EXPECT_TRUE(amount % 7 == 0 && amount >= 70 && amount <= 140) << amount;
            } else if (amount >= 10) {
                ++best;
                placesOfBest.insert(place);
            }
        EXPECT_EQ(best, 1);
        for (const ResourceEntry& prize : BattleRewards::drawChests(7, "2,40"))
            if (prize.id != Resources::kGems)
                amountsByFood.insert(prize.amount);
    }
    EXPECT_EQ(placesOfBest.size(), 3u);
    EXPECT_EQ(amountsByFood, (std::set{40, 80, 200}));
    const BattleRewards::ChestContents drawn{{{1, 1}, {2, 2}, {3, 3}}}, dealt{{{2, 2}, {3, 3}, {1, 1}}};
    EXPECT_EQ(BattleRewards::dealChests(drawn, 2), dealt);
}

TEST(ResultRules, ButtonsAndOffersTakeTurns) {
    // For the wins at levels 1 to 8: '2' double, 'C' chests, 'G' gems, 'B' board, 'a' an ad at once, 'x' an
    // ad after the cross.
    const struct {
        ResultRules rules;
        const char* wins;
    } cases[] = {
        {{}, "2x 2x Gx 2Bx Gx 2x Gx 2Bx "},
        {{.boardType = 1}, "2x 2Bx Gx 2Bx Gx 2Bx Gx 2Bx "},
        {{.boardType = 3}, "2x 2x Gx Cx Gx 2x Gx Cx "},
        {{.isDoubleEnabled = false, .adStartLevel = 6, .boardType = 3}, "x x x x Gx x Gx Cx "},
        {{.adsType = 1, .boardType = 3}, "2a 2a a 2a a 2a a 2a "},
        {{.adsType = 2}, "2x 2a Gx 2Ba Gx 2a Gx 2Ba "},
    };
    for (const auto& [rules, expected] : cases) {
        std::string wins;
        for (int level = 1; level <= 8; ++level) {
            const ResultRules::Offer offer = rules.offerAt(level + 1);
            for (const auto& [holds, mark] : {std::pair{rules.offersDouble(level), '2'},
                                              {rules.canShowCampaignBattleBoxReward(level), 'C'},
                                              {offer == ResultRules::Offer::ExtraGems, 'G'},
                                              {offer == ResultRules::Offer::ChestBoard, 'B'},
                                              {rules.showsAdAfterUpdate(level + 1), 'a'},
                                              {rules.showsAdAfterCross(level + 1), 'x'},
                                              {true, ' '}})
                if (holds)
                    wins += mark;
        }
        EXPECT_EQ(wins, expected);
    }
}
