#include "Figure.h"
#include "battle/field/FighterObjects.h"
#include "battle/map/MapDesign.h"
#include "data/records/DBMyFighter.h"
#include "engine/draw/Texture.h"
#include "support/BattlePlayer.h"
#include "support/PreparedSaves.h"
#include "ui/HudLayers.h"

#include <chrono>

namespace {

constexpr int kFirst = MapData::kFirstCampaign, kWar = MapData::kSecondCampaign;

template <class Work> double framesOf(Work work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() * 60;
}

double median(std::vector<double> values) {
    std::ranges::sort(values);
    return values.at(values.size() / 2);
}

// Weakens every attack, so that the fighters live long.
void toughen(WholeGame& game) {
    for (FighterObjects* figure : game.all<FighterObjects>())
        figure->fighter->product->myFighter->attack = 1;
}

void giveUp(WholeGame& game, BattlePlayer& player) {
    for (FighterObjects* figure : game.all<FighterObjects>())
        figure->fighter->health = figure->fighter->owned ? 0 : 1;
    player.waitForResult();
    player.leaveResult();
}

int effectsShown(const WholeGame& game) {
    return static_cast<int>(game.all<ProductBody>().size() - game.all<FighterObjects>().size());
}

double frameDuringSweep(WholeGame& game, BattlePlayer& player) {
    constexpr int kBackRow = 4;
    MapData::setCompleteMapDataToBattle(31);
    player.goToTeamChoice(kFirst);
    player.startBattle();
    toughen(game);
    while (effectsShown(game) < kBackRow)
        game.step(0.05f);
    std::vector<double> frames;
    while (effectsShown(game) >= kBackRow)
        frames.push_back(framesOf([&] { game.step(); }));
    giveUp(game, player);
    return median(frames);
}

int nodesIn(const Node& node) {
    int count = 1;
    for (const auto& child : node.children())
        count += nodesIn(*child);
    return count;
}

// The nodes are counted at a moment without effects. If effects were left over, no such moment would come,
// and the clock would end the battle.
double nodesGainedInWar(WholeGame& game, BattlePlayer& player) {
    constexpr int kBlows = 200, kLeastDamage = 10;
    for (int won = 2001; won < 2020; ++won)
        MapData::writeWin(5, won);
    player.goToTeamChoice(kWar);
    player.startBattle();
    toughen(game);
    const Node& battle = *player.shows<BattleScene>();
    const int before = nodesIn(battle);
    const auto blows = [&] {
        int lost = 0;
        for (const FighterObjects* figure : game.all<FighterObjects>())
            lost += figure->fighter->startingHealth - figure->fighter->health;
        return lost / kLeastDamage;
    };
    while (!player.result() && (blows() < kBlows || effectsShown(game) > 0))
        game.step(0.1f);
    const int gained = player.result() ? kBlows : nodesIn(battle) - before;
    giveUp(game, player);
    return gained;
}

// The map's pictures are read from their files each time, as after a battle.
double framesOfOpeningMap(WholeGame& game) {
    std::vector<double> frames(5);
    for (double& opening : frames) {
        Texture::dropUnused();
        Weak<Node> map;
        opening = framesOf([&] {
            map = game.app.hud->add(MapDesign::create(), HudLayers::kPanel);
            game.step();
        });
        map->removeFromParent();
        game.run(0.05f);
    }
    return median(frames);
}

double fieldsKept(WholeGame& game, BattlePlayer& player) {
    std::vector<std::weak_ptr<Texture>> fields;
    for (int battle = 2; battle <= 60; battle += 6) {
        MapData::setCompleteMapDataToBattle(battle - 1);
        player.goToTeamChoice(kFirst);
        player.startBattle();
        fields.push_back(Texture::load(
            BattleKit::stagePicture(MapData::getCurrentMapData(false)->battleInfo->background)));
        player.waitForResult();
        player.leaveResult();
    }
    game.run(0.05f);
    return static_cast<double>(
        std::ranges::count_if(fields, [](const auto& field) { return !field.expired(); }));
}

std::vector<Figure> battleFigures() {
    WholeGame game({.saveSql = preparedSave("late"), .ads = {{"consent", ""}}});
    BattlePlayer player(game);
    return {
        {"Battlefields in memory, back in the mine after ten battles", fieldsKept(game, player), 0},
        {"A frame of six against six during a sweep, share of 16.7 ms", frameDuringSweep(game, player), 0.4},
        {"Nodes that a wave battle has gained after 200 blows", nodesGainedInWar(game, player), 0},
        {"Opening a map, frames", framesOfOpeningMap(game), 4},
    };
}

} // namespace

static const FigureArea area("battles", battleFigures);
