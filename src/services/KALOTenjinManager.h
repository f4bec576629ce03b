#pragma once

// The conversion value, 0 to 63, by which attribution judges an install. It grows with closed ads, ever more
// slowly. `KALOTenjin` is told each whole number that it reaches in the first hours after the first ad.
// The manager lives for the whole run; main thread.
class KALOTenjinManager {
public:
    static KALOTenjinManager* sharedManager();
    // Reads the stored value anew.
    bool init();

    // To be called for each closed ad while attribution is switched on.
    void incrementConversionValueForImpression();
    // The first call only stores the time from which those hours count.
    void checkAndUpdateConversionTracking();

    float conversionValue = 0;

private:
    KALOTenjinManager() { init(); }
};
