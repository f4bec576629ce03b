#pragma once

class Node;

// From now on, only one finger at a time reaches `game` and what lies below it.
void keepToOneFinger(Node& game);
