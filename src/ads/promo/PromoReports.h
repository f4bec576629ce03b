#pragma once

#include <string>

// What the game's own ad and the quit dialog tell the report server and the analytics. Main thread.
namespace PromoReports {

// What is shown, and by which panel. The reports of all stages carry it until the next `open`; a tap on a
// game replaces `packageId` by the id of that game.
struct Context {
    std::string source, panel, packageId, adType;
};

enum class Stage { Start, ShowComplete, StoreOpen, GameOpen };

// Counts the opening, sets the context and reports the start.
void open(const Context& context);
void sendStage(Stage stage);

// An analytics event with the player's level and the session's seconds.
void sendWithLevel(const std::string& name);
// An analytics event that names the game: "gUrl_", "OwnAdOn_MZK" and "com.ozu.emberglen" give
// "gUrl_OwnAdOn_MZK_ozuemberglen".
void sendForGame(const std::string& stem, const std::string& placement, const std::string& packageId);

// Asks the host app at each call.
bool isOnline();

} // namespace PromoReports
