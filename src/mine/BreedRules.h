#pragma once

#include <optional>
#include <string>

// When a shaft breeds, how long that takes, and what it costs to cut it short. A shaft's row keeps its
// breeding as a text: "0" before, a record meanwhile, "1" for good afterwards. No function touches a node.
namespace BreedRules {

inline constexpr char kNotStarted[] = "0", kDone[] = "1";
inline constexpr int kBasicKind = 1;

// "1-12-15-1700000000-2866"; an old record lacks the last field.
struct Record {
    int kind = kBasicKind;
    int first = 0, second = 0; // the parents' rows of my_product
    int start = 0;             // epoch seconds
    int result = 0;            // the creature to come, 0 while it is not drawn

    // None for a text that is no record. A result that the content lacks counts as not drawn.
    static std::optional<Record> read(const std::string& text);
    std::string text() const;
    // The result's own breeding time, or that of the kind while the result is not drawn.
    int seconds() const;
};

// Shafts count from 1.
bool qualifies(int shaft, int level, int creatures);
// In gems, for each hour that has begun.
int instantPrice(int secondsLeft);

} // namespace BreedRules
