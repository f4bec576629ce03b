#pragma once

#include <string>

// What the game asks of the phone through the host app's application manager. Nothing is kept: every call
// goes to the host app. A method that is missing there returns an empty text or false. Safe from any thread.
class KALOApplicationWrapper {
public:
    static std::string getBundleId();
    static std::string getDeviceUDID();
    static std::string getDeviceOSVersion(); // "10", "8.1.0"
    // A version that starts with no number counts as a recent one.
    static bool isSystemAtLeast(float version);
    static std::string getDeviceName();
    static std::string getUserCountryCode();

    // The host app's own records of this user.
    static void setUserIdentifier(const std::string& id);
    static void setUserEmail(const std::string& email);
    static void setUserName(const std::string& name);
    static void setString(const std::string& key, const std::string& value);
    static void log(const std::string& message, const std::string& source);

    static bool isGameInstalledWithPackageName(const std::string& packageId);
    static void startInstalledGameWithPackageName(const std::string& packageId);
    static void startGameFromPlayStoreWithPackageName(const std::string& packageId,
                                                      const std::string& referrer);
    static bool isConnectedToInternet();

    // The store's rating prompt, and the review inside the app that newer systems have.
    static void showPopUpRate();
    static void inAppReview();

    // Tracking needs no permission on this platform: the player's answer is never undetermined, and asking
    // for it does nothing.
    static constexpr bool isNotDetermined() { return false; }
    static void requestTrackingAuthorization() {}
    static void showNativeAlert(const std::string& /*title*/, const std::string& /*message*/) {}
};
