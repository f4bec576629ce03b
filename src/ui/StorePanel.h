#pragma once

#include "engine/tree/Geometry.h"
#include "engine/tree/MakeNode.h"
#include "engine/tree/Node.h"

#include <memory>
#include <string>

struct BigNumber;
class ColorLayer;
class DBProductInfo;
class GameApplication;
class Label;
class Menu;
class MenuItem;
class ProductCard;
class ProductData;
class ResourceBar;
class Skeleton;
class Sprite;

// The base of nearly every panel and full-screen scene. A panel is as large as the safe area, and either
// takes every touch (`initWithTouch`) or is a small window that closes itself when a touch ends outside its
// background while no ad is under way (`initWithSmallWindow`). In its `init`, a derived class first calls one
// of these two, or `StorePanel::init` to take no touches, then the `load...` operations for what it needs,
// then adds its own content. The panel's parent owns it; closing removes it from there.
//
// The static operations make the texts, buttons, counters and cards that all screens share, panels or not.
class StorePanel : public Node {
public:
    bool init();
    bool initWithTouch();
    bool initWithSmallWindow();

    // Darkens the whole window behind the panel.
    void loadBackgroundColor();
    // Stretched to the window.
    void loadBackground();
    void loadBackground(const std::string& file);
    // The small window itself, in the middle of the panel.
    void loadSmallBackground(const std::string& file);
    void loadTopBar();
    void loadTopBar(const std::string& file);
    void loadTitle(const std::string& text);
    // Top left.
    void loadCrossButton();
    void loadCrossButton(const std::string& file);

    virtual void crossCallBack(MenuItem* sender);
    // Closes the panel: takes out the children, then the panel itself.
    void removeFromParentAndCleanup(bool cleanup) override;

    virtual bool onTouchBegan(const Touch& touch);
    virtual void onTouchMoved(const Touch& touch);
    virtual void onTouchEnded(const Touch& touch);
    // The touch ends without the finger being lifted, for example because the game goes to the background.
    virtual void onTouchCancelled(const Touch& touch);

    // -- full screens

    // For a panel that fills the window and can't be seen through: until the panel closes, nothing below it
    // is drawn. See HudNode.h.
    void coverMainScreen();
    bool coversMainScreen() const { return isCover; }
    // Window units for one design point, for a layout of `needed` design points: the device scale, or less if
    // the layout would not fit into the safe area.
    static float unitToFit(Size needed);
    // A child that lies exactly on the safe area and is scaled by `unitToFit`. What it holds is laid out in
    // design points, on a content size of at least `needed`.
    Weak<Node> addField(Size needed, int z = 0);

    // -- texts

    // Whether the device's language gets the font Baloo; all others get Georgia.
    static bool isLatinFont();
    static std::shared_ptr<Label> createLabel(const std::string& text, float size, bool bold = true);
    static std::shared_ptr<Label> createLabel(const std::string& text, const std::string& fontFile,
                                              float size);
    // The label may lose its outline and boldness.
    static void setLabelFontSize(Label& label, float size);
    static void setLabelFontSize(Label& label, const std::string& fontFile, float size);
    static void addLabelShadow(Label& label);

    // -- buttons

    static std::shared_ptr<MenuItem> createButton(const std::string& image);
    static std::shared_ptr<MenuItem> createButton(const std::string& normal, const std::string& selected);
    // With a black label "lblTitle" in its middle.
    static std::shared_ptr<MenuItem> createButtonWithTitle(const std::string& normal,
                                                           const std::string& selected,
                                                           const std::string& title, float size);
    static std::shared_ptr<MenuItem> createButtonWithTitle(const std::string& image, const std::string& title,
                                                           float size);
    // White, outlined text that can be tapped, in place of a button whose picture is missing.
    static std::shared_ptr<MenuItem> createTextButton(const std::string& text, float size);
    // For a button that is the only way out: without its picture it shows `text`.
    static std::shared_ptr<MenuItem> createButtonOrText(const std::string& image, const std::string& text,
                                                        float size);
    // At the device scale; without its picture a plain "X".
    static std::shared_ptr<MenuItem> createCrossButton(const std::string& file);
    static std::shared_ptr<MenuItem> createButtonForAds(int count);
    // A label "lblLowerText" in the item's own units.
    static void addButtonLowerText(MenuItem& item, const std::string& text, float size, Vec2 position,
                                   Color color = kWhite);
    static void addButtonLowerText(MenuItem& item, const std::string& text, float size);

    // -- formats

    static std::string getStringFromValue(long long value);  // 12 M
    static std::string getClockTimeString(int seconds);      // 01:02:05
    static std::string getClockTimeStringSmall(int seconds); // 62:05
    static std::string getTimeString(int seconds);           // 1h2m5s
    static int getTotalTime(const std::string& text);        // 1d 2h 30m

    // -- counters; see also Counters.h

    // A resource's icon and amount. Screens find the amount's label by its name "lblResource". `unscaled`: in
    // the units of a parent that carries the device scale.
    static std::shared_ptr<Node> loadResourceData(int type, int amount, bool unscaled);
    static std::shared_ptr<ResourceBar> loadResourceScorBar(int type, bool flag);
    static std::shared_ptr<ResourceBar> loadResourceScorBar(int type, int amount, bool flag);
    static std::shared_ptr<ResourceBar> loadIdleResourceScorBar(int type);
    static std::shared_ptr<ResourceBar> loadIdleResourceScorBar(int type, const BigNumber& amount);

    // -- pictures

    // Half-transparent black over the whole window, for a parent that stands at the safe area's origin.
    static std::shared_ptr<ColorLayer> createBackdrop();
    // Continues a bar at the top of the safe area up to the window's top edge. The bar must be scaled before.
    static void extendIntoCutOut(Sprite& bar);
    // The part of the picture that is `size` large and has its top left corner at `fraction`, in shares of
    // the picture's size. `fit` scales it as if the whole picture had to be `size.width` wide.
    static std::shared_ptr<Sprite> cropImage(const std::string& file, Vec2 fraction, Size size, bool fit);
    // `suffix` follows the rig's id in the file name. The animation loops.
    static std::shared_ptr<Skeleton> loadSpineAnimation(int rigId, const std::string& suffix,
                                                        const std::string& animation);

    // -- creature cards; see also ProductCard.h

    static std::shared_ptr<Node> loadProductStar(int count, float starWidth, float gap);
    static std::shared_ptr<Node> loadProductStar(const DBProductInfo& info, float starWidth);
    static std::shared_ptr<Node> loadProductStar(const DBProductInfo& info, float starWidth, float gap);
    static std::shared_ptr<ProductCard> loadProductInfo(const DBProductInfo& info, bool unscaled);
    static std::shared_ptr<ProductCard> loadProductInfo(const ProductData& data, bool unscaled);
    static std::shared_ptr<Node> loadProductIdealAnimSeq(const ProductData& data);

protected:
    // Keeps the small window, and `headroom` above it, out of the top `clearance` of the safe area (window
    // units): the whole panel moves down, and shrinks where that is not enough. The backdrop stays as it is.
    void keepWindowBelow(float clearance, float headroom = 0);
    // Passes every touch to the four `onTouch...` operations and keeps it from all that lies below.
    void setTouchEnable();

    GameApplication* application = nullptr;
    Size panelSize;
    bool isSmallWindow = false;
    Weak<Sprite> backgroundSprite;
    Weak<Sprite> topBarSprite;
    Weak<Label> titleLabel;
    Weak<MenuItem> crossButton;
    Weak<Menu> crossMenu;
    Weak<ColorLayer> backdropLayer;

private:
    // The frame of title and cross: the small window if there is one, otherwise the panel.
    Size frameSize() const;

    bool isCover = false;
};
