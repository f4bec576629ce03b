#pragma once

#include "engine/tree/Application.h"
#include "engine/tree/Weak.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class BreedLabData;
class ColosseumData;
class Database;
class DBScreenInfo;
class DBUserInfo;
class DecorData;
class FarmData;
class FusionData;
class GameNode;
class IdleGameData;
class IdleItemData;
class IdleManagerData;
class Node;
class NurseryData;
class OuterDecorData;
class ProductData;
class ProductLandData;
class Sprite;

// What the whole game shares: the kind of title, the device, the open databases, the player's lists, and a
// few flags that features hand to one another. The only object of this class lives as long as the process.
// While the loading scene shows, the start-up worker fills it and the main thread leaves it alone; afterwards
// only the main thread writes it, and a `WinUpdate` may read it on another thread.
//
// `MainApplication`, which derives from this class, launches and starts the game. Tests of the lower floors
// make a TestApplication instead.
class GameApplication : public Application {
public:
    GameApplication();
    ~GameApplication() override;

    // Null only before the host has made the application.
    static GameApplication* sharedApplication();

    // -- title

    std::string packageId;
    bool isDerudiTitle = false;
    bool isWaterTitle = false;
    bool isAquariumTitle = false;
    bool isBoneTitle = false;
    bool isSeaTitle = false;
    bool isThemedTitle = false; // Derudi, water or bone
    std::string creatureNoun = "Derudi";
    std::string habitatNoun = "Habitat";
    bool levelFromBattleProgress = false; // otherwise the player's level follows from experience

    // -- device

    float deviceScale = 1; // window units for one design point
    float appVersion = 0;
    float storedDbVersion = 0; // the save's version when the app started; 0 after a fresh install
    // As the host has stored them, "0" when it has not.
    std::string deviceUuid = "0", deviceUuidFv = "0", deviceOsVersion = "0", deviceName = "0",
                deviceModel = "0";
    bool isLowDevice = false;

    // -- start-up

    std::function<void(bool)> completionHandler; // called once, as the last step of the start-up
    std::atomic<bool> startupDone = false;

    // -- databases; one that did not open is null, and the records treat it as empty

    std::shared_ptr<Database> saveDatabase;
    std::shared_ptr<Database> contentDatabase;
    std::shared_ptr<Database> jointsDatabase;
    std::shared_ptr<Database> oldSaveDatabase; // opened by the import of an old save
    bool oldSaveSchemaFound = false;

    // -- player

    std::shared_ptr<DBUserInfo> userInfo;
    std::vector<std::shared_ptr<DBScreenInfo>> screenList;
    int currentScreenIndex = 0;
    std::vector<std::shared_ptr<ProductData>> activeProductList;    // creatures of level 1 and more
    std::vector<std::shared_ptr<ProductData>> inventoryProductList; // creatures below level 1
    std::vector<std::shared_ptr<ProductLandData>> productLandList;
    std::vector<std::shared_ptr<DecorData>> decorList;
    std::vector<std::shared_ptr<NurseryData>> nurseryList;
    std::vector<std::shared_ptr<OuterDecorData>> outerDecorList;
    std::vector<std::shared_ptr<FarmData>> farmList;
    std::vector<std::shared_ptr<BreedLabData>> breedLabList;
    std::vector<std::shared_ptr<ColosseumData>> colosseumList;
    std::vector<std::shared_ptr<FusionData>> fusionList;

    // -- mine

    std::vector<std::shared_ptr<IdleGameData>> idleGameList;
    std::vector<std::shared_ptr<IdleItemData>> idleItemList; // warehouse, storage, shafts, builder, elevator
    std::vector<std::shared_ptr<IdleManagerData>> idleManagerList;
    int currentIdleGameId = 1; // the game whose items are loaded
    // Selections; an index of -1 selects nothing.
    int placementItemIndex = -1;        // in idleItemList: the item that the next creature joins
    int selectedCellIndex = -1;         // in ControlNode::cells
    int selectedProductIndex = -1;      // in activeProductList: the creature being placed
    std::vector<int> pendingProductIds; // creatures to place, the next one first
    int placementMode = 1;              // 3 once a creature has been bought or bred

    // -- screens

    Weak<Node> hud; // parent of every pop-up
    Weak<GameNode> gameNode;
    std::shared_ptr<Sprite> elementFlagSprite; // sheet of element flags and card backgrounds
    bool isGameScreenOpen = false; // a battle or minigame runs over the mine, which is then silent
    std::string currentPlaceName;  // class of the battle panel, jigsaw or goal list opened last
    bool jigsawOpenedAtStart = false;

    // -- battles

    int mapId = 0;
    int battleId = 0;
    int fightType = 1; // 1: first campaign; 2: second

    // -- ads

    bool adsStarted = false; // consent was asked for; before that no ad network shows an ad
    std::string adPlacement = "init";
    int videoAdsShownCount = 0;
    bool ownAdVideoPlaying = false; // while true, the back key is ignored
    bool ownAdShown = false;

    // -- time

    // Whole seconds since the epoch.
    static std::int32_t getTime();
    // Notes that the player was seen just now: offline earnings count from this moment.
    static void setSpentTime();
    // Seconds in the foreground in all sessions, this one included.
    static std::int32_t getTotalSessionTime();
    // Stores the sum that `getTotalSessionTime` gives. Does nothing until the start-up has noted when this
    // session began.
    void saveTotalSessionTime();

    // -- texts

    // Cuts at each of the characters. Empty pieces stay, but an empty rest after the last cut is dropped.
    static std::vector<std::string> componentsSeparatedByString(const std::string& text,
                                                                const std::string& characters);
    // Cuts at the whole word and always keeps the rest, even when it is empty.
    static std::vector<std::string> componentsSeparatedByWord(const std::string& text,
                                                              const std::string& word);
    static std::string capitalizeWord(std::string text);
    static std::string replaceAll(std::string text, const std::string& from, const std::string& to);

    // -- files and pictures

    static bool isFileExists(const std::string& path);
    // Where the creature's body parts lie: among the assets or, once downloaded, in the writable folder.
    static std::string directoryForProduct(int productId);
    static std::string documentDirectoryForProduct(int productId);
    static std::string getBackSound();
    // A frame of a sprite sheet; all 0 when the plist, which is read once, does not name it. Main thread.
    static Rect getRectForPngImage(const std::string& plist, const std::string& frameName);
    // True when `child` is a direct child of `parent`.
    static bool isContainObject(const Node* parent, const Node* child);

    // -- rules

    // The price with `gems` gems in place of its coins.
    static std::string getBucksOnlyPrice(const std::string& price, int gems);
    // "A" or "B": the content that this player was given.
    static std::string getUserDomain();

    // Running numbers for reports of progress. The sender of a report must read the number, then raise it.
    static int getBattleId(int key);
    static void updateBattleId(int key);
    static int getActivityId(int type, int key);
    static void updateActivityId(int type, int key);

    // Switches for developers, turned on by a stored profile name.
    static bool isTolvey();
    static bool isTestMode();
    static bool isFernlop(); // battles of the first campaign are won at once

    // -- what the engine calls

    // The app leaves the screen: frames and sound pause, and the play time is stored.
    void enteredBackground() override;
    void enteredForeground() override;

protected:
    // Steps of the launch and start-up that need nothing from the floors above.
    void setDeviceScale();
    void setTitle(const std::string& id);
    void setLowDeviceEnable();
};
