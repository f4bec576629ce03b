#pragma once

#include <algorithm>
#include <memory>
#include <vector>

// Look-ups in the lists of shared objects that the application holds.

// Null for a place outside the list. The application's selections are -1 while nothing is selected.
template <class Pointer> Pointer entryAt(const std::vector<Pointer>& list, int index) {
    return index >= 0 && index < std::ssize(list) ? list[index] : nullptr;
}

// The place of the first entry for which `test` holds, or -1.
template <class T, class Test> int placeWhere(const std::vector<std::shared_ptr<T>>& list, Test test) {
    const auto found = std::ranges::find_if(list, [&](const auto& entry) { return test(*entry); });
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

// The first entry for which `test` holds, or null.
template <class T, class Test>
std::shared_ptr<T> firstWhere(const std::vector<std::shared_ptr<T>>& list, Test test) {
    return entryAt(list, placeWhere(list, test));
}

template <class T, class Test>
std::vector<std::shared_ptr<T>> allWhere(std::vector<std::shared_ptr<T>> list, Test test) {
    std::erase_if(list, [&](const auto& entry) { return !test(*entry); });
    return list;
}
