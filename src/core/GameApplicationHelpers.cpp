// The helpers that the application object offers to everyone: texts, files, prices.
#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "core/Split.h"
#include "engine/system/Files.h"
#include "engine/tree/Node.h"

#include <algorithm>
#include <map>

std::vector<std::string> GameApplication::componentsSeparatedByString(const std::string& text,
                                                                      const std::string& characters) {
    return splitAtAny(text, characters);
}

std::vector<std::string> GameApplication::componentsSeparatedByWord(const std::string& text,
                                                                    const std::string& word) {
    return splitAtWord(text, word);
}

std::string GameApplication::capitalizeWord(std::string text) {
    for (char& c : text)
        if (c >= 'a' && c <= 'z')
            c = static_cast<char>(c - 'a' + 'A');
    return text;
}

std::string GameApplication::replaceAll(std::string text, const std::string& from, const std::string& to) {
    if (from.empty())
        return text;
    for (std::size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size())
        text.replace(at, from.size(), to);
    return text;
}

bool GameApplication::isFileExists(const std::string& path) {
    return Files::exists(path);
}

std::string GameApplication::directoryForProduct(int productId) {
    const std::string id = std::to_string(productId);
    const std::string folder = Folders::kReplaceSkeletalAnimationAnimal + id + "/";
    return isFileExists(folder + id + "a.png") ? folder : documentDirectoryForProduct(productId);
}

std::string GameApplication::documentDirectoryForProduct(int productId) {
    return Files::writableFolder() + std::to_string(productId);
}

std::string GameApplication::getBackSound() {
    return Folders::kReplaceSound + "bg-music-idle-games.mp3";
}

// "{{2,3},{40,50}}"
static Rect rectFromText(std::string text) {
    std::erase_if(text, [](char c) { return c == '{' || c == '}'; });
    const auto numbers = GameApplication::componentsSeparatedByString(text, ",");
    if (numbers.size() < 4)
        return {};
    return {Numbers::toFloat(numbers[0]), Numbers::toFloat(numbers[1]), Numbers::toFloat(numbers[2]),
            Numbers::toFloat(numbers[3])};
}

Rect GameApplication::getRectForPngImage(const std::string& plist, const std::string& frameName) {
    static std::map<std::string, std::map<std::string, Rect>> sheets;
    const auto [sheet, isNew] = sheets.try_emplace(plist);
    if (isNew) {
        ValueMap content = Files::readPlist(plist);
        for (const auto& [name, frame] : content["frames"].asMap())
            sheet->second.emplace(name, rectFromText(frame["frame"].asText()));
    }
    const auto frame = sheet->second.find(frameName);
    return frame == sheet->second.end() ? Rect{} : frame->second;
}

bool GameApplication::isContainObject(const Node* parent, const Node* child) {
    return parent && child && child->parent() == parent;
}

std::string GameApplication::getBucksOnlyPrice(const std::string& price, int gems) {
    constexpr int kCoins = 1, kGems = 3;
    std::string result;
    for (ResourceEntry entry : readResourceList(price)) {
        if (entry.id == kCoins)
            entry = {kGems, gems, entry.hasMore};
        if (entry.amount == 0 || entry.hasMore)
            continue;
        if (!result.empty())
            result += ";";
        result += std::to_string(entry.id) + "," + std::to_string(entry.amount);
    }
    return result;
}
