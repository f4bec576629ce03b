#include "engine/physics/ShapeFiles.h"

#include "engine/physics/Body.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"

#include <algorithm>
#include <map>

namespace {

std::map<std::string, std::vector<BodyShape>> known;

BodyShape readShape(const ValueList& numbers) {
    const auto number = [&](std::size_t i) { return static_cast<float>(numbers[i].asDouble()); };
    if (numbers.size() == 3)
        return {{}, {number(0), number(1)}, number(2)};
    BodyShape polygon;
    for (std::size_t i = 0; numbers.size() % 2 == 0 && i < numbers.size(); i += 2)
        polygon.corners.push_back({number(i), number(i + 1)});
    return polygon;
}

} // namespace

void ShapeFiles::load(const std::string& path) {
    for (const auto& [name, shapes] : Files::readPlist(path)) {
        std::vector<BodyShape>& body = known[name] = {};
        for (const Value& shape : shapes.asList())
            body.push_back(readShape(shape.asList()));
    }
}

std::shared_ptr<Body> ShapeFiles::createBody(const std::string& name, Size pictureSize) {
    const std::vector<BodyShape>& shapes = known[name];
    if (!shapes.empty() &&
        std::ranges::all_of(shapes, [](const BodyShape& shape) { return shape.area() > 0; }))
        return Body::create(shapes);
    Log::once("No shape file has a sound body for " + name + ": it is a box");
    return Body::box(pictureSize);
}
