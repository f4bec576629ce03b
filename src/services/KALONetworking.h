#pragma once

#include "services/ReportQuery.h"

#include <functional>
#include <map>
#include <string>

// The client of the report server, for the whole run; main thread. A report is one GET request that nobody
// waits for; if it fails, only a ledger sends its report again. Addresses hold the device id: never log one.
// The names to report stand in ReportNames.h.
class KALONetworking {
public:
    // Gets true and the reply after a whole answer with status 200, otherwise false and an empty text. It is
    // called on the main thread in every case, even after the panel that asked has closed, so it must not
    // capture that panel.
    using Completion = std::function<void(bool success, const std::string& reply)>;

    static KALONetworking* getInstance();
    // Returns to the state at the start of the process.
    bool init();

    void getRequest(const std::string& url, Completion completion);

    // -- reports of how the player gets on. Without a device id only `sendCustomEvent` sends any.

    // Each name once for each install, and only in the first sessions. A remote setting says in how many, by
    // default in none.
    void sendCustomEvent(const std::string& name);
    // In the first five sessions.
    void sendUserActivity(const std::string& name);
    // A battle, or a numbered step of the mine, which counts as attempted and won.
    void sendUserBattleStatus(int battleId, int attempt, int lost, int won);
    // To be called once for each cold start.
    void sendUnPaidUserCurrentStatus();
    // One ledger of ResourceEventsManager.
    void sendBuckSpendEventsOfPreviousSession(int completedCount,
                                              const std::map<std::string, std::string>& events,
                                              const std::string& path, Completion completion);

    // -- ads: 1 marks the stage that is reported

    void sendUserAdStatus(int requestSent, int loadComplete, int loadFailed, int show, int cross, int click,
                          int showComplete, const std::string& source);
    void sendUserIntAdStatus(int requestSent, int loadComplete, int loadFailed, int show, int cross,
                             int click, int showComplete, const std::string& source);
    void sendUserCrossPromoAdStatus(int start, int closed, int showComplete, int installClicked,
                                    int storeOpen, int gameOpen, const std::string& source);
    // Fetches the store statistics of a promoted app; KALOAppInfo reads them back.
    void setAppDetailsOf(const std::string& appId);

    // Set by the ads, and sent with their reports. The counts are those of this run.
    int rewardedAdShowCount = 0;
    int interstitialClosedCount = 0;
    int crossPromoAdShowCount = 0;
    std::string crossPromoAppId = "0";
    std::string crossPromoSource = "0";
    std::string crossPromoPanel = "0"; // "CrossPromo" or "QuitPromoPanel"
    std::string crossPromoAdType = "0";

private:
    KALONetworking();

    // Sends the device id, then `pairs`.
    void sendData(const std::string& path, const ReportQuery::Pairs& pairs);
    // Sends the device id, then `number`, then `list` as the value "data".
    void sendList(const std::string& path, const ReportQuery::Pair& number, const ReportQuery::Pairs& list,
                  Completion completion = {});
    void send(const std::string& path, const std::string& query, Completion completion);

    std::string countryCode; // read from the host app once
};
