#pragma once

#include "engine/tree/Geometry.h"

#include <memory>

class DBActiveDecor;
class DBDecorInfo;

// A piece of decor with its kind. For each of the families below the application has a list of the player's
// pieces. These lists stay empty unless an old save is imported.
class PlacedDecor {
public:
    explicit PlacedDecor(int activeDecorId);

    std::shared_ptr<DBActiveDecor> activeDecor;
    std::shared_ptr<DBDecorInfo> decorInfo;
};

// Whatever belongs to no other family.
class DecorData : public PlacedDecor {
public:
    using PlacedDecor::PlacedDecor;

    // Fills all six lists from the save.
    static void reloadDecorData();
    static void addDecorData(int activeDecorId);
    // Only theme 975 keeps `extra`.
    static void createDecorInDatabase(int decorId, Vec2 tile, int extra);
};

class BreedLabData : public PlacedDecor {
public:
    static constexpr int kTheme = 999;
    using PlacedDecor::PlacedDecor;

    static void addBreedLabData(int activeDecorId);
    bool isAnimatedBreedLab() const;
};

class ColosseumData : public PlacedDecor {
public:
    static constexpr int kTheme = 981;
    using PlacedDecor::PlacedDecor;

    static void addColosseumData(int activeDecorId);
};

class FusionData : public PlacedDecor {
public:
    static constexpr int kTheme = 965;
    using PlacedDecor::PlacedDecor;

    static void addFusionData(int activeDecorId);
};

class NurseryData : public PlacedDecor {
public:
    static constexpr int kTheme = 985;
    using PlacedDecor::PlacedDecor;

    static void addNurseryData(int activeDecorId);
};

class OuterDecorData : public PlacedDecor {
public:
    static constexpr int kTheme = 99;
    using PlacedDecor::PlacedDecor;

    static void addOuterDecorData(int activeDecorId);
};
