#include "ui/HudNode.h"

#include "engine/draw/Texture.h"
#include "engine/tree/Screen.h"
#include "ui/HudLayers.h"
#include "ui/StorePanel.h"

#include <algorithm>

namespace {

constexpr char kTidyTimer[] = "drop pictures";
constexpr float kSecondsUntilTidy = 30; // a game's pictures outlast a short look into the mine

// How many bytes of unused pictures stay in memory.
constexpr std::size_t kKeptAtRest = 12 << 20; // half of what the mine uses late in the game
constexpr std::size_t kKeptInPlay = 24 << 20; // the hub with its last game, or what a game reads in advance

const StorePanel* asPanel(const std::shared_ptr<Node>& node) {
    return dynamic_cast<const StorePanel*>(node.get());
}

bool isCover(const std::shared_ptr<Node>& node) {
    const StorePanel* const panel = asPanel(node);
    return panel && panel->coversMainScreen();
}

} // namespace

void HudNode::updateCover() {
    const auto& all = children();
    const auto cover = std::find_if(all.rbegin(), all.rend(), isCover);
    for (auto child = all.rbegin(); child != all.rend(); ++child) {
        const bool isOfMainScreen = (*child)->z() <= HudLayers::kPanel && !asPanel(*child);
        (*child)->setCovered(cover != all.rend() && (child > cover || isOfMainScreen));
    }
}

void HudNode::addChild(const std::shared_ptr<Node>& child, int z) {
    Node::addChild(child, z);
    updateCover();
}

void HudNode::removeChild(Node* child, bool cleanup) {
    if (const auto* const panel = dynamic_cast<const StorePanel*>(child);
        panel && panel->coversMainScreen()) {
        // Not at once: the last frame still names the pictures, and may be drawn again.
        MainThread::post([] { Texture::dropLongUnused(kKeptInPlay); });
        every(kTidyTimer, kSecondsUntilTidy, [this] {
            cancel(kTidyTimer);
            // An open full-screen panel keeps the pictures that it has read in advance.
            if (std::ranges::none_of(children(), isCover))
                Texture::dropLongUnused(kKeptAtRest);
        });
    }
    Node::removeChild(child, cleanup);
    updateCover();
}
