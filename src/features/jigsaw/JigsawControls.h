#pragma once

#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <functional>

class KeyRow;
class Label;
class MenuItem;
class Progress;
class Sprite;

// What stands under the jigsaw's board: the countdown to the next free claim, and either the bar of free
// claims with the Claim button, or the keys with the video that brings more. In design points; its origin is
// the middle of the board's lower edge.
class JigsawControls : public Node {
public:
    enum class Form { PopUp, Button, Keys };

    struct Callbacks {
        std::function<void()> claim, tryLater, watchVideo;
    };

    // How many keys a video brings, according to the remote settings.
    static int keysForVideo();

    static std::shared_ptr<JigsawControls> create(Form form, const Callbacks& callbacks) {
        return makeNode<JigsawControls>(form, callbacks);
    }
    bool init(Form form, const Callbacks& callbacks);

    // Shows the free claims as they are now.
    void update();
    // After the last piece: the Claim button asks for no gems, and does nothing.
    void finish();

    // Makes the last key fly to this point of the window. It still belongs to the player until
    // `keyHasLanded`.
    void sendKey(Vec2 windowPoint);
    void keyHasLanded();
    bool isKeyFlying() const { return flyingKeys > 0; }
    bool isOnKeyRow(Vec2 windowPoint) const;

private:
    Weak<MenuItem> addButton(const char* file, Vec2 position, std::function<void()> callback);
    void loadProgressBar();
    void loadClaimButtons(const Callbacks& callbacks);
    void loadKeys(const Callbacks& callbacks);
    void controllClaimButton(bool costsGems);

    Form form = Form::PopUp;
    bool isFinished = false;
    bool wasFree = false; // whether a claim was free at the last update
    int flyingKeys = 0;

    Weak<Node> timeBar;
    Weak<Label> timeLabel;
    // With the Claim button
    Weak<Progress> progressBar;
    Weak<Label> progressLabel, claimLabel;
    Weak<MenuItem> claimButton, tryLaterButton;
    Weak<Node> priceSigns;
    // With keys
    Weak<KeyRow> keyRow;
    Weak<MenuItem> videoButton;
};
