#pragma once

#include "ads/ConditionalAdsManager.h"
#include "ads/promo/CrossPromoUnit.h"
#include "ui/StorePanel.h"

class DownloadBar;
class VideoView;

// The game's own ad for a sibling game, shown when no network has an ad: a film, then the looping logo, with
// the sibling's tune in place of the music. A cross appears after a countdown, and the reward is paid only
// when the player closes the ad with this cross. The HUD owns the panel.
class OwnAdPanel : public StorePanel {
public:
    // Null without a sibling, and while another own ad is shown.
    static std::shared_ptr<OwnAdPanel> create() { return makeNode<OwnAdPanel>(); }
    bool init();

    // Ignored during the countdown.
    void removeFromParentAndCleanup(bool cleanup) override;
    void enteredScene() override;
    void leftScene() override;

    Weak<OwnAdPanelDelegate> delegate;

private:
    enum class State { Counting, Finished, Closed };

    bool loadAdsData();
    void loadVideoPlayer();
    void loadDownloadBar();
    void loadTimerLabel();
    void reportOpening();
    void countDownTime();
    void PlayNowCallBack();
    void complete();

    std::string packageId; // of the advertised game
    CrossPromoUnit unit;   // its film and texts, or another game's if it has none
    State state = State::Counting;
    int remainingSeconds = 10;
    int soundId = 0;
    Weak<VideoView> videoPlayer;
    Weak<DownloadBar> downloadBar;
    Weak<Label> timerLabel;
};
