#include "core/Config.h"

#include "core/ValueMapFromJSON.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"

#include <algorithm>
#include <string_view>

namespace {

// The placeholder for an ad unit that accounts.json does not name: `text`, then the last `digits` digits of
// the unit's search code, with zeros in front of a shorter one.
struct Form {
    const char* text;
    std::size_t digits;
};
constexpr Form kAdmob{"ca-app-pub-0000000000000000/", 10};
constexpr Form kFacebook{"000000000000000_", 15};
constexpr Form kMax{"", 16};
constexpr Form kIronSource{"", 7};
constexpr Form kTest{"test", 0};

// A row with `sameAs` shares the units that begin at that code.
struct Units {
    int first, last;
    Form form;
    int sameAs = 0;
};

constexpr Units kUnits[] = {
    // Rewarded waterfall.
    {101, 106, kFacebook},
    {201, 212, kAdmob},
    {275, 275, kAdmob},
    {301, 302, kFacebook},
    {303, 303, {}, 302},
    {304, 304, {}, 302},
    {401, 408, kAdmob},
    {501, 509, kIronSource},
    {601, 604, kIronSource},
    {701, 704, kMax},
    {801, 804, kTest},
    {901, 904, {"RW_", 2}},
    {1001, 1004, {"INT_", 2}},
    // Interstitial waterfall.
    {90301, 90301, {}, 301},
    {90302, 90302, {}, 301},
    {90303, 90304, kTest},
    {90401, 90404, {}, 405},
    {90475, 90475, kAdmob},
    {90601, 90604, {}, 601},
    {90801, 90801, kMax}, // also fills the spare slot of `VideoAdsManager`
    {90802, 90804, kTest},
    {91001, 91004, {}, 1001},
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
    const std::string code = std::string(row->form.digits, '0') + std::to_string(searchCode);
    return row->form.text + code.substr(code.size() - row->form.digits);
}
