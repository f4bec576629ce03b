#pragma once

#include "battle/rules/Fighter.h"
#include "ui/FighterAnimation.h"
#include "ui/StorePanel.h"

class FighterObjects;
class MapData;

// What the two kinds of battle share. The scene plays the battle that the application has selected, between
// the campaign's team and the opponents in the save. It fills the window, has no way out, and lies on the HUD
// until its result closes it.
class BattleScene : public StorePanel, public FighterStage {
public:
    // What a win pays, as a resource list.
    virtual std::string resourcesRewardAmount() const = 0;

    // Gives the screen back to the mine.
    void removeFromParentAndCleanup(bool cleanup) override;
    int figureDepth() const override;

protected:
    // The field is laid out in design points, and is at least as large as `needed`.
    bool initBattle(const std::string& className, Size needed);
    static Fighter::Team loadOwnTeam();
    static Fighter::Team loadOpponents();

    FighterObjects& addFigure(const Fighter::Pointer& fighter, Node& parent, Vec2 place, int z);
    FighterObjects& figureOf(const Fighter& fighter) const;
    // Null for the body of an effect.
    static FighterObjects* figureWith(const FighterAnimation& body);

    void openResult(int campaign, bool won, bool isTimeUp = false);

    std::shared_ptr<MapData> mapData;
    Weak<Node> field;
    std::vector<Weak<FighterObjects>> figures;
};
