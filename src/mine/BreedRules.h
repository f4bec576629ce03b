#pragma once

#include <optional>
#include <string>

// Decides when a shaft breeds, how long that takes, and what it costs to cut it short. A shaft's row keeps
// its breeding as a text: "0" before it, a record during it, "1" ever after. No function touches a node.
namespace BreedRules {

inline constexpr char kNotStarted[] = "0", kDone[] = "1";
inline constexpr int kBasicKind = 1;

// "1-12-15-1700000000-2866"; an old record lacks the last field.
struct Record {
    int kind = kBasicKind;
    int first = 0, second = 0; // the parents' rows of my_product
    int start = 0;             // epoch seconds
    int result = 0;            // the creature to come; 0 until it is chosen

    // None for a text that is no record. A result that the content lacks counts as not chosen.
    static std::optional<Record> read(const std::string& text);
    std::string text() const;
    // The breeding time of the result, or of the kind until the result is chosen.
    int seconds() const;
};

// Shafts count from 1.
bool qualifies(int shaft, int level, int creatures);
// In gems; a part of an hour costs as much as a whole one.
int instantPrice(int secondsLeft);

} // namespace BreedRules
