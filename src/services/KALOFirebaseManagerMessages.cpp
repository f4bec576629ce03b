// Rewards that in-app and push messages promise.
#include "services/KALOFirebaseManager.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "core/PlayQueue.h"
#include "data/Resources.h"
#include "data/RewardQueue.h"
#include "data/records/DBMyProduct.h"
#include "data/records/DBProductInfo.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kMostGems = 9999;

// Keys and values stand as they came: nothing is trimmed or unescaped.
class Payload {
public:
    explicit Payload(const std::string& text) {
        for (const std::string& pair : GameApplication::componentsSeparatedByString(text, "&"))
            if (const auto parts = GameApplication::componentsSeparatedByWord(pair, "="); parts.size() > 1)
                pairs.emplace_back(parts[0], parts[1]);
    }

    bool has(const std::string& key, const std::string& value) const {
        return std::ranges::find(pairs, Pair(key, value)) != pairs.end();
    }

    // The value of the first pair with this key; 0 if it is missing or no number.
    int number(const std::string& key) const {
        const auto pair = std::ranges::find(pairs, key, &Pair::first);
        return pair == pairs.end() ? 0 : Numbers::toInt(pair->second);
    }

private:
    using Pair = std::pair<std::string, std::string>;
    std::vector<Pair> pairs;
};

bool isGemAmount(int gems) {
    return gems >= 1 && gems <= kMostGems;
}

void payGems(int gems) {
    Resources::sharedManager()->addResource(Resources::kGems, gems, true);
}

// A creature that waits in the queue is as good as owned: a repeated message gives no second creature.
bool isNewCreature(int productId) {
    return DBProductInfo::getProductInfo(productId)->productId == productId &&
           DBMyProduct::totalProductNumber(productId) == 0 && !RewardQueue::holdsCreature(productId);
}

} // namespace

void KALOFirebaseManager::onFirebaseInAppMessagingParamsReceived(const std::string& payload) {
    const Payload message(payload);
    const int gems = message.number("rewardamount");
    if (message.has("type", "rewardgems") && isGemAmount(gems))
        PlayQueue::post([gems] { payGems(gems); });
}

void KALOFirebaseManager::onFirebaseMessagingParamsReceived(const std::string& payload) {
    const Payload message(payload);
    if (message.has("firebase", "reward"))
        messagingRewardPending = true;
    // Of several rewards only one counts: "dragon" overrides "derudi", and gems override both.
    for (const char* key : {"derudi", "dragon"}) {
        if (const int creature = message.number(key); creature > 0) {
            messagingRewardAmount = creature;
            messagingRewardKind = RewardKind::Creature;
        }
    }
    if (const int gems = message.number("gem"); isGemAmount(gems)) {
        messagingRewardAmount = gems;
        messagingRewardKind = RewardKind::Gems;
    }
    if (messagingRewardReady)
        onFirebaseMessagingRewardCollected();
}

void KALOFirebaseManager::onFirebaseMessagingRewardCollected() {
    messagingRewardReady = true;
    if (!std::exchange(messagingRewardPending, false))
        return;
    const int amount = std::exchange(messagingRewardAmount, kDefaultRewardGems);
    if (std::exchange(messagingRewardKind, RewardKind::Gems) == RewardKind::Gems)
        payGems(amount);
    else if (isNewCreature(amount))
        RewardQueue::addRewardInGacha(RewardQueue::kCreature, amount);
    else
        payGems(kDefaultRewardGems);
}
