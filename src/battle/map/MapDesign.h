#pragma once

#include "battle/map/CampaignMap.h"

// The map of the first campaign. A boss stands at each boss battle. If a remote setting asks for captives, a
// caged creature stands at every tenth battle instead, until that battle is won. A tap on an open battle
// leads to the team choice.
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
