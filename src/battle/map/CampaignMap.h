#pragma once

#include "battle/BattleKit.h"
#include "battle/map/UnlockNote.h"
#include "core/Folders.h"
#include "ui/StorePanel.h"

class MapData;
class ScrollableButton;
class ScrollView;

// The map of a campaign: two pictures, one above the other, with a waystone for each battle. The stone of the
// current battle pulses and has a Fight button. Each opening builds the map from the save, and stores the
// current battle's opponents. The two campaigns differ in their `Look` and in a few virtual functions.
class CampaignMap : public StorePanel {
protected:
    struct Look {
        const char* className;
        int campaign;
        Folder pictures, smallPictures, topBar, fightButton;
        BattleKit::GreenTitle fightTitle;
        UnlockNote unlock;
        const char* unlockSound; // or null
    };

    // Without a map, or with one that has no battles, the panel is empty below its top bar.
    bool initMap(const Look& look, std::shared_ptr<MapData> map);

    // -- battles, by their place on the map

    virtual void battleCallBack(int index) = 0;
    virtual std::string numberOf(int index) const = 0;
    // The battle whose stone pulses; -1 for none.
    virtual int highlightedBattle() const;
    virtual void decorateBattle(int /*index*/) {}
    virtual void decorateFightButton(int /*index*/, ScrollableButton&) {}

    bool isBoss(int index) const;
    // The battle's place on the `ground`.
    Vec2 placeOf(int index) const;
    // Tells the application which battle is to be fought.
    void selectBattle(int battleId) const;

    std::shared_ptr<MapData> mapData;
    // Carries everything on the map, and is scaled as a whole, so that each battle stays on its road.
    Weak<Node> ground;

private:
    void loadGround();
    void loadBattle(int index, bool isAboutToOpen);
    Weak<ScrollableButton> addStone(int index, bool isLocked);
    Weak<ScrollableButton> addFightButton(int index);
    std::vector<Weak<Sprite>> addPathTo(int index);
    void playUnlock(int index);
    void scrollTo(int index);

    const Look* look = nullptr;
    Weak<ScrollView> scrollView;
    Weak<Node> lockedStone; // of the battle that is about to open
    float pictureHeight = BattleKit::kDesign.height;
};
