#include "core/Config.h"

#include "core/ValueMapFromJSON.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"

#include <algorithm>
#include <string_view>

namespace {

// `form` with the code in place of its last zeros is a unit's placeholder; without zeros it is the unit
// itself. A row with `sameAs` shares the units that begin at that code.
struct Units {
    int first, last;
    const char* form;
    int sameAs = 0;
};

constexpr char kAdmob[] = "ca-app-pub-0000000000000000/0000000000";
constexpr char kFacebook[] = "000000000000000_000000000000000";
constexpr char kMax[] = "0000000000000000";
constexpr char kIronSource[] = "0000000";

constexpr Units kUnits[] = {
    // Rewarded waterfall.
    {101, 106, kFacebook},
    {201, 212, kAdmob},
    {275, 275, kAdmob},
    {301, 302, kFacebook},
    {303, 303, nullptr, 302},
    {304, 304, nullptr, 302},
    {401, 408, kAdmob},
    {501, 509, kIronSource},
    {601, 604, kIronSource},
    {701, 704, kMax},
    {801, 804, "test"},
    {901, 904, "RW_00"},
    {1001, 1004, "INT_00"},
    // Interstitial waterfall.
    {90301, 90301, nullptr, 301},
    {90302, 90302, nullptr, 301},
    {90303, 90304, "test"},
    {90401, 90404, nullptr, 405},
    {90475, 90475, kAdmob},
    {90601, 90604, nullptr, 601},
    {90801, 90801, kMax}, // also the one between battles
    {90802, 90804, "test"},
    {91001, 91004, nullptr, 1001},
};

} // namespace

Config::Config() {
    if (Files::exists("accounts.json")) {
        accounts = ValueMapFromJSON::getValueMapFromJsonFile("accounts.json");
        if (accounts.empty())
            Log::line("accounts.json holds no map: placeholders stand for all accounts");
    }
    const auto account = [this](const char* name, const char* placeholder) {
        const auto own = accounts.find(name);
        return own == accounts.end() ? placeholder : own->second.asText();
    };
    serverHost = account("serverHost", "emberkeep.invalid");
    privacyPolicyUrl = account("privacyPolicyUrl", "https://emberkeep.invalid/privacy");
    storeAppId = account("storeAppId", "000000000");
    attributionKey = account("attributionKey", "00000000000000000000000000000000");
    ironSourceAppKey = account("ironSourceAppKey", "00000000");
    unityGameId = account("unityGameId", "0000000");
    maxBannerUnit = account("maxBannerUnit", "0000000000000000");
}

const Config* Config::sharedManager() {
    static const auto* shared = new Config; // for the whole run
    return shared;
}

std::string Config::serverAddress() const {
    const std::string address =
        serverHost.find("://") == std::string::npos ? "https://" + serverHost : serverHost;
    return address.substr(0, address.find_last_not_of('/') + 1);
}

std::string Config::adUnit(int searchCode) const {
    const auto* row = std::ranges::find_if(
        kUnits, [=](const Units& units) { return searchCode >= units.first && searchCode <= units.last; });
    if (row == std::end(kUnits))
        return "0";
    if (row->sameAs)
        return adUnit(row->sameAs + searchCode - row->first);
    if (const auto own = accounts.find(std::to_string(searchCode)); own != accounts.end())
        return own->second.asText();
    std::string unit = row->form;
    if (unit.ends_with("00")) {
        const std::string number = std::to_string(searchCode);
        const auto zeros = unit.size() - (unit.find_last_not_of('0') + 1);
        const auto digits = std::min(zeros, number.size());
        unit.replace(unit.size() - digits, digits, number, number.size() - digits, digits);
    }
    return unit;
}
