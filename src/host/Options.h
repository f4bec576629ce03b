#pragma once

#include "engine/tree/Geometry.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

// What the command line of the Linux launcher asks for.
struct Options {
    // Pictures of the moments `times`, side by side in one file.
    struct Picture {
        std::vector<double> times;
        std::string path;
    };

    Size size{640, 960};
    std::optional<Rect> safeArea;
    std::string language = "en";
    std::string dataFolder; // empty: the player's own, but a new one for the gallery and `playsByItself`
    std::string assetFolder;
    std::string hostFile;
    std::string script;
    std::optional<double> until;
    std::vector<Picture> pictures;
    double speed = 1; // 0: as fast as it goes
    std::optional<std::uint32_t> seed;
    std::optional<std::int32_t> clock;
    std::string gallery;    // the name of what it shows; empty: the game
    std::optional<int> age; // of the gallery's creature, such as `Objects::kYoung`
    int sequence = 0;
    bool trace = false;
    bool outlines = false;
    bool sample = false;
    bool help = false;

    // A run that plays by itself takes frames of equal length, so that it goes the same way each time.
    bool playsByItself() const { return !script.empty() || !pictures.empty() || until; }

    static std::string helpText();
};

// The candidates that are spelled most like `name`, the nearest first.
std::vector<std::string> nearestNames(const std::string& name, std::vector<std::string> candidates,
                                      std::size_t count);

// Fills `options`, or returns one line that tells what is wrong.
[[nodiscard]] std::string readOptions(const std::vector<std::string>& arguments, Options& options);
