#pragma once

#include "engine/draw/DrawList.h"
#include "engine/tree/Node.h"
#include "engine/tree/Screen.h"

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

class Application;

// What the frame loop and the nodes share. Internal to the engine: only Engine, Input, Screen, Node and
// PhysicsWorld include it.

struct NodeTimer {
    enum class Kind { Once, Every, EachSecond, EachFrame };

    Node& node;
    std::string name;
    Kind kind;
    double interval;
    TimerCall call;
    int setIn;         // frame
    double waited = 0; // since the last interval ended
    double sinceCall = 0;
    bool held = false;
    bool ended = false;
    std::size_t place = 0;
};

struct ActionRun {
    Node& node;
    std::shared_ptr<Action> action;
    int tag;
    int setIn; // frame
    bool started = false;
    bool held = false;
    bool ended = false;
    std::size_t place = 0;
};

struct NodeListener {
    Node& node;
    TouchListener touch;
    std::function<void(KeyEvent&)> key;
    std::function<bool(Node&, Node&)> contact;
    bool ended = false;
};

// The timers or the actions of all nodes in the order in which they were set. Entries may come and go while
// they are being run.
template <class T> class Schedule {
public:
    void add(std::shared_ptr<T> entry) {
        entry->place = entries.size();
        entries.push_back(std::move(entry));
        ++count;
    }
    void remove(T& entry) {
        const std::shared_ptr<T> last = std::move(entries[entry.place]);
        last->ended = true;
        --count;
        while (!inEach && !entries.empty() && !entries.back())
            entries.pop_back();
    }
    template <class F> void each(F&& run) {
        inEach = true;
        std::size_t kept = 0;
        for (std::size_t i = 0; i < entries.size(); ++i) {
            if (!entries[i])
                continue;
            if (kept != i) {
                entries[kept] = std::move(entries[i]);
                entries[kept]->place = kept;
            }
            const std::shared_ptr<T> entry = entries[kept++];
            run(*entry);
        }
        entries.resize(kept);
        inEach = false;
    }
    int size() const { return count; }

private:
    std::vector<std::shared_ptr<T>> entries; // null where one has ended
    int count = 0;
    bool inEach = false;
};

struct EngineState {
    // -- frame
    // Number of the running frame, or of the last one. Timers and most actions that are set in a frame start
    // in the next.
    int frame = 0;
    bool inFrame = false;
    bool stopped = false;
    bool nextIsNominal = true;
    bool hasReturned = false; // from the background, since the last frame
    Schedule<NodeTimer> timers;
    Schedule<ActionRun> actions, lastActions;
    ActionRun* advancing = nullptr;
    DrawList drawList;

    void runTasks();
    void runTimers(float seconds);
    void runActions(Schedule<ActionRun>& list, float seconds);
    void changeScene();
    void destroyRemoved();

    // -- scenes
    enum class Change { Replace, Push, Pop };
    std::vector<std::shared_ptr<Scene>> scenes; // the last one runs
    std::vector<std::pair<Change, std::shared_ptr<Scene>>> changes;

    void endScenes();

    // -- nodes on their way out: removed in this frame, or held by nobody any more
    struct Removed {
        std::shared_ptr<Node> node;
        bool cleanedUp;
    };
    std::vector<Removed> removed;
    std::mutex retiredLock; // a worker may be the last to let go of a node
    std::vector<Node*> retired;
    int nodeCount = 0;

    bool isLeaving(const Tracked* object) const;

    // -- tasks from all threads
    struct Task {
        bool owned;
        Weak<Tracked> owner;
        std::function<void()> run;
    };
    std::mutex tasksLock;
    std::vector<Task> tasks;
    std::vector<Task> runningTasks;
    std::atomic<std::thread::id> mainThread = std::this_thread::get_id();

    // -- input
    struct TapRun {
        int number;
        Vec2 place;
        double lifted = 0;
    };
    struct Finger {
        bool isUnheard; // no listener has heard of the finger, as its tap run is over
        TapRun run;
        Vec2 location;
        std::vector<std::shared_ptr<NodeListener>> followers = {};
        bool isDrag = false;
    };
    std::map<int, Finger> fingers;
    bool hasNewInput = false;    // for `Engine::frameTime`
    std::vector<TapRun> tapRuns; // without those of `fingers`
    int lastRun = 0, lastEndedRun = 0;
    double playTime = 0, restsUntil = 0; // seconds; a long frame counts only in part

    static void findListeners(const Node& node, const Vec2* location,
                              std::vector<std::shared_ptr<NodeListener>>& found);
    std::vector<TapRun>::iterator findRun(Vec2 place);
    TapRun joinRun(Vec2 place);
    void beginTouch(int finger, Vec2 location);
    void offerTouch(int finger, Vec2 location); // to the listeners
    void continueTouch(int finger, Vec2 location, std::function<void(const Touch&)> TouchListener::*handler);
    void moveTouch(int finger, Vec2 location);
    void endTouch(int finger, Vec2 location, std::function<void(const Touch&)> TouchListener::*handler);
    void cancelTouches();
    void releaseKey(int code);

    // -- physics
    std::vector<std::weak_ptr<NodeListener>> contactListeners;

    // -- window
    Application* application = nullptr;
    bool viewOpen = false;
    Size frameSize{640, 960};
    Size windowSize{640, 960};
    Rect safeArea{0, 0, 640, 960}; // in frame pixels
    float frameInterval = 1 / 60.0f;
};

// Lives as long as the process, so that nodes held by static objects can still be destroyed at exit.
EngineState& engineState();
