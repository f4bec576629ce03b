#pragma once

#include "battle/map/CampaignMap.h"

// The map of the first campaign, with its bosses standing at their stones; or, where a remote setting asks
// for it, with a creature in a cage at every tenth stone until that battle is won. Its battles lead to the
// team choice.
class MapDesign : public CampaignMap {
public:
    static std::shared_ptr<MapDesign> create() { return makeNode<MapDesign>(); }
    bool init();

    static bool canShowRescueProductInMap(int battleId);
    static int getRescueProduct(int battleId);

private:
    void battleCallBack(int index) override;
    std::string numberOf(int index) const override;
    void decorateBattle(int index) override;

    void addCreature(int productId, int age, float scale, Vec2 place);
    void addCage(int battleId, Vec2 place);
};
