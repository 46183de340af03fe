#include "app/core/Registered.h"
#include "meta/TestProgress.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"

namespace {

HotelEnergyModel& Energy() { return HotelEnergyModel::Instance(); }
int RefillSeconds() { return HotelConfigManager::Instance().HotelGlobalConfig->EnergyRefillTime; }

}  // namespace

TEST_CASE("energy comes back by the clock, from the moment it stopped being full") {
    TestGame game;
    const int period = RefillSeconds();
    game.SkipDays(1);
    REQUIRE(Energy().CostEnergy(1, {}));
    game.SkipSeconds(period / 2);
    REQUIRE(Energy().CostEnergy(3, {}));  // that doesn't begin the wait anew
    CHECK_FALSE(Energy().CostEnergy(2, {}));
    CHECK(Energy().MilisecondsBeforeEnergyFull() / 1000.0 == doctest::Approx(3.5 * period).epsilon(0.001));

    game.Restart(2 * period);
    CHECK(Energy().EnergyNumber() == 3);
    CHECK(Energy().LeftAutoAddEnergyTime() / 1000.0 == doctest::Approx(period / 2).epsilon(0.05));
    game.SkipDays(400);
    CHECK(Energy().EnergyNumber() == 5);
    Energy().AddEnergy(10, {});
    game.SkipDays(1);
    CHECK(Energy().EnergyNumber() == 15);
}

TEST_CASE("unlimited energy adds up, costs nothing, can't be paid for, and tells of its end") {
    TestGame game;
    Energy().SetEnergy(0);
    Save::Hotel().LastAddEnergyTime = 0;
    HotelDiamondModel::Instance().SetDiamondNumber(20);
    for (int grants = 0; grants < 2; ++grants) HotelItemModel::Instance().AddItem(302, 48 * 20);  // 20 days
    CHECK(Energy().CostEnergy(1, {}));
    CHECK_FALSE(Energy().BuyEnergyWithDiamond());
    game.SkipDays(39);
    CHECK_FALSE(Energy().IsEnergyEmpty());

    game.Frames(2);
    Heard heard(game, {EventEnum::CHANGE_ENERGY});
    game.SkipDays(1);
    CHECK(heard.Take() == "CHANGE_ENERGY False 0 0");
    CHECK(Energy().IsEnergyEmpty());
    CHECK(Energy().BuyEnergyWithDiamond());
    CHECK(Energy().IsEnergyFull());
    CHECK(HotelDiamondModel::Instance().DiamondNumber() == 5);
    Energy().SetEnergy(1);
    CHECK_FALSE(Energy().BuyEnergyWithDiamond());
}

TEST_CASE("a bonus raises the maximum while its source is active, and never takes energy away") {
    using enum HotelEnergyModel::eUpperLimit;
    TestGame game;
    Energy().SetEnergy(2);
    for (auto [energy, maximum] : {std::pair(7, 10), {15, 15}}) {
        Energy().UpperLimitAdd(int(Default), 5, true);
        CHECK(Energy().EnergyNumber() == energy);
        CHECK(Energy().MaxEnergy() == maximum);
    }
    Energy().SetEnergy(30);
    Energy().UpperLimitAdd(int(Default), 1, true);
    Energy().UpperLimitAdd(int(BPXmas2021), 5, true);
    game.Restart();
    CHECK(Energy().MaxEnergy() == 16);
    Energy().UpperLimitClear(int(Default));
    CHECK(Energy().MaxEnergy() == 5);
    CHECK(Energy().EnergyNumber() == 30);
}

TEST_CASE("bonuses that aren't saved add up, raise energy with them, and take back what is beyond the new maximum") {
    TestGame game;
    Energy().SetEnergy(2);
    Energy().SetExtraEnergy("guests", 3, true);
    Energy().SetExtraEnergy("festival", 2, true);
    CHECK(Energy().EnergyNumber() == 7);
    CHECK(Energy().MaxEnergy() == 10);
    Energy().SetEnergy(10);
    Energy().SetExtraEnergy("guests", 0);
    CHECK(Energy().EnergyNumber() == 7);
    CHECK(Energy().MaxEnergy() == 7);
}

TEST_CASE("energy that still flies is the player's, but isn't shown yet") {
    TestGame game;
    Energy().AddEnergy(3, {}, 1.5f);
    game.Run(1.4);
    CHECK(Energy().EnergyNumber() == 8);
    CHECK(Energy().DisplayEnergyNumber() == 5);
    Heard heard(game, {EventEnum::CHANGE_ENERGY});
    game.Run(0.2);
    CHECK(heard.Take() == "CHANGE_ENERGY False 8 1");
}
