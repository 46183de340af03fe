#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/rooms/RoomComponent.h"
#include "meta/hud/HotelGameUIController.h"
#include "meta/wallet/HotelEnergyModel.h"

// Taps on any facility and hand, faster than anybody could, with boosters and pauses in between.
static void PlayWildly(TestLevel& game, Random& chance, double seconds) {
    HotelLevelCollection& level = game.Level();
    std::vector<Ref<Node>> targets;
    for (const auto& facility : game.Map().HotelComponents) targets.push_back(facility->ResponseArea);
    auto hud = HotelGameUIController::Get();
    for (const auto& button : {hud->LeftHandBtn, hud->RightHandBtn, hud->ClearStepBtn}) targets.push_back(button);

    while (level.LevelPassTime < seconds && level.IsStart && !level.IsPause) {
        int what = chance.Range(0, 100);
        if (what < 3) {
            level.Pause();
            game.Frames(chance.Range(0, 20));
            level.Resume();
        } else if (what < 4) {
            level.UseItem(chance.Range(601, 606));
        } else {
            game.Tap(*targets[size_t(chance.Range(0, int(targets.size())))]);
        }
        game.Frames(chance.Range(0, 12));
    }
}

static size_t CountAllNodes() {
    size_t count = 0;
    for (Node* root : {&World::Instance().SceneRoot(), &World::Instance().StayingRoot()}) {
        root->Visit([&](Node&) { return ++count > 0; });
    }
    return count;
}

TEST_CASE("wild taps and pauses leave nobody stuck: the level can be played on, or quit and played anew") {
    auto roomy = [](HotelLevelConfig& level) { level.TimeOut = 600, level.ObjectiveValue = 0; };
    for (uint64_t seed = 1; seed <= 4; ++seed) {
        CAPTURE(seed);
        TestLevel game(11005, {.Change = roomy, .Game = {.Seed = seed}});
        Random chance(seed);
        PlayWildly(game, chance, 15.0 * double(seed));
        if (seed % 2 == 0) {
            game.Quit();
            game.Enter(11005, {.Change = roomy});
            CHECK(game.Map().FreeRoomNow() == int(game.Map().GetAllRooms().size()));
        }
        CHECK(Player(game).Play());
        CHECK(game.Level().LevelPassTime < 200);
        for (const auto& room : game.Map().GetAllRooms()) CHECK(!room->SomeOne);
    }
}

TEST_CASE("levels leave nothing behind in their hotel") {
    TestLevel game(11005);
    Random chance(1);
    auto play = [&](int levels) {
        for (int i = 0; i < levels; ++i) {
            PlayWildly(game, chance, 20);
            game.Quit();
            HotelEnergyModel::Instance().SetEnergyFull();
            StraightToLevel::Enter();
            REQUIRE(game.RunUntil([&] { return game.Level().IsStart; }));
        }
        return CountAllNodes();
    };
    size_t early = play(6);
    CHECK(play(12) <= early * 11 / 10);  // pools may still meet a new look
}
