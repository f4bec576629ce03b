/*
 * Runs the game with one chosen entry in place of the main scene. play() completes the options and
 * hands an application to ::play(); once launched, that application looks the entry up by name and
 * replaces createMainScene with a function that builds the stage and opens the entry on it. The
 * stage must come first, because open() adds the node to the `hud` that createStage() sets. What
 * goes wrong in the lookup is kept in `problem`, which play() reads after the run to decide the
 * exit status.
 */
#include "host/gallery/Gallery.h"

#include "ads/Ads.h"
#include "app/MainApplication.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Device.h"
#include "engine/tree/Screen.h"
#include "host/Launcher.h"
#include "host/Options.h"
#include "ui/HudLayers.h"
#include "ui/HudNode.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace {

constexpr char kList[] = "list";
constexpr std::uint32_t kSeed = 1;
constexpr std::int32_t kClock = 1'700'000'000;
constexpr std::size_t kSuggestions = 3;

// What lies above and below the safe area, in shares of the window's height. If the safe area filled the
// window, many misplaced nodes would go unnoticed.
constexpr float kCutOut = 0.04f, kStrip = 0.025f;
constexpr Color kSafeColor{97, 179, 223}, kUnsafeColor{223, 120, 150};

class GalleryApplication : public MainApplication {
public:
    explicit GalleryApplication(const Options& options) : options(options) {}

    bool launched() override {
        if (!MainApplication::launched())
            return false;
        initializeOthers();
        // The lookup waits for the base class's launch, as it needs the three databases and reads
        // the creatures for their entries.
        problem = choose();
        if (!problem.empty())
            Log::line(problem);
        // Nothing is chosen after a problem, but also when only the list was asked for. In both
        // cases there is nothing to show.
        if (!chosen.create)
            Device::quit();
        createMainScene = [this] {
            auto stage = Gallery::createStage();
            Ads::startAtOnce(); // there is no main scene here that would ask for consent
            Gallery::open(chosen);
            return stage;
        };
        return true;
    }

    std::string problem;

private:
    // Returns what is wrong.
    std::string choose() {
        for (const auto& [database, name] :
             {std::pair{contentDatabase, "content"}, {jointsDatabase, "rig"}, {saveDatabase, "save"}})
            if (!database)
                return std::string("The gallery lacks the ") + name + " database.";

        std::vector<Gallery::Entry> entries = Gallery::screens();
        std::ranges::copy(Gallery::figures(options.age, options.sequence), std::back_inserter(entries));
        std::vector<std::string> names;
        for (const Gallery::Entry& entry : entries) {
            names.push_back(entry.name);
            // The loop runs on to the end because the names are needed for the suggestions. If two
            // entries shared a name, the later one would win.
            if (entry.name == options.gallery)
                chosen = entry;
            if (options.gallery == kList)
                std::puts(entry.name.c_str());
        }
        // Asking for the list is no problem, so the text stays empty and the exit status is that
        // of the run.
        if (chosen.create || options.gallery == kList)
            return {};
        std::string text = "The gallery has no " + options.gallery + "; the nearest names:";
        for (const std::string& name : nearestNames(options.gallery, names, kSuggestions))
            text += " " + name;
        return text;
    }

    const Options options;
    Gallery::Entry chosen;
};

} // namespace

std::vector<Gallery::Entry> Gallery::screens() {
    std::vector<Entry> all;
    for (const auto list : {kitScreens, adsScreens, mineScreens, upgradesScreens, featuresScreens,
                            battleScreens, minigamesScreens, puzzlesScreens, ballJumpScreens})
        std::ranges::copy(list(), std::back_inserter(all));
    return all;
}

std::shared_ptr<Scene> Gallery::createStage() {
    auto scene = Scene::create();
    scene->add(ColorLayer::create(kUnsafeColor, Screen::size()));
    const Rect area = Screen::safeArea();
    const auto ground = scene->add(ColorLayer::create(kSafeColor, {area.width, area.height}));
    // Nodes on the ground count their positions from the lower left corner of the safe area, not
    // of the window. GiftSamples::walk() has to undo this shift.
    ground->setPosition(area.x, area.y);

    const auto hud = ground->add(HudNode::create());
    hud->setContentSize(ground->contentSize());
    GameApplication::sharedApplication()->hud = hud;
    return scene;
}

Weak<Node> Gallery::open(const Entry& entry) {
    const auto node = entry.create();
    // A sample may return null or a node that already has a parent; adding either here would be
    // wrong.
    if (node && !node->parent())
        GameApplication::sharedApplication()->hud->add(node, HudLayers::kPanel);
    return node;
}

int Gallery::play(Options options) {
    // Whole numbers keep the edges on full units. A height of 1000 gives a strip of 25 and a
    // cut-out of 40, so the safe area starts at 25 and is 935 high.
    const float strip = std::round(options.size.height * kStrip),
                cutOut = std::round(options.size.height * kCutOut);
    options.safeArea =
        options.safeArea.value_or(Rect{0, strip, options.size.width, options.size.height - strip - cutOut});
    options.seed = options.seed.value_or(kSeed);
    options.clock = options.clock.value_or(kClock);
    if (options.gallery == kList)
        options.until = 0;

    // The options must be complete by now, since the application keeps its own copy. It also has
    // to outlive ::play(), because `problem` is read afterwards.
    auto& application = *new GalleryApplication(options);
    const int status = ::play(application, options);
    return application.problem.empty() ? status : 1;
}
