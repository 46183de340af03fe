#include <set>

#include "TestTexts.h"
#include "assets/versions/VersionManager.h"
#include "debug/cheats/DebugModel.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/story/DialogueModel.h"
#include "guide/world/HotelWorldGuideData.h"
#include "level/LevelListener.h"
#include "level/Player.h"
#include "level/Upgrades.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/TestProgress.h"
#include "meta/cup/Model.h"
#include "meta/cup/UIMain.h"
#include "meta/decoration/TestRoom.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelui/CupTerms.h"
#include "meta/postcards/PostCardRoomModel.h"
#include "meta/rooms/visits/RoomDownloadWindow.h"
#include "player/flights/CurrencyUtils.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "player/wallet/ItemData.h"
#include "services/mail/HotelMailController.h"
#include "services/mail/HotelMailModel.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UINameConst.h"
#include "whole/Visitor.h"

namespace {

using Cup = ChallengeCup::Model;
constexpr int Tokens = 158, Coins = 102;

void FinishHotel(int mapId) {
    HotelMapModel::Instance().UnlockMap(mapId);
    HotelMapModel::Instance().StorageLevelId(mapId, mapId * 1000 + WorldConfigModel::GetMapLevelCount(mapId) + 1);
}

// A player who has been through all hotels. That of the day is the first.
struct CupGame : TestRoom {
    explicit CupGame(bool isGuided = false) : TestRoom({.Coins = 1000}, {.Prepare = &Prepare, .IsGuided = isGuided}) {}

    static void Prepare() {
        StandAt(11007);
        FinishHotel(WorldConfigModel::GetTheLastMapInGame());
        Cup::Debug_SetRandomHotelId(11);
    }
    static int Owns(int item) { return HotelItemModel::Instance().ItemNumber(item); }
    static bool IsIn(int roomId) {
        auto room = Gameplay::RoomManager::Instance().CurrentInRoom();
        return room && room->Id() == roomId && !CutSceneCtrl::IsPlaying();
    }
    void Settle(int roomId) {  // home is entered a second time after the roulette
        for (int visit = 0; visit < 2; ++visit) {
            REQUIRE(WaitUntil([=] { return IsIn(roomId); }));
            Run(1);
        }
    }
    void Enter(int roomId = 601) {
        Click("BtnChallengeCup");
        Settle(roomId);
    }
    void EndLevel(bool isWon) {
        LevelListener::Tell(&LevelListener::OnEnd, ClientMgr::Instance().CurLevelId(), isWon);
        Frames(2);
    }
    void TapThrough(const std::function<bool()>& isOver) {
        for (int tap = 0; tap < 80 && !isOver(); ++tap) {
            TapAt({667, 90});
            Run(0.4);
        }
        REQUIRE(isOver());
    }
    void Picture(const std::string& name) { TestGame::Picture("cup_" + name); }
    // All but the last place, as if they had been bought before.
    static void FurnishAlmost(int roomId) {
        Room& room = *Gameplay::RoomManager::Instance().GetRoom(roomId);
        room.Data().GetStorageRoom().AlreadyClean = true;
        for (int place : {2, 1, 3, 4, 5, 6, 7}) {
            int nodeId = room.ResId() * 100 + place;
            room.Data().BuyNodeSuccess(nodeId);
            room.BuyItem(nodeId, std::to_string(nodeId) + "_1");
        }
    }
};

}  // namespace

TEST_CASE("the cup opens after the last hotel, and is locked again by a new one unless a room has been begun") {
    TestGame game;
    CHECK_FALSE(Cup::CheckChallengeCupEnable());
    CHECK_FALSE(game.Find("BtnChallengeCup"));
    for (int bought : {0, 1}) {
        Cup::GetData().IsUnlockChallengeCup = true;
        Gameplay::RoomManager::Instance().GetRoom(601)->Data().GetStorageRoom().PurchasedNodeCount = bought;
        game.Restart();
        CHECK(Cup::GetData().IsUnlockChallengeCup == (bought > 0));
    }
}

TEST_CASE("the hotel of the day holds over a restart, and the next brings another, but never the first or last") {
    CupGame game;
    const int last = WorldConfigModel::GetTheLastMapInGame();
    const size_t hotels = WorldConfigModel::GetConfigMaps(true).Where([](auto& map) { return map.IsInGame; }).size();
    for (int day = 0; day < 4; ++day) {
        Cup::GetData().TodaySuccessCount = 2;
        int before = Cup::GetData().YesterdayHotelId, today = Cup::CurrentMapId();
        game.Restart();
        CHECK(Cup::CurrentMapId() == today);
        CHECK(Cup::GetTodaySuccCount() == 2);
        CHECK(WorldConfigModel::Instance().ChallengeCupTodayRoomList.front()->mapId == today);
        game.Restart(86'400);
        CHECK(Cup::GetTodaySuccCount() == 0);
        CHECK(Cup::CurrentMapId() != before);
        CHECK(Cup::Instance().GetRandomHotelsPool().size() == std::min<size_t>(hotels - 3, 8));
        for (auto& map : Cup::Instance().GetRandomHotelsPool()) {
            CHECK((map->MapId != before && map->MapId > 11 && map->MapId < last));
        }
    }
}

TEST_CASE("levels of the cup cost a rising fee and pay rising tokens, and leave the main game as it was") {
    CupGame game;
    game.EndLevel(true);
    CHECK(game.Owns(Tokens) == 0);
    FinishHotel(12);
    Cup::Debug_SetRandomHotelId(12);
    game.Enter();
    Upgrades::GrantAll();
    game.EndLevel(false);
    CHECK(CupTerms::Now().EntryFee == 0);
    game.EndLevel(true);
    CHECK(game.Owns(Tokens) == 10);

    game.Tap(*UIMainGroupController::Instance()->GoTinyGame());
    game.Run(1);
    CHECK(game.Text("ExpenditureTag") == "x50");
    game.Picture("fee");
    HotelEnergyModel::Instance().SetEnergy(0);
    game.Click("PlayButtonGroup");
    CHECK(game.Owns(Coins) == 1000);  // who has no energy pays nothing either
    game.Click("PurchaseLife/Root/BGGroup/CloseButton");
    HotelEnergyModel::Instance().SetEnergyFull();
    HotelCoinModel::Instance().SetCoin(49);
    game.Click("PlayButtonGroup");
    game.Click("ResourcesNotEnoughUI/Root/BGGroup/CloseButton");
    CHECK(game.Owns(Coins) == 49);  // nor does who has too few coins, and the window stays
    HotelCoinModel::Instance().SetCoin(1000);
    game.Click("PlayButtonGroup");
    REQUIRE(game.RunUntil([] { return ClientMgr::Instance().IsInTheGame && !CutSceneCtrl::IsPlaying(); }));
    CHECK(game.Owns(Coins) == 950);
    REQUIRE(game.RunUntil([] { return HotelLevelCollection::Instance().IsStart; }));
    REQUIRE(Player(game).Play());
    REQUIRE(game.RunUntil([&] { return bool(game.Find("LevelResult")); }));
    game.Run(4);
    game.Picture("result");
    const int won = game.Owns(Tokens);
    CHECK(won == 10 + Cup::GetLevelConfig()[1]->DecoToken);
    CHECK(Cup::GetTodaySuccCount() == 2);
    Visitor(game).GoHome();
    game.Settle(601);
    game.Picture("after_win");
    CHECK(Cup::Instance().HomeModel().IsInRoom());

    Cup::GetData().TodaySuccessCount = 40;  // the last row repeats, and only whole factors count
    Cup::GetChallengeCupReward()->DecoTokenFactor = 2.9f;
    game.EndLevel(true);
    CHECK(game.Owns(Tokens) == won + 42);

    UIMainGroupController::Instance()->ClickGoToMainList();
    game.Run(4);
    CHECK_FALSE(FeatureRoomMode::Current());
    CHECK(ClientMgr::Instance().IsMapMain());
    CHECK(ClientMgr::Instance().CurLevelId() == 11007);
    CHECK(Save::Home().CurrentMaxUnlockRoom == 1);
}

TEST_CASE("each finished room is a cup and opens the next; after the last one nothing is paid") {
    CupGame game;
    for (int room : {601, 602, 603}) {
        game.FurnishAlmost(room);
        auto last = Gameplay::RoomManager::Instance().GetRoom(room)->Data().GetAllNode().Get((4000 + room) * 100 + 8);
        ChallengeCup::ModelHome::AddCurrency(ItemData::Parse(last->Unlock_Cost).Count, ItemChangeReason::ChallengeCup);
    }
    game.Enter();
    for (int room : {601, 602, 603}) {
        game.Settle(room);
        game.Picture("room_" + std::to_string(room));
        game.Furnish((4000 + room) * 100 + 8);
        REQUIRE(game.RunUntil([&] { return bool(game.Window(UINameConst::UIHomeComplete)); }));
        game.Run(4);
        CHECK_FALSE(UIMainGroupController::Instance()->IsUIOut());
        CHECK_FALSE(game.CanClick(*game.Find("BtnNextGoToLevel")));
        game.TapThrough([=] { return Cup::GetData().CupNumber == room - 600; });
    }
    CHECK(game.Owns(Tokens) == 0);
    CHECK(game.Has(Gameplay::UserData::Star) == 20);
    game.EndLevel(true);
    CHECK(game.Owns(Tokens) == 0);

    game.Click("BtnChallengeCupShow");
    game.Run(1);
    CHECK(game.Text("ExpBar/ProgressText") == "8/8");
    game.Picture("album");
    game.Tap(game.Find("LeftGroup/ScrollView/Viewport/Content")->Child(0));
    game.Click("Bottom/PlayButton");
    game.Settle(601);
    CHECK(game.Text("ModeChallengeCup") == Localized("UI_room_601"));
    CHECK_FALSE(RunCheat("Rooms/Show the celebration"));  // alone it would keep all presses off for good
}

TEST_CASE("a cup whose show was cut off is counted at the next start") {
    CupGame game;
    game.Enter();
    game.Shown().Data().GetStorageRoom().AlreadyComplete = true;
    game.Restart();
    CHECK(Cup::GetData().CupNumber == 1);
    game.Enter(602);
}

TEST_CASE("without a network the cup is entered, unless something has yet to be fetched") {
    CupGame game;
    auto& versions = Ferrunkit::Asset::VersionManager::Instance();
    SUBCASE("all is here") {
        REQUIRE(Cup::Instance().TryDownload(Cup::CurrentRoom, false));
        REQUIRE(game.WaitUntil([] { return Cup::Instance().DownloadStatus == ChallengeCup::DownloadStatus::Default; }));
        versions.StartOfflineMode();
        game.Enter();
    }
    SUBCASE("the pictures of the worlds are missing") {
        versions.StartOfflineMode();
        Cup::Instance().EnterChallengeRoom();
        CHECK(Cup::Instance().DownloadStatus == ChallengeCup::DownloadStatus::NeedDownload);
        CHECK(game.Window(RoomDownloadWindow::Path));
        CHECK_FALSE(CupTerms::IsCupMap());
    }
}

TEST_CASE("a mail that the way into the cup brings opens after the roulette, which would lie on it") {
    CupGame game;
    TestTexts texts;
    texts["server/mails"] = R"({"Mails": [{"MailId": "news", "MailType": 0, "Expire": 60000}]})";
    auto isMailOpen = [&] { return bool(game.Window(HotelMailController::Path)); };
    Cup::GetData().EnterTime = 1;
    DialogueModel::Instance().IsTold = true;
    HotelMailModel::Instance().PopsUp = true;
    game.Run(2);  // the game may ask for mail again
    game.Click("BtnChallengeCup");
    REQUIRE(game.RunUntil([&] { return bool(game.Window(ChallengeCup::UIMain::Path)); }));
    CHECK_FALSE(isMailOpen());
    game.TapThrough(isMailOpen);
    CHECK_FALSE(game.Window(ChallengeCup::UIMain::Path));
}

TEST_CASE("the first arrival is welcomed, names the hotel by the roulette, and is shown around") {
    CupGame game;
    DialogueModel::Instance().IsTold = true;
    auto& guides = HotelWorldGuideManager::Instance();
    game.Click("BtnChallengeCup");
    REQUIRE(game.WaitUntil([] { return DialogueModel::IsChapterTriggered(Cup::DIALOG_CLICK_ENTER); }));
    guides.OpenGuide = true;
    game.TapThrough([&] { return bool(game.Window(ChallengeCup::UIMain::Path)); });
    std::set<std::string> shown;
    for (int step = 0; step < 40; ++step, game.Run(0.1)) shown.insert(game.Text("MapItem/Name"));
    CHECK(shown.size() >= 8);
    CHECK(game.Text("MapItem/Name") == Localized(WorldConfigModel::GetConfigMap(11)->MapName));
    game.Run(1);
    game.Picture("roulette");

    game.TapThrough([&] { return guides.ShownStep() && guides.ShownStep()->tutorialId == 1000005; });
    CHECK_FALSE(game.Window(ChallengeCup::UIMain::Path));
    game.Run(1);
    game.Picture("guide");
    game.Tap(*UIMainGroupController::Instance()->GoTinyGame());
    game.TapThrough([&] { return guides.IsFinished(HotelWorldGuideStepEnum::WorldGuide_ChallengeCup); });
    CHECK_FALSE(game.Window(UINameConst::LevelObjUI));
    CHECK_FALSE(ClientMgr::Instance().IsInTheGame);
    constexpr int chapterOfFirstHall = 600;
    CHECK(DialogueModel::IsChapterTriggered(chapterOfFirstHall));
    game.TapThrough([&] { return !game.Window(UINameConst::DialogueUI); });
    CHECK_FALSE(Cup::Instance().CheckForChallengeCup());

    ChallengeCup::ModelHome::AddCurrency(10, ItemChangeReason::ChallengeCup);
    game.Run(1);
    game.Picture("dirty");
    for (int tap = 0; tap < 2; ++tap, game.Run(1)) game.Tap(*UIDecorationMainController::Opened()->CleanBtn());
    game.PutPlanAway();
    REQUIRE(game.RunUntil([&] { return !game.Shown().NeedClean(); }));
    CHECK(game.Owns(Tokens) == 0);
}

TEST_CASE("the room of another feature leads out of the cup") {
    CupGame game;
    game.Enter();
    auto card = PostCardModel::GetConfigByRoomId(4012);
    REQUIRE(card);
    PostCardRoomModel& visit = PostCardRoomModel::I();
    visit.Init(card->RoomId.front());
    visit.EntryPostCardRoom(card);
    REQUIRE(game.WaitUntil([&] { return game.IsIn(card->RoomId.front()); }));
    game.Run(1);
    game.Picture("left_for_room");
    CHECK(visit.IsInRoom());
    CHECK(ClientMgr::Instance().IsMapMain());
    game.Click("LeftBottomGroup/Return");
    REQUIRE(game.WaitUntil([&] { return game.IsIn(Gameplay::RoomManager::Instance().GetCurrentStorageRoomId()); }));
    game.Run(2);
    game.Picture("left_for_home");
    CHECK(game.Find("BtnChallengeCup"));
    CHECK(CurrencyUtils::GetTransform(TopCurrencyType::Star));
}
