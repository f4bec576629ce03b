#pragma once

#include "engine/tree/Node.h"

#include <functional>
#include <memory>
#include <string>

// A spot on the ground on which something happens when the builder stops there. Its position is the middle of
// its picture, and the picture as it is drawn is the area that reacts.
class BuilderCircle : public Node {
public:
    struct Look {
        const char* picture; // in the folder of the circles, without its ending
        Size size;           // used when the picture is missing
    };

    static std::shared_ptr<BuilderCircle> create(const Look& look);
    bool init(const Look& look);

    // Whether `walker` stands on `circle`; false if the circle is null or hidden.
    static bool isUnder(const BuilderCircle* circle, const Node& walker);

    Size area() const { return size; }
    // Fills a ring around the picture, and then calls `filled`. A ring that is still filling starts anew.
    void fillBar(std::function<void()> filled);
    void removeBar();

private:
    std::string pictureName;
    Size size;
    Weak<Node> bar;
};
