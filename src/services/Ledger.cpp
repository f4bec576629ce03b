/*
 * Keeps sums of what a player earns and spends of a resource, as text in the settings, until the
 * server has confirmed them. A booking changes the map in memory, refreshes the player's state and
 * then stores the whole map. An upload keeps a copy of what it sends; on success that copy is
 * subtracted from the book, which may have grown meanwhile. Sums and player state share one map,
 * so settling has to tell the two apart.
 */
#include "services/Ledger.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "data/Resources.h"
#include "engine/system/Settings.h"
#include "services/KALONetworking.h"
#include "services/ReportNames.h"
#include "services/ReportValues.h"

#include <algorithm>
#include <charconv>
#include <limits>
#include <vector>

namespace {

constexpr char kLatestGems[] = "userLatestBucks"; // in every kind of ledger
constexpr char kLevel[] = "userLevel";
constexpr char kSessions[] = "numberOfSessionPlayed";
constexpr char kAppVersion[] = "currentAppVersion";

// The stored text: "totalBucksEarn$6#totalBucksSpend$0#".
constexpr char kAfterKey[] = "$", kAfterValue[] = "#";

// Leaves out empty pieces.
std::vector<std::string> explode(const std::string& text, const char* separator) {
    auto pieces = GameApplication::componentsSeparatedByString(text, separator);
    std::erase(pieces, "");
    return pieces;
}

// A text that is not a whole number counts as 0, a number beyond 32 bits as the limit.
int readSum(const std::string& text) {
    int sum = 0;
    // For a number that is too large, from_chars leaves sum untouched but still reads past all its
    // digits, so the test for leftovers can come first; it turns "12x" into 0. An empty text
    // passes that test and gives the initial 0.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), sum);
    if (end != text.data() + text.size())
        return 0;
    if (error == std::errc::result_out_of_range)
        return text.starts_with('-') ? std::numeric_limits<int>::min() : std::numeric_limits<int>::max();
    return sum;
}

} // namespace

const Ledger::Kind Ledger::kGems = {
    .resource = Resources::kGems,
    .settingsKey = "allBuckSpendEvents",
    .earnEvent = GemEvents::kEarn,
    .earnTotalKey = "totalBucksEarn",
    .spendTotalKey = "totalBucksSpend",
    .latestKey = kLatestGems,
    .initialKey = "userInitialBucks",
    .reportPath = "send_unpaid_user_allBuckSpendEvents_battle",
};

const Ledger::Kind Ledger::kEvolution = {
    .resource = Resources::kEvolution,
    .settingsKey = "allEvoSpendEvents",
    .earnEvent = "gaeEvoEarn",
    .earnTotalKey = "totalEvoEarn",
    .spendTotalKey = "totalEvoSpend",
    .latestKey = "userLatestEvoMaterial",
    .initialKey = "userInitialEvoMaterial",
    .reportPath = "send_unpaid_user_allEvoSpendEvents_battle",
};

const Ledger::Kind Ledger::kFood = {
    .resource = Resources::kFood,
    .settingsKey = "allFoodSpendEvents",
    .earnEvent = "gaeFoodEarn",
    .earnTotalKey = "totalFoodEarn",
    .spendTotalKey = "totalFoodSpend",
    .latestKey = "userLatestFood",
    .initialKey = "userInitialFood",
    .reportPath = "send_unpaid_user_allFoodSpendEvents_battle",
};

Ledger::Ledger(const Kind& kind) : kind(&kind) {
    // Entries without a key or a value are skipped, and of two with the same key the first stays.
    for (const std::string& entry : explode(Settings::getText(kind.settingsKey), kAfterValue))
        if (const auto parts = explode(entry, kAfterKey); parts.size() >= 2)
            book.emplace(parts[0], parts[1]);
}

// In an empty food ledger, "gaeFoodEarn" from "Farm" with 6 gives totalFoodEarn 6, totalFoodSpend
// 0 and gaeFoodEarnFarm 6.
void Ledger::add(const std::string& event, const std::string& source, int amount) {
    raise(event == kind->earnEvent ? kind->earnTotalKey : kind->spendTotalKey, amount);
    addGeneral(event, source, amount);
}

void Ledger::addGeneral(const std::string& event, const std::string& source, int amount) {
    // Every booking puts both totals into the book, even at 0.
    raise(kind->earnTotalKey, 0);
    raise(kind->spendTotalKey, 0);
    raise(event + source, amount);
    // This is what stores the sums just raised; raise itself changes only the map.
    notePlayer();
}

void Ledger::notePlayer() {
    book[kLatestGems] = std::to_string(ReportValues::held(Resources::kGems));
    book[kind->latestKey] = std::to_string(ReportValues::held(kind->resource));
    book[kLevel] = std::to_string(ReportValues::playerLevel());
    book[kSessions] = std::to_string(ReportValues::sessionCount());
    book[kAppVersion] = ReportQuery::sixDecimals(GameApplication::sharedApplication()->appVersion);
    save();
}

void Ledger::upload(int completedCount) {
    // After a full settlement the map holds just the initial amount, a single entry, which is why
    // fewer than two count as empty.
    if (isUploading || book.size() < 2)
        return;
    isUploading = true;
    // The copy and the amount held are taken now, because both may change before the answer comes.
    auto answered = [this, sent = book, held = ReportValues::held(kind->resource)](bool success,
                                                                                   const std::string&) {
        isUploading = false;
        if (success)
            settle(sent, held);
    };
    KALONetworking::getInstance()->sendBuckSpendEventsOfPreviousSession(
        completedCount, book, kind->reportPath, std::move(answered));
}

int Ledger::number(const std::string& key) const {
    const auto entry = book.find(key);
    return entry == book.end() ? 0 : readSum(entry->second);
}

void Ledger::raise(const std::string& key, int amount) {
    book[key] = std::to_string(Numbers::sum(number(key), amount));
}

// These entries are replaced, not summed. A new key for player state must be added here, or settle
// would subtract it: level 12 sent and still 12 now would give 0 and vanish.
bool Ledger::isPlayerState(const std::string& key) const {
    return key == kLatestGems || key == kind->latestKey || key == kind->initialKey || key == kLevel ||
           key == kSessions || key == kAppVersion;
}

void Ledger::settle(const Entries& sent, int heldAtSending) {
    // With 6 sent and 4 booked since, the book says 10 and keeps 4. The value is widened before
    // its sign is turned, as the lowest int has no positive counterpart in 32 bits.
    for (const auto& [key, value] : sent)
        if (!isPlayerState(key))
            book[key] = std::to_string(Numbers::sum(number(key), -std::int64_t{readSum(value)}));
    std::erase_if(book, [this](const auto& entry) {
        return !isPlayerState(entry.first) && readSum(entry.second) == 0;
    });

    const std::string held = std::to_string(heldAtSending);
    if (std::ranges::all_of(book, [this](const auto& entry) { return isPlayerState(entry.first); })) {
        // Without bookings an empty text is stored. The next booking also stores the initial amount.
        book.clear();
        save();
        book[kind->initialKey] = held;
    } else {
        book[kind->initialKey] = held;
        save();
    }
}

// No key or value may contain "$" or "#": nothing is escaped, and the constructor would split the
// entry there.
void Ledger::save() const {
    std::string text;
    for (const auto& [key, value] : book)
        text.append(key).append(kAfterKey).append(value).append(kAfterValue);
    Settings::setText(kind->settingsKey, text);
    Settings::flush();
}
