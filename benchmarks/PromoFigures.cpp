/*
 * Measures the title's own ads and its quit dialog: decoding a film, opening the dialog, scrolling
 * its rows again and what twenty rounds leave alive. The leftovers are found by taking a census
 * after one round and again after twenty more, so things created once and kept do not count. The
 * census includes tunes, which it works out from the audio record, so recording must be on before
 * the rounds begin. The dialog is opened and closed with the back key, and its state has to match
 * at each step.
 */
#include "Figure.h"
#include "FileReads.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/TableView.h"
#include "engine/system/Audio.h"
#include "engine/video/VideoFile.h"
#include "host/HostTable.h"
#include "mine/hud/GameHud.h"
#include "support/PromoPlayer.h"

#include <algorithm>
#include <chrono>

namespace {

constexpr int kRounds = 20;

// Returns the wall time of the action in nominal frames.
template <class Action> double frames(Action action) {
    const auto start = std::chrono::steady_clock::now();
    action();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count() /
           Engine::kNominalFrame;
}

double framesForOnePicture() {
    const auto film = VideoFile::open("Replace/Video/Ads/7678.mp4");
    ASSERT(film, "the title has its films");
    // Four bytes for each pixel. The product starts with a std::size_t, so it is not computed as
    // an int. The one buffer is used for each picture in turn.
    std::vector<unsigned char> pixels(std::size_t{4} * film->format().width * film->format().height);
    int pictures = 0;
    const double all = frames([&] {
        while (film->nextPicture(pixels.data(), false))
            ++pictures;
    });
    // An average over the whole film, so slow and quick pictures even out.
    return all / pictures;
}

// Includes the tunes that were started but not stopped.
int thingsAlive() {
    const auto sounds = Audio::recorded();
    const auto isTune = [](const std::string& sound) {
        return sound.starts_with("effect Replace/Sound/Ad/");
    };
    // Textures that nothing uses any more would otherwise be counted as alive.
    Texture::dropUnused();
    // Each tune started adds one and each stop takes one away: three starts and two stops leave 1.
    return Engine::shared().nodeCount() + Texture::liveCount() + VideoFile::liveCount() +
           static_cast<int>(std::ranges::count_if(sounds, isTune) -
                            std::ranges::count(sounds, "stop effect"));
}

template <class Round> double leftAfter(WholeGame& game, Round round) {
    const auto play = [&](int rounds) {
        for (int i = 0; i < rounds; ++i)
            round();
        game.step();
        return thingsAlive();
    };
    // The first round pays for whatever is created once and kept, so only growth during the next
    // twenty is returned.
    const int before = play(1);
    return play(kRounds) - before;
}

// Ends each row at cell 0, so that a second call goes the same way again.
void scrollToAndFro(WholeGame& game) {
    for (TableView* row : game.all<TableView>())
        for (const int cell : {3, 0}) {
            row->showCell(cell);
            game.step();
        }
}

std::vector<Figure> promoFigures() {
    WholeGame game({.ads = {{"consent", ""}}});
    HostTable::record(false);
    game.step(10);
    Audio::record(true);

    // Opens the quit dialog. The first scroll may read the pictures of its rows, and the second is
    // the one that counts.
    game.back();
    scrollToAndFro(game);
    const auto reads = fileReads([&] { scrollToAndFro(game); });
    game.back();
    game.step();
    // The dialog was closed just before, so this back opens it for the second time. The next one
    // closes it again, so that the rounds below start without it.
    const double opening = frames([&] { game.back(); });
    game.back();

    const double afterDialogs = leftAfter(game, [&] { PromoPlayer::lookAtSiblings(game); });
    const double afterAds = leftAfter(game, [&] {
        GameHud::loadStorePanel(PanelId::kOwnAd);
        PromoPlayer::watchAnyAd(game);
    });
    return {
        {"Decoding and converting one picture of a film, in frames", framesForOnePicture(), 0.15},
        {"Decoders, textures, nodes and tunes left after 20 own ads", afterAds, 0},
        {"The same after 20 quit dialogs", afterDialogs, 0},
        {"Files read while the quit dialog's rows scroll for the second time",
         static_cast<double>(reads.size()), 0},
        {"Opening the quit dialog for the second time, in frames", opening, 1},
    };
}

const FigureArea area("promo", promoFigures);

} // namespace
