#pragma once

#include <memory>

class DBIdleManager;
class DBIdleMyManager;

// A manager whom the player has hired. Nothing in the game hires one.
class IdleManagerData {
public:
    std::shared_ptr<DBIdleManager> managerInfo;
    std::shared_ptr<DBIdleMyManager> myManager;

    static std::shared_ptr<IdleManagerData> create(int myManagerId);
    // From the application's list; null when it has no such manager.
    static std::shared_ptr<IdleManagerData> getIdleManagerData(int myManagerId);

    // Fills the application's list from the save.
    static void reloadIdleManagerData();
    static void addIdleManagerData(int myManagerId);
    static void createIdleManagerInDatabase(int managerId);
};
