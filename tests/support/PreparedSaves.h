#pragma once

#include <string>

// The statements of title/saves/NAME.sql, for `GameSetup::saveSql`: "running" or "late".
std::string preparedSave(const std::string& name);
