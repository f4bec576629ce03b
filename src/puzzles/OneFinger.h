#pragma once

class Node;

// From now on, only one finger at a time reaches `game`.
void keepToOneFinger(Node& game);
