#pragma once

// The conversion value, 0 to 63, by which attribution judges an install. It grows with closed ads, ever more
// slowly, and each rise of its whole part is handed over during the first hours. Main thread, for the whole
// run.
class KALOTenjinManager {
public:
    static KALOTenjinManager* sharedManager();
    // Reads the stored value anew.
    bool init();

    // An ad was closed. Ads call this only while attribution is switched on.
    void incrementConversionValueForImpression();
    // The first call only marks the install.
    void checkAndUpdateConversionTracking();

    float conversionValue = 0;

private:
    KALOTenjinManager() { init(); }
};
