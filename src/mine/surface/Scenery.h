#pragma once

class Node;

// What moves by itself on the surface of a mine.
namespace Scenery {

// Clouds drift over the sky's picture, in sets of three, for as long as the picture is there.
void startClouds(Node& sky);
// The sea lies along the lower edge of the surface. `scale` is the scale of the surface's pictures.
void addSea(Node& surface, float groundHeight, float scale);

} // namespace Scenery
