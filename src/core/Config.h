#pragma once

#include "engine/system/Value.h"

#include <string>

// What ties this build to its one title and to the title's accounts. For the accounts the repository has only
// placeholders of the right form. Whoever packs the app adds the real values to the assets, in the file
// accounts.json: a map from the names in `Config.cpp` and from the search codes of ad units to texts. These
// values are secrets: never log or report them. A `Config` is read-only once made, so safe from any thread.
class Config {
public:
    Config();
    static const Config* sharedManager();

    static constexpr char kPackageId[] = "com.ludobrite.emberkeep";
    static constexpr bool kLevelFromBattleProgress = true;
    static constexpr char kTitlePath[] = "emberkeep2gp"; // of the reports on the web service

    std::string serverHost; // or a whole address with scheme and port, the only way to plain HTTP
    std::string privacyPolicyUrl;
    std::string storeAppId; // in the other platform's store
    std::string attributionKey;
    std::string ironSourceAppKey;
    std::string unityGameId;
    std::string maxBannerUnit;

    // Scheme and host of the web service, without a "/" at the end.
    std::string serverAddress() const;
    // The ad unit that a search code stands for; "0" for an unknown code. Codes of the interstitial search
    // order lie above 90000.
    std::string adUnit(int searchCode) const;

private:
    ValueMap accounts;
};
