#include "balljump/NativeInterface.h"

#include "ads/Ads.h"
#include "core/Folders.h"
#include "engine/system/Audio.h"

namespace {

// In the order of `Sound`.
constexpr const char* kFiles[] = {"jump-background-music.mp3",
                                  "jump.mp3",
                                  "jump2.mp3",
                                  "jump3.mp3",
                                  "land.mp3",
                                  "pop.mp3",
                                  "click.mp3",
                                  "start.mp3"};

} // namespace

void NativeInterface::playSound(Sound sound) {
    const std::string file = Folders::kImagesMiniGameHopTrio + kFiles[static_cast<int>(sound)];
    if (sound == Sound::Music)
        Audio::playMusic(file);
    else
        Audio::playEffect(file);
}

void NativeInterface::preloadEffects() {
    for (auto i = static_cast<std::size_t>(Sound::FirstJump); i < std::size(kFiles); ++i)
        Audio::preload({Folders::kImagesMiniGameHopTrio + kFiles[i]});
}

void NativeInterface::showAllFullScreenAds() {
    Ads::showInterstitial({.source = "hoptrix", .eventBefore = "gaeHTX_ShowInterstitial"});
}
