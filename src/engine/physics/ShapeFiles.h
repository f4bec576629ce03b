#pragma once

#include "engine/tree/Geometry.h"

#include <memory>
#include <string>

class Body;

// The bodies of pictures, kept by name for the whole run. A shape file is a plist: under each name a list of
// shapes, each a list of numbers in the picture's pixels from its centre, y up. Three numbers are a circle
// (x, y, radius), six or more the corners of a convex polygon (x, y, x, y, ...).
namespace ShapeFiles {

// Replaces the bodies of names that are known already.
void load(const std::string& path);

// A new dynamic body. For a name that is unknown or has a broken shape: a box of the picture's size, and one
// log line.
std::shared_ptr<Body> createBody(const std::string& name, Size pictureSize);

} // namespace ShapeFiles
