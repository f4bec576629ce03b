#include "engine/nodes/Skeleton.h"

#include "engine/draw/DrawList.h"
#include "engine/draw/Texture.h"
#include "engine/system/Files.h"
#include "engine/system/Json.h"
#include "engine/system/Log.h"
#include "engine/tree/MakeNode.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <sstream>
#include <unordered_map>
#include <vector>

namespace {

struct Track {
    struct Key {
        float time;
        Vec2 value;
    };

    std::vector<Key> keys;

    Vec2 at(float time, bool isLinear, Vec2 otherwise) const {
        if (keys.empty())
            return otherwise;
        auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                     [](float moment, const Key& key) { return moment < key.time; });
        if (next == keys.begin())
            return next->value;
        const Key& last = *(next - 1);
        if (next == keys.end())
            return last.value;
        float share = (time - last.time) / (next->time - last.time);
        if (!isLinear)
            share = share * share * (3 - 2 * share);
        return last.value + (next->value - last.value) * share;
    }
};

struct Movement {
    int bone;
    Track turn, move, scale, opacity;
    std::vector<std::pair<float, int>> pictures; // by time
};

struct Animation {
    float length = 0;
    bool isLinear = false;
    std::vector<Movement> movements;
};

struct Bone {
    int parent = -1;
    Vec2 at;
    float turn = 0;
    Vec2 scale{1, 1};
    int picture = -1;
    Vec2 anchor{0.5f, 0.5f};
    float order = 0;
};

// A bone at one moment.
struct Posed {
    Transform place;
    int picture;
    float opacity;
};

// The content of a skeleton's files, shared by all nodes with the same files.
struct Figure {
    std::string sheetFile;      // its texture belongs to the nodes, and is dropped after the last of them
    std::vector<Rect> pictures; // in pixels of the sheet
    Size size;
    std::vector<Bone> bones; // parents first
    std::vector<int> drawingOrder;
    std::unordered_map<std::string, Animation> animations;
    Rect reach; // of all poses

    bool read(const std::string& file, const std::string& atlas);
    void pose(const Animation* animation, float time, std::vector<Posed>& posed) const;
    Rect areaOf(const Posed& bone, const Bone& setup) const;

private:
    bool readAtlas(const std::string& atlas);
    int pictureNamed(const std::string& name) const;
    Animation readAnimation(const Value& text, const std::unordered_map<std::string, int>& boneNames) const;
    void findReach();

    std::unordered_map<std::string, int> pictureNames;
};

Vec2 pair(const Value& list, Vec2 otherwise) {
    auto& numbers = list.asList();
    if (numbers.size() < 2)
        return otherwise;
    return {static_cast<float>(numbers[0].asDouble()), static_cast<float>(numbers[1].asDouble())};
}

Track readTrack(const Value& list) {
    Track track;
    for (const Value& entry : list.asList()) {
        auto number = [&](std::size_t i) {
            return i < entry.asList().size() ? static_cast<float>(entry.asList()[i].asDouble()) : 0.0f;
        };
        track.keys.push_back({number(0), {number(1), number(2)}});
    }
    return track;
}

bool Figure::readAtlas(const std::string& atlas) {
    std::istringstream text(Files::readText(atlas));
    text.imbue(std::locale::classic());
    std::string word, name;
    if (!(text >> word >> std::ws) || word != "picture" || !std::getline(text, name))
        return false;
    sheetFile = atlas.substr(0, atlas.rfind('/') + 1) + name;
    const auto sheet = Texture::load(sheetFile);
    for (Rect part; text >> name >> part.x >> part.y >> part.width >> part.height;) {
        pictureNames[name] = static_cast<int>(pictures.size());
        pictures.push_back(part);
    }
    return sheet != nullptr;
}

int Figure::pictureNamed(const std::string& name) const {
    auto found = pictureNames.find(name);
    if (found != pictureNames.end())
        return found->second;
    if (!name.empty())
        Log::once("A skeleton lacks the picture " + name);
    return -1;
}

bool Figure::read(const std::string& file, const std::string& atlas) {
    Value text = Json::read(Files::readText(file));
    if (text["bones"].asList().empty() || !readAtlas(atlas))
        return false;
    Vec2 extent = pair(text["size"], {});
    size = {extent.x, extent.y};

    std::unordered_map<std::string, int> names;
    for (const Value& entry : text["bones"].asList()) {
        int place = static_cast<int>(bones.size());
        Bone bone;
        if (auto parent = names.find(entry["parent"].asText()); parent != names.end())
            bone.parent = parent->second;
        bone.at = pair(entry["at"], bone.at);
        bone.turn = static_cast<float>(entry["turn"].asDouble());
        bone.scale = pair(entry["scale"], bone.scale);
        bone.picture = pictureNamed(entry["picture"].asText());
        bone.anchor = pair(entry["anchor"], bone.anchor);
        bone.order = static_cast<float>(entry["order"].isEmpty() ? place : entry["order"].asDouble());
        names[entry["name"].asText()] = place;
        bones.push_back(bone);
        drawingOrder.push_back(place);
    }
    std::stable_sort(drawingOrder.begin(), drawingOrder.end(),
                     [this](int a, int b) { return bones[a].order < bones[b].order; });
    for (auto& [name, animation] : text["animations"].asMap())
        animations[name] = readAnimation(animation, names);
    findReach();
    return true;
}

Animation Figure::readAnimation(const Value& text,
                                const std::unordered_map<std::string, int>& boneNames) const {
    Animation animation;
    animation.length = static_cast<float>(text["length"].asDouble());
    animation.isLinear = text["linear"].asBool();
    for (auto& [name, tracks] : text["bones"].asMap()) {
        auto bone = boneNames.find(name);
        if (bone == boneNames.end())
            continue;
        Movement movement{bone->second,
                          readTrack(tracks["turn"]),
                          readTrack(tracks["move"]),
                          readTrack(tracks["scale"]),
                          readTrack(tracks["opacity"]),
                          {}};
        for (const Value& key : tracks["picture"].asList())
            if (key.asList().size() == 2)
                movement.pictures.push_back(
                    {static_cast<float>(key.asList()[0].asDouble()), pictureNamed(key.asList()[1].asText())});
        animation.movements.push_back(std::move(movement));
    }
    return animation;
}

void Figure::pose(const Animation* animation, float time, std::vector<Posed>& posed) const {
    static std::vector<const Movement*> movements;
    movements.assign(bones.size(), nullptr);
    if (animation)
        for (auto& movement : animation->movements)
            movements[movement.bone] = &movement;

    posed.resize(bones.size());
    for (std::size_t i = 0; i < bones.size(); ++i) {
        const Bone& bone = bones[i];
        Vec2 at = bone.at, scale = bone.scale;
        float turn = bone.turn;
        posed[i].picture = bone.picture;
        posed[i].opacity = 255;
        if (const Movement* movement = movements[i]) {
            bool isLinear = animation->isLinear;
            at = at + movement->move.at(time, isLinear, {});
            turn += movement->turn.at(time, isLinear, {}).x;
            Vec2 factor = movement->scale.at(time, isLinear, {1, 1});
            scale = {scale.x * factor.x, scale.y * factor.y};
            posed[i].opacity = movement->opacity.at(time, isLinear, {255, 0}).x;
            if (!movement->pictures.empty())
                posed[i].picture = movement->pictures.front().second;
            for (auto& [moment, picture] : movement->pictures)
                if (moment <= time)
                    posed[i].picture = picture;
        }
        float angle = turn * std::numbers::pi_v<float> / 180, cosine = std::cos(angle),
              sine = std::sin(angle);
        Transform own{cosine * scale.x, -sine * scale.x, sine * scale.y, cosine * scale.y, at.x, at.y};
        posed[i].place = bone.parent < 0 ? own : posed[bone.parent].place * own;
    }
}

Rect Figure::areaOf(const Posed& bone, const Bone& setup) const {
    const Rect& picture = pictures[bone.picture];
    return {-setup.anchor.x * picture.width, -setup.anchor.y * picture.height, picture.width, picture.height};
}

void Figure::findReach() {
    constexpr int kMoments = 24;
    std::vector<Posed> posed;
    auto include = [&](const Animation* animation, float time) {
        pose(animation, time, posed);
        for (std::size_t i = 0; i < bones.size(); ++i)
            if (posed[i].picture >= 0)
                reach = reach.united(posed[i].place.apply(areaOf(posed[i], bones[i])));
    };
    include(nullptr, 0);
    for (auto& [name, animation] : animations)
        for (int i = 0; i <= kMoments; ++i)
            include(&animation, animation.length * i / kMoments);
    // Between the moments that were looked at, parts may swing a little further.
    float margin = std::max(reach.width, reach.height) / 10;
    reach = {reach.x - margin, reach.y - margin, reach.width + 2 * margin, reach.height + 2 * margin};
}

// Keeps each figure for the whole run, as its nodes come and go during play. Null, with one log line, when a
// file is missing or broken.
std::shared_ptr<const Figure> figureOf(const std::string& file, const std::string& atlas) {
    static auto& figures = *new std::unordered_map<std::string, std::shared_ptr<const Figure>>;
    auto& known = figures[Files::find(file) + '\n' + Files::find(atlas)];
    if (known)
        return known;
    auto figure = std::make_shared<Figure>();
    if (!figure->read(file, atlas)) {
        Log::once("Missing or broken skeleton: " + file);
        return nullptr;
    }
    known = figure;
    return figure;
}

} // namespace

struct Skeleton::Player {
    std::shared_ptr<const Figure> figure;
    std::shared_ptr<Texture> sheet;
    const Animation* pose = nullptr; // stays when the animation has ended
    float time = 0;

    std::string name; // of the animation started last; empty after `clear`
    bool isKnown = false;
    bool loops = false;
    int plays = 0; // counts the calls of play and clear
    float timeScale = 1;
    std::function<void(Skeleton&)> completion;
};

std::shared_ptr<Skeleton> Skeleton::create(const std::string& file, const std::string& atlas) {
    return makeNode<Skeleton>(file, atlas);
}

Skeleton::Skeleton() : player(std::make_unique<Player>()) {}

Skeleton::~Skeleton() = default;

bool Skeleton::init(const std::string& file, const std::string& atlas) {
    player->figure = figureOf(file, atlas);
    if (!player->figure || !(player->sheet = Texture::load(player->figure->sheetFile)))
        return false;
    setContentSize(player->figure->size);
    return true;
}

void Skeleton::play(const std::string& animation, bool loop) {
    Player& p = *player;
    auto found = p.figure->animations.find(animation);
    p.isKnown = found != p.figure->animations.end();
    if (p.isKnown) {
        p.pose = &found->second;
        p.time = 0;
    } else {
        Log::once("A skeleton lacks the animation " + animation);
    }
    p.name = animation;
    p.loops = loop && p.isKnown;
    ++p.plays;
    // The timer is set anew at each start, so that an animation never moves in the frame in which it starts.
    eachFrame("skeleton", [this](float seconds) { advance(seconds); });
}

void Skeleton::clear() {
    player->name.clear();
    ++player->plays;
    cancel("skeleton");
}

const std::string& Skeleton::playing() const {
    return player->name;
}

void Skeleton::setTimeScale(float scale) {
    player->timeScale = scale;
}

void Skeleton::setCompletion(std::function<void(Skeleton&)> completion) {
    player->completion = std::move(completion);
}

void Skeleton::advance(float seconds) {
    Player& p = *player;
    int play = p.plays;
    float length = p.isKnown ? p.pose->length : 0;
    if (p.isKnown)
        p.time += seconds * p.timeScale;
    if (p.isKnown && p.time < length)
        return;

    int rounds = 1;
    if (p.loops) {
        // An animation without a length makes one round a frame.
        rounds = length > 0.001f ? static_cast<int>(p.time / length) : 1;
        p.time = length > 0.001f ? std::fmod(p.time, length) : 0;
    } else {
        p.time = p.isKnown ? length : p.time;
        cancel("skeleton");
    }
    // The completion may start another animation, which ends this loop, or remove the node.
    for (; rounds > 0 && p.plays == play && p.completion && isRunning(); --rounds) {
        auto call = p.completion;
        call(*this);
    }
}

void Skeleton::setAnchor(Vec2) {}

void Skeleton::draw(DrawList& list, const Transform& toWindow) {
    const Figure& figure = *player->figure;
    static std::vector<Posed> posed;
    figure.pose(player->pose, player->time, posed);
    for (int i : figure.drawingOrder) {
        const Posed& bone = posed[i];
        if (bone.picture < 0 || bone.opacity <= 0)
            continue;
        ColorAlpha color = colorAlpha();
        color.alpha = static_cast<std::uint8_t>(color.alpha * std::min(bone.opacity, 255.0f) / 255 + 0.5f);
        list.addPicture(player->sheet.get(), toWindow * bone.place, figure.areaOf(bone, figure.bones[i]),
                        player->sheet->shareOf(figure.pictures[bone.picture]), color);
    }
}

bool Skeleton::drawnArea(Rect& area) const {
    area = player->figure->reach;
    return true;
}
