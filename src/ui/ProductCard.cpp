// The card, and the operations of StorePanel that make stars and cards.
#include "ui/ProductCard.h"

#include "core/GameApplication.h"
#include "data/ProductData.h"
#include "data/records/DBFighterInfo.h"
#include "data/records/DBMyProduct.h"
#include "data/records/DBProductInfo.h"
#include "engine/draw/Texture.h"
#include "engine/nodes/Sprite.h"
#include "ui/FitText.h"
#include "ui/Layout.h"
#include "ui/Objects.h"
#include "ui/ProductBody.h"
#include "ui/ScrollableButton.h"
#include "ui/StorePanel.h"

namespace {

constexpr Folder kElements = Folders::kReplaceElement;
constexpr Folder kTeam = Folders::kReplaceFightChooseTeam;

constexpr Size kCardWithoutPicture{165, 165};
constexpr float kIconWidth = 90;
constexpr float kFlagWidth = 20;
constexpr float kFlagLeft = 30; // from the card's left edge to the flag's middle

constexpr PictureSpot kLevelPlate{kElements, "product-level-back.png", {1, 1}, {-20, -20}};
constexpr TextSpot kFirstLevel{.fontSize = 20, .color = kBlack};
// The level on the card of a creature that the player owns, where the plate is not seen.
constexpr TextSpot kOwnLevel{.fontSize = 35, .shift = {-10, 0}, .outline = 2};
constexpr float kOwnLevelWidth = 54;

constexpr PictureSpot kStarPlate{kElements, "product-star-back.png", {0.5f, 0}};
constexpr float kStarWidth = 16, kStarGap = 5, kStarsDown = 5;

constexpr PictureSpot kShade{kTeam, "my-team-sel-shadow.png"};
constexpr PictureSpot kMark{kTeam, "my-team-sel-mark.png"};

// The card with the moving creature.
constexpr float kBodyHeight = 50, kBodyScale = 0.8f;
constexpr int kIdleSequence = 1;

constexpr int kFirstElement = 1;

Layout layoutOf(Node& card, bool unscaled) {
    return Layout(card, unscaled ? Layout::Units::Own : Layout::Units::Window);
}

// An element that the sheet lacks looks like the first one. Null without a sheet.
std::shared_ptr<Sprite> cutFromSheet(const char* frameName, int element) {
    const auto frameOf = [frameName](int number) {
        return GameApplication::getRectForPngImage(kElements + "element-icon-flag.plist",
                                                   frameName + std::to_string(number) + ".png");
    };
    Rect frame = frameOf(element);
    if (frame == Rect{}) {
        Log::once("The sheet of cards lacks element " + std::to_string(element));
        frame = frameOf(kFirstElement);
    }
    if (frame == Rect{})
        return nullptr;
    const auto& sheet = GameApplication::sharedApplication()->elementFlagSprite;
    return Sprite::create(sheet ? sheet->texture() : Texture::load(kElements + "element-icon-flag.png"),
                          frame);
}

// Never null, so that every card can be chosen.
std::shared_ptr<Sprite> cardPicture(int element) {
    if (auto picture = cutFromSheet("btn-product-cell-element-", element))
        return picture;
    auto blank = Sprite::create();
    blank->setContentSize(kCardWithoutPicture);
    return blank;
}

void scaleToWidth(Sprite& sprite, float width) {
    sprite.setScale(width / sprite.contentSize().width);
}

Weak<Sprite> loadHidden(const Layout& layout, const PictureSpot& spot, const char* name) {
    const auto sprite = layout.picture(spot);
    if (sprite) {
        sprite->setName(name);
        sprite->setVisible(false);
    }
    return sprite;
}

} // namespace

bool ProductCard::init(const DBProductInfo& info, bool unscaled) {
    loadFace(info, Objects::productIcon(info.productId), "imgIconSpr", unscaled);
    if (const auto plate = layoutOf(*this, unscaled).picture(kLevelPlate))
        Layout(*plate, Layout::Units::Own).text(kFirstLevel, "1");
    loadStarsAndSelection(info, unscaled);
    return true;
}

bool ProductCard::init(const ProductData& data, bool unscaled) {
    ASSERT(data.myProduct, "an opponent gets the card of its kind");
    loadFace(*data.productInfo, Objects::productIcon(data.myProduct.get()), "Icon", unscaled);
    if (const auto plate = layoutOf(*this, unscaled).picture(kLevelPlate)) {
        plate->setOpacity(0);
        const std::string level = StorePanel::getStringFromValue(Objects::productLevel(*data.myProduct));
        fitText(*Layout(*plate, Layout::Units::Own).text(kOwnLevel, level), kOwnLevelWidth);
    }
    loadStarsAndSelection(*data.productInfo, unscaled);
    return true;
}

void ProductCard::loadFace(const DBProductInfo& info, const std::string& iconFile, const char* iconName,
                           bool unscaled) {
    const Layout layout = layoutOf(*this, unscaled);
    button = add(ScrollableButton::create(cardPicture(info.element)));
    button->setName("btnProductInfo");
    button->setScale(layout.unit());
    setContentSize(button->scaledSize());
    button->setPosition(layout.point({0.5f, 0.5f}, {}));

    icon = add(Sprite::create(iconFile));
    if (icon) {
        icon->setName(iconName);
        scaleToWidth(*icon, kIconWidth * layout.unit());
        icon->setPosition(button->position());
    }
    if (const auto flag = add(cutFromSheet("element-flag-", info.element))) {
        scaleToWidth(*flag, kFlagWidth * layout.unit());
        flag->setAnchor({0.5f, 1});
        flag->setPosition(layout.point({0, 1}, {kFlagLeft, 0}));
    }
}

void ProductCard::loadStarsAndSelection(const DBProductInfo& info, bool unscaled) {
    const Layout layout = layoutOf(*this, unscaled);
    const auto plate = layout.picture(kStarPlate);
    const float plateMiddle = plate ? plate->scaledSize().height / 2 : kStarWidth * layout.unit();
    if (plate)
        plate->setY(plateMiddle);
    stars = add(StorePanel::loadProductStar(info, kStarWidth * layout.unit()));
    stars->setName("starNode");
    stars->setPosition((contentSize().width - stars->contentSize().width) / 2,
                       plateMiddle - kStarsDown * layout.unit());

    selectionShade = loadHidden(layout, kShade, "selShadeSpr");
    selectionMark = loadHidden(layout, kMark, "selMarkSpr");
    if (selectionMark)
        selectionMark->setPosition(selectionMark->scaledSize().center());
}

std::shared_ptr<Node> StorePanel::loadProductStar(int count, float starWidth, float gap) {
    auto row = Node::create();
    for (int i = 0; i < count; ++i) {
        const auto star = row->add(Sprite::create(kElements + "product-star.png"));
        if (!star)
            break;
        scaleToWidth(*star, starWidth);
        const float left = (starWidth + gap) * i, height = star->scaledSize().height;
        star->setPosition(left + starWidth / 2, height / 2);
        row->setContentSize({left + starWidth, height});
    }
    return row;
}

std::shared_ptr<Node> StorePanel::loadProductStar(const DBProductInfo& info, float starWidth) {
    return loadProductStar(info, starWidth, kStarGap * deviceScale());
}

std::shared_ptr<Node> StorePanel::loadProductStar(const DBProductInfo& info, float starWidth, float gap) {
    return loadProductStar(info.star, starWidth, gap);
}

std::shared_ptr<ProductCard> StorePanel::loadProductInfo(const DBProductInfo& info, bool unscaled) {
    return makeNode<ProductCard>(info, unscaled);
}

std::shared_ptr<ProductCard> StorePanel::loadProductInfo(const ProductData& data, bool unscaled) {
    return makeNode<ProductCard>(data, unscaled);
}

std::shared_ptr<Node> StorePanel::loadProductIdealAnimSeq(const ProductData& data) {
    ASSERT(data.myProduct, "an opponent gets the card of its kind");
    auto card = Node::create();
    auto item = MenuItem::create(cardPicture(data.productInfo->element));
    const Size size = item->contentSize();
    item->setName("btnProductInfo");
    item->setPosition(size.center());
    item->setOpacity(0);
    const auto menu = card->add(Menu::create({item}));
    menu->setName("btnMenu");
    menu->setPosition(0, 0);

    const int age = Objects::productAgeLevel(Objects::productLevel(*data.myProduct), *data.fighterInfo);
    const auto body = card->add(ProductBody::create(data.myProduct->productId, age, false));
    body->setPosition(size.width / 2, kBodyHeight);
    body->setScale(kBodyScale);
    body->addShadow();
    body->startNewAnimation(kIdleSequence);
    return card;
}
