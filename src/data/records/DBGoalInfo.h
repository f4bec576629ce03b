#pragma once

#include "data/records/Record.h"

// What a goal asks for, its texts and its reward. `all` has the goals that are not disabled, in the order in
// which the guide leads to them. "%@" and "%d" in the texts are filled when they are shown.
class DBGoalInfo : public Record<DBGoalInfo> {
public:
    int goalId = 0;
    std::string goalDescription = "0";
    std::string goalSpeech = "0"; // said by the guide; empty for none
    int goalType = 0;             // see Goal
    int goalTarget = 0;
    std::string goalKey = "0"; // what it is about: a mine item's id, a battle's id, ...
    int goalLevel = 0;         // meant for players from this level on
    int goalGroup = 0;         // goals of one group are paid together
    int goalGuide = 0;         // 1: the guide leads to it unasked
    std::string goalReward = "0";
    std::string goalSpeechArgs = "0";

    static const Table<DBGoalInfo>& table();

    static const List& getAllGoalInfo() { return all(); }
    // A row with id 0 for an unknown or disabled goal.
    static Pointer getGoalInfo(int goalId);
};
