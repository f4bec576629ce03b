#pragma once

#include "balljump/BallProperties.h"

#include <string>

// What the screens of the ball jump share: variables that last as long as the process, and stored values.
// Every `set...` flushes the settings.
namespace Universal {

// -- the runs

inline int SCORE = 0; // of the last run; the run's reward depends on the score
void countRun();
int getGamesPlayed();
// Stores the score if it is the best so far.
void offerScore(int score);
int getHighScore();
// Stores the coins of the current or last run. The game itself never reads them.
void setCoins(int coins);

// -- the scenery

inline constexpr int kBackgroundSets = 3;
inline int BACKGROUND = 1;
void drawBackground();
// "background", "png" gives "background2.png" while the set is 2.
std::string getResourceNameSuffixWithDevice(const std::string& name, const std::string& extension);

// The shape of the screen, by which the spawner finds the road's height.
enum class ScreenClass { Even, Wide, Tall };
inline ScreenClass DEVICE = ScreenClass::Tall;
ScreenClass screenClassOf(float width, float height, float deviceScale);

// -- the ball

inline int selectedPngNo = BallProperties::kFirstSkin;
BallProperties getCurrentBall();
// Always one of the skins.
int getSelectedBallCharacterId();
void setSelectedBallCharacterId(int id);

inline constexpr int kPriceStep = 20;
// The price of the next skin in gems, at least `kPriceStep`.
int getPurchasePrice();
bool isSkinOwned(int id);
void setSkinOwned(int id);
// Makes the skin owned and selected, and the next one dearer, all in one flush. The caller must then take the
// gems.
void storePurchase(int id);

// -- the end of a run

enum class RewardPopUp { None, ChestBoard, Boxes };
inline int BOXREWARDSHOWCOUNTER = 0; // poor runs since the last pop-up
// Decides whether the run brings a pop-up: a good run does, and so does every third poor one in a row. The
// pop-ups repeat in the order chest board, chest board, boxes; the settings hold which one is next.
RewardPopUp takeRewardPopUp(int score);

} // namespace Universal
