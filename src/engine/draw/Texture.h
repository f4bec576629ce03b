#pragma once

#include "engine/tree/Geometry.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

// Pixels in memory: four bytes each (red, green, blue, alpha, not premultiplied), top row first.
struct Bitmap {
    int width = 0, height = 0;
    std::vector<std::uint8_t> pixels;

    bool isEmpty() const { return pixels.empty(); }
};

// A picture that sprites share. Loaded once for as long as anybody uses it, and kept until `dropUnused`.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    // Null, with one log line in the run, when the file is missing or broken.
    static std::shared_ptr<Texture> load(const std::string& path);
    static std::shared_ptr<Texture> fromBitmap(Bitmap bitmap);
    // Forgets the pictures that nobody uses any more.
    static void dropUnused();
    // The same, but keeps some megabytes of those that were asked for last: the window that has just closed
    // is the likeliest to open again.
    static void dropLongUnused();
    static int liveCount();
    static std::size_t liveBytes();

    // Reads a PNG or JPEG file; false leaves the bitmap empty.
    [[nodiscard]] static bool decode(const std::string& path, Bitmap& bitmap);
    [[nodiscard]] static bool writePng(const std::string& absolutePath, const Bitmap& bitmap);

    ~Texture();

    Size size() const { return {static_cast<float>(bitmap.width), static_cast<float>(bitmap.height)}; }
    // A part, in pixels from the top left, as fractions of the picture.
    Rect shareOf(const Rect& part) const {
        float x = 1.0f / bitmap.width, y = 1.0f / bitmap.height;
        return {part.x * x, part.y * y, part.width * x, part.height * y};
    }
    const Bitmap& pixels() const { return bitmap; }
    // For pictures that change, such as a video or the glyphs of a font: announces a change of these rows and
    // gives the bitmap to write to. Its size must stay.
    Bitmap& edit(int firstRow, int rowCount);
    // Grows with each edit. A renderer that has an older version uploads the rows changed since then.
    int version() const { return forgottenEdits + static_cast<int>(edits.size()); }
    void changedSince(int version, int& firstRow, int& rowCount) const;

private:
    struct Rows {
        int first, end;
    };

    explicit Texture(Bitmap content);

    Bitmap bitmap;
    int lastLoad = 0;        // counts the calls of `load`
    std::vector<Rows> edits; // the latest: a video makes one for each of its pictures
    int forgottenEdits = 0;
};
