#pragma once

#include <string>

// The statements that make the title's empty tables: "save.sql" or "content.sql".
std::string titleTables(const std::string& file);

// What another program would read in the save of the writable folder: columns joined by ",", rows by ";".
std::string saved(const std::string& query);
