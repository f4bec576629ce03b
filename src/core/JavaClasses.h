#pragma once

// Class paths of the host app's Java part, for calls of its static methods.
namespace JavaClasses {

inline constexpr char kApplicationManager[] = "appbridge/ApplicationManager";
inline constexpr char kGameActivity[] = "appbridge/GameActivity";

inline constexpr char kFirebaseManager[] = "appbridge/FirebaseManager";
inline constexpr char kGoogleAnalytics[] = "appbridge/KALOGoogleAnalytics";
inline constexpr char kTenjinManager[] = "appbridge/TenjinManager";

inline constexpr char kConsentManager[] = "appbridge/ConsentManager";
inline constexpr char kApplovinMaxAdsManager[] = "appbridge/ApplovinMaxAdsManager";
inline constexpr char kApplovinMaxAdsFightManager[] = "appbridge/ApplovinMaxAdsFightManager";
inline constexpr char kFbAudienceNetworkManager[] = "appbridge/FBAudienceNetworkManager";
inline constexpr char kIronSourceManager[] = "appbridge/IronSourceManager";
inline constexpr char kUnityAdsManager[] = "appbridge/UnityAdsManager";
inline constexpr char kAdmobIntMedAds[] = "appbridge/ads/admob/interstitial/mediation/AdmobIntMedAdsAndroid";
inline constexpr char kApplovinMaxIntMedAds[] =
    "appbridge/ads/applovinmax/interstitial/mediation/ApplovinMaxIntMedAdsAndroid";
inline constexpr char kFbIntMedAds[] = "appbridge/ads/fbaudience/interstitial/mediation/FBIntMedAdsAndroid";
inline constexpr char kIronSourceIntMedAds[] =
    "appbridge/ads/ironsource/interstitial/mediation/IronSourceIntMedAdsAndroid";
inline constexpr char kUnityIntMedAds[] = "appbridge/ads/unity/interstitial/mediation/UnityIntMedAdsAndroid";

} // namespace JavaClasses
