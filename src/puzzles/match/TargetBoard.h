#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"
#include "puzzles/match/MatchRules.h"

#include <map>

class Label;

// What a level of a match game asks for: a column for each ore with a target, such as "6/10". Placed by its
// middle.
class TargetBoard : public Node {
public:
    struct Style {
        float iconHeight, iconScale, fontSize;
    };

    static std::shared_ptr<TargetBoard> create(const OreCounts& targets, const Style& style) {
        return makeNode<TargetBoard>(targets, style);
    }
    bool init(const OreCounts& targets, const Style& style);

    // The counts may exceed their targets.
    void showCounts(const OreCounts& counts);

private:
    OreCounts targets;
    std::map<Ore, Weak<Label>> labels;
    float columnWidth = 0;
};
