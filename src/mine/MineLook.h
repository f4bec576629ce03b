#pragma once

#include "mine/MineParts.h"

#include <array>
#include <memory>
#include <string>

// Everything in which the mines of the titles and picture sets differ, chosen once when the mine is built.
// The nodes read it and never ask which title they belong to. Lengths are pixels of the mine's pictures. An
// empty file name leaves a thing out; a null animation changes nothing.
struct MineLook {
    using ByLevel = MineParts::ByLevel;
    using Figure = MineParts::Figure;
    using Picture = MineParts::Picture;
    using Place = MineParts::Place;

    // Chooses by the application's title and the remote settings of this moment.
    static std::shared_ptr<const MineLook> choose();

    // What stands in for a picture that is missing but has to be measured.
    static constexpr Size kShaftSize{640, 260}, kSkySize{640, 700}, kRailSize{116, 260};
    static constexpr float kRailMargin = 8; // from the shaft's left edge

    template <class T> struct ByLoad {
        T empty{}, loaded{};
        const T& at(const bool isLoaded) const { return isLoaded ? loaded : empty; }
    };

    struct Column {
        std::string measuredShaft, measuredSky; // set the sizes of the shafts and the sky
        std::string end;                        // below the last shaft
        std::string railFolder;
    } column;

    struct Shaft {
        // The pictures of each array take turns by the shaft's number.
        std::array<std::string, 3> locked, onOffer;
        std::array<ByLevel, 3> open;
        std::string railFolder;
        bool isBoxAmountBold = false;
        bool hasMinerShadows = false;
    } shaft;

    struct Lift {
        float restShift = 0;  // at the surface, the cabin's y is its height plus this
        float floorShift = 0; // of the cabin at each floor, added to `restShift`
        int z = 0;
        std::string rail; // its height sets the cabin's scale
        ByLevel cabin;
        Picture back, shadow;
        std::string coinStack;
        Figure creature;
        Place amount, bar;
        std::string startSound;
        bool throwsCoins = false; // into the storage
        // The creature's animations.
        ByLoad<const char*> descending, atFloor, climbing, unloading;
        const char* loading = nullptr;
        const char *waiting = nullptr, *goingOn = nullptr; // after the unloading: `goingOn` if automatic
    } elevator;

    struct Sky {
        std::string picture, ground, frame, wire;
        Picture rail;
        bool hasClouds = true, hasSea = false;
    } sky;

    struct Storage {
        ByLevel picture, doorLayer;
        float drop = 0; // below the ground
        Picture plate, bigStack;
        std::array<Picture, 2> smallStacks;
        Figure manager, pipeCoins;
        std::string shine;
        // Whether coins are thrown into the cart, and between which two x they start.
        bool throwsCoins = false;
        int throwFrom = 0, throwTo = 0;
        int arrivingCoinsZ = 0;
    } storage;

    struct Castle {
        std::string measured;
        ByLevel picture;
        Figure door, coins, manager, boostEffect;
        Picture coinStack;
        std::string shine;
        bool isManagerShown = true;
        bool showsEachStep = false; // `coins` play at each step of the unloading
        bool fillsStack = false;    // `coinStack` shows once `coins` have played, until coins leave it
        Place claimStart;
    } castle;

    // What the cart's carrier does at a moment of the trip.
    struct Pose {
        int facing = 0; // the sign of the x scale; 0 changes nothing
        const char* animation = nullptr;
        bool loops = true;
    };

    struct Cart {
        std::string picture;
        float scale = 1;
        int z = 0;
        float height = 0; // above the ground
        Vec2 storageStop; // from the storage's right edge and `height`
        std::array<Picture, 2> coins;
        float amountSize = 0;
        Place amount, bar;
        float barScale = 1;
        Figure carrier;
        ByLevel carrierByLevel; // replaces the carrier's file

        Pose leavingCastle, atStorage;
        ByLoad<Pose> loading; // `loaded` if storage or cart holds coins
        std::array<Pose, MineParts::kCoinsInFlight> caughtCoin;
        ByLoad<Pose> leavingStorage, atCastle, unloading;
        Pose settled;
        Pose waiting, goingOn; // after a delivery: `goingOn` if automatic
    } cart;
};
