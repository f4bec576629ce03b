#pragma once

#include <string>

// The start of the networks' SDKs. Videos and interstitials reach an SDK through different Java classes, but
// it may be started only once in a process: whichever side comes first does it. Main thread.
namespace AdSdks {

enum class Sdk { IronSource, Max, Unity };

// As at the start of the process: none has been started.
void init();
void startOnce(Sdk sdk, const char* javaClass);
// Tells an interstitial class all units that it will be asked for, joined by ",".
void setInstanceIds(const char* javaClass, const std::string& units);
// For the developers' profile only, the Audience Network serves test ads.
void setTestSettings();

} // namespace AdSdks
