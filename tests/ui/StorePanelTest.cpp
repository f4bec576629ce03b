/*
 * Opens small windows and alerts, touches them inside, outside and on their buttons, and checks
 * what closes, what stays and who gets an answer. An alert belongs to the scene once it is shown
 * and reports to its delegate by alert and button number. Answers go into a static list that the
 * fixture empties before each test. Two further tests cover the hit test by pixel and a button
 * whose text follows the supply of videos.
 */
#include "ui/StorePanel.h"

#include "Stage.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Menu.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Input.h"
#include "ui/AlertView.h"
#include "ui/MenuAdsLoading.h"
#include "ui/Objects.h"
#include "ui/RewardedVideo.h"

namespace {

struct Window : StorePanel, AlertViewDelegate {
    bool init() {
        initWithSmallWindow();
        loadSmallBackground("window.png");
        // No such picture is written, so the button has to be found by its text "X" instead.
        loadCrossButton("missing-cross.png");
        return true;
    }
    void alertViewCallBack(int alertTag, int buttonTag) override { answers.push_back({alertTag, buttonTag}); }

    using StorePanel::backgroundSprite;
    // Static, so that it can still be read after the window has been destroyed.
    static inline std::vector<std::pair<int, int>> answers;
};

struct Video : Tracked, RewardedVideo {
    bool isVideoAdsAvailable() override { return isThere; }
    bool isAdUnderWay() override { return false; }
    void showVideoAds(Weak<VideoAdsDelegate>) override {}
    bool isThere = false;
};

class Panels : public Stage {
protected:
    Panels() {
        bench.writePicture("window.png", 200, 100);
        Window::answers.clear();
    }

    // The local pointer ends with this function; the weak result stays valid because the shown
    // alert is held by the scene.
    static Weak<AlertView> ask(AlertViewDelegate* delegate) {
        auto alert = AlertView::create("Title", "Sure?", delegate);
        alert->addButtonWithTitle("Yes");
        alert->addButtonWithTitle("No");
        alert->alertTag = 7;
        alert->show();
        return alert;
    }
};

} // namespace

TEST_F(Panels, ASmallWindowClosesWhenATouchEndsOutsideItsPresentPlace) {
    const auto window = open(makeNode<Window>());
    // 400 plus half of the picture's height, 50, plus the HUD's own offset of 30.
    window->backgroundSprite->setY(400); // the background's top edge is then at 480
    bench.press({10, 10});
    // A touch that begins outside but ends exactly on the edge counts as inside. To close the
    // window, a touch must both begin and end outside.
    bench.move({400, 480});
    bench.release();
    EXPECT_TRUE(window->parent());
    bench.press({400, 480});
    bench.move({400, 490});
    bench.release();
    EXPECT_TRUE(window->parent()) << "a tap that rolls off the panel";
    bench.press({400, 481});
    bench.release();
    EXPECT_FALSE(window->parent());
}

TEST_F(Panels, WhatClosesThemIsThereWithoutAnyPicture) {
    const auto window = open(makeNode<Window>());
    // The second button, the last menu item, and the message itself. Only the first of these is an
    // answer, with the button number 1 counted from zero.
    const std::function<void()> ways[] = {[&] { bench.tap("No"); },
                                          [&] { bench.tap(*bench.all<MenuItem>().back()); },
                                          [&] { bench.tap("Sure?"); }};
    for (const auto& close : ways) {
        const auto alert = ask(window);
        close();
        bench.step();
        EXPECT_FALSE(alert);
    }
    EXPECT_EQ(Window::answers, (std::vector{std::pair{7, 1}})); // only "No" tells the window
    bench.tap("X");
    EXPECT_FALSE(window->parent());
}

TEST_F(Panels, AnAlertOutlivesWhoAskedAndCanBeLocked) {
    bench.useTitle();
    // With this setting a tap beside the alert no longer closes it, while its buttons go on
    // working.
    app.remote["lockHudButtons"] = "1";
    const auto window = open(makeNode<Window>());
    const auto alert = ask(window);
    // The alert keeps its delegate's address beyond this point, so "Yes" must close it without
    // calling the window.
    window->removeFromParent();
    bench.step();
    bench.tap(Vec2{5, 5});
    EXPECT_TRUE(alert->parent());
    bench.tap("Yes");
    EXPECT_FALSE(alert->parent());
    EXPECT_TRUE(Window::answers.empty());
}

TEST_F(Panels, AnAlertTakesEveryTouchBeforeItsEntrance) {
    bench.useTitle();
    const auto window = open(makeNode<Window>());
    const auto alert = ask(window);
    alert->showAnimation({});
    bench.run(0.5f);
    // Half a second in, the tap must reach neither the alert's way of closing nor the window
    // beneath it.
    bench.tap(Vec2{5, 5});
    EXPECT_TRUE(alert->parent() && window->parent());
    bench.run(1);
    bench.tap("Yes");
    EXPECT_EQ(Window::answers.size(), 1u);
}

TEST_F(Panels, ThePixelTestTakesBlackAndPureRedForTransparent) {
    const std::string file = Files::writableFolder() + "pixels.png";
    // Rows run from the top: a faint grey and black, then pure red and a white with no alpha.
    // Points count from the bottom, so (0.5, 1.5) is the grey, and its alpha of 9 is enough for a
    // hit.
    const Bitmap pixels{2, 2, {9, 9, 9, 9, 0, 0, 0, 255, 255, 0, 0, 255, 255, 255, 255, 0}};
    ASSERT_TRUE(Texture::writePng(file, pixels));
    const auto sprite = open(Sprite::create(file));
    const auto isHit = [&](Vec2 point) {
        return Objects::detect_alpha(*sprite, {0, sprite->toWindow(point), {}}, file);
    };
    EXPECT_TRUE(isHit({0.5f, 1.5f}));
    EXPECT_FALSE(isHit({1.5f, 1.5f}) || isHit({0.5f, 0.5f}) || isHit({1.5f, 0.5f}));
}

TEST_F(Panels, TheVideoButtonKeepsTheLookOfItsLastPollThroughAPress) {
    const auto video = std::make_shared<Video>();
    RewardedVideo::install(video);
    const auto item = MenuAdsLoading::create("window.png", "window.png", "OPEN", 20);
    item->setVideoAdsLoadingIcon("", "Loading", 20, 10);
    int taps = 0;
    item->setCallback([&](MenuItem&) { ++taps; });
    open(Menu::create({item}));
    const auto expectThroughAPress = [&](const std::string& text) {
        bench.press(*item);
        EXPECT_EQ(bench.texts(), std::vector{text});
        bench.release();
        EXPECT_EQ(bench.texts(), std::vector{text});
        // A little over a second, so that one more poll takes place before the next press.
        bench.run(1.02f);
    };
    for (const char* text : {"Loading.", "Loading..", "Loading..."})
        expectThroughAPress(text);
    // The poll before this line has already wrapped the dots round to one. The new state shows
    // only after the next poll, hence "Loading." once more and then "OPEN".
    video->isThere = true;
    expectThroughAPress("Loading.");
    expectThroughAPress("OPEN");
    // One for each press: the callback also runs while the button is loading.
    EXPECT_EQ(taps, 5);
}
