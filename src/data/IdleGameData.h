#pragma once

#include <memory>

class DBIdleGameInfo;
class DBIdleOwnRun;

// An idle game that the player has. There is one, game 1, which comes with a new save.
class IdleGameData {
public:
    std::shared_ptr<DBIdleGameInfo> gameInfo;
    std::shared_ptr<DBIdleOwnRun> myGame;

    static std::shared_ptr<IdleGameData> create(int myGameId);

    // Fills the application's list from the save.
    static void reloadIdleGameData();
    static void addIdleGameData(int myGameId);
    static void createIdleGameInDatabase(int gameId);
};
