#pragma once
#include <doctest/doctest.h>

#include "TestGame.h"
#include "meta/aquarium/FishPoolManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/Deco.h"
#include "meta/aquarium/tank/Fish.h"
#include "meta/aquarium/tank/FishPool.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/scene/SceneFsm.h"
#include "ui/redpoints/RedPointCenter.h"

// A player with an aquarium.
struct TestAquarium : TestGame {
    static constexpr int Clown = 5001, Blue = 5002, Lantern = 5004, Shell = 5101, Kelp = 5103, Anchor = 5106;
    static constexpr int Lagoon = 100, Grotto = 101, LagoonCapacity = 12;

    using TestGame::TestGame;

    static FishAndDeco::FishPoolManager& Aquarium() { return FishAndDeco::FishPoolManager::Instance(); }
    static FishAndDeco::StorageFishMainManager& Saved() { return FishAndDeco::StorageFishMainManager::Instance(); }
    static FishAndDeco::FishPool& Tank() { return *Aquarium().ShownPool(); }
    static int Badge(const std::string& key) { return Tamberlo::RedPointCenter::Instance().Get(key); }
    static int CountOf(int itemId, int poolId) {
        return Saved().GetCount(*FishAndDeco::FishConfigManager::Instance().GetItemConfig(itemId), poolId);
    }
    static void GrantOneOfEach() {
        for (const auto& item : FishAndDeco::FishConfigManager::Instance().ItemConfigList())
            Aquarium().AddItem(item->Id, 1);
    }

    void WaitForScene(SceneType scene) {
        REQUIRE(
            RunUntil([=] { return SceneFsm::Instance().GetCurrSceneType() == scene && !CutSceneCtrl::IsPlaying(); }));
    }
    void Enter() {
        Click("BtnFishPool");
        WaitForScene(SceneType::Fish);
    }
    void Leave() {
        Click("TopGroup/CloseButton");
        WaitForScene(SceneType::Home);
    }
    void Picture(const std::string& name) { TestGame::Picture("aquarium_" + name, 0.6); }
};
