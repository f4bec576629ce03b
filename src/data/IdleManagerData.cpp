#include "data/IdleManagerData.h"

#include "data/Lists.h"
#include "data/records/DBIdleManager.h"
#include "data/records/DBIdleMyManager.h"

std::shared_ptr<IdleManagerData> IdleManagerData::create(int myManagerId) {
    auto manager = std::make_shared<IdleManagerData>();
    manager->myManager = DBIdleMyManager::create(myManagerId);
    manager->managerInfo = DBIdleManager::getIdleManager(manager->myManager->managerId);
    return manager;
}

std::shared_ptr<IdleManagerData> IdleManagerData::getIdleManagerData(int myManagerId) {
    return firstWhere(GameApplication::sharedApplication()->idleManagerList,
                      [=](const auto& manager) { return manager.myManager->myManagerId == myManagerId; });
}

void IdleManagerData::reloadIdleManagerData() {
    GameApplication::sharedApplication()->idleManagerList.clear();
    for (int key : DBIdleMyManager::keys())
        addIdleManagerData(key);
}

void IdleManagerData::addIdleManagerData(int myManagerId) {
    GameApplication::sharedApplication()->idleManagerList.push_back(create(myManagerId));
}

void IdleManagerData::createIdleManagerInDatabase(int managerId) {
    const auto row = DBIdleMyManager::missing();
    row->managerId = DBIdleManager::create(managerId)->managerId;
    row->managerLevel = 1;
    row->timeStamp = GameApplication::getTime();
    if (const int key = row->insertIntoDatabase())
        addIdleManagerData(key);
}
