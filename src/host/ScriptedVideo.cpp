#include "host/ScriptedVideo.h"

#include "engine/tree/Action.h"
#include "engine/tree/Screen.h"
#include "host/HostTable.h"
#include "ui/RewardedVideo.h"

namespace {

constexpr char kType[] = "RewardedVideo";
constexpr float kSeconds = 0.5f;

bool ask(const char* method) {
    return HostBridge::callBool(std::string("appbridge/") + kType, method, "()Z");
}

class Source : public Tracked, public RewardedVideo {
public:
    bool isVideoAdsAvailable() override { return ask("isReady"); }

    void showVideoAds(Weak<VideoAdsDelegate> delegate) override {
        if (ask("isWatched"))
            Screen::scene()->run(
                act::sequence({act::delay(kSeconds), act::call([delegate] { deliver(delegate); })}));
    }
};

} // namespace

void ScriptedVideo::install() {
    HostTable::add(kType, "isReady", "()Z");
    HostTable::add(kType, "isWatched", "()Z");
    static const auto source = std::make_shared<Source>();
    RewardedVideo::install(source);
}

void ScriptedVideo::script(bool isReady, bool isWatched) {
    HostTable::setAnswers(kType, "isReady", {isReady ? "true" : "false"});
    HostTable::setAnswers(kType, "isWatched", {isWatched ? "true" : "false"});
}
