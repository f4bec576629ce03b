#include "core/KALOApplicationWrapper.h"

#include "core/JavaClasses.h"
#include "core/Numbers.h"
#include "engine/system/HostMethod.h"

namespace {

template <HostMethod::Name method, class Result = void> Result call(const auto&... arguments) {
    return HostMethod::call<JavaClasses::kApplicationManager, method, Result>(arguments...);
}

} // namespace

std::string KALOApplicationWrapper::getBundleId() {
    return call<"getApplicationPackageName", std::string>();
}
std::string KALOApplicationWrapper::getDeviceUDID() {
    return call<"getDeviceUDID", std::string>();
}
std::string KALOApplicationWrapper::getDeviceOSVersion() {
    return call<"getDeviceOSVersion", std::string>();
}
bool KALOApplicationWrapper::isSystemAtLeast(float version) {
    return Numbers::toFloat(getDeviceOSVersion(), version) >= version;
}
std::string KALOApplicationWrapper::getDeviceName() {
    return call<"getDeviceName", std::string>();
}
std::string KALOApplicationWrapper::getUserCountryCode() {
    return call<"getUserCountryCode", std::string>();
}

void KALOApplicationWrapper::setUserIdentifier(const std::string& id) {
    call<"setUserIdentifier">(id);
}
void KALOApplicationWrapper::setUserEmail(const std::string& email) {
    call<"setUserEmail">(email);
}
void KALOApplicationWrapper::setUserName(const std::string& name) {
    call<"setUserName">(name);
}

void KALOApplicationWrapper::setString(const std::string& key, const std::string& value) {
    call<"setString">(key, value);
}

void KALOApplicationWrapper::log(const std::string& message, const std::string& source) {
    call<"log">(message, source);
}

bool KALOApplicationWrapper::isGameInstalledWithPackageName(const std::string& packageId) {
    return call<"isGameInstalledWithPackageName", bool>(packageId);
}

void KALOApplicationWrapper::startInstalledGameWithPackageName(const std::string& packageId) {
    call<"startInstalledGameWithPackageName">(packageId);
}

void KALOApplicationWrapper::startGameFromPlayStoreWithPackageName(const std::string& packageId,
                                                                   const std::string& referrer) {
    call<"startGameFromPlayStoreWithPackageName">(packageId, referrer);
}

bool KALOApplicationWrapper::isConnectedToInternet() {
    return call<"isConnectedToInternet", bool>();
}

void KALOApplicationWrapper::showPopUpRate() {
    call<"showPopUpRate">();
}
void KALOApplicationWrapper::inAppReview() {
    call<"inAppReview">();
}
