#include "app/GameNode.h"

#include "ads/GDPRConsentManager.h"
#include "ads/promo/QuitPromoPanel.h"
#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/SettingsKeys.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "data/Lists.h"
#include "data/ProductData.h"
#include "data/Resources.h"
#include "data/records/DBIdleItem.h"
#include "data/records/DBProductInfo.h"
#include "data/records/DBUserInfo.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "engine/tree/Input.h"
#include "engine/tree/Screen.h"
#include "features/daily/DailyTaskNotice.h"
#include "features/daily/DailyTaskPanel.h"
#include "mine/MineBooks.h"
#include "mine/hud/GameHud.h"
#include "services/KALOFirebaseManager.h"
#include "services/KALONetworking.h"
#include "services/LocalNotificationManager.h"
#include "services/ReportNames.h"
#include "services/ResourceEventsManager.h"
#include "ui/HudLayers.h"

namespace {

constexpr Color kSky{97, 179, 223}, kSand{245, 217, 108};
constexpr int kHudZ = 1;

constexpr float kFirstAdSeconds = 5;
constexpr float kLastSeenSeconds = 15;

} // namespace

std::shared_ptr<Scene> GameNode::createScene() {
    auto scene = Scene::create();
    const bool isWater = GameApplication::sharedApplication()->isWaterTitle;
    scene->setColor(isWater ? kSand : kSky);
    scene->add(GameHud::create(), kHudZ)->setPosition(Screen::safeArea().x, Screen::safeArea().y);
    scene->add(create());
    return scene;
}

bool GameNode::init() {
    auto& application = *GameApplication::sharedApplication();
    application.gameNode = this;
    application.elementFlagSprite = Sprite::create(Folders::kReplaceElement + "element-icon-flag.png");
    DailyTaskPanel::restoreEvent();
    DailyTaskNotice::listen();
    if (!Settings::getBool(SettingsKeys::kHasPlayedBefore))
        noteFirstRun();
    KALONetworking::getInstance()->sendUnPaidUserCurrentStatus();
    ResourceEventsManager::getInstance()->sendDataToFireBase();
    KALONetworking::getInstance()->sendCustomEvent(ProgressEvents::kGameOpen);

    once("loadFirstAd", kFirstAdSeconds, [this] { loadFirstAd(); });
    every("updateSpentTime", kLastSeenSeconds, [] { GameApplication::setSpentTime(); });
    listenKeys([this](KeyEvent& key) { onKeyReleased(key); });
    KALOFirebaseManager::sharedManager()->onFirebaseMessagingRewardCollected();
    return true;
}

void GameNode::noteFirstRun() {
    // `addResourceEvent` flushes these two settings as well, so no later start books the first gems again.
    Settings::setBool(SettingsKeys::kHasPlayedBefore, true);
    Settings::setInt(SettingsKeys::kFirstPlayTime, GameApplication::getTime());
    const int gems = Resources::sharedManager()->amountOfResource(Resources::kGems);
    Resources::addResourceEvent("initialbuck", "0", Resources::kGems, gems);
    KALONetworking::getInstance()->sendUserActivity(Activities::kWelcomeOkTap);
}

void GameNode::loadFirstAd() {
    auto& application = *GameApplication::sharedApplication();
    if (application.userInfo->level >= 0 && !std::exchange(application.adsStarted, true))
        GDPRConsentManager::getConsent();
    if (LocalNotificationManager::isEnabled())
        LocalNotificationManager::sharedManager()->requestAuthorization();
}

bool GameNode::createTileSprite(const std::optional<std::string>& price) {
    const bool isFree = std::exchange(placeForFree, false);
    const auto& application = *GameApplication::sharedApplication();
    if (application.pendingProductIds.empty() || application.placementMode != kPlaceAtOnce)
        return false;
    const auto creature = DBProductInfo::create(application.pendingProductIds.front());
    return creature->productId != 0 &&
           createProduct(creature->productId, isFree ? "" : price.value_or(creature->price));
}

bool GameNode::createProduct(int productId, const std::string& price) {
    auto& application = *GameApplication::sharedApplication();
    application.adPlacement = "createProduct";
    const auto shaft = entryAt(application.idleItemList, application.placementItemIndex);
    if (!shaft || shaft->item->type != DBIdleItem::kShaft || MineBooks::levelOf(*shaft) < 1 ||
        !Resources::sharedManager()->checkResourceAvailable(price, true))
        return false;
    return ProductData::createProductInDatabase(productId, false, MineBooks::levelOf(*shaft), "", true,
                                                price);
}

void GameNode::onKeyReleased(const KeyEvent& key) {
    if (key.code == KeyEvent::kBack && !GameApplication::sharedApplication()->ownAdVideoPlaying)
        exitCallBack();
}

void GameNode::exitCallBack() {
    if (TagManager::isExitPanelEnabled() == 0)
        return;
    Audio::playEffect(Folders::kReplaceSound + "click.mp3");
    if (QuitPromoPanel* const dialog = QuitPromoPanel::sharedManager())
        dialog->removeFromParent();
    else if (Node* const hud = GameApplication::sharedApplication()->hud)
        hud->add(QuitPromoPanel::create(), HudLayers::kQuitDialog);
}
