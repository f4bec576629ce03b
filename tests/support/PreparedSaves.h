#pragma once

#include <string>

// The statements of title/saves/NAME.sql, for `GameSetup::saveSql`. The name is "running" or "late".
std::string preparedSave(const std::string& name);
