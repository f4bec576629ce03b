#pragma once

class Node;

// Shakes a button or spot that has nothing to give just now, and leaves it upright.
void wobble(Node& node);
