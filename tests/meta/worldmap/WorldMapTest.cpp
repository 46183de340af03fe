#include <doctest/doctest.h>

#include "TestGame.h"
#include "assets/download/DownloadManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/ui/Graphic.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "meta/TestProgress.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/progress/window/WorldPlanes.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/unused/RestaurantTimingRewardGeneratorController.h"
#include "meta/worldmap/MapParts.h"
#include "meta/worldmap/RestaurantCellController.h"
#include "meta/worldmap/WorldMapChapter.h"
#include "meta/worldmap/WorldMapController.h"
#include "net/APIManager.h"
#include "player/scene/CutSceneCtrl.h"
#include "services/content/UIDownload.h"
#include "ui/texts/LocalizationManager.h"

namespace {

using Ferrunkit::Network::API::DeviceNetwork;
using Gameplay::RoomManager;
using CellState = RestaurantCellController::DisplayState;

// A player who has opened the hotels up to one of them, and stands in the first. Hotel 21 didn't come with the game.
struct MapGame : TestGame {
    static constexpr const char* Left = "BtnChangeSceneUI_Left";
    static constexpr const char* Right = "BtnChangeSceneUI_Right";

    explicit MapGame(int newestMap, Vec2 size = {1334, 750}) : TestGame({.Size = size}), _size(size) {
        for (auto& map : WorldConfigModel::GetConfigMaps(true)) {
            if (map->MapId > newestMap) continue;
            HotelMapModel::Instance().UnlockMap(map->MapId);
            HotelMapModel::Instance().GetStorageByMapID(map->MapId)->AlreadyShowDialog = true;
            RoomManager::Instance().UnLockRoom(FirstRoomOf(map->MapId));
        }
    }

    static int FirstRoomOf(int mapId) { return WorldConfigModel::GetConfigMapExtend(mapId)->HomeRoomList.front()->id; }
    static Ref<WorldMapChapter> Map() {
        return WorldMapController::Opened() ? WorldMapController::Opened()->Map() : nullptr;
    }
    static int Chosen() { return Map() && Map()->ChosenCell() ? Map()->ChosenCell()->MapId() : 0; }
    static bool AreButtonsIn() { return !UIMainGroupController::Instance()->IsUIOut(); }
    bool ShowsRooms() {
        Ref<Node> list = Find("RoomList");
        return Find("Room1") && list->Get<CanvasGroup>()->Alpha == 1 && list->AnchoredPosition().Y > 0;
    }

    void Settle(int mapId) {
        REQUIRE(WaitUntil([&] { return Chosen() == mapId && !CutSceneCtrl::IsPlaying(); }));
        Run(1.2);
    }
    void Visit(int mapId) {
        SceneFsm::Instance().ChangeScene(SceneType::Chapter, {mapId / 10, mapId});
        Frames(5);
        Settle(mapId);
    }
    void Swipe(float pixels) {
        Vec2 from{_size.X / 2, _size.Y * 0.8f};
        Input::Instance().Press(from);
        for (int step = 0; step <= 8; ++step) {
            Frames(1);
            Input::Instance().Move({from.X + pixels * float(step) / 8, from.Y});
        }
        Frames(1);
        Input::Instance().Release();
        Run(1.2);
    }
    bool ComesHomeTo(int roomId) {
        auto isThere = [] { return !Map() && RoomManager::Instance().CurrentInRoom() && !CutSceneCtrl::IsPlaying(); };
        return RunUntil(isThere) && RoomManager::Instance().CurrentInRoom()->Id() == roomId;
    }
    void SetOnline(bool isOnline) {
        DeviceNetwork::Instance().Status = isOnline ? DeviceNetwork::Local : DeviceNetwork::None;
        Run(1);
    }
    void DismissNotice(const char* key) {
        REQUIRE(WaitUntil([&] { return bool(Find("MiddleGroup/Title")); }));
        CHECK(Text("MiddleGroup/Title") == Localized(key));
        Click("YesButton");
        Run(0.5);
    }
    void Picture(const std::string& name) { TestGame::Picture("map_" + name); }

private:
    Vec2 _size;
};

}  // namespace

TEST_CASE("the map opens at the player's hotel, and arrows, swipes and taps turn one page") {
    MapGame game(12);
    game.Click("BtnRoomList");
    game.Settle(11);
    CHECK(game.ShowsRooms());
    CHECK(game.Text("TimingRewardGeneratorPos/RestaurantTimingRewardGenerator/Root/Bottom/Text") ==
          Localized("UI_hotel_11"));
    CHECK_FALSE(game.Find(game.Left));
    game.Picture("first");
    CommonEvent::DispatchEvent(EventEnum::StartDragWorldBg);
    game.Run(0.5);
    CHECK_FALSE(game.ShowsRooms());
    game.Click("RestaurantCell1");
    game.Run(0.5);
    CHECK(game.ShowsRooms());

    struct Step {
        float Swipe;
        int Chosen;
        bool ShowsRooms;
    };
    for (Step step : {Step{400, 11, true},
                      {-40, 11, true},
                      {-1300, 12, true},
                      {-200, 13, false},
                      {-200, 0, false},
                      {-200, 0, false},
                      {200, 13, false}}) {
        CAPTURE(step.Swipe);
        game.Swipe(step.Swipe);
        CHECK(game.Chosen() == step.Chosen);
        CHECK(game.ShowsRooms() == step.ShowsRooms);
        CHECK(bool(game.Find(game.Right)) == (step.Chosen != 0));
    }

    game.Click("RestaurantCell3");
    CHECK(game.Text("RestaurantLock/Text") == Localized("UI_hotel_13_desc"));
    game.Picture("locked");
    game.Run(3.6);
    CHECK_FALSE(game.Find("RestaurantLock"));

    game.Click("RestaurantCell3");
    game.Click(game.Left);
    game.Run(1.5);
    CHECK_FALSE(game.Find("RestaurantLock"));  // it doesn't lie over the next hotel
    game.Settle(12);
    game.Map()->CellOf(11)->MainClicked();
    game.Settle(11);
    CHECK(game.CanClick(*game.Find("RestaurantCell1")));
    CHECK(game.ShowsRooms());
}

TEST_CASE("a room that is open can be entered from the map, and so can the newest one") {
    MapGame game(11);
    game.Run(5);
    HotelMapModel::Instance().GetStorageByMapID(11)->AlreadyShowDialog = false;
    game.Visit(11);
    game.Picture("hint");
    CHECK(game.Text("Room1/Progress") == Format("0/{0}", RoomManager::Instance().GetRoom(1)->NodeCount()));
    CHECK(game.Find("Room2/Lock"));
    CHECK_FALSE(game.Find("Room3"));
    CHECK(game.Text("Room1/DecorateTip_3") == Localized("Tutorial_mapstart_text04"));
    game.Tap(*game.Find("Room2"));
    CommonEvent::DispatchEvent(EventEnum::StartEnterRoom, 3, 12);  // not of the chosen hotel
    game.Run(3);
    REQUIRE(game.Map());

    RoomManager::Instance().UnLockRoom(2);
    SUBCASE("by the button") { game.Click("CurrentWorldBtn"); }
    SUBCASE("by the key") { Input::Instance().Type("l"); }
    CHECK(game.ComesHomeTo(2));

    game.Visit(11);
    game.Click("Room1");
    CHECK(game.ComesHomeTo(1));
    game.Click("BtnNextGoToLevel");
}

TEST_CASE("a new hotel is unveiled on the map, and the player is taken into it") {
    MapGame game(11);
    RoomManager::Instance().UnLockRoom(game.FirstRoomOf(12));
    RoomManager::UnlockMap(11);
    REQUIRE(game.RunUntil([&] { return game.Chosen() == 12 && !CutSceneCtrl::IsPlaying(); }));
    game.Run(0.6);
    CHECK(game.Find("RestaurantCell2/Root/Main/RestaurantLocked"));
    CHECK_FALSE(game.AreButtonsIn());
    CHECK_FALSE(game.CanClick(*game.Find("CurrentWorldBtn")));
    game.Run(0.7);
    game.Picture("unveiling");
    game.Run(1.5);
    CHECK(game.Find("RestaurantCell2/Root/Main/RestaurantImg"));
    CHECK_FALSE(game.ShowsRooms());

    REQUIRE(game.RunUntil([&] { return !game.Map(); }));
    CHECK(Save::Home().CurrentRoom == game.FirstRoomOf(12));
    CHECK(ClientMgr::Instance().CurLevelId() == 12001);
    CHECK_FALSE(HotelMapModel::Instance().MarkShowMapUnlock);
}

TEST_CASE("a new hotel in the next world is flown to, fetched and entered") {
    MapGame game(13);
    StandAt(13003);
    RoomManager::Instance().UnLockRoom(game.FirstRoomOf(21));
    RoomManager::UnlockMap(13);
    REQUIRE(game.RunUntil([&] { return game.Map() && !CutSceneCtrl::IsPlaying(); }));
    game.Click("NextWorld");
    game.Run(0.8);
    game.Picture("departure");
    REQUIRE(game.WaitUntil([&] { return bool(game.Window(UINameConst::WorldLoadingUI)); }));
    game.Picture("flight");
    REQUIRE(game.WaitUntil([&] { return game.Map() && game.Map()->CellOf(21); }));
    CHECK(game.Map()->CellOf(21)->CurState() == CellState::Locked);
    game.Run(1.1);
    game.Picture("arrival");

    REQUIRE(game.WaitUntil([] { return MapParts::IsMapHere(21); }));
    game.Settle(21);
    game.Click("Room1");
    CHECK(game.ComesHomeTo(game.FirstRoomOf(21)));
    CHECK(ClientMgr::Instance().CurLevelId() == 21001);
}

TEST_CASE("a plane leaves only for a world that is open, and a flight that fails ends where it began") {
    MapGame game(13);
    game.Visit(13);
    game.Click(game.Right);
    game.Click("NextWorld");
    game.DismissNotice("UI_world_1_lock");

    HotelMapModel::Instance().UnlockMap(21);
    game.SetOnline(false);
    game.Click("NextWorld");
    game.Frames(2);
    CHECK_FALSE(game.CanClick(*game.Find("CurrentWorldBtn")));
    CHECK_FALSE(game.CanClick(*game.Find("DiamondButton")));
    game.DismissNotice("UI_no_internet_tips");
    game.Settle(13);
    CHECK(game.AreButtonsIn());
    CHECK(game.ShowsRooms());

    game.SetOnline(true);
    game.Click(game.Right);
    game.Click("NextWorld");
    game.Settle(21);
    CHECK(game.AreButtonsIn());
    CHECK_FALSE(game.Find(game.Left));
    game.Swipe(200);
    game.Click("PreWorld");
    game.Settle(13);
    CHECK(game.ShowsRooms());
}

TEST_CASE("when a world has been opened, a guide leads to its plane") {
    MapGame game(21);
    auto& guides = HotelWorldGuideManager::Instance();
    guides.OpenGuide = true;
    HotelMapModel::Instance().MarkShowWorldUnlock = true;
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Chapter, {}, {1, 13});
    Learner learner(game);
    auto isGuided = [&] { return guides.CurrentStep() == HotelWorldGuideStepEnum::WorldUnlockGuide; };
    while (game.RunUntil(isGuided, 6)) learner.FollowStep();
    CHECK(learner.Steps == 3);
    game.Settle(21);
    CHECK(game.AreButtonsIn());
}

TEST_CASE("a hotel that isn't here is fetched at a tap, and again after a failure") {
    MapGame game(21);
    game.Visit(21);
    CHECK_FALSE(game.ShowsRooms());
    CHECK(game.Text("DownloadBtn/DecorateTip_3") == Localized("Tutorial_mapstart_text03"));
    game.Picture("download");

    game.SetOnline(false);
    game.Click("DownloadBtn");
    game.DismissNotice("UI_notice_connect_error");
    game.Click("CurrentWorldBtn");
    game.DismissNotice("UI_no_internet_tips");
    game.SetOnline(true);

    SUBCASE("on the hotel") {
        game.Click("RestaurantCell1");
        REQUIRE(game.WaitUntil([&] { return game.Find("DownloadingSlider")->Get<Slider>()->Value() > 0.2f; }));
        game.Picture("downloading");
        Ferrunkit::Asset::DownloadManager::Instance().AbortAllDownloadTask();
        game.DismissNotice("UI_download_resources_error");
        game.Click("DownloadBtn");
        REQUIRE(game.WaitUntil([&] { return game.ShowsRooms(); }));
        CHECK_FALSE(game.Find("RestaurantDownloadButton"));
    }
    SUBCASE("on the way to the newest room") {
        game.Click("CurrentWorldBtn");
        CHECK(game.WaitUntil([&] { return bool(game.Window(UIDownload::Path)); }));
        REQUIRE(game.WaitUntil([&] { return !game.Map(); }));
        CHECK(game.ComesHomeTo(game.FirstRoomOf(21)));
    }
    CHECK(MapParts::IsMapHere(21));
}

TEST_CASE("the next hotel is fetched unasked once the player is far enough in the newest") {
    for (int levelId : {13001, 13002}) {
        CAPTURE(levelId);
        MapGame game(13);
        HotelMapModel::Instance().StorageLevelId(13, levelId);
        game.Visit(21);
        REQUIRE(game.WaitUntil([&] { return !game.Find("DownloadingSlider"); }));
        CHECK(MapParts::IsMapHere(21) == (levelId == 13002));
        CHECK(game.Find("RestaurantCell1/Root/Main/RestaurantLocked"));
    }
}

TEST_CASE("a cell that is asked to fetch the current hotel does so only when that is its own") {
    MapGame game(21);
    game.Visit(22);
    auto cell = game.Find("RestaurantCell1")->Get<RestaurantCellController>();
    for (int levelId : {13001, 21001}) {
        ClientMgr::Instance().SetCurLevelId(levelId);
        cell->AutoDownloadMapRes(RestaurantCellController::AutoRule::CurrentMap);
        REQUIRE(game.WaitUntil([&] { return !game.Find("DownloadingSlider"); }));
        CHECK(MapParts::IsMapHere(21) == (levelId == 21001));
    }
    CHECK(cell->CurState() == CellState::Decorating);
}

TEST_CASE("a locked hotel can be opened in a puff") {
    MapGame game(11);
    game.Visit(12);
    auto cell = game.Map()->ChosenCell();
    int opened = 0;
    cell->StartRoutine(cell->OpenNextRoomAnim([&](int mapId) { opened = mapId; }));
    game.Run(0.3);
    game.Picture("puff");
    CHECK(game.Find("ep_Common_RestaurantCell"));
    CHECK_FALSE(game.Find("RestaurantCell2/Root/Main/RestaurantLocked"));
    CHECK(opened == 0);
    game.Run(0.6);
    CHECK(opened == 12);
    CHECK_FALSE(game.Find("ep_Common_RestaurantCell"));
}

TEST_CASE("every hotel and every plane can be reached on screens from 4:3 to 21:9") {
    for (Vec2 size : {Vec2{1024, 768}, Vec2{1680, 720}}) {
        MapGame game(INT_MAX, size);
        game.Visit(11);
        for (auto& map : WorldConfigModel::GetConfigMaps(true)) {
            CAPTURE(map->MapId);
            game.Settle(map->MapId);
            game.Picture(Format("{0}_{1}", size.X, map->MapId));
            Ref<Node> cell = game.Map()->ChosenCell()->Host();
            CHECK(game.CanClick(*cell));
            CHECK(std::abs(game.Find("WorldMap")->ToLocal(cell->Position()).X) < 10);
            CHECK(bool(cell->Find("Root/ChallengeCarPos/ChallengeCupCar")) == (map->OpenMap == 0));
            if (map->OpenMap == 0) break;
            game.Click(game.Right);
            if (map->OpenMap / 10 != map->WorldId) game.Click("NextWorld");
        }
        auto last = WorldConfigModel::GetConfigMap(WorldConfigModel::GetTheLastMapInGame());
        bool isAlone = WorldConfigModel::GetConfigMapsByWorld(last->WorldId).size() == 1;
        isAlone ? game.Click(game.Right) : game.Swipe(-200);  // beside another hotel, it has no arrow onward
        game.Click("NextWorld");
        game.DismissNotice("UI_world_5_lock");
    }
}

TEST_CASE("a hotel's board shows its stars, and its button once the time is over") {
    TestGame game;
    auto board = RestaurantTimingRewardGeneratorController::Create(*game.Find("UIMainGroup"));
    board->SetData(11);
    for (int stars : {2, 7}) board->UpdateProgress(stars);
    CHECK(game.Find("RankCell2/Star"));
    CHECK_FALSE(game.Find("RankCell3/Star"));
    game.Run(2);
    CHECK_FALSE(game.Find("Bottom/ConfirmButton"));
    board->IsTimeEnd = true;
    game.Click("Bottom/ConfirmButton");
    CHECK(game.Find("Bottom/Time"));
}
