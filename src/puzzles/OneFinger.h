#pragma once

class Node;

// From now on, while a finger lies on `game`, further ones reach nothing in it or below it.
void keepToOneFinger(Node& game);
