#pragma once

#include <string>
#include <vector>

// Turns keys and values into part of an address, for every report. They are encoded here, so that no value
// can bring parameters of its own, and must not be encoded again.
namespace ReportQuery {

struct Pair {
    Pair(std::string key, std::string value) : key(std::move(key)), value(std::move(value)) {}
    Pair(std::string key, int value) : Pair(std::move(key), std::to_string(value)) {}

    std::string key, value;
};
using Pairs = std::vector<Pair>;

// Most requests leave blanks out. `KALONetworking::sendCustomEvent` and `setAppDetailsOf` keep them, as %20.
enum class Blanks { Removed, Kept };

// "a=1&b=2"
std::string fragment(const Pairs& pairs, Blanks blanks = Blanks::Removed);
// "a-ludobrite-1-kalo-b-ludobrite-2", which travels as the value of the parameter "data".
std::string pairList(const Pairs& pairs);

// 13.62 and 13.620000, with a "." in every locale.
std::string shortForm(float value);
std::string sixDecimals(float value);

} // namespace ReportQuery
