#include "host/Options.h"

#include "engine/system/TakeNumber.h"

#include "ui/Objects.h"

#include <algorithm>
#include <numeric>
#include <string_view>
#include <utility>

namespace {

// Numbers with single characters between them, such as "640x960": `separators` has one for each gap.
template <class Number>
bool readNumbers(std::string_view text, std::string_view separators, std::vector<Number>& numbers) {
    for (std::size_t i = 0; i <= separators.size(); ++i) {
        const auto number = takeNumber<Number>(text);
        if (!number)
            return false;
        numbers.push_back(*number);
        if (i == separators.size())
            break;
        if (text.empty() || text.front() != separators[i])
            return false;
        text.remove_prefix(1);
    }
    return text.empty();
}

template <class Number> std::optional<Number> readNumber(std::string_view text) {
    std::vector<Number> numbers;
    return readNumbers(text, "", numbers) ? std::optional(numbers.front()) : std::nullopt;
}

bool readSize(const std::string& text, Options& options) {
    std::vector<int> numbers;
    if (!readNumbers(text, "x", numbers) || std::min(numbers[0], numbers[1]) < 1 ||
        std::max(numbers[0], numbers[1]) > 8192)
        return false;
    options.size = {static_cast<float>(numbers[0]), static_cast<float>(numbers[1])};
    return true;
}

bool readSafeArea(const std::string& text, Options& options) {
    std::vector<float> numbers;
    if (!readNumbers(text, ",,x", numbers))
        return false;
    options.safeArea = Rect{numbers[0], numbers[1], numbers[2], numbers[3]};
    return numbers[2] > 0 && numbers[3] > 0;
}

bool readSpeed(const std::string& text, Options& options) {
    auto speed = text == "max" ? 0.0 : readNumber<double>(text);
    options.speed = speed.value_or(0);
    return text == "max" || options.speed > 0;
}

bool readUntil(const std::string& text, Options& options) {
    options.until = readNumber<double>(text);
    return options.until && *options.until >= 0;
}

bool readSeed(const std::string& text, Options& options) {
    options.seed = readNumber<std::uint32_t>(text);
    return options.seed.has_value();
}

bool readClock(const std::string& text, Options& options) {
    options.clock = readNumber<std::int32_t>(text);
    return options.clock.has_value();
}

bool readAge(const std::string& text, Options& options) {
    options.age = text == "a" ? Objects::kYoung : text == "b" ? Objects::kAdult : Objects::kLegendary;
    return text == "a" || text == "b" || text == "c";
}

bool readSequence(const std::string& text, Options& options) {
    options.sequence = readNumber<int>(text).value_or(-1);
    return options.sequence >= 0;
}

bool readPicture(const std::string& text, Options& options) {
    auto split = text.find('=');
    if (split == std::string::npos || split + 1 == text.size())
        return false;
    std::string_view times(text.data(), split);
    Options::Picture picture;
    bool good =
        readNumbers(times, std::string(std::count(times.begin(), times.end(), ','), ','), picture.times);
    picture.path = text.substr(split + 1);
    options.pictures.push_back(picture);
    return good && std::is_sorted(picture.times.begin(), picture.times.end());
}

template <auto field> bool readText(const std::string& text, Options& options) {
    options.*field = text;
    return !text.empty();
}

struct Option {
    std::string_view name;
    std::string_view value; // what stands after the name; empty for a switch
    std::string_view help;
    bool (*read)(const std::string&, Options&);
};

constexpr Option kOptions[] = {
    {"--size", "640x960", "pixels of the window", readSize},
    {"--safe-area", "0,60,640x840", "part without cut-outs: left, bottom, width, height", readSafeArea},
    {"--language", "en", "language of the device", readText<&Options::language>},
    {"--data", "FOLDER", "where the game writes", readText<&Options::dataFolder>},
    {"--assets", "FOLDER", "pictures, sounds and texts of the game", readText<&Options::assetFolder>},
    {"--host", "FILE", "remote settings and answers of the host app; read again when it changes",
     readText<&Options::hostFile>},
    {"--trace", "", "print each call of the host app: analytics events, ads, rating",
     [](const std::string&, Options& options) { return options.trace = true; }},
    {"--outlines", "", "draw the shapes of the physics above the scene",
     [](const std::string&, Options& options) { return options.outlines = true; }},
    {"--script", "FILE", "touches and keys with their times", readText<&Options::script>},
    {"--until", "SECONDS", "end then; a script without it plays on, even after the last picture", readUntil},
    {"--picture", "1.5=FILE.png", "save a picture of that moment; 1,1.5,2=FILE.png: a strip", readPicture},
    {"--speed", "FACTOR", "2: twice as fast; max: as fast as it goes", readSpeed},
    {"--seed", "NUMBER", "chance goes the same way each time", readSeed},
    {"--clock", "SECONDS", "the wall clock begins there, since 1970, and moves with the frames", readClock},
    {"--gallery", "NAME", "show one screen, creature or effect; \"list\" prints all names",
     readText<&Options::gallery>},
    {"--age", "b", "of the gallery's creature: a, b or c; else all three", readAge},
    {"--sequence", "2", "that the gallery's creature plays", readSequence},
    {"--sample", "", "show the sample scene instead of the game",
     [](const std::string&, Options& options) { return options.sample = true; }},
    {"--help", "", "print this", [](const std::string&, Options& options) { return options.help = true; }},
};

// How many letters differ, are missing or are too many.
std::size_t distance(std::string_view a, std::string_view b) {
    std::vector<std::size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 1; i <= a.size(); ++i) {
        std::size_t corner = std::exchange(row[0], i);
        for (std::size_t j = 1; j <= b.size(); ++j) {
            std::size_t changed = corner + (a[i - 1] != b[j - 1]);
            corner = row[j];
            row[j] = std::min({changed, row[j] + 1, row[j - 1] + 1});
        }
    }
    return row.back();
}

} // namespace

std::vector<std::string> nearestNames(const std::string& name, std::vector<std::string> candidates,
                                      std::size_t count) {
    std::ranges::stable_sort(candidates, {}, [&](const std::string& other) { return distance(other, name); });
    candidates.resize(std::min(count, candidates.size()));
    return candidates;
}

std::string Options::helpText() {
    std::string text = "usage: ./run [OPTION...]\n";
    for (const Option& option : kOptions) {
        std::string line = "  " + std::string(option.name) + " " + std::string(option.value);
        line.resize(std::max<std::size_t>(line.size() + 1, 28), ' ');
        text += line + std::string(option.help) + "\n";
    }
    return text + "A script has lines such as \"1.5 tap 320 480\"; src/host/Script.h lists them all.\n";
}

std::string readOptions(const std::vector<std::string>& arguments, Options& options) {
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        // "--size=640x960" is as good as "--size 640x960".
        std::string name = arguments[i] == "-h" ? "--help" : arguments[i].substr(0, arguments[i].find('='));
        auto option = std::find_if(std::begin(kOptions), std::end(kOptions),
                                   [&](const Option& candidate) { return candidate.name == name; });
        if (option == std::end(kOptions)) {
            auto nearest = std::min_element(std::begin(kOptions), std::end(kOptions), [&](auto& a, auto& b) {
                return distance(a.name, name) < distance(b.name, name);
            });
            return "Unknown option " + name + ": did you mean " + std::string(nearest->name) + "?";
        }
        std::string value;
        if (name.size() < arguments[i].size())
            value = arguments[i].substr(name.size() + 1);
        else if (!option->value.empty() && i + 1 < arguments.size())
            value = arguments[++i];
        if (option->value.empty() != value.empty() || !option->read(value, options))
            return "Write " + std::string(option->name) +
                   (option->value.empty() ? " without a value" : " " + std::string(option->value)) +
                   (value.empty() ? "" : ", not " + value);
    }
    return {};
}
