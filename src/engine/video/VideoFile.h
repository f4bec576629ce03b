#pragma once

#include "engine/video/DecoderModule.h"

#include <memory>
#include <string>

// Reads an open video picture by picture, through the decoder module. For the main thread only.
class VideoFile {
public:
    // Null when the module or the file is missing, or the file is not a video. Each is logged once.
    static std::unique_ptr<VideoFile> open(const std::string& path);
    static int liveCount();

    VideoFile(const VideoFile&) = delete;
    VideoFile& operator=(const VideoFile&) = delete;
    ~VideoFile();

    const VideoFormat& format() const { return shape; }
    // Fills `pixels`, unless it is null; with `loops` the first picture follows the last. False at the end,
    // and, with one log line, where the file breaks off.
    [[nodiscard]] bool nextPicture(unsigned char* pixels, bool loops);

private:
    VideoFile(std::string path, DecodedVideo* video, const VideoFormat& format);

    const std::string path;
    DecodedVideo* const video;
    const VideoFormat shape;
};
