#pragma once

#include "battle/map/CampaignMap.h"

// The map of the second campaign, the war. A tap on the current battle opens the enemy info. When all battles
// are won, the last one can be fought again and again.
class MapDesignCampaign2 : public CampaignMap {
public:
    static std::shared_ptr<MapDesignCampaign2> create() { return makeNode<MapDesignCampaign2>(); }
    bool init();

private:
    void battleCallBack(int index) override;
    std::string numberOf(int index) const override;
    int highlightedBattle() const override;
    // Adds an arrow if the current goal asks for this battle.
    void decorateFightButton(int index, ScrollableButton& button) override;

    bool isFinished() const;
};
