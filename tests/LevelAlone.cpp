// A level of the first hotel, linked with nothing that stands above the floor of levels: no home, shop, guides or
// events. Guests come, the clock runs out, and the player keeps half of what there was to earn.
#include <cstdio>

#include "TestFolder.h"
#include "app/core/StartStep.h"
#include "app/core/SubSystemManager.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/Engine.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelCollection.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/HotelCoinModel.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "save/records/StorageHome.h"
#include "save/records/StorageHotel.h"

static void StartUp(Framework::SubSystemManager& systems) {
    for (const char* name : {"Framework.CoroutineManager", "Gameplay.DataVisiter", "Gameplay.UserData"}) {
        systems.AddSubSystem(*Registered<Framework::SubSystemMaker>::Find(name), "Alone");
    }
    systems.Start();
    StorageManager::Instance().Init(
        {StorageRoot::Of<StorageCommon>(), StorageRoot::Of<StorageHotel>(), StorageRoot::Of<StorageHome>()});
    auto root = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UIRoot");
    root->MakeIn(World::Instance().StayingRoot());
    ClientMgr::Instance().Init();
    for (const char* step : {"Tamberlo.Config.HotelConfigManager", "ConfigHub.World", "ConfigHub.Ad",
                             "ConfigHub.ConfigHubManager", "Tamberlo.Config.WorldConfigModel", "ClientMgr",
                             "HotelEnergyModel", "ControlCenterModel", "HotelReputationModel", "HotelFashionModel"}) {
        Registered<StartStep>::Find(step)->Run();
    }
}

// Where one goes from a level.
struct Outside : FsmState {
    Outside() : FsmState(SceneType::Home) {}
    void Enter(const Args&) override {}
    void Exit() override {}
};
static const OfferedScene<Outside> NAMELESS;

static int Fail(const char* what) {
    std::printf("A level alone: %s\n", what);
    return 1;
}

int main() {
    TestFolder folder;
    Engine engine({.Headless = true, .PlayerFolder = folder.Path});
    Clock::Instance().SetUtc(1'700'000'000'000);
    Random::Instance().Seed(1);
    Framework::SubSystemManager systems;
    StartUp(systems);
    SceneFsm& scenes = SceneFsm::Instance();
    auto runUntil = [&](SceneType scene, const std::function<void()>& eachFrame) {
        constexpr double step = 0.02, longest = 300;
        for (double passed = 0; passed < longest && scenes.GetCurrSceneType() != scene; passed += step) {
            engine.Frame(step);
            scenes.UpdateCurrFSM(float(step));
            eachFrame();
        }
        return scenes.GetCurrSceneType() == scene;
    };

    ClientMgr& client = ClientMgr::Instance();
    HotelMapModel::Instance().UnlockMap(ClientMgr::FirstMapId);
    constexpr int withClock = ClientMgr::FirstLevelId + 1;  // the first one waits for its player
    HotelMapModel::Instance().StorageLevelId(ClientMgr::FirstMapId, withClock);
    client.SetCurLevelId(withClock);
    client.EnterMap(ClientMgr::FirstMapId);
    if (!client.LevelCollection) return Fail("the hotel can't be built");
    HotelLevelCollection& level = *client.LevelCollection;
    int coins = HotelCoinModel::Instance().CoinNumber();
    size_t guests = 0;
    auto earn = [&] {
        guests = std::max(guests, level.CurrentGuestList.size());
        if (level.IsStart && level.Money == 0 && guests > 0) level.AddMoney(20);
    };
    for (SceneType scene : {SceneType::Home, SceneType::HotelGame}) {
        scenes.ChangeScene(scene);
        if (!runUntil(scene, earn)) return Fail("it doesn't begin");
    }
    if (!runUntil(SceneType::Home, earn)) return Fail("it has no end");
    if (HotelCoinModel::Instance().CoinNumber() != coins + 10) return Fail("nobody has come, or it hasn't paid");
    std::printf("A level alone: %zu guests at a time, and paid.\n", guests);
    return 0;
}
