#pragma once

#include "data/records/Record.h"

#include <memory>
#include <string>
#include <vector>

// One part of a jointed figure, and how it hangs from another.
struct PartJoint {
    int parent = -1; // index into `ProductJoint::parts`, or -1 for the body itself
    float anchorX = 0.5f, anchorY = 0.5f;
    float x = 0, y = 0; // from the parent part's anchor point
    int z = 0;
};

// The pose of one part at one frame of a sequence.
struct ProductAnimationFrame {
    int frame = 0;
    float x = 0, y = 0;
    float scaleX = 1, scaleY = 1;
    float rotation = 0;   // degrees
    float opacity = 1;    // 0 to 1
    bool longWay = false; // the turn towards this pose takes the longer way round
};

// The parts of a figure, in the order in which its pictures are numbered.
struct ProductJoint {
    std::vector<PartJoint> parts;
    std::string scale; // size at which battles draw it, in per cent
    std::string c1;    // scale of the positions: at 50 they are in pixels of the pictures
};

// The movements of a figure.
struct ProductAnimation {
    struct Sequence {
        int frames = 1;
        int distance = 0;                                      // how far the body walks
        std::vector<std::vector<ProductAnimationFrame>> parts; // poses of each part
    };
    std::vector<Sequence> sequences;
};

// A row of the rig database: a creature or an effect at one age, "a", "b" or "c". Rows are read and parsed
// once; nothing in the game writes them.
class DBProductJoint : public Record<DBProductJoint> {
public:
    int productId = 0;
    std::string age;
    std::string parts, animations, frames, distance, scale;
    std::string c1, c2, c3, c4, c5;

    static const Table<DBProductJoint>& table();

    // Never null: without a row the product id is 0 and all texts are empty. A `fresh` record is read from
    // the file now, and the caller may change it.
    static Pointer create(int productId, const std::string& age, bool fresh = false);
    static Pointer create() { return Record::create(); }

    // Product id and age together identify a row; `deleteDatabase` removes all ages.
    bool insertIntoDatabase(const std::shared_ptr<Database>& database) {
        return insertIntoDatabaseWithPk(database);
    }
    bool updateDatabase(int id, const std::string& oldAge, const std::shared_ptr<Database>& database);

    // Null when there is no row.
    static std::shared_ptr<const ProductJoint> readJointData(int productId, const std::string& age);
    static std::shared_ptr<const ProductAnimation> readAnimData(int productId, const std::string& age);

    static PartJoint jointFromString(const std::string& text);
    static ProductAnimationFrame frameFromString(const std::string& text);
};
