#pragma once

#include "engine/system/HostBridge.h"

#include <functional>
#include <string>
#include <thread>
#include <vector>

// The host app's part on Linux: a table of functions in the place of its Java methods. A call of a method
// that the table lacks, or with another descriptor, is reported like a missing Java method.
//
// A text file gives remote settings and answers:
//
//     remote isTenjinEnabled = 1
//     answer ApplicationManager.getUserCountryCode = DE
//     device deviceName = Pixel 7
//     include other-file.txt
//
// Several answers of one method are given in turn, the last one for good.
//
// Lines of the kind `ad` list what the ad networks report, and how many seconds after the call. Without such
// lines consent is "given 0.2", a load "loaded 0.5", a video "completed 5, closed 5", an interstitial
// "closed 3".
//
//     ad load = failed 0.5                                  no fill
//     ad load = loaded 20                                   late
//     ad load =                                             never
//     ad IronSourceManager.load = loaded 0.5, loaded 0.6    doubled, and only by this Java class
//     ad video = closed 1                                   closed early
//     ad video = closed 1, completed 1.5                    completed too late
//     ad interstitial = failed 0                            can't be shown; no page appears
//     ad consent = refused 8                                or "given"
//
// Several lines of one key are used in turn, the last one for good. An ad's page stays open until the first
// "closed", or until the player closes it.
namespace HostTable {

using Function = std::function<HostBridge::Argument(const HostBridge::Arguments&)>;

// Puts the table behind the HostBridge, with the methods that every start needs.
void install();
// Forgets remote settings, answers, ads and the pending calls into the game. To be called between tests.
void reset();

// "S" in the descriptor stands for a Java text; `type` is the path of the class below appbridge/. If a host
// file gives an answer, `function` is not called. With neither, the method returns an empty text, 0 or
// false.
void add(const std::string& type, const std::string& method, const std::string& descriptor,
         Function function = {});

// The file's remote settings take the place of all earlier ones. Lines that make no sense are left out and
// logged with their number.
void readFile(const std::string& path);
void setRemote(const std::string& key, const std::string& value);
void setAnswers(const std::string& type, const std::string& method, std::vector<std::string> answers);
// The `ad` lines of one key: setAd("video", {"closed 1", "completed 1, closed 1"}).
void setAd(const std::string& key, const std::vector<std::string>& lines);

// Calls the game after `seconds` of frame time, which `advance` counts. The call comes from another thread,
// as Java's calls do.
void callGame(double seconds, const std::string& type, const std::string& method,
              const HostBridge::Arguments& arguments = {});
void advance(double seconds);

struct Call {
    std::string name; // "ApplicationManager.log"
    HostBridge::Arguments arguments;
    std::thread::id thread;
};
void record(bool on);
// All calls since the recording was switched on, in order.
std::vector<Call> recorded();
// Writes the calls to the log as they come, except the most frequent ones.
void trace(bool on);

} // namespace HostTable
