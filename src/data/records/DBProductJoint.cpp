#include "data/records/DBProductJoint.h"

#include "core/Numbers.h"
#include "engine/system/Log.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

namespace {

// A figure whose row has been read, with what has been parsed of it so far.
struct Rig {
    DBProductJoint::Pointer row;
    std::shared_ptr<const ProductJoint> joints;
    std::shared_ptr<const ProductAnimation> animations;
};

DBProductJoint::Pointer readRow(int productId, const std::string& age) {
    return DBProductJoint::first("WHERE productid=? AND age=?", productId, age);
}

// Null when there is no such row. The next request asks the database again.
Rig* findRig(int productId, const std::string& age) {
    static std::map<std::pair<int, std::string>, Rig> rigs;
    const auto key = std::make_pair(productId, age);
    if (const auto known = rigs.find(key); known != rigs.end())
        return &known->second;
    auto row = readRow(productId, age);
    if (!row)
        return nullptr;
    return &rigs.emplace(key, Rig{std::move(row), nullptr, nullptr}).first->second;
}

std::vector<std::string> cut(const std::string& text, const std::string& word) {
    return GameApplication::componentsSeparatedByWord(text, word);
}

int intAt(const std::vector<std::string>& fields, std::size_t i, int fallback) {
    return i < fields.size() ? Numbers::toInt(fields[i], fallback) : fallback;
}

float floatAt(const std::vector<std::string>& fields, std::size_t i, float fallback) {
    return i < fields.size() ? Numbers::toFloat(fields[i], fallback) : fallback;
}

// Hangs a part on the body if its parent does not exist, or if it hangs on itself through others.
void mendParents(std::vector<PartJoint>& parts, const std::string& figure) {
    const int count = static_cast<int>(parts.size());
    const auto exists = [count](int part) { return part >= 0 && part < count; };
    for (int i = 0; i < count; ++i) {
        int above = parts[i].parent;
        const bool isLost = above != -1 && !exists(above);
        for (int steps = 0; exists(above) && above != i && steps < count; ++steps)
            above = parts[above].parent;
        if (!isLost && above != i)
            continue;
        Log::line("Figure " + figure + ": part " + std::to_string(i + 1) + " has no parent to hang from");
        parts[i].parent = -1;
    }
}

// A field that holds a text in place of a number keeps its default.
void reportWords(const std::string& fields, const std::string& figure, const std::string& place) {
    if (std::ranges::any_of(
            GameApplication::componentsSeparatedByString(fields, " ,#"),
            [](const auto& field) { return !field.empty() && std::isnan(Numbers::toFloat(field, NAN)); }))
        Log::once("Figure " + figure + ": " + place + " has a text in place of a number");
}

std::string partName(std::size_t index) {
    return "part " + std::to_string(index + 1);
}

// Makes the frames of each part's poses rise and stay within the sequence.
void mendFrames(ProductAnimation::Sequence& sequence, const std::string& figure) {
    if (sequence.frames < 1)
        sequence.frames = 1;
    for (std::size_t part = 0; part < sequence.parts.size(); ++part) {
        int last = 0;
        for (auto& pose : sequence.parts[part]) {
            const int frame = std::clamp(pose.frame, last, std::max(sequence.frames, last));
            if (frame != pose.frame && pose.frame != 0)
                Log::line("Figure " + figure + ": a pose of part " + std::to_string(part + 1) +
                          " stands out of order");
            last = pose.frame = frame;
        }
    }
}

std::string nameOf(const DBProductJoint& row) {
    return std::to_string(row.productId) + row.age;
}

} // namespace

const Table<DBProductJoint>& DBProductJoint::table() {
    using Row = DBProductJoint;
    static const Table<Row> table(&GameApplication::jointsDatabase, "product_joint",
                                  {{"productid", &Row::productId},
                                   {"age", &Row::age, ""},
                                   {"parts", &Row::parts, ""},
                                   {"animations", &Row::animations, ""},
                                   {"frames", &Row::frames, ""},
                                   {"distance", &Row::distance, ""},
                                   {"scale", &Row::scale, ""},
                                   {"c1", &Row::c1, ""},
                                   {"c2", &Row::c2, ""},
                                   {"c3", &Row::c3, ""},
                                   {"c4", &Row::c4, ""},
                                   {"c5", &Row::c5, ""}});
    return table;
}

DBProductJoint::Pointer DBProductJoint::create(int productId, const std::string& age, bool fresh) {
    Pointer row;
    if (fresh)
        row = readRow(productId, age);
    else if (const Rig* rig = findRig(productId, age))
        row = rig->row;
    return row ? row : missing();
}

bool DBProductJoint::updateDatabase(int id, const std::string& oldAge,
                                    const std::shared_ptr<Database>& database) {
    Query query(database, table().statements.update + " AND age=?");
    bindColumns(query);
    return query.bind(id).bind(oldAge).run();
}

std::shared_ptr<const ProductJoint> DBProductJoint::readJointData(int productId, const std::string& age) {
    Rig* rig = findRig(productId, age);
    if (!rig || rig->joints)
        return rig ? rig->joints : nullptr;
    auto joints = std::make_shared<ProductJoint>();
    for (const std::string& part : cut(rig->row->parts, " part "))
        if (!part.empty()) {
            reportWords(part, nameOf(*rig->row), partName(joints->parts.size()));
            joints->parts.push_back(jointFromString(part));
        }
    reportWords(rig->row->c1, nameOf(*rig->row), "c1");
    mendParents(joints->parts, nameOf(*rig->row));
    joints->scale = rig->row->scale;
    joints->c1 = rig->row->c1;
    return rig->joints = joints;
}

std::shared_ptr<const ProductAnimation> DBProductJoint::readAnimData(int productId, const std::string& age) {
    Rig* rig = findRig(productId, age);
    if (!rig || rig->animations)
        return rig ? rig->animations : nullptr;
    const auto frames = GameApplication::componentsSeparatedByString(rig->row->frames, ",");
    const auto distances = GameApplication::componentsSeparatedByString(rig->row->distance, ",");
    const auto movements = cut(rig->row->animations, " seq ");
    reportWords(rig->row->frames + "," + rig->row->distance, nameOf(*rig->row), "a sequence");
    auto animation = std::make_shared<ProductAnimation>();
    // A sequence is there when its length and distance are known; without poses it ends at once.
    for (std::size_t number = 0; number < std::min(frames.size(), distances.size()); ++number) {
        auto& sequence = animation->sequences.emplace_back();
        sequence.frames = intAt(frames, number, 1);
        sequence.distance = intAt(distances, number, 0);
        if (number >= movements.size())
            continue;
        for (const std::string& part : cut(movements[number], " part ")) {
            reportWords(part, nameOf(*rig->row), partName(sequence.parts.size()));
            auto& poses = sequence.parts.emplace_back();
            for (const std::string& pose : cut(part, " # "))
                poses.push_back(frameFromString(pose));
        }
        mendFrames(sequence, nameOf(*rig->row));
    }
    return rig->animations = animation;
}

PartJoint DBProductJoint::jointFromString(const std::string& text) {
    const auto fields = cut(text, " ");
    const PartJoint none;
    return {intAt(fields, 0, none.parent), floatAt(fields, 1, none.anchorX), floatAt(fields, 2, none.anchorY),
            floatAt(fields, 3, none.x),    floatAt(fields, 4, none.y),       intAt(fields, 5, none.z)};
}

ProductAnimationFrame DBProductJoint::frameFromString(const std::string& text) {
    const auto fields = cut(text, " ");
    const ProductAnimationFrame none;
    return {intAt(fields, 0, none.frame),     floatAt(fields, 1, none.x),
            floatAt(fields, 2, none.y),       floatAt(fields, 3, none.scaleX),
            floatAt(fields, 4, none.scaleY),  floatAt(fields, 5, none.rotation),
            floatAt(fields, 6, none.opacity), intAt(fields, 7, 0) != 0};
}
