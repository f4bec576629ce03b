#include "ui/Objects.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "data/records/DBFighterInfo.h"
#include "data/records/DBMyProduct.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Skeleton.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Input.h"

#include <algorithm>

namespace {

std::string iconFile(int productId, const std::string& ageSuffix) {
    std::string folder = GameApplication::directoryForProduct(productId);
    if (!folder.ends_with('/')) // the folder of downloaded art comes without a slash
        folder += '/';
    return folder + "i" + std::to_string(productId) + ageSuffix + ".png";
}

} // namespace

int Objects::productLevel(const DBMyProduct& product) {
    return product.myLevel;
}

int Objects::productAgeLevel(int level, const DBFighterInfo& info) {
    if (level < TagManager::getAdultAgeLevelOf(&info))
        return kYoung;
    return level < TagManager::getLegendaryAgeLevelOf(&info) ? kAdult : kLegendary;
}

std::string Objects::prductAgeSuffix(int level, const DBFighterInfo& info) {
    const int age = productAgeLevel(level, info);
    return age == kYoung ? "a" : age == kAdult ? "b" : "c";
}

std::string Objects::productIcon(int productId) {
    return productId == 0 ? Folders::kImagesButton + "btn-league.png" : iconFile(productId, "b");
}

std::string Objects::productFace(int productId) {
    return Folders::kReplaceSkeletalAnimationAnimalFrontFace + "pi" + std::to_string(productId) + "b.png";
}

std::string Objects::productIcon(const DBMyProduct* product) {
    if (!product)
        return productIcon(0);
    return productIcon(productLevel(*product), *DBFighterInfo::getFighterInfo(product->productId));
}

std::string Objects::productIcon(int level, const DBFighterInfo& info) {
    return iconFile(info.productId, prductAgeSuffix(level, info));
}

std::shared_ptr<Skeleton> Objects::loadSkeleton(const std::string& folder, int id,
                                                const std::string& letter) {
    const std::string file = folder + std::to_string(id) + "/" + std::to_string(id) + letter;
    return Skeleton::create(file + ".json", file + ".atlas");
}

bool Objects::checkSpriteTouch(const Sprite& sprite, Vec2 point) {
    Vec2 place = sprite.fromWindow(point);
    Size size = sprite.contentSize();
    return place.x > 0 && place.x < size.width && place.y > 0 && place.y < size.height;
}

bool Objects::detect_alpha(const Sprite& sprite, const Touch& touch, const std::string& file) {
    const auto texture = Texture::load(file); // the sprite keeps it in memory
    if (!texture)
        return false;
    const Bitmap& picture = texture->pixels();
    Vec2 place = sprite.fromWindow(touch.location);
    int column = std::max(static_cast<int>(place.x), 0) % picture.width;
    int row = std::max(static_cast<int>(picture.height - place.y), 0) % picture.height;
    const std::uint8_t* pixel = &picture.pixels[4 * (static_cast<std::size_t>(row) * picture.width + column)];
    return std::all_of(pixel, pixel + 4, [](std::uint8_t byte) { return byte != 0; });
}

std::string Objects::progressBarTimeString(int seconds) {
    auto text = [](int value, const char* unit) { return std::to_string(value) + unit; };
    if (seconds >= 86400)
        return text(seconds / 86400, "d ") + text(seconds % 86400 / 3600, "h");
    if (seconds >= 3600)
        return text(seconds / 3600, "h ") + text(seconds % 3600 / 60, "m");
    if (seconds >= 60)
        return text(seconds / 60, "m ") + text(seconds % 60, "s");
    return text(seconds, "s");
}
