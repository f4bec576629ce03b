/*
 * Turns a notification id into its reporting name, its text and its reward, all taken from the
 * first table row whose range holds the id. The row's form function translates and joins the
 * pieces, and the game's word for a creature is put in last. An id outside the ranges gets the
 * fallback row, so a lookup always has an answer.
 */
#include "services/NotificationTable.h"

#include "core/CreatureNoun.h"
#include "core/GameApplication.h"
#include "core/LocalizationManager.h"

#include <algorithm>
#include <array>

namespace {

using Pieces = std::array<const char*, 4>;

std::string translated(const std::string& text) {
    return LocalizationManager::sharedManager()->getLocalizedString(text);
}

// -- the forms of a text

std::string plain(const Pieces& pieces) {
    return translated(pieces[0]);
}

// Two sentences, each followed by what is the same in every language.
std::string twoLines(const Pieces& pieces) {
    // All four pieces must be given: one left out is a null pointer, and adding that to a string
    // is undefined.
    return translated(pieces[0]) + pieces[1] + translated(pieces[2]) + pieces[3];
}

std::string gift(const Pieces& pieces) {
    // The placeholder goes together with the space before it, so "Your free %@ Egg" becomes "Your
    // free Egg" with a single space.
    return "😍 " + GameApplication::replaceAll(translated(pieces[0]), " %@", "") + " 😍 <br>" +
           translated("Tap here to collect, Hurry!");
}

// Translations keep the word "worker", and some end in escaped emoji, which are cut off.
std::string workers(const Pieces& pieces) {
    // Only the stem of the word is exchanged, and what follows it stays: with the stem "dragon",
    // "Your workers missed you!" becomes "Your dragons missed you!". A translation without the
    // word has one part and is used whole.
    const auto parts = GameApplication::componentsSeparatedByWord(translated(pieces[0]), "worker");
    const std::string text = parts.size() > 1 ? parts[0] + creaturePluralStem() + parts[1] : parts[0];
    return text.substr(0, text.find("\\U")) + "🎁 💰 🤑";
}

// The text is translated with the creatures' name in it.
std::string creatures(const Pieces& pieces) {
    // The name goes in before the lookup, so a translation has to exist for the joined sentence
    // and not for its two pieces.
    return translated(pieces[0] + creaturePluralStem() + pieces[1]);
}

// Both ends of the range belong to it, and equal ends mean a single id. The form must suit the
// pieces: those a row leaves out are null. A row without a reward has an empty text there, which
// onNotificationClicked takes as nothing to pay.
struct Row {
    int firstId, lastId;
    const char* name;
    std::string (*form)(const Pieces&);
    Pieces pieces;
    const char* reward = "";
};

// clang-format off
constexpr Row kRows[] = {
    {684638, 684638, "4HourNotification", workers,
     {"Your workers worked hard for you. Collect those coins!"}},
    {684641, 684641, "24HourNotification", workers,
     {"Your workers found loads of coins! Hurry up and collect it now!"}},
    {684642, 684642, "7DayNotification", workers,
     {"Your workers missed you! Come back and claim your rewards!"}},
    {684639, 684640, "Default", creatures,
     {"Your ", "s worked hard for you. Collect those coins! 🎁 💰 🤑"}},
    {684632, 684632, "24HourNotification", gift,
     {"Free 25 gems are up"}, "firebase=reward&gem=25"},
    {684637, 684637, "48HourNotification", gift,
     {"Your free %@ Egg is waiting for you!"}, "firebase=reward&dragon=2866"},
    {684625, 684625, "BreedNotification", twoLines,
     {"A new EGG is waiting in the cross breed lab", ". ", "Come back and put it into the nursery", ". 😃"}},
    {684626, 684626, "CollectCoinNotification", twoLines,
     {"Your habitat is flooding with HUGE amount of coins", " 💰. ", "Come back to collect it", " 😃"}},
    {684627, 684627, "FightNotification", twoLines,
     {"Your stamina has been fully refilled", " ❤. ", "Come back soon to pick a fight", "! 👊"}},
    {684630, 684630, "FusionNotification", twoLines,
     {"Your Fusion has been completed", " 🐉. ", "Come back to put the egg into the nursery", ". 😃"}},
    {684631, 684631, "ClaimRewardNotification", twoLines,
     {"You forgot to claim your Daily Reward", " 🎁. ", "Come back and claim before it is wasted", "! 😃"}},
    {684633, 684633, "72HourNotification", twoLines,
     {"New Derudis are available in the market now", " 🐉. ", "Come back and check it out", "!!. 😃"}},
    {684634, 684634, "JigSawNotification", twoLines,
     {"New pieces are ready to claim in Jigsaw", ". ", "Come and Claim the pieces to get Rare Derudis", "!!! 😃"}},
    {684635, 684635, "EvolutionBattleNotification", twoLines,
     {"Cave of Evolution has started", ". ", "Get back into the action", "!! 👊"}},
    {684636, 684636, "OuterDecorNotification", twoLines,
     {"Trees/stones have been removed", " 🌲. ", "Now you have enough space in your island", "!! 😃"}},
    {700006, 700006, "FridayNotification", twoLines,
     {"It’s Friday Evening", " 😄. ", "Come back and play for some Extra Rewards", "! 😃"}},
    {700007, 700007, "SatdayNotification", twoLines,
     {"This Saturday seems lazy", " 😴. ", "Come back and play for some NEW Derudis, events for extra rewards", " 😃."}},
    {700201, 700201, "DailyRewardAvailavle", twoLines,
     {"Your Daily Bonus is ready to claim", " 🎁. ", "Come Back and collect your Daily REWARD", "! 🎁"}},
    {10000, 19999, "HatchNotification", twoLines,
     {"A new EGG is ready to hatch", ". ", "Come back to find him a new home", ". 😃"}},
    {20000, 20999, "CollectFoodNotification", twoLines,
     {"Your Derudis are hungry", " 😟 . ", "Grow some food to feed them now", "! 🍓 🍅"}},
    {50000, 51999, "50000 ... 50000+1999", twoLines,
     {"Its time to beat the BOSS", " 👊. ", "Defeat him to collect mysterious rewards", ". 😃"}},
};
// clang-format on

constexpr Row kUnknown = {0, 0, "Default", plain, {"Come Back And play Derudi"}};

const Row& rowOf(int id) {
    // The first match wins, so a narrow range inside a wider one would have to stand before it.
    // 684639 and 684640 share a row; 684628 is in none and gets the fallback.
    const auto* row =
        std::ranges::find_if(kRows, [id](const Row& row) { return id >= row.firstId && id <= row.lastId; });
    return row == std::end(kRows) ? kUnknown : *row;
}

} // namespace

std::string NotificationTable::name(int id) {
    return rowOf(id).name;
}

std::string NotificationTable::text(int id) {
    const Row& row = rowOf(id);
    std::string text = row.form(row.pieces);
    // Both spellings are replaced after the translation, since the lookup takes the text as it
    // stands in the table. The plural ending stays: with the noun "dragon", "Your Derudis are
    // hungry" becomes "Your dragons are hungry".
    for (const char* word : {"derudi", "Derudi"})
        text = GameApplication::replaceAll(text, word, GameApplication::sharedApplication()->creatureNoun);
    return text;
}

std::string NotificationTable::reward(int id) {
    return rowOf(id).reward;
}
