#pragma once

class Node;

// The answer of a button or spot that has nothing to give just now: it shakes its head, and ends upright.
void wobble(Node& node);
