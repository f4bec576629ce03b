#pragma once

#include "engine/draw/Snapshot.h"
#include "engine/system/Files.h"
#include "engine/tree/Node.h"
#include "engine/tree/Screen.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <set>
#include <string>

// What the player in a test has seen. With PICTURES=folder in the environment, a picture of each thing is
// saved in that folder when the thing is first seen.
class Album {
public:
    bool has(const std::string& what) const { return seen.contains(what); }

    void add(const std::string& what) {
        const char* const folder = std::getenv("PICTURES");
        if (!seen.insert(what).second || !folder)
            return;
        EXPECT_TRUE(Files::createFolder(folder)) << folder;
        const auto scene = Weak<Node>(Screen::scene()).lock();
        const std::string to =
            std::string(folder) + "/" + std::to_string(100 + seen.size()) + " " + what + ".png";
        saveSnapshot({scene}, Screen::size().width, Screen::size().height, what,
                     [to](const std::string& path) { static_cast<void>(Files::copy(path, to)); });
    }

private:
    std::set<std::string> seen;
};
