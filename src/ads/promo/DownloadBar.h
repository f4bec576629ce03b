#pragma once

#include "engine/tree/Node.h"

#include <functional>
#include <memory>

class Label;
class MenuItem;
struct CrossPromoUnit;
struct KALOAppInfo;

// The card below the film of the game's own ad: a sibling game's icon, name and store statistics, and the
// button that leads to that game. The card is laid out in its own units, with its anchor at the middle of its
// top edge; its owner scales it.
class DownloadBar : public Node {
public:
    static constexpr Size kSize{600, 440};

    static std::shared_ptr<DownloadBar> create(const CrossPromoUnit& unit, bool isInstalled,
                                               std::function<void()> pressed);
    bool init(const CrossPromoUnit& unit, bool isInstalled, std::function<void()> pressed);

    // The button turns green and shines.
    void highlightButton();

private:
    void loadStatistics(const KALOAppInfo& info);

    Weak<MenuItem> installButton;
    Weak<Label> installLabel;
};
