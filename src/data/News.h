#pragma once

#include "data/records/Database.h"
#include "engine/tree/Screen.h"
#include "engine/tree/Weak.h"

#include <memory>
#include <string>
#include <vector>

class IdleItemData;

// What the game's data tells the floors above. A listener overrides what it wants to hear, registers itself
// with News<...>::listen, and may end at any time. The floors above have to ask for everything else.

class WalletListener {
public:
    virtual ~WalletListener() = default;
    // Cash, gems or another amount was written, perhaps unchanged.
    virtual void amountsChanged() {}
    // Cash per second, or the remaining time of a boost, was worked out anew, perhaps unchanged.
    virtual void incomeChanged() {}
    // Something other than gems is short, and the player is to be told.
    virtual void cannotPay() {}
};

// For the bookkeeping of gems.
class GemListener {
public:
    virtual ~GemListener() = default;
    // The gems have changed by `amount`, which is negative when they were spent.
    virtual void addGeneralBuckEvent(const std::string& /*category*/, const std::string& /*event*/,
                                     const std::string& /*detail*/, int /*amount*/) {}
    // This event books an earning, any other one a spending.
    static constexpr char kEarnEvent[] = "gaeBuckEarn";
    virtual void addEvent(const std::string& /*event*/, const std::string& /*source*/,
                          const std::string& /*detail*/, int /*amount*/) {}
};

class MineItemListener {
public:
    virtual ~MineItemListener() = default;
    virtual void creatureCameToWork(std::shared_ptr<IdleItemData> /*item*/) {}
};

class DailyEventListener {
public:
    virtual ~DailyEventListener() = default;
    virtual void taskAdvanced(int /*taskId*/) {}
};

class GoalListener {
public:
    virtual ~GoalListener() = default;
    virtual void goalListsRebuilt(bool /*show*/) {}
    virtual void goalGroupPaid() {}
    // The guide is to point at the current target; this may come in every frame.
    virtual void guideWanted() {}
    virtual void guidanceEnded() {}
};

// Carries the news of one subject:
//
//     News<WalletListener>::tell([](WalletListener& listener) { listener.amountsChanged(); });
//
// Listeners hear the news on the main thread, in order, once the change is in the file: an open transaction
// holds the news back, and news from another thread is posted to the main one. Without a listener the news is
// dropped.
template <class Listener> class News {
public:
    static void listen(Weak<Listener> listener) { listeners.push_back(listener); }

    template <class Message> static void tell(Message message) {
        Transaction::whenDone([message] {
            if (MainThread::isCurrent())
                deliver(message);
            else
                MainThread::post([message] { deliver(message); });
        });
    }

private:
    template <class Message> static void deliver(const Message& message) {
        std::erase_if(listeners, [](const Weak<Listener>& listener) { return !listener.get(); });
        // A copy, since a listener may register another one or end while it hears the news.
        for (const Weak<Listener>& listener : std::vector(listeners))
            if (const auto alive = listener.lock())
                message(*alive);
    }

    static inline std::vector<Weak<Listener>> listeners;
};
