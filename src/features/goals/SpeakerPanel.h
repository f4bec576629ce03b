#pragma once

#include "ui/StorePanel.h"

#include <memory>
#include <string>

// The old dragon who says what a guided goal is about. Any tap closes the panel, and then the guide's arrows
// appear.
class SpeakerPanel : public StorePanel {
public:
    static std::shared_ptr<SpeakerPanel> create(const std::string& text) {
        return makeNode<SpeakerPanel>(text);
    }
    bool init(const std::string& text);

    bool onTouchBegan(const Touch& touch) override;
    void onTouchEnded(const Touch& touch) override;
    void removeFromParentAndCleanup(bool cleanup) override;

private:
    void loadSpeech(const std::string& text);
    void loadSpeaker();
    void disAppearAnimation();
    void closeAfterDisappear();

    bool isDisappearing = false;
    Weak<Node> speechBox; // there even when its picture is missing
};
