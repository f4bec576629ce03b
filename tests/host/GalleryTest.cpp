/*
 * Opens the screens and figures of the gallery in a game whose scene is the gallery's stage, and
 * checks them through taps, drags, texts and node counts. GalleryGame adds to WholeGame a search
 * for the places a finger can press and for what lies outside its area. The two parameterized
 * tests run once for each screen name; the others open the entries they need. A test opens an
 * entry, lets time pass, and acts on the nodes it finds. Where one game shows several entries in
 * turn, closeAll() has to empty the hud between them, or the nodes of one would be found in the
 * next.
 */
#include "host/gallery/Gallery.h"

#include "data/Resources.h"
#include "data/records/DBProductInfo.h"
#include "engine/nodes/Controls.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"
#include "engine/nodes/TableView.h"
#include "engine/system/Audio.h"
#include "host/ads/HostAds.h"
#include "mine/hud/IdleScoreBar.h"
#include "support/MainScreen.h"
#include "support/TestWindows.h"
#include "support/WholeGame.h"
#include "ui/Counters.h"
#include "ui/ProductBody.h"
#include "ui/ProductCard.h"
#include "ui/ResourceFlyAnimation.h"
#include "ui/RewardDoubleClaimPanel.h"
#include "ui/ScrollableButton.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

// gtest asks for these values while it registers the tests, so Gallery::screens() has to answer
// before any game is started.
std::vector<std::string> screenNames() {
    std::vector<std::string> names;
    for (const Gallery::Entry& entry : Gallery::screens())
        names.push_back(entry.name);
    return names;
}

// Climbs from parent to parent until one has a clip area or the root is reached. The node's own
// clip area doesn't count, since it cuts only what is inside the node.
bool isClipped(const Node& node) {
    Rect clip;
    return node.parent() && (node.parent()->clipArea(clip) || isClipped(*node.parent()));
}

struct GalleryGame : WholeGame {
    explicit GalleryGame(GameSetup setup = {}) : WholeGame(onStage(setup)) {}

    // Static, because it prepares the setup before the WholeGame base exists. A safe area given by
    // the test is kept; the default one reaches from y = 30 to y = 910.
    static GameSetup onStage(GameSetup setup) {
        setup.safeArea = setup.safeArea.value_or(Rect{0, 30, 640, 880});
        setup.scene = Gallery::createStage;
        return setup;
    }

    // The name must be that of a screen, as the result of the search is dereferenced unchecked.
    // The answer is weak, so a test can see when the screen has been destroyed.
    Weak<Node> open(const std::string& name) {
        const auto entries = Gallery::screens();
        return Gallery::open(*std::ranges::find(entries, name, &Gallery::Entry::name));
    }

    void closeAll() {
        if (isAdShown() && !HostAds::page()->secondsLeft) // an opened store page stays until it is closed
            closeAd();
        app.hud->removeAllChildren();
        // One frame runs on the emptied hud before the next entry is opened.
        step();
    }

    // Where a finger can press the node; none for a node that is no button.
    static std::optional<Vec2> buttonPlace(const Node& node) {
        if (dynamic_cast<const MenuItem*>(&node) || dynamic_cast<const Switch*>(&node))
            return middle(node);
        // A ScrollableButton is pressed at its own origin, the other two kinds at their middle.
        if (dynamic_cast<const ScrollableButton*>(&node))
            return node.toWindow({});
        return {};
    }

    // Keeps the order of all<Node>(). The tests rely on it: they take the last place for the
    // topmost button and, in the double claim, the first for 2x.
    std::vector<Vec2> buttons() const {
        std::vector<Vec2> places;
        for (const Node* node : all<Node>())
            if (const auto place = buttonPlace(*node))
                places.push_back(*place);
        return places;
    }

    // Buttons outside the safe area and texts that leave the window, each with its place.
    std::vector<std::string> strays() const {
        // One unit wider than the window on each side, so that rounding at an edge is not
        // reported: 640 x 960 allows x from -1 to 641.
        const Rect window{-1, -1, Screen::size().width + 2, Screen::size().height + 2};
        std::vector<std::string> found;
        // The place is part of the text, so a stray that moves gives another string at the next
        // look. The test that compares two looks reports only strings found in both.
        const auto tell = [&](const std::string& what, Vec2 place) {
            found.push_back(what + " at " + std::to_string(place.x) + ", " + std::to_string(place.y));
        };
        for (const Node* node : all<Node>()) {
            // What lies in a clipping parent, such as a row of a list, may reach beyond the edge,
            // as it is cut off there.
            if (isClipped(*node))
                continue;
            // Only the point to press has to be inside; the rim of a button may reach out of the
            // safe area.
            if (const auto place = buttonPlace(*node); place && !Screen::safeArea().contains(*place))
                tell("a button", *place);
            const auto* const label = dynamic_cast<const Label*>(node);
            if (label && label->opacity() > 0 && !label->text().empty()) {
                // The text area is in the label's own coordinates and is mapped to the window
                // first. Two opposite corners are enough, as both areas are upright rectangles.
                const Rect ink = label->windowTransform().apply(label->textArea());
                if (!window.contains({ink.x, ink.y}) || !window.contains({ink.right(), ink.top()}))
                    tell('"' + label->text() + '"', middle(*label));
            }
        }
        return found;
    }

    int chosenCards() const {
        return std::ranges::count_if(all<ProductCard>(),
                                     [](auto* card) { return card->selectionMark->isVisible(); });
    }
};

// Counts the answers of the panel, which has to give exactly one however often it was tapped.
struct Wheel : Tracked, RewardDoubleClaimDelegate {
    void RewardDoubleClaimDelegateCallBack() override { ++calls; }
    int calls = 0;
};

} // namespace

class GalleryScreen : public testing::TestWithParam<std::string> {};

INSTANTIATE_TEST_SUITE_P(Gallery, GalleryScreen, testing::ValuesIn(screenNames()), [](const auto& screen) {
    std::string name = screen.param;
    // gtest allows only letters, digits and underscores here: double-claim is listed as
    // double_claim, while GetParam() still gives the name with its hyphen.
    std::ranges::replace(name, '-', '_');
    return name;
});

// Most faults show only under the address sanitizer.
TEST_P(GalleryScreen, TakesEveryTapAndCanBeClosedAtAnyMoment) {
    constexpr std::size_t kMostPlaces = 12; // 12 buttons of a board show as much as all 64
    GalleryGame game({.adsReady = true});
    game.open(GetParam());
    EXPECT_FALSE(game.app.hud->children().empty());
    game.wait(1.5f);
    std::vector<Vec2> places = game.buttons();
    // A tap at this fixed place is tried too, so even a screen without buttons gets one round.
    places.push_back({320, 480});
    game.closeAll();
    IdleScoreBar::sharedManager(); // made by the first screen that asks for the income, and kept
    // Counted with the hud empty, as it is again at the end. A node left behind in any round makes
    // the last count higher.
    const int nodes = Engine::shared().nodeCount();

    const std::size_t count = std::min(places.size(), kMostPlaces);
    for (std::size_t i = 0; i < count; ++i)
        for (const float wait : {0.f, 0.3f, 0.8f, 2.f, 3.5f}) {
            game.open(GetParam());
            game.step(1.5f);
            // Spreads the taps evenly over the places. With 65 places and a count of 12, i = 0, 1,
            // 2, 3 pick 0, 5, 10, 16 and i = 11 picks 59; with 12 places or fewer each is picked
            // once.
            game.tap(places[i * places.size() / count]);
            game.wait(wait);
            // The topmost button, usually a cross.
            if (const auto buttons = game.buttons(); !buttons.empty())
                game.tap(buttons.back());
            game.closeAll();
        }
    game.wait(1);
    EXPECT_EQ(Engine::shared().nodeCount(), nodes);
}

TEST_P(GalleryScreen, KeepsItsButtonsInTheSafeAreaAndItsTextsInTheWindow) {
    for (const TestWindow& window : kTestWindows) {
        SCOPED_TRACE(window.name);
        // Window and safe area belong to the setup, so every window needs a game of its own.
        GalleryGame game({.window = window.size, .safeArea = window.safeArea});
        game.open(GetParam());
        game.wait(1.5f);
        // What moves in or out is somewhere else a moment later.
        const auto before = game.strays();
        game.wait(0.3f);
        for (const auto& stray : game.strays())
            EXPECT_EQ(std::ranges::count(before, stray), 0) << stray;
    }
}

TEST(Gallery, EveryFigureHasItsOwnPicturesAndPlaysEverySequence) {
    GalleryGame game;
    const auto entries = Gallery::figures();
    // There are more figures than products because effects are listed as well.
    EXPECT_GT(entries.size(), DBProductInfo::getAllProductInfo().size());
    for (const Gallery::Entry& entry : entries) {
        SCOPED_TRACE(entry.name);
        Gallery::open(entry);
        for (const ProductBody* body : game.all<ProductBody>()) {
            EXPECT_FALSE(body->children().empty());
            EXPECT_TRUE(entry.name.starts_with("effect") ||
                        entry.name.ends_with(std::to_string(body->productId)));
        }
        for (const Sprite* part : game.all<Sprite>())
            EXPECT_TRUE(part->texture());
        // Each round lets 8 x 0.3 = 2.4 s pass in coarse frames and then taps the middle, which
        // makes 14.4 s for a figure.
        for (int sequence = 0; sequence < 6; ++sequence) {
            for (int i = 0; i < 8; ++i)
                game.step(0.3f);
            game.tap(Vec2{320, 480});
        }
        game.closeAll();
    }
}

TEST(Gallery, AnAnswerMayCloseThePanelThatAsked) {
    GalleryGame game;
    game.open("small-window");
    game.tap("Leave");
    game.tap("Yes");
    game.step();
    // Neither the question nor the window that asked it may be left after the frame.
    EXPECT_TRUE(game.app.hud->children().empty());
}

TEST(Gallery, CardsScrollOrAreChosenAndSurviveAPressThatLeavesTheView) {
    GalleryGame game;
    game.open("cards");
    const TableView& table = *game.all<TableView>().at(0);
    const float top = table.offset().y;
    game.drag({320, 300}, {320, 700});
    game.run(3);
    // The finger travels 400 units. The list has to follow by more than 300 of them, and the drag
    // must not choose a card.
    EXPECT_GT(table.offset().y, top + 300);
    EXPECT_EQ(game.chosenCards(), 0);

    // Picks the card whose middle is nearest to y = 300 on either side: 280 wins over 330. It is
    // asked again after the scrolling, when other cards may be there.
    const auto lowestCard = [&] {
        return std::ranges::min(game.all<ProductCard>(), {},
                                [](auto* card) { return std::abs(Bench::middle(*card).y - 300); });
    };
    // Weak, because the table may destroy the card while the finger is still down.
    const Weak<ProductCard> pressed = lowestCard();
    Vec2 finger = Bench::middle(*pressed);
    game.press(finger);
    // Moves the finger 750 units, a frame for each 5, so that the table can take the pressed card
    // out of view before the release.
    for (int i = 0; i < 150; ++i) {
        game.move(finger = finger + Vec2{0, 5});
        game.step();
    }
    // Without this the release would prove nothing: the card has to be destroyed or off the stage
    // by now.
    ASSERT_FALSE(pressed && pressed->isRunning());
    game.release();
    game.run(3);
    EXPECT_EQ(game.chosenCards(), 0);
    game.tap(*lowestCard());
    EXPECT_EQ(game.chosenCards(), 1);
}

TEST(Gallery, ACardOfAnUnknownElementLooksLikeTheFirstOne) {
    GalleryGame game;
    // A copy, so that changing the element leaves the shared product list as it was.
    DBProductInfo info = *DBProductInfo::getAllProductInfo().at(0);
    const auto frame = [&](int element) {
        info.element = element;
        return StorePanel::loadProductInfo(info, false)->button->picture()->part();
    };
    EXPECT_EQ(frame(99), frame(1));
    // Shows that the element does change the frame; otherwise the line above would hold for any
    // number.
    EXPECT_NE(frame(2), frame(1));
}

TEST(Gallery, TheDoubleClaimPaysOnceMoreForAWatchedVideoOnly) {
    const struct {
        bool isReady, isWatched;
        std::string taps; // "2" taps 2x, "C" Claim, "O" OK; "." waits a second
        // A plain claim ends at 21010 and a doubled one at 22010: the claim is worth 1000, and the
        // video pays the same 1000 again.
        const char* cash;
    } cases[] = {
        {true, true, "2", "22010"},   {true, true, "222.2C", "22010"}, {true, true, "2C", "22010"},
        {true, true, "C2C", "21010"}, {true, false, "2.2.C", "21010"}, {false, false, "2OC", "21010"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.taps);
        GalleryGame game({.adsReady = c.isReady,
                          .ads = {{"video", c.isWatched ? "completed 0.5, closed 0.5" : "closed 0.5"}}});
        const auto wheel = std::make_shared<Wheel>();
        const auto panel = game.open("double-claim");
        static_cast<RewardDoubleClaimPanel&>(*panel).delegate = wheel;
        // Kept as a place and not as a node, so that further taps can hit the same spot whatever
        // has become of the button.
        const Vec2 twice = game.buttons().at(0);
        for (const char tap : c.taps) {
            // Looked at before each tap. In "2OC" the alert has to be there after the 2 and gone
            // again before the C.
            EXPECT_EQ(game.label("Watch Video!") != nullptr, tap == 'O');
            if (tap == '.')
                game.run(1);
            else if (tap == '2')
                game.tap(twice);
            else
                game.tap(tap == 'C' ? "Claim" : "OK");
        }
        game.run(2.2f);
        EXPECT_TRUE(game.label(c.cash));
        game.run(2);
        EXPECT_FALSE(panel);
        EXPECT_EQ(wheel->calls, 1);
        // Reads the saved database, since the label alone would not show that the amount was
        // stored.
        EXPECT_EQ(game.saved("SELECT amount FROM idle_resources WHERE resid=1001"), c.cash);
    }
}

TEST(Gallery, DoubledGemsLandOnTheirCounterWhichCountsFromWhatItShowed) {
    GalleryGame game({.adsReady = true});
    // Leaves no gems, so the counter has to climb from 0.
    Resources::sharedManager()->addResource(Resources::kGems, -24, false);
    game.open("double-claim-gems");
    game.tap(game.buttons().at(0));
    // The moment at which the first piece covers the icon while the label still shows the old
    // amount. It depends on the length of the flight and has to move with it.
    game.run(3.18f);
    const ResourceBar& bar = *game.all<ResourceBar>().at(0);
    const Node& first = *game.all<ResourceFlyAnimation>().at(0)->children().at(0);
    EXPECT_TRUE(bar.icon->covers(Bench::middle(first)));
    EXPECT_EQ(bar.amountLabel->text(), "0");
    game.run(0.8f);
    EXPECT_EQ(bar.amountLabel->text(), "40");
}

TEST(Gallery, CountersHoldAmountsOfAnyLength) {
    // 8 digits and 100 zeros make 108 digits, far beyond any built-in integer.
    GalleryGame game({.saveSql = MainScreen::wallets("12345678" + std::string(100, '0'), 24)});
    game.open("double-claim");
    const ResourceBar& bar = *game.all<ResourceBar>().back();
    EXPECT_EQ(bar.amountLabel->text(), "123.45e108");
    const Rect ink = bar.amountLabel->windowTransform().apply(bar.amountLabel->textArea());
    EXPECT_LT(ink.right(), bar.toWindow({bar.contentSize().width / 2, 0}).x);
}

TEST(Gallery, TheSettingsOutliveTheRunAndSilenceTheNextStart) {
    // Declared before the games, so it is removed after the last of them. The first two end with
    // their blocks, and only the folder carries the settings on.
    const TemporaryFolder folder;
    {
        GalleryGame game({.folder = folder.path});
        game.open("settings");
        game.tap(*game.all<Switch>().at(0));
        game.tap(*game.all<Switch>().at(1));
    }
    { // without the panel the sound stays on: nobody could turn it on again
        GalleryGame game({.remote = {{"isSoundPanelEnabled", "0"}}, .folder = folder.path});
        EXPECT_EQ(std::ranges::count(Audio::recorded(), "music volume 0"), 0);
    }
    GalleryGame game({.folder = folder.path});
    const auto sounds = Audio::recorded();
    const auto music = std::ranges::find(sounds, "music " + GameApplication::getBackSound());
    ASSERT_NE(music, sounds.end());
    // Both volumes have to be set before the music begins, or its first moments would be heard.
    EXPECT_EQ(std::vector(sounds.begin(), music),
              (std::vector<std::string>{"effect volume 0.001", "music volume 0"}));
    game.open("settings");
    std::vector<bool> states;
    for (const Switch* control : game.all<Switch>())
        states.push_back(control->isOn());
    EXPECT_EQ(states, (std::vector{false, false, true}));
}

TEST(Gallery, TooFewCoinsBringUpTheAlertAndTooFewGemsDoNot) {
    GalleryGame game;
    EXPECT_FALSE(Resources::sharedManager()->checkResourceAvailable(Resources::kGems, 9999, true));
    // The stage has no texts of its own, so an empty list means that no alert is up.
    EXPECT_TRUE(game.texts().empty());
    game.open("shortage");
    EXPECT_TRUE(game.label("Can't Purchase!") && game.label("BUY"));
    game.tap("LATER");
    EXPECT_TRUE(game.texts().empty());
}
