#pragma once

class Node;

// What moves by itself on the surface of a mine.
namespace Scenery {

// Clouds drift over the sky's picture, in sets of three, for as long as the picture is there.
void startClouds(Node& sky);
// Along the lower edge of the surface, whose pictures have this scale.
void addSea(Node& surface, float groundHeight, float scale);

} // namespace Scenery
