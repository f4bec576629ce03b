#pragma once

#include <memory>
#include <string>

class Node;

// Small screens that put the pieces of ui/ to use.
namespace KitSamples {

// Pays the prize as the wheel does.
std::shared_ptr<Node> doubleClaim(int type, int amount);
// Asks the wallet for more coins than it holds.
std::shared_ptr<Node> shortage();

// Every counter; a tap on most of them sends icons flying to that counter.
std::shared_ptr<Node> fullPanel();
// A window whose button asks a question. The answer "Yes" closes the window.
std::shared_ptr<Node> smallWindow();
// Texts, formats, buttons and arrows.
std::shared_ptr<Node> widgets();
std::shared_ptr<Node> alert(const std::string& title, const std::string& message);
std::shared_ptr<Node> alertEntrance();
// A tap chooses a card, and its row is built anew.
std::shared_ptr<Node> cardList(int count);
// Gives a player without creatures one of each age.
std::shared_ptr<Node> ownCards();
std::shared_ptr<Node> videoButton();
// The stars burst again at each tap.
std::shared_ptr<Node> starBurst();

} // namespace KitSamples
