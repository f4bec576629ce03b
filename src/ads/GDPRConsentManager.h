#pragma once

// The gate before the ads of the networks; the game's own ads don't wait for it. The host app asks the
// player, keeps the answer and passes it to the SDKs itself, so a refusal starts the same ads here as a
// consent. Main thread.
class GDPRConsentManager {
public:
    // Called once in a run. The answer may take long, or never come.
    static void getConsent();
    static void onConsentResult(bool consented);
};
