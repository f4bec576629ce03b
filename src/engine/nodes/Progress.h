#pragma once

#include "engine/tree/Node.h"

#include <memory>

class Sprite;

// A picture of which only a percentage shows, such as the filling of a progress bar.
class Progress : public Node {
public:
    enum class Kind {
        FromLeft,
        FromRight,
        Clockwise,       // fills clockwise from the top
        CounterClockwise // fills counter-clockwise from the top, so a falling value empties it clockwise
    };

    static std::shared_ptr<Progress> create(const std::shared_ptr<Sprite>& picture,
                                            Kind kind = Kind::FromLeft);
    bool init(const std::shared_ptr<Sprite>& picture, Kind kind);

    float percentage() const { return reached; }
    void setPercentage(float value); // held between 0 and 100

    void draw(DrawList& list, const Transform& toWindow) override;

private:
    std::shared_ptr<Sprite> picture;
    Kind kind = Kind::FromLeft;
    float reached = 0;
};
