/*
 * Builds sample pages for the shared parts of the interface: texts, buttons, counters, cards,
 * alerts, arrows and star bursts. Page gives a grid of columns and rows, on which the functions
 * and the derived pages put their nodes; AskingWindow and StarPage do without it. Most functions
 * return a new node for the gallery to add, while shortage() returns null. Some samples change the
 * shared wallets or add creatures to the save, so what they show can depend on what ran before.
 */
#include "host/gallery/KitSamples.h"

#include "core/GameApplication.h"
#include "data/IdleResources.h"
#include "data/ProductData.h"
#include "data/Resources.h"
#include "data/records/DBProductInfo.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/TableView.h"
#include "engine/tree/Input.h"
#include "ui/AlertView.h"
#include "ui/BouncingArrow.h"
#include "ui/Counters.h"
#include "ui/Layout.h"
#include "ui/MenuAdsLoading.h"
#include "ui/Objects.h"
#include "ui/ParticleStarExplosion.h"
#include "ui/PriceButton.h"
#include "ui/ProductCard.h"
#include "ui/ResourceFlyAnimation.h"
#include "ui/RewardDoubleClaimPanel.h"
#include "ui/ScrollableButton.h"
#include "ui/StorePanel.h"

#include <set>

namespace {

constexpr Vec2 kMiddle{0.5f, 0.5f};
// Flying icons get the far higher layer, so that they pass over the content and are not hidden by
// it.
constexpr int kContentLayer = 3, kFlightLayer = 100;

// Rows are counted from the top, columns from the middle.
constexpr float kFirstRow = -150, kRowHeight = 110, kColumnWidth = 200;
// Half a row, 55 units, is enough for the low counter bars.
constexpr float kBarRow = 0.5f;
constexpr float kTextSize = 28;

// A full-screen panel with a grid to put things on.
class Page : public StorePanel {
public:
    // CounterPage and CardPage call this first in their own init(), so that their content is added
    // to a panel that already has its background, bar and title.
    bool init(const std::string& title) {
        initWithTouch();
        loadBackground();
        loadTopBar();
        loadCrossButton();
        loadTitle(title);
        return true;
    }

    // Columns and rows may be fractions. The returned handle keeps the node's own type, so a
    // caller can go on to set its colour or scale or reach its button.
    template <class T> Weak<T> put(const std::shared_ptr<T>& node, float column, float row) {
        node->setPosition(place(column, row));
        return add(node, kContentLayer);
    }

    // A menu item needs a Menu around it to go on the page. The item is scaled and the menu is
    // placed. Scrollable buttons are no menu items and go through put() instead.
    void putButton(const std::shared_ptr<MenuItem>& item, float column, float row) {
        item->setScale(application->deviceScale);
        put(Menu::create({item}), column, row);
    }

    void putText(const std::string& text, float column, float row, bool bold = true) {
        put(createLabel(text, kTextSize * application->deviceScale, bold), column, row)->setColor(kBlack);
    }

    // Heights grow upwards, so rows are subtracted from the top edge. Column -1 and row 0.5 lie
    // 200 units left of the middle and 150 + 55 = 205 below the top.
    Vec2 place(float column, float row) {
        return Layout(*this).point({0.5f, 1}, {column * kColumnWidth, kFirstRow - row * kRowHeight});
    }
};

class CounterPage : public Page {
public:
    bool init() {
        Page::init("Counters");
        float row = 0;
        for (const int type :
             {Resources::kCoins, Resources::kFood, Resources::kGems, Resources::kEvolution}) {
            put(loadResourceData(type, kPrize, false), -1, row);
            // The bar is found from the tapped item as its parent's parent. The static_cast checks
            // nothing, so an item nested any deeper or less deep would make this reference
            // invalid.
            put(loadResourceScorBar(type, false), 1, row)->button->setCallback([this, type](MenuItem& item) {
                payByFlight(type, static_cast<ResourceBar&>(*item.parent()->parent()));
            });
            row += kBarRow;
        }
        // Experience gets a prize but no bar, and `row` does not move on, so the cash bar shares
        // its row.
        put(loadResourceData(Resources::kExperience, kPrize, false), -1, row);
        for (const int type : {IdleResources::kCash, IdleResources::kSuperCash, IdleResources::kIdleCash}) {
            // Only the cash bar gets a new callback below; the other two keep what they were
            // created with.
            const auto bar = put(loadIdleResourceScorBar(type), 1, row);
            row += kBarRow;
            if (type == IdleResources::kCash)
                bar->button->setCallback(
                    [this, bar](MenuItem&) { fly<ResourceClaimAnimation>(IdleResources::kCash, *bar); });
        }
        // Seven bars at half a row each have brought `row` to 3.5, so the text stands at 4.5,
        // clear of the last bar.
        putText("Tap a bar", 0, row + 1);
        return true;
    }

private:
    static constexpr int kPrize = 250;

    // Both flight classes take the same arguments in create(), so the type of the flight is a
    // template parameter. payByFlight() uses one of them and the cash bar the other.
    template <class Flight> void fly(int type, const ResourceBar& bar) {
        // The icon's position is relative to the bar and has to become a window position for the
        // flight. A bar without an icon uses its own origin.
        const Vec2 icon = bar.toWindow(bar.icon ? bar.icon->position() : Vec2{});
        add(Flight::create(type, ResourceFlight::kMostIcons, Layout(*this).point({0.5f, 0.25f}, {}), icon),
            kFlightLayer);
    }

    void payByFlight(int type, ResourceBar& bar) {
        Resources& wallet = *Resources::sharedManager();
        // Must be read before the prize is added, or the count would have no distance to run. From
        // 1000 it goes to 1250.
        const int before = wallet.amountOfResource(type);
        wallet.addResource(type, kPrize, true);
        fly<ResourceFlyAnimation>(type, bar);
        // The wallet has the prize at once, but the bar starts to count when the icons have had
        // their time to arrive. The final amount is read only then, so it includes the prizes of
        // taps made in the meantime.
        bar.once("count", ResourceFlyAnimation::totalDuration,
                 [&bar, &wallet, before, type] { bar.count(before, wallet.amountOfResource(type)); });
    }
};

// The window is its own alert's delegate: the button opens a question with `this` as the receiver,
// and the answer comes back through alertViewCallBack().
class AskingWindow : public StorePanel, public AlertViewDelegate {
public:
    bool init() {
        initWithSmallWindow();
        loadBackgroundColor();
        loadSmallBackground(Folders::kImagesStore + "bg-sub-window-back.png");
        loadCrossButton();
        loadTitle("Small window");
        const auto button =
            Layout(*this).button({Folders::kReplaceButton, "btn-rect-green.png"}, [this](MenuItem&) {
                auto question = AlertView::create("Leave?", "Close the window below?", this);
                question->addButtonWithTitle("Yes");
                question->addButtonWithTitle("No");
                question->show();
            });
        Layout(*button, Layout::Units::Own).text({.fontSize = kTextSize, .outline = 2}, "Leave");
        return true;
    }

    // Tag 0 is taken for "Yes", the button added first, so the order of the two
    // addButtonWithTitle() calls matters. Any other tag leaves the window open.
    void alertViewCallBack(int, int buttonTag) override {
        if (buttonTag == 0)
            removeFromParent();
    }
};

// A table of cards that can be chosen by tapping. The choice is kept in `chosen` and not in the
// cards, because cells are built anew from it.
class CardPage : public Page, public TableViewDataSource {
public:
    bool init(int cardCount) {
        Page::init("Cards");
        // Must be set before the table is created and loaded, since the number of rows is worked
        // out from it.
        count = cardCount;
        // The table ends below the top bar; without a bar it takes the panel's full height.
        const float top = topBarSprite ? topBarSprite->scaledSize().height : 0;
        table = add(TableView::create(this, {panelSize.width, panelSize.height - top}));
        table->reloadData();
        return true;
    }

    // Rounds up, so that cards left over get a row of their own: 7 cards take (7 + 2) / 3 = 3
    // rows.
    int numberOfCellsInTableView(TableView&) override { return (count + kColumns - 1) / kColumns; }
    Size cellSizeForTable(TableView&) override { return {panelSize.width, kCell * application->deviceScale}; }

    std::shared_ptr<TableCell> tableCellAtIndex(TableView& view, int row) override {
        auto cell = TableCell::create();
        cell->setContentSize(cellSizeForTable(view));
        const auto& kinds = DBProductInfo::getAllProductInfo();
        // The last row stops at `count`. With 7 cards, row 2 covers the indices 6 to 8 but makes
        // only card 6.
        for (int index = row * kColumns; index < std::min(count, (row + 1) * kColumns); ++index) {
            // When there are more cards than kinds, the kinds start over. With 10 kinds, card 12
            // shows the kind at index 2. The content must hold at least one kind, as the division
            // by zero would be undefined.
            const auto card = cell->add(loadProductInfo(*kinds[index % kinds.size()], false));
            card->setAnchor(kMiddle);
            // The rest by 3, less 1, gives -1, 0 or 1, so the cards stand 185 units apart around
            // the middle of the cell.
            card->setPosition(Layout(*cell).point(kMiddle, {(index % kColumns - 1) * kCell, 0}));
            // A card may lack either sign, hence the test before its visibility is set.
            for (const auto& sign : {card->selectionShade, card->selectionMark})
                if (sign)
                    sign->setVisible(chosen.contains(index));
            card->button->setCallback([this, index, row](ScrollableButton&) {
                // erase() returns how many entries it removed. 0 means that the card was not
                // chosen, so it is added; otherwise the tap has just taken it out. The index is
                // stored and not the kind, so two cards of one kind are chosen separately.
                if (!chosen.erase(index))
                    chosen.insert(index);
                // Has the row brought up to date, so that its signs follow the changed set.
                table->updateCellAtIndex(row);
            });
        }
        return cell;
    }

private:
    static constexpr int kColumns = 3;
    static constexpr float kCell = 185;

    Weak<TableView> table;
    std::set<int> chosen;
    int count = 0;
};

class StarPage : public StorePanel {
public:
    bool init() {
        initWithTouch();
        loadBackgroundColor();
        burst(Layout(*this).point(kMiddle, {}));
        return true;
    }

    // The touch comes in window coordinates, while the stars are placed in the panel's own.
    void onTouchEnded(const Touch& touch) override { burst(fromWindow(touch.location)); }

private:
    void burst(Vec2 place) {
        // The handle may be empty, in which case there is no burst to place.
        if (const auto stars = add(ParticleStarExplosion::create())) {
            stars->setPosition(place);
            stars->setScale(application->deviceScale);
            // Each touch adds another burst, so finished ones have to go or they would pile up in
            // the panel.
            stars->setRemoveWhenFinished(true);
        }
    }
};

void putTexts(Page& page) {
    page.putText("Bold", -1, 0);
    page.putText("Regular", 0, 0, false);
    page.putText(StorePanel::getStringFromValue(12'345'678), 1, 0);
    // 3725 seconds are 1 hour, 2 minutes and 5 seconds. The same value goes through all three time
    // formats, so that they can be compared side by side.
    page.putText(StorePanel::getClockTimeString(3725), -1, 0.5f);
    page.putText(StorePanel::getTimeString(3725), 0, 0.5f);
    page.putText(Objects::progressBarTimeString(3725), 1, 0.5f);
}

void putButtons(Page& page) {
    const std::string green = Folders::kReplaceButton + "btn-rect-green.png";
    const auto games = StorePanel::createButton(Folders::kReplaceButton + "btn-minigame.png");
    StorePanel::addButtonLowerText(*games, "Games", 20);
    page.putButton(StorePanel::createButtonWithTitle(green, "Title", kTextSize), -1, 1.5f);
    page.putButton(games, 0, 1.5f);
    page.putButton(StorePanel::createButtonForAds(3), 1, 1.5f);

    const std::string cash = Counters::idleIcon(IdleResources::kCash);
    const std::string unlock = Folders::kImagesIdleGameHumanCircle + "btn-unlock-cell-ads.png";
    const std::string levelUp = Folders::kImagesIdleGameStoreIdleLevelUp + "btn-level-up.png";
    page.putButton(PriceButton::forMenu(unlock, "Unlock Now", cash, "1/3").button, -0.95f, 2.75f);
    // The list variants below are put on the page directly, without the Menu that putButton()
    // makes for the menu variant above.
    page.put(PriceButton::forList(levelUp, "Lv.12", cash, "123.45M").button, 0, 2.75f);
    page.put(ScrollableButton::create(green, green, "In a list", kTextSize), 1, 2.75f)
        ->setScale(deviceScale());
}

void putPictures(Page& page) {
    using enum BouncingArrow::Pointing;
    const float scale = deviceScale(), swing = BouncingArrow::kUsualSwing * scale;
    // Arrows are added without put(), because pointAt() receives the place, along with the scale
    // and a swing that is scaled to match.
    page.add(BouncingArrow::create(Folders::kReplaceGoal + "btn-right.png", Right))
        ->pointAt(page.place(-0.8f, 4), scale, swing);
    page.add(BouncingArrow::create(Folders::kImagesIdleGame + "tutorial-arrow-2.png", Down))
        ->pointAt(page.place(0, 4.4f), scale, swing);
    page.put(StorePanel::loadProductStar(5, kTextSize * scale, 0), 0.6f, 4.1f);

    const std::string poster = Folders::kReplaceStore + "IntroScene-bg.png";
    // Picture and animation are each skipped if their loader returns null, and the rest of the
    // page stays as it is.
    if (const auto part = StorePanel::cropImage(poster, {0.35f, 0.45f}, {180, 120}, false))
        page.put(part, -0.8f, 5.6f)->setScale(scale);
    if (const auto chest = StorePanel::loadSpineAnimation(7731, "b", "1"))
        page.put(chest, 0.7f, 6)->setScale(scale / 2);
}

} // namespace

// Pays the single prize as well as showing the panel. Coins are paid as idle cash, which takes its
// amount as text; other types go to the ordinary wallet as a number.
std::shared_ptr<Node> KitSamples::doubleClaim(int type, int amount) {
    auto panel = RewardDoubleClaimPanel::create(type, amount);
    if (type == Resources::kCoins)
        IdleResources::sharedManager()->addResource(IdleResources::kCash, std::to_string(amount), true);
    else
        Resources::sharedManager()->addResource(type, amount, true);
    return panel;
}

std::shared_ptr<Node> KitSamples::shortage() {
    // Asks for one coin more than the wallet holds, so the check falls short whatever the balance
    // is. Its answer is dropped, as the call is made for what it shows.
    Resources& wallet = *Resources::sharedManager();
    (void)wallet.checkResourceAvailable(Resources::kCoins, wallet.amountOfResource(Resources::kCoins) + 1,
                                        true);
    return nullptr;
}

std::shared_ptr<Node> KitSamples::fullPanel() {
    return makeNode<CounterPage>();
}

std::shared_ptr<Node> KitSamples::smallWindow() {
    return makeNode<AskingWindow>();
}

std::shared_ptr<Node> KitSamples::widgets() {
    auto page = makeNode<Page>("Widgets");
    putTexts(*page);
    putButtons(*page);
    putPictures(*page);
    return page;
}

// videoButton() calls this too and drops the returned pointer, so it relies on show() to bring the
// view onto the screen.
std::shared_ptr<Node> KitSamples::alert(const std::string& title, const std::string& message) {
    auto view = AlertView::create(title, message);
    view->show();
    return view;
}

std::shared_ptr<Node> KitSamples::alertEntrance() {
    auto view = AlertView::create("New Benefits", "You have unlocked Battles.");
    view->addButtonWithTitle("Go to");
    view->show();
    view->showAnimation({});
    return view;
}

std::shared_ptr<Node> KitSamples::cardList(int count) {
    return makeNode<CardPage>(count);
}

std::shared_ptr<Node> KitSamples::ownCards() {
    constexpr int kLevels[] = {1, 10, 25};
    // The loop below relies on this reference following the live list: its size goes 0, 1, 2 as
    // creatures are added, which gives each level a different kind. A copy would stay empty and
    // leave the page bare.
    const ProductData::List& own = ProductData::allActiveProductData();
    if (own.empty())
        for (const int level : kLevels) {
            // A save that already has creatures skips this loop. Otherwise the content needs at
            // least three kinds, one for each level.
            const int kind = DBProductInfo::getAllProductInfo().at(own.size())->productId;
            ProductData::createProductInDatabase(kind, false, level, "", false);
        }

    auto page = makeNode<Page>("My creatures");
    // Shows at most three creatures, even if the save holds more. `i` becomes a float in the
    // subtraction, so the columns are -1.4, -0.4 and 0.6 and the unsigned index does not wrap
    // below zero.
    for (std::size_t i = 0; i < std::min(own.size(), std::size(kLevels)); ++i) {
        page->put(StorePanel::loadProductInfo(*own[i], false), i - 1.4f, 1.25f);
        page->put(StorePanel::loadProductIdealAnimSeq(*own[i]), i - 1.4f, 4);
    }
    return page;
}

std::shared_ptr<Node> KitSamples::videoButton() {
    constexpr Folder kFolder = Folders::kReplaceButtonAdsLoading;
    constexpr float kMargin = 10;
    auto page = makeNode<Page>("Video");
    const auto item = MenuAdsLoading::create(kFolder + "btn-ads-open-normal.png",
                                             kFolder + "btn-ads-open-disable.png", "OPEN", kTextSize);
    item->setVideoIcon(kFolder + "icon-ads-play.png", kMargin);
    item->setVideoAdsLoadingIcon(kFolder + "icon-loading-dot-circle.png", "Loading", kTextSize, kMargin);
    // Readiness is asked at each tap, not when the page is built, so the answer can change while
    // the page stays open.
    item->setCallback(
        [](MenuItem&) { alert("Video", RewardedVideo::isReady() ? "One is ready." : "None is ready."); });
    page->putButton(item, 0, 2);
    return page;
}

std::shared_ptr<Node> KitSamples::starBurst() {
    return makeNode<StarPage>();
}
