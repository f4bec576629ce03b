#include "engine/draw/Texture.h"

#include "engine/draw/GlyphSheet.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"

#include <stb_image.h>
#include <stb_image_write.h>

#include <algorithm>
#include <atomic>
#include <unordered_map>

namespace {

constexpr std::size_t kMostEdits = 256;

std::atomic<int> live = 0;
std::atomic<std::size_t> bytes = 0;
int loads = 0;

// By absolute path, for the main thread only.
std::unordered_map<std::string, std::shared_ptr<Texture>>& cache() {
    static auto& textures = *new std::unordered_map<std::string, std::shared_ptr<Texture>>;
    return textures;
}

} // namespace

Texture::Texture(Bitmap content) : bitmap(std::move(content)) {
    ++live;
    bytes += bitmap.pixels.size();
}

Texture::~Texture() {
    --live;
    bytes -= bitmap.pixels.size();
}

int Texture::liveCount() {
    return live;
}

std::size_t Texture::liveBytes() {
    return bytes;
}

std::shared_ptr<Texture> Texture::fromBitmap(Bitmap bitmap) {
    return std::shared_ptr<Texture>(new Texture(std::move(bitmap)));
}

std::shared_ptr<Texture> Texture::load(const std::string& path) {
    const std::string file = Files::find(path);
    auto known = cache().find(file);
    if (known == cache().end()) {
        Bitmap bitmap;
        if (file.empty() || !decode(file, bitmap)) {
            Log::once((file.empty() ? "Missing picture: " : "Broken picture: ") + path);
            return nullptr;
        }
        known = cache().emplace(file, fromBitmap(std::move(bitmap))).first;
    }
    known->second->lastLoad = ++loads;
    return known->second;
}

void Texture::dropUnused() {
    std::erase_if(cache(), [](const auto& entry) { return entry.second.use_count() == 1; });
    GlyphSheet::dropUnused();
}

void Texture::dropLongUnused(std::size_t mostBytes) {
    std::vector<decltype(cache().begin())> unused;
    std::size_t unusedBytes = 0;
    for (auto entry = cache().begin(); entry != cache().end(); ++entry)
        if (entry->second.use_count() == 1) {
            unused.push_back(entry);
            unusedBytes += entry->second->bitmap.pixels.size();
        }
    std::ranges::sort(unused, {}, [](const auto& entry) { return entry->second->lastLoad; });
    for (auto oldest = unused.begin(); unusedBytes > mostBytes; ++oldest) {
        unusedBytes -= (*oldest)->second->bitmap.pixels.size();
        cache().erase(*oldest);
    }
    GlyphSheet::dropUnused();
}

bool Texture::decode(const std::string& path, Bitmap& bitmap) {
    bitmap = {};
    auto file = Files::readBytes(path);
    int width = 0, height = 0, channels = 0;
    auto* pixels = stbi_load_from_memory(file.data(), static_cast<int>(file.size()), &width, &height,
                                         &channels, STBI_rgb_alpha);
    if (!pixels)
        return false;
    bitmap = {width, height, Pixels(pixels, std::size_t(width) * height * 4, stbi_image_free)};
    return true;
}

bool Texture::writePng(const std::string& absolutePath, const Bitmap& bitmap) {
    std::string file;
    auto append = [](void* text, void* data, int size) {
        static_cast<std::string*>(text)->append(static_cast<const char*>(data), size);
    };
    return stbi_write_png_to_func(append, &file, bitmap.width, bitmap.height, 4, bitmap.pixels.data(),
                                  bitmap.width * 4) &&
           Files::write(absolutePath, file);
}

Bitmap& Texture::edit(int firstRow, int rowCount) {
    if (edits.size() == kMostEdits) {
        forgottenEdits += static_cast<int>(kMostEdits);
        edits.clear();
    }
    edits.push_back({firstRow, firstRow + rowCount});
    return bitmap;
}

void Texture::changedSince(int version, int& firstRow, int& rowCount) const {
    // Whoever has a version from before the list gets every row.
    Rows all = version < forgottenEdits ? Rows{0, bitmap.height} : Rows{bitmap.height, 0};
    for (auto rows = edits.begin() + std::max(version - forgottenEdits, 0); rows != edits.end(); ++rows)
        all = {std::min(all.first, rows->first), std::max(all.end, rows->end)};
    firstRow = all.first;
    rowCount = std::max(0, all.end - all.first);
}
