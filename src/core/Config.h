#pragma once

#include "engine/system/Value.h"

#include <string>

// What ties this build to its one title and to the title's accounts. For the accounts the repository has only
// placeholders of the right form. Whoever packs the app adds the real values to the assets, in the file
// accounts.json: a map of texts, whose keys are the names in `Config.cpp` and the search codes of ad units.
// These values are secrets: never log or report them. A `Config` is read-only once made, so safe from any
// thread.
class Config {
public:
    Config();
    static const Config* sharedManager();

    static constexpr char kPackageId[] = "com.ludobrite.emberkeep";
    static constexpr bool kLevelFromBattleProgress = true;
    static constexpr char kTitlePath[] = "emberkeep2gp"; // where the web service takes this title's reports

    std::string serverHost; // or a whole address; plain HTTP needs one that begins with "http://"
    std::string privacyPolicyUrl;
    std::string storeAppId; // not needed on Android
    std::string attributionKey;
    std::string ironSourceAppKey;
    std::string unityGameId;
    std::string maxBannerUnit;

    // Scheme and host of the web service, without a "/" at the end.
    std::string serverAddress() const;
    // The remote settings list the ads to try as numbers, the search codes. Returns the ad unit that such a
    // number stands for, or "0".
    std::string adUnit(int searchCode) const;

private:
    ValueMap accounts;
};
