#pragma once

#include <string>
#include <vector>

// Cuts at each of the characters. Empty pieces stay, but an empty rest after the last cut is dropped.
std::vector<std::string> splitAtAny(const std::string& text, const std::string& characters);
// Cuts wherever `word` occurs and keeps the rest, even when it is empty.
std::vector<std::string> splitAtWord(const std::string& text, const std::string& word);
