#include "battle/map/NewChooseTeam.h"

#include "battle/BattleKit.h"
#include "battle/field/FightDerudi_Auto_2.h"
#include "battle/field/FightDerudi_Auto_3.h"
#include "core/CreatureNoun.h"
#include "core/Localized.h"
#include "core/TagManager.h"
#include "data/MapData.h"
#include "engine/nodes/Sprite.h"
#include "engine/system/Audio.h"
#include "engine/tree/Action.h"
#include "mine/hud/GameHud.h"
#include "services/Analytics.h"
#include "ui/AlertView.h"
#include "ui/Blink.h"
#include "ui/HudLayers.h"
#include "ui/Layout.h"
#include "ui/ProductCard.h"
#include "ui/ScrollableButton.h"

#include <algorithm>

struct NewChooseTeam::Look {
    Folder folder, fightButton;
    float fightScale;

    Size tableSize, cellSize;
    Vec2 tableShift; // from the rack's middle
    int rows, fewestColumns;
    float rowHeights[2]; // of the cards' lower edges in a cell, the top row first
    float cardScale;
};

namespace {

constexpr Folder kPlain = Folders::kReplaceFightChooseTeam, kTent = Folders::kReplaceFightChooseTeamTagAB;

constexpr NewChooseTeam::Look kLayoutA{
    .folder = kPlain,
    .fightButton = Folders::kReplaceFight,
    .fightScale = 1.5f,
    .tableSize = {560, 150},
    .cellSize = {145, 145},
    .tableShift = {0, 10},
    .rows = 1,
    .fewestColumns = 0,
    .rowHeights = {0},
    .cardScale = 0.85f,
};
constexpr NewChooseTeam::Look kLayoutB{
    .folder = kTent,
    .fightButton = kTent,
    .fightScale = 1,
    .tableSize = {550, 250},
    .cellSize = {110, 250},
    .tableShift = {},
    .rows = 2,
    .fewestColumns = 4,
    .rowHeights = {131, 11},
    .cardScale = 0.65f,
};

constexpr Vec2 kMiddle{0.5f, 0.5f}, kTop{0.5f, 1};

constexpr float kTopBarHeight = 80;
constexpr TextSpot kBattleNumber{.fontSize = 32, .at = kTop, .shift = {0, -110}, .z = 2};
constexpr PictureSpot kOpening{kTent, "choose-team-fighter-bg-frame.png", kTop, {0, -360}, 1};
constexpr Size kViewInOpening{588, 428};
constexpr Size kWideView{1080, 460}, kLowDeviceView{640, 460};
constexpr Vec2 kPlainStageShift{0, 120};
// From the middle of the six stands to the first one; the others follow to the left, and below.
constexpr Vec2 kFirstStand{235, -25};
constexpr float kStandStep = 160, kStandScale = 0.9f;
constexpr int kStandsLayer = 2, kStandsInRow = 3;

constexpr Vec2 kRackShift{0, -280};
constexpr TextSpot kRackTitle{.fontSize = 26, .shift = {0, kRackShift.y + 155}, .z = 3};
constexpr PictureSpot kLeftArrow{kTent, "left-arrow.png", kMiddle, {-290, kRackShift.y}, 3};
constexpr PictureSpot kRightArrow{kTent, "right-arrow.png", kMiddle, {290, kRackShift.y}, 3};
constexpr int kRackLayer = 2, kTableLayer = 10;

constexpr BattleKit::GreenTitle kFightTitle{35, kBlack, 3};
constexpr Vec2 kFightShift{0, -500}, kFightStartShift{0, -1000};
constexpr float kSlideSeconds = 0.5f;

// Cuts a picture to the shape of `view`: equally at both sides, and at the bottom.
std::shared_ptr<Sprite> cutToFill(const std::string& file, Size view) {
    auto sprite = Sprite::create(file);
    if (!sprite)
        return nullptr;
    const Size whole = sprite->contentSize();
    const float scale = std::max({1.f, view.width / whole.width, view.height / whole.height});
    const Size part = view * (1 / scale);
    sprite->setPart({(whole.width - part.width) / 2, 0, part.width, part.height});
    sprite->setContentSize(view);
    return sprite;
}

} // namespace

std::shared_ptr<NewChooseTeam> NewChooseTeam::create(int fightMode, bool withFightButton) {
    return makeNode<NewChooseTeam>(fightMode, withFightButton);
}

void NewChooseTeam::open() {
    const auto& application = *GameApplication::sharedApplication();
    application.hud->add(create(application.fightType, true), HudLayers::kButtons);
}

bool NewChooseTeam::init(int fightMode, bool withFightButton) {
    if (!initWithTouch())
        return false;
    coverMainScreen();
    BattleKit::enterPlace("NewChooseTeam");
    Audio::playEffect(Folders::kReplaceSoundFight + "choose-team-open.mp3");
    teamType = fightMode;
    hasFightButton = withFightButton;
    look = TagManager::getNewChooseTeamType() == 1 ? &kLayoutB : &kLayoutA;
    team.emplace(teamType);
    fighters = ProductData::sortAllProductData(ProductData::kByLevel);

    loadHead();
    field = addField(BattleKit::kDesign);
    // Even the second campaign's team choice shows the battle of the first campaign.
    const auto map = MapData::getCurrentOrLastMapData();
    const auto battle = map ? map->battleInfo : DBBattleInfo::missing();
    // The top bar does not shrink with the field, so what stands under it moves down.
    const float drop = kTopBarHeight * (application->deviceScale / field->scale() - 1);
    const auto number =
        Layout(*field, Layout::Units::Own)
            .text(kBattleNumber, localized("Battle") + " " + std::to_string(battle->battleId));
    number->setY(number->position().y - drop);
    loadStands(loadStage(battle->background, drop));
    loadRack();
    loadFightButton();

    sendPlainEvent("gaeNewChooseTeam");
    BattleKit::sendScreen("Battle", "NewChooseTeam");
    return true;
}

void NewChooseTeam::loadHead() {
    const bool isTent = look == &kLayoutB;
    loadBackgroundColor();
    backdropLayer->setOpacity(255);
    if (isTent || !application->isLowDevice)
        loadBackground(look->folder + "bg-my-team.png");
    isTent ? loadTopBar(Folders::kImagesResourceBar + "score-top-bar.png") : loadTopBar();
    loadCrossButton();
    loadTitle(localized("Choose Your Team"));
    titleLabel->setColor(kWhite);
    if (!isTent || application->isWaterTitle)
        titleLabel->setOutline(kBlack, application->deviceScale);
}

// -- the team

Vec2 NewChooseTeam::loadStage(const std::string& stage, float drop) {
    const Layout layout(*field, Layout::Units::Own);
    const std::string file = BattleKit::stagePicture(stage);
    const bool isInOpening = TagManager::getNewChooseTeamType() != 0;
    const Vec2 plainMiddle = layout.point(kMiddle, kPlainStageShift);
    PictureSpot opening = kOpening;
    opening.shift.y -= drop;
    const Vec2 middle = isInOpening ? layout.point(opening.at, opening.shift) : plainMiddle;

    Size view{std::min(kWideView.width, field->contentSize().width), kWideView.height};
    if (application->isLowDevice) {
        view = kLowDeviceView;
    } else if (isInOpening) {
        view = kViewInOpening;
        layout.picture(opening);
    }
    if (const auto picture = field->add(cutToFill(file, view)))
        picture->setPosition(middle);
    return look == &kLayoutB ? middle : plainMiddle;
}

void NewChooseTeam::loadStands(Vec2 middle) {
    const Layout layout(*field, Layout::Units::Own);
    layout.picture({look->folder, "my-team-selected-cards-back-frame.png", {}, middle, kStandsLayer});
    for (int slot = 0; slot < std::ssize(team->members()); ++slot) {
        const Vec2 steps{static_cast<float>(slot % kStandsInRow), static_cast<float>(slot / kStandsInRow)};
        stands.push_back(field->add(Node::create(), kStandsLayer));
        stands.back()->setPosition(middle + kFirstStand - steps * kStandStep);
        stands.back()->setScale(-kStandScale, kStandScale);
        showSlot(slot);
    }
}

void NewChooseTeam::showSlot(int slot) {
    stands[slot]->removeAllChildren();
    if (const auto& member = team->members()[slot])
        stands[slot]->add(loadProductIdealAnimSeq(*member))->setName("iconImage");
}

// -- the rack

void NewChooseTeam::loadRack() {
    const Layout layout(*field, Layout::Units::Own);
    layout.picture({look->folder, "my-team-all-cards-back.png", kMiddle, kRackShift, kRackLayer});
    layout.text(kRackTitle, localized("List of all") + " " + application->creatureNoun);
    if (look == &kLayoutB) {
        layout.picture(kLeftArrow);
        layout.picture(kRightArrow);
    }
    table =
        field->add(TableView::create(this, look->tableSize, ScrollView::Direction::Horizontal), kTableLayer);
    const Vec2 corner = Vec2{look->tableSize.width, look->tableSize.height} * -0.5f;
    table->setPosition(layout.point(kMiddle, kRackShift + look->tableShift + corner));
}

int NewChooseTeam::numberOfCellsInTableView(TableView&) {
    const int count = static_cast<int>(fighters.size());
    return std::max((count + look->rows - 1) / look->rows, look->fewestColumns);
}

Size NewChooseTeam::cellSizeForTable(TableView&) {
    return look->cellSize;
}

// The top row is filled first.
std::shared_ptr<TableCell> NewChooseTeam::tableCellAtIndex(TableView& view, int column) {
    auto cell = view.dequeueCell();
    if (!cell)
        cell = TableCell::create();
    cell->removeAllChildren();
    for (int row = 0; row < look->rows; ++row) {
        const int index = column + row * numberOfCellsInTableView(view);
        if (index >= std::ssize(fighters))
            break;
        const auto card = cell->add(loadProductInfo(*fighters[index], true));
        card->setName("nodeProductInfo");
        card->setTag(index);
        card->setScale(look->cardScale);
        card->setY(look->rowHeights[row]);
        card->button->setCallback([this, index](ScrollableButton&) { cardCallBack(index); });
        if (card->selectionMark)
            card->selectionMark->setVisible(team->holds(fighters[index]));
    }
    return cell;
}

void NewChooseTeam::cardCallBack(int index) {
    const int slot = team->toggle(fighters[index]);
    if (slot < 0)
        return;
    showSlot(slot);
    table->updateCellAtIndex(index % numberOfCellsInTableView(*table));
}

// -- the ways out

void NewChooseTeam::loadFightButton() {
    const Layout layout(*field, Layout::Units::Own);
    const std::string title = hasFightButton ? localized("Fight") : "Ok";
    const auto button =
        field->add(BattleKit::createGreenButton(look->fightButton, title, kFightTitle), kRackLayer);
    button->setName("btnFight");
    button->setScale(look->fightScale);
    button->setCallback([this](ScrollableButton&) { hasFightButton ? fightCallBack() : removeFromParent(); });
    button->setPosition(layout.point(kMiddle, kFightStartShift));
    button->run(act::moveTo(kSlideSeconds, layout.point(kMiddle, kFightShift)));
    startBlinking(*button->picture());
}

void NewChooseTeam::fightCallBack() {
    Audio::playEffect(Folders::kReplaceSound + "fight-button.mp3");
    if (!team->canFight()) {
        const std::string creatures = creaturePlural();
        AlertView::create("Select " + creatures, "Select at least 2 " + creatures + " to Battle")->show();
        return;
    }
    removeFromParent();
    if (teamType == MapData::kFirstCampaign)
        application->hud->add(FightDerudi_Auto_2::create(), HudLayers::kPanel);
    else if (teamType == MapData::kSecondCampaign)
        application->hud->add(FightDerudi_Auto_3::create(), HudLayers::kPanel);
}

// Closing the second campaign's team choice leads back to the mine.
void NewChooseTeam::crossCallBack(MenuItem* sender) {
    StorePanel::crossCallBack(sender);
    if (hasFightButton && teamType == MapData::kFirstCampaign)
        GameHud::loadStorePanel(PanelId::kFirstCampaign);
    application->fightType = MapData::kFirstCampaign;
}
