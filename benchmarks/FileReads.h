#pragma once

#include <functional>
#include <map>
#include <string>

// How often each file is opened during the action.
std::map<std::string, int> fileReads(const std::function<void()>& action);
