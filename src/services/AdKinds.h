#pragma once

// Kinds of ads. The remote settings name ads by other numbers, the search codes.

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

// An unknown code gives `AdMobRewarded` for a video and `None` for an interstitial.
VideoAdsType videoAdTypeFromSearchOrder(int code);
InterstitialAdsType interstitialAdTypeFromSearchOrder(int code);
