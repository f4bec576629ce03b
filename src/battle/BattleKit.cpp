#include "battle/BattleKit.h"

#include "core/Folders.h"
#include "core/GameApplication.h"
#include "core/TagManager.h"
#include "engine/nodes/Label.h"
#include "engine/nodes/Progress.h"
#include "engine/nodes/Sprite.h"
#include "engine/tree/Action.h"
#include "mine/hud/GameHud.h"
#include "services/KALOFirebaseManager.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/ScrollableButton.h"
#include "ui/StorePanel.h"

#include <algorithm>

namespace {

constexpr Size kBlankGreenButton{160, 60};
constexpr float kTitleMargin = 20; // both sides together
constexpr float kFillSeconds = 0.2f;

// These are not dragon titles, but have the dragon titles' battlefields.
constexpr std::string_view kDragonLooks[] = {"com.ozu.emberhamlet", "com.ozu.gloomtown",
                                             "com.ludobrite.gloomtown"};

} // namespace

void BattleKit::enterPlace(const std::string& className) {
    GameApplication::sharedApplication()->currentPlaceName = className;
    GameHud::updateUserInfo(className);
}

void BattleKit::sendScreen(const std::string& screenName, const std::string& className) {
    KALOFirebaseManager::sharedManager()->setCurrentScreen(screenName, className);
}

std::string BattleKit::stagePicture(const std::string& stage) {
    const auto& application = *GameApplication::sharedApplication();
    const bool isDragonLook =
        TagManager::getFightBGType() == 1 &&
        (application.isDerudiTitle || std::ranges::count(kDragonLooks, application.packageId) > 0);
    const Folder sharp = isDragonLook ? Folders::kReplaceFightStageTagAB : Folders::kReplaceFightStage;
    const Folder small = isDragonLook ? Folders::kReplaceFightStageTagABLowResulation
                                      : Folders::kReplaceFightStageLowResulation;
    return (application.isLowDevice ? small : sharp) + ("fight-stage-background-" + stage + ".jpg");
}

void BattleKit::addRow(Node& field, const std::vector<std::shared_ptr<Node>>& nodes, Vec2 shift, float step) {
    const auto row = field.add(Node::create());
    const float width = step * static_cast<float>(nodes.size());
    row->setPosition(Layout(field, Layout::Units::Own).point({0.5f, 0.5f}, shift));
    row->setScale(kDesign.width / std::max(width, kDesign.width));
    float x = (step - width) / 2;
    for (const auto& node : nodes) {
        row->add(node)->setX(x);
        x += step;
    }
}

void BattleKit::fillTo(Progress* bar, float percentage) {
    if (!bar)
        return;
    bar->stopActions();
    bar->run(act::progressTo(kFillSeconds, percentage));
}

std::shared_ptr<ScrollableButton> BattleKit::createGreenButton(Folder folder, const std::string& title,
                                                               const GreenTitle& look) {
    auto button = createButton(folder + "btn-rect-cir-green-nor.png", folder + "btn-rect-cir-green-sel.png",
                               kBlankGreenButton);
    const auto label = button->add(StorePanel::createLabel(title, look.fontSize));
    label->setName("lblTitle");
    label->setOutline(look.outline, look.outlineWidth);
    label->setY(look.lift);
    fitText(*label, button->contentSize().width - kTitleMargin);
    return button;
}

std::shared_ptr<ScrollableButton> BattleKit::createButton(const std::string& normal,
                                                          const std::string& selected, Size blank) {
    if (auto button = ScrollableButton::create(normal, selected); button->picture())
        return button;
    const auto area = Sprite::create();
    area->setContentSize(blank);
    return ScrollableButton::create(area);
}
