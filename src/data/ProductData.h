#pragma once

#include <memory>
#include <string>
#include <vector>

class DBFighterEvolve;
class DBFighterInfo;
class DBFighterUpdate;
class DBMyFighter;
class DBMyProduct;
class DBProductInfo;

// One creature: the player's, with its two rows of the save, or an opponent of the battle being prepared,
// with its fighter row only. The application's lists hold the player's creatures; whoever works with one of
// them holds the same object, so a level-up is seen everywhere. Change a row's fields, then write it.
class ProductData {
public:
    using Pointer = std::shared_ptr<ProductData>;
    using List = std::vector<Pointer>;

    std::shared_ptr<DBMyFighter> myFighter;
    std::shared_ptr<DBMyProduct> myProduct; // null for an opponent
    std::shared_ptr<DBFighterInfo> fighterInfo;
    std::shared_ptr<DBProductInfo> productInfo;
    // For the creature's tier and rarity; null for an opponent, and where the content has no such row.
    std::shared_ptr<DBFighterUpdate> fighterUpdate;
    std::shared_ptr<DBFighterEvolve> fighterEvolve;
    std::string updatePrice; // of the next level

    static Pointer createOwned(int myProductId);
    static Pointer createOpponent(int myFighterId);

    // To be called when the creature's tier has changed.
    void setUpdateInfo();
    // To be called when only the creature's level has changed.
    void setFighterUpdatePrice();
    // Adds levels to both rows, with the stats that each level gives, and writes them in one transaction.
    bool addLevels(int levels);

    // -- creatures that come and go

    // Gives the player a new creature. It joins the application's lists, both campaign teams if it is among
    // the first six, and the mine's item that the application has selected; with `show` the mine is told. One
    // that is still `hatching` only joins the lists, and `text` is stored with it. The `price` is paid in the
    // same transaction. False, with nothing paid, when the creature could not be stored.
    static bool createProductInDatabase(int productId, bool hatching, int level, const std::string& text,
                                        bool show, const std::string& price = {});
    // Null when the content does not have that creature, or the save did not take it.
    static Pointer createOpponentFighterInDatabase(int productId, int level, int battleId, int wave);
    // Writes a fighter row with the stats of that level; its key is 0 when the save did not take it.
    static std::shared_ptr<DBMyFighter> insertIntoMyFighter(const DBProductInfo& productInfo,
                                                            const DBFighterInfo& fighterInfo, int myProductId,
                                                            int level, int ownership, int battleId, int wave);
    // Removes a creature from the active list or the inventory, and from the save.
    static void removeProductData(int index, bool fromInventory);
    // Removes a creature from the active list only.
    static void updateOtherProductObjectAtIndex(int index);

    // -- the application's lists

    // Fills the active list and the inventory from the save.
    static void reloadProductData();
    static void addProductData(int myProductId);

    static const List& allActiveProductData();
    static List allActiveProductDataForElemental(int element);
    static List allActiveProductDataForStar(int star);
    static List allActiveProductDataForProductId(int productId);
    static List allActiveProductData(int element, int star);
    // `kByLevel` and `kByStars` put the highest first; any other value reverses the list.
    static constexpr int kByLevel = 1, kByStars = 2;
    static List sortAllProductData(int by);

    // Null when no such creature is active.
    static Pointer getProductData(int myProductId);
    static Pointer getProductDataForProductId(int productId);

    // Places in the active list. The first two give 0 for a creature that is not there, the others -1.
    static int getProductDataIndex(int index, const List& list);
    static int getProductDataIndex(const ProductData& creature);
    static int getProductDataIndex(int productId, int myProductId);
    static int getObjectAtIndex(const ProductData& creature);

    static int getHighestProductLevel();
    static int getAvarageProductLevel();
    // How many have reached tier 2; tiers count from 0.
    static int getSecondEvolveCount();

    // -- teams

    // The active creatures of a team, in the list's order.
    static List getFighterList(int teamType);
    // The opponents of the battle being prepared.
    static List getOpponentFighterList();
};
