#pragma once

#include <string>

// The statements that make the title's empty tables; `file` is "save.sql" or "content.sql".
std::string titleTables(const std::string& file);

// What another program would read in the save of the writable folder: columns joined by ",", rows by ";".
std::string saved(const std::string& query);

// -- the title's content variant A, whose figures and names may change at any time

// Reads the content as `saved` reads the save.
std::string content(const std::string& query);

long long unlockPrice(int itemId);
// `column` is "price", "speed", "capacity" or "extraction".
long long atLevelOne(const std::string& column, int itemId);
int creaturePrice(int productId); // in gems
std::string creatureName(int productId);

// How much of a resource (1: cash, 3: gems) is in a list such as "1,500;3,10", or in several joined by ";".
int amountOf(int resource, const std::string& rewards);
