/*
 * Measures the kit of creatures, cards and gallery screens: repeated file reads and statements,
 * allocations, frame time, the main thread's work and what stays alive. Everything takes place on
 * the gallery's stage, whose hud is cleared before new content is shown. Several measurements run
 * the same work twice and count only the second run, so that loading something once is allowed and
 * loading it again is not. The figures share one game and are computed in the order of the list.
 */
#include "Figure.h"
#include "FileReads.h"
#include "SqlCounts.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBProductJoint.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/Texture.h"
#include "host/gallery/Gallery.h"
#include "support/Allocations.h"
#include "support/WholeGame.h"
#include "ui/Objects.h"
#include "ui/ProductBody.h"
#include "ui/ProductCard.h"
#include "ui/StorePanel.h"

#include <algorithm>
#include <cmath>
#include <ctime>

namespace {

constexpr int kWalking = 2;

// The index wraps round, so more creatures than kinds can be asked for and the kinds then repeat.
// The list of kinds must not be empty, as its size is the divisor.
int kind(int index) {
    const auto& kinds = DBProductInfo::getAllProductInfo();
    return kinds[index % kinds.size()]->productId;
}

void clear(WholeGame& game) {
    game.app.hud->removeAllChildren();
    game.step();
}

void showCreatures(WholeGame& game, int count) {
    clear(game);
    for (int i = 0; i < count; ++i) {
        const auto body = game.app.hud->add(ProductBody::create(kind(i), Objects::kAdult, false));
        // Fills rows of ten: creature 23 stands in column 3 of row 2, at x = 100 + 3 * 45 = 235
        // and y = 50 + 2 * 30 = 110.
        body->setPosition(100 + i % 10 * 45, 50 + i / 10 * 30);
        body->startNewAnimation(kWalking);
    }
}

double readsOfKnownCreatures(WholeGame& game) {
    const int count = DBProductInfo::getAllProductInfo().size();
    // This first showing may load what it needs. The second one, inside the counters, shows the
    // same kinds again.
    showCreatures(game, count);
    const auto parsed = [] { return DBProductJoint::readAnimData(kind(0), "b"); };
    const auto before = parsed();
    double queries = 0;
    const auto files = fileReads(
        [&] { queries = statements(*game.app.jointsDatabase, [&] { showCreatures(game, count); }); });
    // Adds up files, statements on the joints database, and 1 if the animation data asked for
    // again differs from what it was before.
    return files.size() + queries + (parsed() != before);
}

// A creature that repeats its sequence builds nothing at all: no tween, no timer.
double allocationsOfRepeats(WholeGame& game) {
    showCreatures(game, 20);
    // Keeps the allocations of starting the sequences out of the count.
    game.run(5);
    const auto before = allocationCount();
    game.run(10);
    return allocationCount() - before;
}

// The more creatures, the shorter the run, so that the times for different counts can be compared.
double frameTimeOfOne(WholeGame& game, int count) {
    showCreatures(game, count);
    game.run(1);
    const std::clock_t start = std::clock();
    // Creatures times seconds stay the same: 200 creatures run for 10 s and 20 for 100 s, which
    // makes 2000 creature-seconds each. The ratio of the two times is therefore about 1 if the
    // cost per creature does not depend on the crowd.
    game.run(2000.f / count);
    return std::clock() - start;
}

// Returns the count of the file read most often. The 60 cards go round the kinds, so a file read
// anew for each card of its kind would show up as more than 1.
double mostReadsOfCards() {
    const auto reads = fileReads([] {
        for (int i = 0; i < 60; ++i)
            StorePanel::loadProductInfo(*DBProductInfo::getProductInfo(kind(i)), false);
    });
    int most = 0;
    for (const auto& [file, count] : reads)
        most = std::max(most, count);
    return most;
}

double growth(WholeGame& game) {
    auto entries = Gallery::screens();
    std::ranges::copy(Gallery::figures(), std::back_inserter(entries));
    // Returns the number of nodes, timers, actions and nodes with listeners after some rounds.
    // Each entry is cleared away before the next opens, so what remains at the end was left behind
    // or was there before.
    const auto aliveAfter = [&](int rounds) {
        for (int round = 0; round < rounds; ++round)
            for (const Gallery::Entry& entry : entries) {
                Gallery::open(entry);
                game.run(0.1f);
                clear(game);
            }
        const Engine& engine = Engine::shared();
        const auto nodes = game.all<Node>();
        return engine.nodeCount() + engine.timerCount() + engine.actionCount() +
               std::ranges::count_if(nodes, &Node::hasListeners);
    };
    // The first round may create things that are meant to stay. Nine more rounds make ten, and
    // only their growth counts.
    const auto first = aliveAfter(1);
    return aliveAfter(9) - first;
}

// Counts the processor time of the calling thread, so waiting and the work of other threads are
// left out.
double mainThreadSeconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

// In frames: the main thread's longest work for opening a screen whose pictures are new to the game. On a
// busy machine the main thread has to decode some pictures itself, so only the shortest of a screen's tries
// counts.
double longestOpening(WholeGame& game) {
    double longest = 0;
    for (const Gallery::Entry& screen : Gallery::screens()) {
        double least = INFINITY;
        // Stops as soon as one try is no longer than the longest screen so far, as this screen can
        // then no longer raise the result. With longest at 0.010 s, a first try of 0.008 s ends
        // the loop. The infinite start value ensures at least one try.
        for (int tries = 0; tries < 5 && least > longest; ++tries) {
            clear(game);
            // Comes after the clearing, because textures that a shown screen still uses would not
            // be dropped.
            Texture::dropUnused();
            const double start = mainThreadSeconds();
            Gallery::open(screen);
            game.step();
            for (const DrawStep& step : Engine::shared().drawList().steps)
                if (step.texture)
                    step.texture->pixels(); // as the first drawing does
            least = std::min(least, mainThreadSeconds() - start);
        }
        longest = std::max(longest, least);
    }
    return longest / Engine::kNominalFrame;
}

std::vector<Figure> kitFigures() {
    WholeGame game({.scene = Gallery::createStage});
    return {
        {"Most reads of one file for 60 cards", mostReadsOfCards(), 1},
        {"Files, statements and rig texts for known creatures", readsOfKnownCreatures(game), 0},
        {"Allocations while 20 creatures repeat a sequence", allocationsOfRepeats(game), 0},
        {"Frame time of a creature among 200, against 20",
         frameTimeOfOne(game, 200) / frameTimeOfOne(game, 20), 2},
        {"The main thread's longest work for the first frame of a screen, in frames", longestOpening(game),
         1.5},
        {"Left alive by the gallery's 10th round, against its 1st", growth(game), 0},
    };
}

const FigureArea area("kit", kitFigures);

} // namespace
