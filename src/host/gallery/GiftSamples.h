#pragma once

#include <memory>

class Node;

// The gallery's entries for jigsaw, wheel and walk mode.
namespace GiftSamples {

std::shared_ptr<Node> jigsawPopUp(int freeClaims);
std::shared_ptr<Node> jigsawWithKeys(int keys);
std::shared_ptr<Node> jigsawWithGems();
// Each puzzle three times: covered, half open and open.
std::shared_ptr<Node> jigsawBoards();
// The buttons of jigsaw and wheel, shortly before their gifts are due.
std::shared_ptr<Node> countdownButtons();

std::shared_ptr<Node> wheel(bool isSpinFree);

std::shared_ptr<Node> walk();
// All plots, bought.
std::shared_ptr<Node> walkPlots();

} // namespace GiftSamples
