#include "features/jigsaw/JigsawControls.h"

#include "core/Localized.h"
#include "core/TagManager.h"
#include "data/Resources.h"
#include "engine/nodes/Progress.h"
#include "engine/tree/Input.h"
#include "features/jigsaw/FreeClaims.h"
#include "features/jigsaw/JigsawProgress.h"
#include "ui/Counters.h"
#include "ui/FitText.h"
#include "ui/KeyRow.h"
#include "ui/Layout.h"

#include <utility>

namespace {

constexpr Folder kFolder = Folders::kImagesMiniGameJigsaw;
constexpr auto kOwn = Layout::Units::Own;

constexpr Vec2 kBarPlace{0, -25};
constexpr PictureSpot kBarTrack{.folder = kFolder, .file = "jigsaw-progress-bar-bg.png", .shift = kBarPlace};
constexpr TextSpot kBarText{.fontSize = 20, .shift = kBarPlace, .z = 1, .outline = 2};

// With keys there is no bar, and the countdown takes its place.
constexpr Vec2 kTimePlace{0, -54}, kTimePlaceWithKeys{0, -22};
constexpr PictureSpot kTimePlate{kFolder, "jigsaw-time-bar.png"};
constexpr TextSpot kTimeText{.fontSize = 16, .shift = {0, 1}};

// Where a claim costs gems, the pop-up's two buttons stand side by side.
constexpr Vec2 kClaimPlace{0, -100}, kAside{150, 0};
constexpr Color kDarkGreen{13, 77, 24};
constexpr TextSpot kClaimText{.fontSize = 36, .shift = {0, 3}, .color = kDarkGreen};
constexpr TextSpot kTryLaterText{.fontSize = 28, .shift = {0, 3}, .color = kDarkGreen};
constexpr float kTextRoom = 220;
// On the button, when a claim costs gems: "1", a piece, "for 20", a gem.
constexpr TextSpot kOneText{.fontSize = 28, .shift = {-102, 3}, .color = kDarkGreen};
constexpr PictureSpot kPieceSign{.folder = kFolder, .file = "claim_piece_sign.png", .shift = {-73, 3}};
constexpr int kPieceSignOpacity = 192;
constexpr Vec2 kPriceShift{5, 3}, kGemShift{84, 3};
constexpr float kPriceRoom = 108, kGemWidth = 40;

constexpr Vec2 kKeysPlace{0, -100};
constexpr float kVideoScale = 0.85f;
// By the number of keys that the video brings.
constexpr const char* kVideoPictures[] = {"btn-jigsaw-watch-ads-1.png", "btn-jigsaw-watch-ads-2.png",
                                          "btn-jigsaw-watch-ads.png"};

} // namespace

int JigsawControls::keysForVideo() {
    const int type = TagManager::getJigsawKeysAmountType();
    return type == 1 || type == 2 ? type : FreeClaims::kMost;
}

bool JigsawControls::init(Form wanted, const Callbacks& callbacks) {
    form = wanted;
    timeBar = add(Node::create());
    timeBar->setPosition(form == Form::Keys ? kTimePlaceWithKeys : kTimePlace);
    Layout(*timeBar, kOwn).picture(kTimePlate);
    timeLabel = Layout(*timeBar, kOwn).text(kTimeText, "");

    if (form == Form::Keys) {
        loadKeys(callbacks);
    } else {
        loadProgressBar();
        loadClaimButtons(callbacks);
    }
    update();
    return true;
}

Weak<MenuItem> JigsawControls::addButton(const char* file, Vec2 position, std::function<void()> callback) {
    const auto button = Layout(*this, kOwn).button({kFolder, file}, [callback](MenuItem&) { callback(); });
    button->setPosition(position);
    return button;
}

void JigsawControls::loadProgressBar() {
    const Layout layout(*this, kOwn);
    layout.picture(kBarTrack);
    progressBar = add(Progress::create(Sprite::create(kFolder + "jigsaw-progress-bar.png")));
    if (progressBar)
        progressBar->setPosition(kBarPlace);
    progressLabel = layout.text(kBarText, "");
}

void JigsawControls::loadClaimButtons(const Callbacks& callbacks) {
    claimButton = addButton("claim.png", kClaimPlace, callbacks.claim);
    claimButton->setName("btnClaim");
    claimLabel = Layout(*claimButton, kOwn).text(kClaimText, "");

    priceSigns = claimButton->add(Node::create());
    priceSigns->setContentSize(claimButton->contentSize());
    const Layout signs(*priceSigns, kOwn);
    signs.text(kOneText, "1");
    if (const auto piece = signs.picture(kPieceSign))
        piece->setOpacity(kPieceSignOpacity);
    signs.picture(Counters::icon(Resources::kGems), kGemWidth, {0.5f, 0.5f}, kGemShift);

    if (form != Form::PopUp)
        return;
    tryLaterButton = addButton("claim.png", kClaimPlace + kAside, callbacks.tryLater);
    fitText(*Layout(*tryLaterButton, kOwn).text(kTryLaterText, localized("Try Later")), kTextRoom);
}

void JigsawControls::loadKeys(const Callbacks& callbacks) {
    keyRow = add(KeyRow::create(0, kFolder + "jigsaw-unlocked-key.png"));
    keyRow->setPosition(kKeysPlace);
    videoButton = addButton(kVideoPictures[keysForVideo() - 1], kKeysPlace, callbacks.watchVideo);
    videoButton->setName("btnJigsawVideo");
    videoButton->setScale(kVideoScale);
}

void JigsawControls::update() {
    const int claims = FreeClaims::getJigsawFreeClaimNumber();
    timeBar->setVisible(claims < FreeClaims::kMost);
    timeLabel->setText(FreeClaims::timeFormatter(FreeClaims::secondsToNextClaim()));
    if (const bool isFree = claims > 0; std::exchange(wasFree, isFree) != isFree)
        TapRuns::end(); // a claim costs gems or a video where it was free, or the other way round

    if (form == Form::Keys) {
        keyRow->setKeys(claims - flyingKeys);
        // No video while the last key flies: its landing would use up one of the video's keys.
        keyRow->setVisible(claims > 0 || isFinished);
        videoButton->setVisible(!keyRow->isVisible());
        return;
    }
    if (progressBar)
        progressBar->setPercentage(100.f * claims / FreeClaims::kMost);
    progressLabel->setText(std::to_string(claims) + "/" + std::to_string(FreeClaims::kMost));
    controllClaimButton(claims == 0 && !isFinished);
}

void JigsawControls::controllClaimButton(bool costsGems) {
    claimLabel->setText(costsGems ? "for " + std::to_string(JigsawProgress::kPiecePrice)
                                  : localized("Claim"));
    claimLabel->setPosition(
        Layout(*claimButton, kOwn).point(kClaimText.at, costsGems ? kPriceShift : kClaimText.shift));
    fitText(*claimLabel, costsGems ? kPriceRoom : kTextRoom);
    priceSigns->setVisible(costsGems);
    claimButton->setEnabled(!isFinished);
    if (tryLaterButton) {
        tryLaterButton->setVisible(costsGems);
        claimButton->setPosition(costsGems ? kClaimPlace - kAside : kClaimPlace);
    }
}

void JigsawControls::finish() {
    isFinished = true;
    update();
}

void JigsawControls::sendKey(Vec2 windowPoint) {
    keyRow->sendKey(FreeClaims::getJigsawFreeClaimNumber() - 1, fromWindow(windowPoint));
    ++flyingKeys;
    update();
}

void JigsawControls::keyHasLanded() {
    --flyingKeys;
}

bool JigsawControls::isOnKeyRow(Vec2 windowPoint) const {
    return keyRow && keyRow->isVisible() && keyRow->covers(windowPoint);
}
