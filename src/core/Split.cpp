#include "core/Split.h"

std::vector<std::string> splitAtAny(const std::string& text, const std::string& characters) {
    std::vector<std::string> pieces;
    std::size_t start = 0;
    for (std::size_t cut; (cut = text.find_first_of(characters, start)) != std::string::npos; start = cut + 1)
        pieces.push_back(text.substr(start, cut - start));
    if (start < text.size())
        pieces.push_back(text.substr(start));
    return pieces;
}

std::vector<std::string> splitAtWord(const std::string& text, const std::string& word) {
    std::vector<std::string> pieces;
    std::size_t start = 0;
    if (!word.empty())
        for (std::size_t cut; (cut = text.find(word, start)) != std::string::npos; start = cut + word.size())
            pieces.push_back(text.substr(start, cut - start));
    pieces.push_back(text.substr(start));
    return pieces;
}
