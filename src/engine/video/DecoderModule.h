#pragma once

// What a video decoder offers: four C functions in a shared library of their own, which VideoFile loads at
// the first video. Linked into the game, a decoder's libraries would slow down every start. host/Decoder.cpp
// is the module for Linux; a phone's package may bring another. All calls come from the main thread.

inline constexpr char kDecoderModule[] = "libemberkeep-video.so";

extern "C" {

struct DecodedVideo; // defined by the module

struct VideoFormat {
    int width, height;
    double pictureSeconds; // how long each picture is shown
};

enum VideoStep : int { kVideoPicture, kVideoEnd, kVideoBroken };

#pragma GCC visibility push(default)

// `path` is absolute. Null when the file holds no video that can be played.
DecodedVideo* videoOpen(const char* path, VideoFormat* format);
// Four bytes for each pixel (red, green, blue, 255), top row first. With null for `pixels` the picture is
// skipped.
VideoStep videoNextPicture(DecodedVideo* video, unsigned char* pixels);
// Makes the first picture the next one.
bool videoRewind(DecodedVideo* video);
void videoClose(DecodedVideo* video);

#pragma GCC visibility pop
}
