#include "config/core/HotelConst.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Preferences.h"
#include "level/hotels/ShippedHotels.h"
#include "meta/TestProgress.h"
#include "meta/progress/KeepWinController.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "player/progress/HotelKeepWinModel.h"
#include "player/progress/HotelLevelRewardModel.h"
#include "player/progress/HotelMapTimeRewardModel.h"
#include "player/progress/HotelMapUtils.h"
#include "player/progress/HotelPlayerModel.h"
#include "player/progress/HotelUnlockModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/content/LevelResVisiter.h"
#include "services/content/MapDownloadMgr.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"

namespace {

HotelMapModel& Maps() { return HotelMapModel::Instance(); }
int Tokens() { return HotelItemModel::Instance().ItemNumber(171); }

// Two chapters of two levels, and no others: each level is worth tokens, so many as its digit's place says.
void MakeTwoChapters() {
    auto map = WorldConfigModel::GetConfigMap(11);
    map->LevelCount = map->LevelLimit = 4;
    Rows<HotelLevelConfig> levels;
    for (const char* reward : {"", "171,10", "171,100;", "171,1000;601,1"}) {
        int number = int(levels.size()) + 1;
        levels.push_back(Row<HotelLevelConfig>(
            {.LevelId = 11000 + number, .LevelNumber = number, .Chapter = (number + 1) / 2, .Reward = reward}));
    }
    HotelConfigManager::Instance().HotelConfigsLevel = levels;
    HotelConfigManager::Instance().CreateAllHotelLevelConfigs(11);
}

}  // namespace

TEST_CASE("the tickets lead a new player through all hotels") {
    TestGame game;
    CHECK(HotelPlayerModel::Instance().IsNewUser());
    std::vector<int> visited;
    for (int mapId = 11; visited.empty() || visited.back() != mapId; mapId = Maps().GetLatestLevelId() / 1000) {
        visited.push_back(mapId);
        CHECK(Maps().GetLatestLevelId() == mapId * 1000 + 1);
        CHECK(CommonUtils::IsPassedLevel(mapId * 1000 + 1));
        CHECK_FALSE(CommonUtils::IsPassedLevel(mapId * 1000 + 2));
        CHECK_FALSE(Maps().IsCompleteNormalLevel(mapId));
        Maps().StorageLevelId(mapId, mapId * 1000 + WorldConfigModel::GetMapLevelCount(mapId) + 1);
        CHECK(Maps().IsCompleteNormalLevel(mapId));
        Maps().FixOldData();
        CHECK(Maps().MarkShowTicket == !WorldConfigModel::IsTheLastMap(mapId));
        Maps().SavePlayTicket(mapId);
    }
    std::vector<int> hotels;
    for (const ShippedHotel& hotel : ShippedHotels) {
        if (!hotel.IsOfEvent()) hotels.push_back(hotel.MapId);
    }
    CHECK(visited == hotels);
}

TEST_CASE("a map of an event is never the latest one, and one that nobody knows gets no record") {
    TestGame game;
    auto festival = WorldConfigModel::GetConfigMap(21);
    festival->IsActivityMap = true;
    festival->ActivityMapType = 1;
    CHECK_FALSE(Maps().IsUnlock(12));
    Maps().UnlockMap(21);
    CHECK(Maps().GetLatestLevelId() == 11001);
    CHECK(HotelConst::GetMapAtlasPath(21) == "EventSakura/HotelMap91Atlas");
    festival->ActivityMapType = 4;
    CHECK(Maps().GetActivityMapType(21) == eMapMode::Main);

    size_t records = Save::Hotel().Maps.size();
    Maps().UnlockMap(77);
    CHECK(Maps().GetLatestLevelByMap(77) == 0);
    CHECK(Maps().GetMapLimitLevelId(77) == 77999);
    CHECK(Save::Hotel().Maps.size() == records);
}

TEST_CASE("the next hotel is fetched once the player is far enough in the latest one") {
    TestGame game;
    auto& content = Gameplay::SubSystems::LevelResVisiter::Instance();
    auto map = WorldConfigModel::GetConfigMap(11);
    map->OpenMap = 21;  // which doesn't come with the game
    REQUIRE_FALSE(content.IsMapResReady(21));
    StandAt(map->DownloadUnlockLevel);
    CHECK_FALSE(Maps().TryDownloadCurrentMap());
    CHECK_FALSE(Maps().TryDownloadLastestNextMap());
    StandAt(map->DownloadUnlockLevel + 1);
    CHECK(Maps().TryDownloadLastestNextMap());
    CHECK(game.WaitUntil([&] { return content.IsMapResReady(21); }));
}

TEST_CASE("a download's bar shows the mean of its files and goes with the last of them") {
    TestGame game;
    MapDownloadMgr::Downloads files;
    for (float part : {1.f, 0.5f, 0.f}) {
        files.push_back(std::make_shared<Ferrunkit::Asset::DownloadInfo>());
        files.back()->CurrProgress = part;
    }
    MapDownloadMgr::Instance().AddTask("21", files);
    MapDownloadMgr::Instance().AddTask("21", {files[0]});
    game.Frames(2);
    CHECK(game.Find("Tasks")->ChildCount() == 1);
    CHECK(game.Text("FillArea/Number") == "50/100");

    for (auto& file : files) file->IsFinished = true;
    game.Frames(1);
    CHECK_FALSE(game.Find("DownloadProgress"));
}

TEST_CASE("likes count from their level on, and not on the maps before it") {
    TestGame game;
    HotelConfigManager::Instance().HotelGlobalConfig->LockLike = 12005;
    StandAt(12004);
    CHECK_FALSE(HotelUnlockModel::Instance().IsEnableLike(12));
    StandAt(12005);
    CHECK(HotelUnlockModel::Instance().IsEnableLike(12));
    CHECK_FALSE(HotelUnlockModel::Instance().IsEnableLike(11));
}

TEST_CASE("in the trial without adverts, a purchase is promised to end them and does") {
    TestGame game;
    auto& player = HotelPlayerModel::Instance();
    CHECK_FALSE(player.CheckShowForbidADTag());
    Ferrunkit::Asset::ChangeableConfig::Instance().SetGroupId("CloseAd_A");
    for (bool hasPaid : {false, true}) {
        Save::Common().RevenueUSDCents = hasPaid ? 99 : 0;
        CHECK(player.ForbidAD() == hasPaid);
        CHECK(player.CheckShowForbidADTag() == !hasPaid);
    }
}

TEST_CASE("a theme says which events count, and a window that it lacks is the plain one") {
    TestGame game;
    auto theme = HotelMapUtils::GetCurMapTheme();
    theme->NotAllowedActivities = {"Race"};
    CHECK_FALSE(HotelMapUtils::CheckActivityValid("SpeedRace", eMapMode::Main));
    CHECK(HotelMapUtils::CheckActivityValid("Garden", eMapMode::Main));
    CHECK_FALSE(HotelMapUtils::CheckActivityValid("Garden", eMapMode::Main, 11040));  // a level that comes again
    CHECK_FALSE(HotelMapUtils::CheckActivityValid("Garden", eMapMode::Extreme));
    theme->AllowedActivities = {"Speed"};
    CHECK(HotelMapUtils::CheckActivityValid("SpeedRace", eMapMode::All));
    CHECK_FALSE(HotelMapUtils::CheckActivityValid("Garden", eMapMode::All));

    struct Plain : UIWindow {
        void PrivateAwake() override {}
    };
    theme->UseUiVariant = true;
    theme->UiVariantKey = "Winter";
    auto window = HotelMapUtils::OpenThemeWindow<Plain>("HotelUI/KeepWin", UIWindowType::PopupTip);
    REQUIRE(window);
    CHECK(HotelMapUtils::GetThemeWindow<Plain>("HotelUI/KeepWin") == window);
}

TEST_CASE("level rewards are paid once, over several chapters, and go on past the last level") {
    TestGame game;
    MakeTwoChapters();
    HotelLevelRewardModel track(11);
    StandAt(11002);
    CHECK(track.GetReward().empty());
    CHECK(track.GetLevelProgress() == "1/2");
    CHECK(track.GetPreProgress() == 0);
    CHECK(track.GetCurProgress() == 0.5f);
    CHECK(track.GetNextRewardData(3).Cell == 2);
    CHECK(track.GetNextRewardData(3).LevelsToGo == 1);

    StandAt(11004);
    CHECK(track.GetLevelProgress() == "");
    CHECK(track.GetReward() == std::vector<ItemData>{{171, 10}, {171, 100}});
    CHECK(track.GetReward().empty());
    CHECK(track.CurChapter() == 2);
    CHECK(track.GetStatus(3) == eLevelRewardStatus::Got);
    CHECK(track.GetStatus(4) == eLevelRewardStatus::Cant);

    game.Frames(1);
    game.CutOff();
    MakeTwoChapters();
    Maps().CleanMapLevel(11);
    for (int passes = 0; passes < 2; ++passes) Maps().SetOverLevelCount(11);
    HotelLevelRewardModel later(11);
    later.GetReward();
    CHECK(Tokens() == 1210);  // the last chapter has begun again
    CHECK(later.CurChapter() == 3);
}

TEST_CASE("an idle reward is there when it unlocks, and again after each wait, however long") {
    TestGame game;
    auto map = WorldConfigModel::GetConfigMap(11);
    map->IdleItem = 171;
    auto badge = [] { return Tamberlo::RedPointCenter::Instance().Get("mapreward"); };
    auto& model = ClientMgr::Instance().MapTimeRewardModel;
    model = std::make_shared<HotelMapTimeRewardModel>(1);
    HotelMapTimeReward& reward = *model->GetMapTimeRewardByMapID(11);
    CHECK(reward.IsLock());
    CHECK(badge() == 0);
    StandAt(map->IdleUnlockLevel);
    CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS);
    game.Frames(2);
    CHECK(badge() == 1);
    reward.GetReward();
    CHECK(Tokens() == map->IdleItemNum);

    game.SkipSeconds(map->IdleDuration - 61);
    CHECK(reward.TimeRemainingFormat() == "00:01:01");
    CHECK(badge() == 0);
    model = nullptr;
    game.SkipDays(30);
    model = std::make_shared<HotelMapTimeRewardModel>(1);
    CHECK(badge() == 1);
}

TEST_CASE("a run of wins lists its key levels, and ends with its countdown") {
    TestGame game;
    Rows<KeepWinConfig> levels;
    for (int id : {11001, 11002, 11003}) {
        levels.push_back(
            Row<KeepWinConfig>({.GroupId = 1, .LevelId = id, .KeyLevel = id > 11001, .LevelImage = "icon_star"}));
    }
    HotelConfigManager::Instance().KeepWinConfigs = levels;
    CHECK(HotelKeepWinModel::Instance().IsKeepWinEndLevel(11003));
    StandAt(11003);
    bool isNew = false;
    auto run = HotelKeepWinModel::Instance().GetStorageKeepWin(11, 1, isNew);
    run->IsInActivity = true;
    run->EndTime = Clock::Instance().UtcSeconds() + 3600;
    ClientMgr::Instance().CurKeepWinStorage = run;

    UIManager::Instance().ClearAllWindows();
    KeepWinButtonController::Create(*UIRoot::Instance().mRoot);
    game.Click("KeepWinButton");
    std::string shown;
    for (auto& cell : game.Find("Viewport/Content")->Children()) {
        if (!cell->IsOn()) continue;
        shown +=
            !cell->Find("Text") ? "-" : cell->Get<Label>("Text")->Text() + (cell->Find("Check")->IsOn() ? "!" : "");
    }
    CHECK(shown == "-Lv 2!-Lv 3");

    game.Click("ConfirmButton");
    game.SkipSeconds(3600);
    CHECK_FALSE(run->IsInActivity);
    CHECK_FALSE(game.Find("KeepWinButton"));
}
