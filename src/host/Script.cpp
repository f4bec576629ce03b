#include "host/Script.h"

#include "engine/system/Files.h"
#include "engine/system/Log.h"

#include <algorithm>
#include <filesystem>
#include <iomanip>
#include <locale>
#include <sstream>

namespace {

constexpr double kTapTime = 0.05;
constexpr double kMoveInterval = 1 / 60.0;

} // namespace

Script Script::read(const std::string& path) {
    Script script;
    std::string file = std::filesystem::absolute(path);
    if (!Files::exists(file)) {
        Log::line("Missing script: " + path);
        return script;
    }
    std::istringstream text(Files::readText(file));
    std::string line;
    for (int number = 1; std::getline(text, line); ++number) {
        line.erase(std::min(line.find('#'), line.size()));
        if (line.find_first_not_of(" \t\r") != std::string::npos && !script.add(line))
            Log::line(path + ":" + std::to_string(number) + ": not understood: " + line);
    }
    std::stable_sort(script.inputs.begin(), script.inputs.end(),
                     [](const Input& a, const Input& b) { return a.time < b.time; });
    return script;
}

bool Script::add(const std::string& line) {
    std::istringstream words(line);
    words.imbue(std::locale::classic());
    Input input;
    std::string command;
    if (!(words >> input.time >> command))
        return false;
    auto put = [&](Kind kind, double after = 0) {
        inputs.push_back(input);
        inputs.back().kind = kind;
        inputs.back().time += after;
    };
    auto readFinger = [&] { return (words >> std::ws).eof() || words >> input.finger; };

    if (command == "tap" || command == "down" || command == "move") {
        if (!(words >> input.place.x >> input.place.y) || !readFinger())
            return false;
        put(command == "move" ? Kind::Move : Kind::Down);
        if (command == "tap")
            put(Kind::Up, kTapTime);
    } else if (command == "up") {
        if (!readFinger())
            return false;
        put(Kind::Up);
    } else if (command == "drag") {
        Vec2 from, to;
        double seconds = 0;
        if (!(words >> from.x >> from.y >> to.x >> to.y >> seconds) || seconds <= 0 || !readFinger())
            return false;
        input.place = from;
        put(Kind::Down);
        for (int i = 1; i * kMoveInterval < seconds; ++i) {
            input.place = from + (to - from) * static_cast<float>(i * kMoveInterval / seconds);
            put(Kind::Move, i * kMoveInterval);
        }
        input.place = to;
        put(Kind::Move, seconds);
        put(Kind::Up, seconds);
    } else if (command == "host" || command == "remote") {
        for (std::string word; words >> std::quoted(word);)
            input.words.push_back(word);
        if (input.words.size() < 2)
            return false;
        put(command == "host" ? Kind::Host : Kind::Remote);
    } else if (command == "open" || command == "buy" || command == "level") {
        if (!(words >> input.number))
            return false;
        put(command == "open" ? Kind::Open : command == "buy" ? Kind::Buy : Kind::Level);
    } else if (command == "wheel") {
        if (!(words >> input.number))
            return false;
        put(Kind::Wheel);
    } else if (command == "walk") {
        put(Kind::Walk);
    } else if (command == "back") {
        put(Kind::Back);
    } else if (command == "background") {
        put(Kind::Background);
    } else if (command == "foreground") {
        put(Kind::Foreground);
    } else if (command == "quit") {
        put(Kind::Quit);
    } else {
        return false;
    }
    return words.eof() || (words >> std::ws).eof();
}

std::vector<Script::Input> Script::take(double time) {
    std::size_t first = next;
    while (next < inputs.size() && inputs[next].time <= time + 1e-6)
        ++next;
    return {inputs.begin() + first, inputs.begin() + next};
}
