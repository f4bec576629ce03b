// The gallery's creatures and effects.
#include "data/records/DBProductInfo.h"
#include "host/gallery/Gallery.h"
#include "ui/FighterAnimation.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/StorePanel.h"

namespace {

enum class Kind { Loops, Fighter, OneTime };

// One row of the table below. `kind` decides which class createEffect() makes; id, level, wander
// and the folder go to that class, while `sequence` is left for stand(), which starts the
// animation.
struct Effect {
    const char* name;
    int id;
    Kind kind;
    // Takes the place in ProductBody::create() where loadCreature() passes a creature's age.
    int level;
    bool wander;
    Folder folder;
    bool hasOwnFolder; // below `folder`, named after the id
    int sequence;
};

constexpr Folder kOther = Folders::kReplaceSkeletalAnimationOther;
constexpr Folder kPower = Folders::kReplaceSkeletalAnimationPower;

constexpr Effect kEffects[] = {
    {"death-puff", 8202, Kind::Fighter, 1, false, kOther, false, 0},
    {"eliminated", 6309, Kind::OneTime, 1, false, kOther, false, 4},
    {"reload", 8204, Kind::Fighter, 4, false, kOther, false, 0},
    {"winner", 7615, Kind::Fighter, 1, true, kOther, false, 0},
    {"evolve", 7557, Kind::OneTime, 1, true, kOther, false, 0},
    {"drop", 8045, Kind::Fighter, 4, true, kPower, true, 0},
    {"match-burst", 8337, Kind::Fighter, 4, true, kPower, true, 0},
    {"confetti", 7634, Kind::Fighter, 4, false, Folders::kReplaceSkeletalAnimationSpineOther, true, 1},
    {"walking-player", 9919, Kind::Loops, 1, false, Folders::kImagesHuman, true, 0},
    {"quest-guide", 6769, Kind::Loops, 1, false, kOther, false, 0},
    {"loading-creature", 6505, Kind::Loops, 1, false, kOther, false, 0},
};

constexpr TextSpot kCaption{.fontSize = 30, .at = {0.5f, 1}, .shift = {0, -30}, .outline = 2};
constexpr float kFeetDown = 110; // below the middle of the strip that each creature gets
constexpr int kSequenceCount = 6;

// `load` adds the figures when the panel opens, and anew at each tap. It gets the number of taps so far.
class FigurePanel : public StorePanel {
public:
    using Load = std::function<void(Node& panel, int taps)>;

    // `load` must be stored before it is called, and the panel is set up before figures are added
    // to it. This first call passes 0 taps, by which a creature's entry tells the opening from a
    // tap.
    bool init(Load how) {
        load = std::move(how);
        initWithTouch();
        load(*this, taps);
        return true;
    }

    // The old figures go first, since `load` adds a whole new set. The counter rises before the
    // call, so the first tap passes 1.
    void onTouchEnded(const Touch&) override {
        removeAllChildren();
        load(*this, ++taps);
    }

private:
    Load load;
    int taps = 0;
};

void stand(Node& panel, const std::shared_ptr<ProductBody>& body, Vec2 at, Vec2 shift, int sequence) {
    const Layout layout(panel);
    body->setScale(layout.unit());
    body->setPosition(layout.point(at, shift));
    panel.add(body)->startNewAnimation(sequence);
}

void loadCreature(Node& panel, const DBProductInfo& info, const std::vector<int>& ages, int sequence) {
    Layout(panel).text(kCaption, info.name + " " + std::to_string(sequence));
    for (std::size_t i = 0; i < ages.size(); ++i) {
        const auto body = ProductBody::create(info.productId, ages[i], false);
        body->addShadow();
        // Each creature gets the middle of its strip, with the first age at the top. Three ages
        // stand at 1 - 0.5 / 3 = 0.83, 0.5 and 0.17 of the height; a single age stands at 0.5.
        stand(panel, body, {0.5f, 1 - (i + 0.5f) / ages.size()}, {0, -kFeetDown}, sequence);
    }
}

std::shared_ptr<ProductBody> createEffect(const Effect& effect) {
    // "drop" has its own folder and so reads from kPower + "8045/", while "reload" reads from
    // kOther itself.
    const std::string folder = effect.folder + (effect.hasOwnFolder ? std::to_string(effect.id) + "/" : "");
    if (effect.kind == Kind::Fighter)
        return FighterAnimation::create(effect.id, effect.level, effect.wander, folder);
    if (effect.kind == Kind::OneTime)
        return OneTimeAnimation::create(effect.id, effect.level, effect.wander, folder);
    return ProductBody::create(effect.id, effect.level, effect.wander, folder);
}

} // namespace

std::vector<Gallery::Entry> Gallery::figures(std::optional<int> age, int sequence) {
    std::vector<Entry> entries;
    // `load` is captured by copy because the entries outlive this call. Each opening makes a new
    // panel, whose taps start at 0 again.
    const auto enter = [&entries](const std::string& name, const FigurePanel::Load& load) {
        entries.push_back({name, [load] { return makeNode<FigurePanel>(load); }});
    };
    // Capturing `effect` by reference is sound only because kEffects has static storage; rows of a
    // local table would be gone by the time an entry is opened.
    for (const Effect& effect : kEffects)
        enter(std::string("effect-") + effect.name, [&effect](Node& panel, int) {
            stand(panel, createEffect(effect), {0.5f, 0.5f}, {}, effect.sequence);
        });

    const auto ages =
        age ? std::vector{*age} : std::vector{Objects::kYoung, Objects::kAdult, Objects::kLegendary};
    for (const auto& info : DBProductInfo::getAllProductInfo())
        enter("creature-" + std::to_string(info->productId), [=](Node& panel, int taps) {
            // The opening shows the requested sequence as it is, even beyond the usual range. Taps
            // then step on and wrap: from 4 come 5, 0, 1; from 10 the first tap gives 11 % 6 = 5.
            loadCreature(panel, *info, ages, taps == 0 ? sequence : (sequence + taps) % kSequenceCount);
        });
    return entries;
}
