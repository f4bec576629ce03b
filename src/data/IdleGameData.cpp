#include "data/IdleGameData.h"

#include "data/records/DBIdleGameInfo.h"
#include "data/records/DBIdleOwnRun.h"

std::shared_ptr<IdleGameData> IdleGameData::create(int myGameId) {
    auto game = std::make_shared<IdleGameData>();
    game->myGame = DBIdleOwnRun::create(myGameId);
    game->gameInfo = DBIdleGameInfo::getIdleGameInfo(game->myGame->idleGameId);
    return game;
}

void IdleGameData::reloadIdleGameData() {
    GameApplication::sharedApplication()->idleGameList.clear();
    for (int key : DBIdleOwnRun::keys())
        addIdleGameData(key);
}

void IdleGameData::addIdleGameData(int myGameId) {
    GameApplication::sharedApplication()->idleGameList.push_back(create(myGameId));
}

void IdleGameData::createIdleGameInDatabase(int gameId) {
    const auto row = DBIdleOwnRun::missing();
    row->idleGameId = DBIdleGameInfo::getIdleGameInfo(gameId)->idleGameId;
    // An insert into a missing table would undo the caller's transaction, and with it the new player.
    if (row->idleGameId == 0 || !DBIdleOwnRun::home()->hasTable("idle_my_game"))
        return;
    row->gameEnable = 1;
    row->timeStamp = GameApplication::getTime();
    if (const int key = row->insertIntoDatabase())
        addIdleGameData(key);
}
