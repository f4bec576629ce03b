#pragma once

// The network and form of ad that a search code stands for. Asking starts no ad manager and no SDK.

enum class VideoAdsType {
    AdMobRewarded = 1,
    AdMobInterstitial,
    FacebookRewarded,
    FacebookInterstitial,
    IronSourceRewarded,
    IronSourceInterstitial,
    MaxRewarded,
    MaxInterstitial,
    Unity,
};

enum class InterstitialAdsType { None = 0, Facebook = 3, AdMob = 4, IronSource = 6, Max = 8, Unity = 10 };

// A code outside every range counts as `AdMobRewarded` for the first function, as `None` for the second.
VideoAdsType videoAdTypeFromSearchOrder(int code);
InterstitialAdsType interstitialAdTypeFromSearchOrder(int code);
