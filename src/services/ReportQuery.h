#pragma once

#include <string>
#include <vector>

// How keys and values become part of an address, for every report. Each of them is encoded here, once, so
// that no value can bring parameters of its own; what comes out is put into the address as it stands.
namespace ReportQuery {

struct Pair {
    Pair(std::string key, std::string value) : key(std::move(key)), value(std::move(value)) {}
    Pair(std::string key, int value) : Pair(std::move(key), std::to_string(value)) {}

    std::string key, value;
};
using Pairs = std::vector<Pair>;

// Status reports reach the server without blanks; other requests keep theirs as %20.
enum class Blanks { Removed, Kept };

// "a=1&b=2"
std::string fragment(const Pairs& pairs, Blanks blanks = Blanks::Removed);
// "a-ludobrite-1-kalo-b-ludobrite-2", which travels as the one value "data".
std::string pairList(const Pairs& pairs);

// 13.62 and 13.620000, with a "." in every locale.
std::string shortForm(float value);
std::string sixDecimals(float value);

} // namespace ReportQuery
