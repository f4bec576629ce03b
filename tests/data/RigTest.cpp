#include "data/records/DBProductJoint.h"
#include "support/TestGame.h"

#include <gtest/gtest.h>

namespace {

constexpr char kRigs[] = R"sql(
    CREATE TABLE product_joint (productid INTEGER, age TEXT, parts TEXT, animations TEXT, frames TEXT,
                                distance TEXT, scale TEXT, c1 TEXT, c2 TEXT, c3 TEXT, c4 TEXT, c5 TEXT);
    INSERT INTO product_joint (productid, age, parts, animations, frames, distance, scale) VALUES
        (7, 'a', '-1 0.5 0.5 0 0 1 part 0 0.5 0.2 10 -20 2 part 2 part ',
         '0 # 12 4 -3 part 5 1 2 3 4 90 0.5 1 seq ', '12,20', '0,30', '80'),
        (7, 'b', '', '', '', '', '90');)sql";

class Rigs : public testing::Test {
protected:
    Rigs() { game.jointsDatabase = TestGame::make("rigs.sqlite", kRigs); }
    TestGame game;
};

} // namespace

TEST_F(Rigs, AreReadFromTheirTexts) {
    const auto& parts = DBProductJoint::readJointData(7, "a")->parts;
    ASSERT_EQ(parts.size(), 3u);
    const auto fields = [](const PartJoint& p) {
        return std::tuple(p.parent, p.anchorX, p.anchorY, p.x, p.y, p.z);
    };
    EXPECT_EQ(fields(parts[1]), fields({0, 0.5f, 0.2f, 10, -20, 2}));
    EXPECT_EQ(fields(parts[2]), fields({})); // its text names the part as its own parent

    const auto& sequences = DBProductJoint::readAnimData(7, "a")->sequences;
    ASSERT_EQ(sequences.size(), 2u);
    const auto pose = [](const ProductAnimationFrame& f) {
        return std::tuple(f.frame, f.x, f.y, f.scaleX, f.scaleY, f.rotation, f.opacity, f.longWay);
    };
    EXPECT_EQ(pose(sequences[0].parts.at(0).at(1)), pose({12, 4, -3}));
    EXPECT_EQ(pose(sequences[0].parts.at(1).at(0)), pose({5, 1, 2, 3, 4, 90, 0.5f, true}));
    EXPECT_EQ(pose(sequences[1].parts.at(0).at(0)), pose({}));
    EXPECT_EQ(sequences[1].frames, 20);
    EXPECT_EQ(sequences[1].distance, 30);
}

TEST_F(Rigs, AreKeptOnceTheyAreFound) {
    EXPECT_EQ(DBProductJoint::readJointData(7, "c"), nullptr);
    const auto kept = DBProductJoint::create(7, "b"), fresh = DBProductJoint::create(7, "b", true);
    fresh->age = "c";
    ASSERT_TRUE(fresh->updateDatabase(7, "b", game.jointsDatabase));
    EXPECT_EQ(DBProductJoint::create(7, "b"), kept);
    EXPECT_EQ(DBProductJoint::create(7, "c")->scale, "90");
    EXPECT_EQ(DBProductJoint::create(7, "a")->scale, "80");
}
