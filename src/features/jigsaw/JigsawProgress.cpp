#include "features/jigsaw/JigsawProgress.h"

#include "core/GameApplication.h"
#include "core/Numbers.h"
#include "core/TagManager.h"
#include "data/DailyTaskData.h"
#include "data/IdleItemData.h"
#include "data/Resources.h"
#include "data/RewardQueue.h"
#include "data/records/Database.h"
#include "engine/system/Settings.h"
#include "engine/tree/Random.h"
#include "features/jigsaw/FreeClaims.h"

#include <algorithm>
#include <set>

namespace JigsawProgress {

namespace {

constexpr int kAllSolved = kPuzzles.back().pieces() + 1; // in place of a piece count
constexpr int kLastPuzzle = kPuzzles.size() - 1;

constexpr char kDayCountKey[] = "userDaysCountKey";
constexpr int kNoDays = -1;

struct Entry {
    int piece;
    bool isClaimed;
};
using PieceList = std::vector<Entry>;

int storedPieceCount() {
    return Settings::getInt(kPieceCountKey, kPuzzles.front().pieces());
}

// Leaves out the entries that make no sense for the current puzzle.
PieceList readList() {
    const int pieces = currentPuzzle().pieces();
    PieceList list;
    for (const auto& text :
         GameApplication::componentsSeparatedByString(Settings::getText(kPieceListKey), "_")) {
        const auto pair = GameApplication::componentsSeparatedByString(text, "-");
        if (pair.size() != 2)
            continue;
        const int piece = Numbers::toInt(pair[0], -1), flag = Numbers::toInt(pair[1], -1);
        if (piece >= 0 && piece < pieces && (flag == 0 || flag == 1))
            list.push_back({piece, flag == 1});
    }
    return list;
}

void writeList(const PieceList& list) {
    std::string text;
    for (const Entry& entry : list)
        text += (text.empty() ? "" : "_") + std::to_string(entry.piece) + (entry.isClaimed ? "-1" : "-0");
    Settings::setText(kPieceListKey, text);
}

PieceList freshList() {
    PieceList list;
    for (int piece = 0, pieces = currentPuzzle().pieces(); piece < pieces; ++piece)
        list.push_back({piece, false});
    return list;
}

bool holdsEachPieceOnce(const PieceList& list) {
    std::set<int> pieces;
    for (const Entry& entry : list)
        pieces.insert(entry.piece);
    return pieces.size() == list.size() && std::ssize(list) == currentPuzzle().pieces();
}

// After the last puzzle its list stays as it is.
void finishPuzzle() {
    const int index = getJigsawCurrentProductListIndex();
    RewardQueue::setCollectProductFromJigsaw(true, RewardQueue::Flush::Later);
    RewardQueue::addRewardInGacha(RewardQueue::kCreature, kPuzzles[index].productId,
                                  RewardQueue::Flush::Later);
    Settings::setInt(kPieceCountKey, index == kLastPuzzle ? kAllSolved : kPuzzles[index + 1].pieces());
    if (index != kLastPuzzle)
        writeList(freshList());
}

} // namespace

bool checkEnableLevel() {
    return IdleItemData::checkEnableLevel(TagManager::getJigsawEnableLevel());
}

bool isJigsawAllPuzzlesSolved() {
    return storedPieceCount() >= kAllSolved;
}

int getJigsawCurrentProductListIndex() {
    const auto found = std::ranges::find(kPuzzles, storedPieceCount(), &Puzzle::pieces);
    return std::min<int>(found - kPuzzles.begin(), kLastPuzzle);
}

const Puzzle& currentPuzzle() {
    return kPuzzles[getJigsawCurrentProductListIndex()];
}

bool isPrizeInQueue(int productId) {
    const int finished = isJigsawAllPuzzlesSolved() ? kLastPuzzle : getJigsawCurrentProductListIndex() - 1;
    return RewardQueue::isCollectProductFromJigsaw() && finished >= 0 &&
           kPuzzles[finished].productId == productId;
}

void preparePieceList() {
    if (isJigsawAllPuzzlesSolved())
        return;
    PieceList list = readList();
    const bool fits = holdsEachPieceOnce(list);
    const int days = Settings::getInt(kDayCountKey, kNoDays);
    if (fits && days == kNoDays)
        return;
    if (!fits)
        list = freshList();
    for (Entry& entry : list)
        entry.isClaimed |= entry.piece < days;
    writeList(list);
    Settings::setInt(kDayCountKey, kNoDays);
    Settings::flush();
}

std::vector<int> coveredPieces() {
    std::vector<int> pieces;
    if (!isJigsawAllPuzzlesSolved())
        for (const Entry& entry : readList())
            if (!entry.isClaimed)
                pieces.push_back(entry.piece);
    return pieces;
}

int getCurrentJigsawPieceClaimIndex() {
    const std::vector<int> pieces = coveredPieces();
    return pieces.empty() ? 0 : pieces.front();
}

int getRandomJigsawPieceClaimIndex() {
    const std::vector<int> pieces = coveredPieces();
    return pieces.empty() ? 0 : pieces[Random::below(std::ssize(pieces))];
}

// The piece and what it finishes go to the settings in one flush, and only then are gems taken. So a process
// that is killed leaves no half-finished puzzle, and never takes gems for nothing.
bool claim(int piece, Payment payment) {
    PieceList list = readList();
    for (Entry& entry : list)
        entry.isClaimed |= entry.piece == piece;
    writeList(list);
    if (payment == Payment::FreeClaim)
        FreeClaims::takeOne();
    const bool isLast = std::ranges::all_of(list, &Entry::isClaimed);
    if (isLast)
        finishPuzzle();
    Settings::flush();

    const Settings::Hold once; // the ledger of gems needs no flush of its own
    const Transaction together;
    if (payment == Payment::Gems)
        Resources::sharedManager()->addResource(Resources::kGems, -kPiecePrice, true);
    DailyTaskData::currentDailyTaskComplete(DailyTaskData::JigsawPieceClaimed, false);
    finishTasksIfAllSolved();
    return isLast;
}

void finishTasksIfAllSolved() {
    if (isJigsawAllPuzzlesSolved())
        DailyTaskData::finishAllTasks(DailyTaskData::JigsawPieceClaimed);
}

} // namespace JigsawProgress
