/*
 * Tests the rules of three puzzles directly on their boards and counters: ore matched in lines on
 * a grid, the cart that takes mined ore away, and the taps on a minefield. Boards go in and come
 * out as strings, so that an expected board can be read in place. The ore that a grid draws is
 * scripted, and the script has to be set before the call that draws it.
 */
#include "engine/tree/Random.h"
#include "puzzles/match/MatchGrid.h"
#include "puzzles/minematch/OreFlow.h"
#include "puzzles/sweeper/Minefield.h"

#include <gtest/gtest.h>

#include <string>

namespace {

constexpr std::string_view kLetters = "dsg"; // in the order of `Ore`

// Four rows of five, the lowest first.
MatchGrid gridOf(std::string_view rows) {
    std::vector<Ore> ores;
    // Spaces only part the rows for the reader. Every other character must be one of `kLetters`,
    // since its position there is the ore.
    for (const char letter : rows)
        if (letter != ' ')
            ores.push_back(static_cast<Ore>(kLetters.find(letter)));
    return {5, ores};
}

std::string textOf(const MatchGrid& grid) {
    std::string text;
    for (int index = 0; index < grid.cellCount(); ++index) {
        // A space goes before each row but the first, so the text has the form that `gridOf`
        // reads.
        text += index > 0 && grid.cellOf(index).column == 0 ? " " : "";
        text += kLetters[static_cast<int>(grid.at(grid.cellOf(index)))];
    }
    return text;
}

// Sets the numbers that the grid draws next: "gsg" becomes 2, 1, 2.
void scriptRolls(std::string_view letters) {
    std::deque<std::uint32_t> values;
    for (const char letter : letters)
        values.push_back(kLetters.find(letter));
    Random::script(values);
}

// Column by column: # covered, F flagged.
std::string textOf(const Minefield& field) {
    std::string text;
    for (int index = 0; index < field.cellCount(); ++index) {
        const Minefield::Cell& cell = field.at(index);
        // A flag is looked at before the number. One digit is enough, as a cell has at most eight
        // neighbours.
        text += cell.isFlagged ? 'F' : cell.isRevealed ? static_cast<char>('0' + cell.value) : '#';
    }
    return text;
}

} // namespace

// The rolls fill the gaps from the left or from below, and one that would be a third of its kind
// is drawn again. In "the lower of two lines" the top row keeps "ss" and gets d and d; the third d
// is refused, and the s after it is taken.
TEST(MatchGrid, TakesTheFirstLineLetsFallAndRefills) {
    const struct {
        const char* what;
        MatchGrid::Cell direction;
        const char *before, *rolls, *after;
    } cases[] = {
        {"the left three of four", MatchGrid::kAcross, "ggggs dsdsd sdsds dsdsd", "gsg",
         "dsdgs sdssd dsdds gsgsd"},
        {"the lower of two lines", MatchGrid::kAcross, "dsdsd sdggg dsdsd sssdg", "ddds",
         "dsdsd sddsd dssdg ssdds"},
        {"no line around the edge", MatchGrid::kAcross, "dsdgg gsdsd sdsds dsdsd", "",
         "dsdgg gsdsd sdsds dsdsd"},
        {"from the bottom", MatchGrid::kUp, "dgdsd sgsds dgdsd sssds", "ssgd", "dsdsd sssds dgdsd sdsds"},
        {"from the top", MatchGrid::kUp, "dsdsd sdsdg dsdsg sdsdg", "sssg", "dsdsd sdsds dsdss sdsdg"},
    };
    for (const auto& c : cases) {
        MatchGrid grid = gridOf(c.before);
        scriptRolls(c.rolls);
        const auto match = grid.takeLine(c.direction);
        EXPECT_EQ(textOf(grid), c.after) << c.what;
        // Empty rolls mark the case in which no line is found.
        EXPECT_EQ(match.has_value(), *c.rolls != 0) << c.what;
        EXPECT_TRUE(!match || match->ore == Ore::Gold) << c.what;
    }
}

// In the lowest row two g are kept, the next two are refused, and s, d, d complete "ggsdd". The
// top row refuses its g and its last d because of the two below them.
TEST(MatchGrid, ADealRollsAgainForAThirdOfAKind) {
    scriptRolls("ggggsdd"
                "gsdsd"
                "gdsdsds");
    EXPECT_EQ(textOf(MatchGrid(3, 5)), "ggsdd gsdsd dsdss");
}

// Of 9 gold only 3 count, and neither the surplus nor the diamonds make up for the missing
// sapphire.
TEST(MatchRules, EachOreScoresUpToItsTarget) {
    const MatchRules::Level& level = MatchRules::level(2);
    EXPECT_EQ(level.score({.gold = 9, .diamond = 6}), 3);
    EXPECT_FALSE(level.isReachedBy({.gold = 9, .diamond = 6}));
    EXPECT_TRUE(level.isReachedBy({.gold = 3, .sapphire = 3}));
}

TEST(OreFlow, ALoadedCartLeavesTheOreForTheNextDelivery) {
    OreFlow ore;
    EXPECT_FALSE(ore.loadCart());
    ore.mine(Ore::Gold);
    EXPECT_TRUE(ore.loadCart());
    ore.mine(Ore::Diamond);
    EXPECT_FALSE(ore.loadCart());
    EXPECT_EQ(ore.scoreTally, (OreCounts{.gold = 3}));
    // Stands for the delivery. The diamond mined meanwhile enters the tally only with the load
    // that follows.
    ore.isCartLoaded = false;
    EXPECT_TRUE(ore.loadCart());
    EXPECT_EQ(ore.scoreTally, (OreCounts{.gold = 3, .diamond = 3}));
}

// The cells count from 0 along each column, so on this field of four by four, index 5 is the
// second cell of the second column.
TEST(Minefield, TapsOpenNumbersAndEmptyAreas) {
    using enum Minefield::Tap;
    const struct {
        const char* what;
        std::vector<int> mines, flags, taps;
        Minefield::Tap last;
        const char* seen;
        bool isCleared = false;
    } cases[] = {
        {"a number stops",
         {0, 2},
         {},
         {1},
         Safe,
         "#2##"
         "####"
         "####"
         "####"},
        {"an area opens, flags and all",
         {3},
         {9},
         {12},
         Safe,
         "001#"
         "0011"
         "0000"
         "0000",
         true},
        {"the first mine moves",
         {0, 5},
         {},
         {5},
         Safe,
         "####"
         "#2##"
         "####"
         "####"},
        {"a later mine explodes",
         {0, 5},
         {},
         {1, 5},
         Exploded,
         "#2##"
         "####"
         "####"
         "####"},
        {"a flag protects",
         {0, 5},
         {5},
         {1, 5},
         Ignored,
         "#2##"
         "#F##"
         "####"
         "####"},
        {"a tap on a flag is no first tap",
         {0, 5},
         {1},
         {1, 5},
         Safe,
         "#F##"
         "#2##"
         "####"
         "####"},
    };
    for (const auto& c : cases) {
        Minefield field(4, c.mines);
        for (const int index : c.flags)
            field.toggleFlag(index);
        Minefield::Tap last{};
        for (const int index : c.taps)
            last = field.tap(index);
        EXPECT_EQ(last, c.last) << c.what;
        EXPECT_EQ(textOf(field), c.seen) << c.what;
        EXPECT_EQ(field.isCleared(), c.isCleared) << c.what;
    }
}
