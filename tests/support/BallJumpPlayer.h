#pragma once

#include "balljump/JumpGameOver.h"
#include "balljump/chests/ChestSlot.h"
#include "balljump/chests/PGBoardKeys.h"
#include "balljump/run/BallBody.h"
#include "balljump/run/JumpGameScene.h"
#include "balljump/run/SpawnManager.h"
#include "engine/physics/Body.h"
#include "support/MainScreen.h"

#include <cmath>
#include <set>
#include <unordered_set>

// Plays the ball jump and its chests by touches. In a run it plans the taps that avoid all obstacles in
// sight, as a good player would: with some room to spare, and never two taps within 0.15 seconds.
class BallJumpPlayer {
public:
    explicit BallJumpPlayer(WholeGame& game, float frame = Engine::kNominalFrame)
        : game(game), frame(frame) {}

    // From the main screen and back to it: a run of about this many seconds, and what pops up after it.
    void playOnce(float seconds) {
        MainScreen::tapButton(game, "btnTriHop");
        playFromTitle(seconds);
    }

    void playFromTitle(float seconds) {
        game.wait(1);
        tap();
        play(seconds);
        crash();
        while (JumpGameScene::sharedManager())
            game.step(1);
        game.closeAd();
        game.run(0.6f);
        if (openChest())
            leaveChests();
        close();
    }

    // From the main screen and back to it: opens chests on the chest board, as far as the keys at hand reach.
    void useKeys() {
        MainScreen::tapButton(game, "btnFreeRewards");
        game.run(0.6f);
        while (PGBoardKeys::getUnlockedKeysAmount() > 0 && openChest()) {
        }
        close();
    }

    // Closes a full screen by its cross.
    void close() { MainScreen::tapCross(game); }

    // On the title or the end panel a tap starts a run. In a run it makes the ball jump.
    void tap() { game.tap(game.look(Screen::safeArea().center())); }

    // False when the ball has crashed before the time was over.
    bool play(float seconds) {
        for (long frames = std::lround(seconds / frame); frames > 0 && !hasCrashed(); --frames) {
            look();
            if (taps.erase(now)) {
                // Not by `tap`, which takes frames that the plan does not count.
                game.press(Screen::safeArea().center());
                game.release();
                lastTap = now;
            }
            game.step(frame);
            ++now;
        }
        return !hasCrashed();
    }

    // Waits without a touch, until the ball has crashed and the revive is offered or the run has ended.
    void crash() {
        while (!hasCrashed())
            game.step(0.05f);
        game.step(1.6f);
        game.step();
    }

    // Taps a closed chest or box and waits for its prize. False when none is closed.
    bool openChest() {
        for (const ChestSlot* slot : game.all<ChestSlot>()) {
            if (slot->isClosed()) {
                game.tap(*slot);
                game.watchAd();
                game.step(1.4f);
                game.step();
                return true;
            }
        }
        return false;
    }

    static bool hasCrashed() {
        return !JumpGameScene::sharedManager() || JumpGameScene::sharedManager()->state.hasCrashed();
    }

    std::set<std::string> seen; // names of all that has come down the road

private:
    static constexpr float kSpare = 5, kTapSeconds = 0.15f, kDamping = 0.05f, kGroundTop = -100;
    static constexpr float kRadius = BallBody::kRadius * BallBody::kScale;
    static constexpr float kSafeSeconds = 1.9f; // a blinking ball is safe a little longer

    struct Span {
        float low, high;
    };
    struct State {
        float y, velocity;
        int jumps, rest; // rest: frames until the finger is ready again
        int before;      // index of the state that led here, in the frame before
        bool tapped;
        int cost;
    };

    void leaveChests() {
        if (game.all<JumpChestPopUp>().empty())
            return close();
        game.tap(game.look(Screen::safeArea().center() + Vec2{-275, 203} * game.app.deviceScale));
        game.step();
    }

    // Plans anew when something has come, or the ball's state has changed.
    void look() {
        const JumpGameScene& run = *JumpGameScene::sharedManager();
        speed = run.state.speed();
        bool isNews = std::exchange(ballState, run.state.ball) != run.state.ball;
        if (isNews && ballState == RunState::Ball::Blinking)
            safeUntil = now + static_cast<int>(kSafeSeconds / frame);
        for (const auto& thing : run.ball->parent()->children())
            if (thing->body() && !thing->name().empty() &&
                std::ranges::find(known, thing.get(), &Weak<Node>::get) == known.end()) {
                known.push_back(thing);
                seen.insert(thing->name());
                isNews = true;
            }
        std::erase_if(known, [](const Weak<Node>& thing) { return !thing; });
        if (isNews)
            plan(run);
    }

    // For each frame to come, the heights of the ball's middle at which the ball would touch an obstacle.
    std::vector<std::vector<Span>> dangers(const Node& ball) const {
        std::vector<std::vector<Span>> frames;
        for (const Node* thing : known) {
            if (thing->tag() != RunTag::kObstacle)
                continue;
            const Vec2 way = thing->body()->velocity() * (speed * frame / ball.parent()->scale());
            for (const BodyShape& shape : thing->body()->shapes()) {
                Rect box{shape.corners[0].x, shape.corners[0].y, 0, 0};
                for (const Vec2& corner : shape.corners)
                    box = box.united({corner.x, corner.y, 0, 0});
                const float reach = kRadius + kSpare - way.x / 2;
                Vec2 place = thing->position() + way - Vec2{ball.position().x, 0};
                for (std::size_t i = 0; place.x + box.right() > -reach; ++i, place = place + way) {
                    const float gap = std::max({place.x + box.x, -place.x - box.right(), 0.0f});
                    frames.resize(std::max(frames.size(), i + 1));
                    if (const float rise = std::sqrt(std::max(reach * reach - gap * gap, 0.0f)); rise > 0)
                        frames[i].push_back({place.y + box.y - rise, place.y + box.top() + rise});
                }
            }
        }
        for (int i = 0; i < std::min<int>(safeUntil - now, frames.size()); ++i)
            frames[i].clear();
        return frames;
    }

    State advanced(State state, float ground) const {
        constexpr int kSteps = 8;
        const float time = speed * frame / kSteps;
        for (int i = 0; i < kSteps; ++i) {
            state.y += state.velocity * time;
            state.velocity += (JumpGameScene::kGravity - kDamping * state.velocity) * time;
        }
        if (state.y <= ground)
            state = {ground, 0, 0, state.rest, state.before, state.tapped, state.cost};
        state.rest = std::max(state.rest - 1, 0);
        return state;
    }

    // Goes through all that the ball can do, frame by frame. Of the ways that get through, it takes the one
    // that keeps closest to the road, where the pick-ups are and from where the next obstacle is easiest.
    void plan(const JumpGameScene& run) {
        taps.clear();
        const Node& ball = *run.ball;
        if (run.state.ball == RunState::Ball::Boosted)
            return;
        const float ground = ball.parent()->contentSize().height / 2 + kGroundTop + kRadius;
        const int tapFrames = static_cast<int>(std::ceil(kTapSeconds / frame - 0.01f));
        std::vector<std::vector<State>> frames{
            {{ball.position().y, ball.body()->velocity().y / ball.parent()->scale(), run.state.jumps,
              std::max(lastTap + tapFrames - now, 0)}}};
        for (const std::vector<Span>& spans : dangers(ball)) {
            std::vector<State> next;
            std::unordered_set<int> alike;
            for (int i = 0; i < std::ssize(frames.back()); ++i) {
                const State& from = frames.back()[i];
                for (int taps = 0; taps <= (from.jumps < RunState::kJumps && from.rest == 0); ++taps) {
                    State state =
                        advanced({from.y, taps ? JumpGameScene::kJumpVelocity : from.velocity,
                                  from.jumps + taps, taps ? tapFrames : from.rest, i, taps > 0, from.cost},
                                 ground);
                    state.cost += static_cast<int>(state.y - ground) + 100 * state.jumps;
                    const int kind = (static_cast<int>((state.y - ground) / 12) * 64 +
                                      static_cast<int>(state.velocity / 6 + 32)) *
                                         4 +
                                     state.jumps;
                    const auto isHit = [&](const Span& span) {
                        return state.y > span.low && state.y < span.high;
                    };
                    if (std::ranges::none_of(spans, isHit) && alike.insert(kind).second)
                        next.push_back(state);
                }
            }
            if (next.empty())
                break;
            std::ranges::stable_sort(next, {}, &State::cost);
            frames.push_back(std::move(next));
        }
        for (int at = std::ssize(frames) - 1, i = 0; at > 0; i = frames[at--][i].before)
            if (frames[at][i].tapped)
                taps.insert(now + at - 1);
    }

    WholeGame& game;
    const float frame;
    int now = 0, lastTap = -100, safeUntil = 0; // frames
    RunState::Ball ballState = RunState::Ball::Plain;
    float speed = 0;
    std::vector<Weak<Node>> known;
    std::set<int> taps; // the frames before which the player taps
};
