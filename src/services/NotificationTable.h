#pragma once

#include <string>

// What the id of a notification stands for.
namespace NotificationTable {

// For analytics; "Default" for an unknown id. Any thread.
std::string name(int id);
// In the player's language, with the title's word for a creature.
std::string text(int id);
// What a tap gives, as the payload of a push message; empty for most.
std::string reward(int id);

} // namespace NotificationTable
