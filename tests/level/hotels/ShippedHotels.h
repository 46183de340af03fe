#pragma once
#include "LongRun.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Json.h"
#include "level/TestLevel.h"

// For tests of what holds in every hotel. One of them alone: -sf='*AllLevels*' -sc='53*'
struct ShippedHotel {
    int MapId;
    const char* Name;
    std::vector<int> Sample;  // numbers of levels that between them use all that the hotel has
    bool HasVehicle = true;   // other than a lift

    int LevelId(int number) const { return MapId * 1000 + number; }
    int LastLevelId() const { return LevelId(WorldConfigModel::GetMapLevelCount(MapId)); }
    // Its levels lead elsewhere.
    bool IsOfEvent() const { return WorldConfigModel::GetConfigMap(MapId)->IsActivityMap; }
};

inline const ShippedHotel ShippedHotels[] = {
    {11, "inn", {13, 21}, false},    {12, "beach", {10, 12, 13}},    {13, "city", {6, 9}, false},
    {21, "mountain lodge", {8, 12}}, {22, "honeymoon", {4, 7}},      {31, "under the sea", {1, 5}},
    {34, "oasis", {8, 9}},           {43, "garden", {6, 8}},         {44, "haunted house", {6, 9}},
    {53, "ski resort", {1, 5}},      {95, "pumpkin party", {5, 10}},
};

inline void ForEachHotel(void (*test)(const ShippedHotel& hotel)) {
    for (const ShippedHotel& hotel : ShippedHotels) {
        SUBCASE(Format("{0} {1}", hotel.MapId, hotel.Name).c_str()) {
            INFO("seed " << LongRun::Seed());
            test(hotel);
        }
    }
}

// The game at home, on the draws of this run.
class TestHotels : public TestLevel {
public:
    explicit TestHotels(const ShippedHotel& hotel) : TestLevel(hotel.LevelId(1), {.Game = {.Seed = LongRun::Seed()}}) {
        Quit();
    }
};

// What tools/levels/make.js has noted of a level.
Json MeasuredLevel(int levelId);
std::vector<int> UpgradesOfMeasured(int levelId);  // those with which its goal was measured
