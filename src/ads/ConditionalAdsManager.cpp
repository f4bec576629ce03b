#include "ads/ConditionalAdsManager.h"

#include "core/GameApplication.h"
#include "engine/tree/Action.h"
#include "services/KALOFirebaseManager.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"

namespace {

constexpr TextSpot kNotice{.fontSize = 32, .shift = {0, -230}, .z = HudLayers::kVideoNotice, .outline = 3};
constexpr Vec2 kNoticeShadow{2, -2};
constexpr Vec2 kNoticeRise{0, 150};
constexpr float kRiseSeconds = 2, kRiseEase = 1.5f, kFadeSeconds = 1;

// Each stage of a request is counted for its placement and for all of them.
void report(const char* stem, const std::string& placement, const char* total) {
    KALOFirebaseManager::sharedManager()->sendAnalyticsEvent(stem + placement);
    KALOFirebaseManager::sharedManager()->sendAnalyticsEvent(total);
}

void showNotice() {
    Node* const hud = GameApplication::sharedApplication()->hud;
    if (!hud)
        return;
    const Layout layout(*hud);
    const auto label = layout.text(kNotice, "Video is not available right now.");
    label->setShadow(kBlack, kNoticeShadow, 0);
    label->run(act::sequence({
        act::easeOut(act::moveBy(kRiseSeconds, kNoticeRise * layout.unit()), kRiseEase),
        act::fadeOut(kFadeSeconds),
        act::removeSelf(),
    }));
}

} // namespace

ConditionalAdsManager* ConditionalAdsManager::sharedManager() {
    static const auto& shared = *new auto(std::make_shared<ConditionalAdsManager>());
    return shared.get();
}

void ConditionalAdsManager::showConditionalVideoAds(Weak<ConditionalVideoAdsDelegate> asker,
                                                    const std::string& placement) {
    delegate = asker;
    report("gaeIdle_RWBtnClicked_", placement, "gaeIdle_AllRWBtnClicked");
    if (!RewardedVideo::isReady()) {
        showNotice();
        report("gaeIdle_AdShowFailed_", placement, "gaeIdle_AdShowAllFailed");
        return;
    }
    GameApplication::sharedApplication()->adPlacement = placement;
    RewardedVideo::show(this);
    report("gaeIdle_RWAdShow_", placement, "gaeIdle_RWAllAdShow");
}

void ConditionalAdsManager::provideContentForViewAdd(const std::string& text) {
    if (const auto alive = delegate.lock())
        alive->provideContentForConditionalAd(text);
}
