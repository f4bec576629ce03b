#include "core/KALOApplicationWrapper.h"

#include "core/JavaClasses.h"
#include "core/Numbers.h"
#include "engine/system/HostBridge.h"

namespace {

std::string askText(const char* method) {
    return HostBridge::callText(JavaClasses::kApplicationManager, method, "()Ljava/lang/String;");
}

void tell(const char* method) {
    HostBridge::call(JavaClasses::kApplicationManager, method, "()V");
}

void tell(const char* method, const std::string& text) {
    HostBridge::call(JavaClasses::kApplicationManager, method, "(Ljava/lang/String;)V", {text});
}

void tell(const char* method, const std::string& first, const std::string& second) {
    HostBridge::call(JavaClasses::kApplicationManager, method, "(Ljava/lang/String;Ljava/lang/String;)V",
                     {first, second});
}

} // namespace

std::string KALOApplicationWrapper::getBundleId() {
    return askText("getApplicationPackageName");
}
std::string KALOApplicationWrapper::getDeviceUDID() {
    return askText("getDeviceUDID");
}
std::string KALOApplicationWrapper::getDeviceOSVersion() {
    return askText("getDeviceOSVersion");
}
bool KALOApplicationWrapper::isSystemAtLeast(float version) {
    return Numbers::toFloat(getDeviceOSVersion(), version) >= version;
}
std::string KALOApplicationWrapper::getDeviceName() {
    return askText("getDeviceName");
}
std::string KALOApplicationWrapper::getUserCountryCode() {
    return askText("getUserCountryCode");
}

void KALOApplicationWrapper::setUserIdentifier(const std::string& id) {
    tell("setUserIdentifier", id);
}
void KALOApplicationWrapper::setUserEmail(const std::string& email) {
    tell("setUserEmail", email);
}
void KALOApplicationWrapper::setUserName(const std::string& name) {
    tell("setUserName", name);
}

void KALOApplicationWrapper::setString(const std::string& key, const std::string& value) {
    tell("setString", key, value);
}

void KALOApplicationWrapper::log(const std::string& message, const std::string& source) {
    tell("log", message, source);
}

bool KALOApplicationWrapper::isGameInstalledWithPackageName(const std::string& packageId) {
    return HostBridge::callBool(JavaClasses::kApplicationManager, "isGameInstalledWithPackageName",
                                "(Ljava/lang/String;)Z", {packageId});
}

void KALOApplicationWrapper::startInstalledGameWithPackageName(const std::string& packageId) {
    tell("startInstalledGameWithPackageName", packageId);
}

void KALOApplicationWrapper::startGameFromPlayStoreWithPackageName(const std::string& packageId,
                                                                   const std::string& referrer) {
    tell("startGameFromPlayStoreWithPackageName", packageId, referrer);
}

bool KALOApplicationWrapper::isConnectedToInternet() {
    return HostBridge::callBool(JavaClasses::kApplicationManager, "isConnectedToInternet", "()Z");
}

void KALOApplicationWrapper::showPopUpRate() {
    tell("showPopUpRate");
}
void KALOApplicationWrapper::inAppReview() {
    tell("inAppReview");
}
