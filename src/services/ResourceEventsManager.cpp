#include "services/ResourceEventsManager.h"

#include "core/GameApplication.h"
#include "data/MapData.h"

ResourceEventsManager* ResourceEventsManager::getInstance() {
    static const auto* shared = [] {
        const auto* manager = new std::shared_ptr(std::make_shared<ResourceEventsManager>());
        News<GemListener>::listen(*manager);
        return manager;
    }();
    return shared->get();
}

bool ResourceEventsManager::init() {
    gems = Ledger(Ledger::kGems);
    evolution = Ledger(Ledger::kEvolution);
    food = Ledger(Ledger::kFood);
    return true;
}

void ResourceEventsManager::addEvent(const std::string& event, const std::string& source,
                                     const std::string& /*detail*/, int amount) {
    gems.add(event, source, amount);
}

void ResourceEventsManager::addGeneralBuckEvent(const std::string& event, const std::string& source,
                                                const std::string& /*detail*/, int amount) {
    gems.addGeneral(event, source, amount);
}

void ResourceEventsManager::updateData() {
    gems.notePlayer();
}

void ResourceEventsManager::sendDataToFireBase() {
    const auto map = MapData::getCurrentMapData(false);
    gems.upload(map && map->myBattle ? map->battleId - 1 : -1);
    const int lastStartedBattle = GameApplication::sharedApplication()->battleId;
    evolution.upload(lastStartedBattle);
    food.upload(lastStartedBattle);
}
