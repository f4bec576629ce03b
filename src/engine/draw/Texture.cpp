#include "engine/draw/Texture.h"

#include "engine/draw/GlyphSheet.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"

#include <stb_image.h>
#include <stb_image_write.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <deque>
#include <mutex>
#include <system_error>
#include <thread>
#include <unordered_map>

namespace {

constexpr std::size_t kMostWorkers = 3;   // beside the main thread: the cheapest phones have four cores
constexpr std::size_t kMostWaiting = 200; // each holds its file open, and a process may open about a thousand

constexpr std::size_t kMostEdits = 256;

std::atomic<int> live = 0;
std::atomic<std::size_t> bytes = 0;
int loads = 0;

// By absolute path, for the main thread only.
std::unordered_map<std::string, std::shared_ptr<Texture>>& cache() {
    static auto& textures = *new std::unordered_map<std::string, std::shared_ptr<Texture>>;
    return textures;
}

struct CloseFile {
    void operator()(std::FILE* file) const { std::fclose(file); }
};
using OpenFile = std::unique_ptr<std::FILE, CloseFile>;

OpenFile openFile(const std::string& path) {
    return OpenFile(std::fopen(path.c_str(), "rb"));
}

bool decodeFile(std::FILE* file, Bitmap& bitmap) {
    int width = 0, height = 0, channels = 0;
    auto* pixels = stbi_load_from_file(file, &width, &height, &channels, STBI_rgb_alpha);
    if (!pixels)
        return false;
    bitmap = {width, height, Pixels(pixels, std::size_t(width) * height * 4, stbi_image_free)};
    return true;
}

} // namespace

// Kept outside the texture, so that a worker never counts as one of the texture's owners.
struct TextureContent {
    // The file is decoded by a worker, or by whoever needs the pixels before a worker has begun.
    Bitmap& decoded() {
        std::call_once(once, [this] {
            if (file && !decodeFile(file.get(), bitmap)) {
                Log::once("Broken picture: " + name);
                bitmap = {1, 1, Pixels(4)};
            }
            file.reset();
        });
        return bitmap;
    }

    Bitmap bitmap;
    std::string name;
    OpenFile file; // open until it is decoded: by then its path may hold another file, or none
    std::once_flag once;
};

namespace {

// The files that are still to be decoded, in the order of their loading. Never destroyed: workers may be busy
// while the process ends.
struct DecodingQueue {
    std::mutex lock;
    std::deque<std::weak_ptr<TextureContent>> contents; // weak: a texture that is gone needs no decoding
    std::size_t workers = 0;
};
DecodingQueue& decodingQueue() {
    static auto& queue = *new DecodingQueue;
    return queue;
}

void decodeQueue() {
    DecodingQueue& queue = decodingQueue();
    std::unique_lock guard(queue.lock);
    for (; !queue.contents.empty(); guard.lock()) {
        const auto content = queue.contents.front().lock();
        queue.contents.pop_front();
        guard.unlock();
        if (content)
            content->decoded();
    }
    --queue.workers;
}

void decodeAside(const std::shared_ptr<TextureContent>& content) {
    DecodingQueue& queue = decodingQueue();
    std::unique_lock guard(queue.lock);
    if (queue.contents.size() == kMostWaiting) {
        guard.unlock();
        content->decoded();
        return;
    }
    queue.contents.push_back(content);
    if (queue.workers == kMostWorkers)
        return;
    try {
        std::thread(decodeQueue).detach();
        ++queue.workers;
    } catch (const std::system_error&) {
        // Whoever needs the pixels decodes them.
    }
}

} // namespace

Texture::Texture(int width, int height, std::shared_ptr<TextureContent> content)
    : width(width), height(height), content(std::move(content)) {
    ++live;
    bytes += byteCount();
}

Texture::~Texture() {
    --live;
    bytes -= byteCount();
}

int Texture::liveCount() {
    return live;
}

std::size_t Texture::liveBytes() {
    return bytes;
}

std::shared_ptr<Texture> Texture::fromBitmap(Bitmap bitmap) {
    const auto content = std::make_shared<TextureContent>();
    content->bitmap = std::move(bitmap);
    return std::shared_ptr<Texture>(new Texture(content->bitmap.width, content->bitmap.height, content));
}

std::shared_ptr<Texture> Texture::load(const std::string& path) {
    const std::string file = Files::find(path);
    auto known = cache().find(file);
    if (known == cache().end()) {
        const auto content = std::make_shared<TextureContent>();
        content->name = path;
        content->file = openFile(file);
        int width = 0, height = 0;
        if (!content->file || !stbi_info_from_file(content->file.get(), &width, &height, nullptr)) {
            Log::once((file.empty() ? "Missing picture: " : "Broken picture: ") + path);
            return nullptr;
        }
        known = cache().emplace(file, std::shared_ptr<Texture>(new Texture(width, height, content))).first;
        decodeAside(content);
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
            unusedBytes += entry->second->byteCount();
        }
    std::ranges::sort(unused, {}, [](const auto& entry) { return entry->second->lastLoad; });
    for (auto oldest = unused.begin(); unusedBytes > mostBytes; ++oldest) {
        unusedBytes -= (*oldest)->second->byteCount();
        cache().erase(*oldest);
    }
    GlyphSheet::dropUnused();
}

bool Texture::decode(const std::string& path, Bitmap& bitmap) {
    bitmap = {};
    const OpenFile file = openFile(Files::find(path));
    return file && decodeFile(file.get(), bitmap);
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

const Bitmap& Texture::pixels() const {
    return content->decoded();
}

Bitmap& Texture::edit(int firstRow, int rowCount) {
    if (edits.size() == kMostEdits) {
        forgottenEdits += static_cast<int>(kMostEdits);
        edits.clear();
    }
    edits.push_back({firstRow, firstRow + rowCount});
    return content->decoded();
}

void Texture::changedSince(int version, int& firstRow, int& rowCount) const {
    // A version that is older than the list of edits needs every row.
    Rows all = version < forgottenEdits ? Rows{0, height} : Rows{height, 0};
    for (auto rows = edits.begin() + std::max(version - forgottenEdits, 0); rows != edits.end(); ++rows)
        all = {std::min(all.first, rows->first), std::max(all.end, rows->end)};
    firstRow = all.first;
    rowCount = std::max(0, all.end - all.first);
}
