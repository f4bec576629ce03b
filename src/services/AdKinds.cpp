#include "services/AdKinds.h"

#include <cstddef>

namespace {

template <class Kind> struct Range {
    int first, last;
    Kind kind;
};

constexpr Range<VideoAdsType> kVideoRanges[] = {
    {101, 200, VideoAdsType::FacebookRewarded},
    {201, 300, VideoAdsType::AdMobRewarded},
    {301, 400, VideoAdsType::FacebookInterstitial},
    {401, 500, VideoAdsType::AdMobInterstitial},
    {501, 600, VideoAdsType::IronSourceRewarded},
    {601, 700, VideoAdsType::IronSourceInterstitial},
    {701, 800, VideoAdsType::MaxRewarded},
    {801, 900, VideoAdsType::MaxInterstitial},
    {901, 1100, VideoAdsType::Unity},
};

constexpr Range<InterstitialAdsType> kInterstitialRanges[] = {
    {90301, 90400, InterstitialAdsType::Facebook},   {90401, 90500, InterstitialAdsType::AdMob},
    {90601, 90700, InterstitialAdsType::IronSource}, {90801, 90900, InterstitialAdsType::Max},
    {91001, 91100, InterstitialAdsType::Unity},
};

template <class Kind, std::size_t count>
Kind kindOf(int code, const Range<Kind> (&ranges)[count], Kind other) {
    for (const auto& range : ranges)
        if (code >= range.first && code <= range.last)
            return range.kind;
    return other;
}

} // namespace

VideoAdsType videoAdTypeFromSearchOrder(int code) {
    return kindOf(code, kVideoRanges, VideoAdsType::AdMobRewarded);
}

InterstitialAdsType interstitialAdTypeFromSearchOrder(int code) {
    return kindOf(code, kInterstitialRanges, InterstitialAdsType::None);
}
