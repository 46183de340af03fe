#include "MissingFiles.h"
#include "engine/data/Files.h"
#include "events/coloring/ActivityColorModel.h"
#include "events/coloring/StudioGame.h"
#include "events/common/frame/Utils.h"
#include "level/Player.h"
#include "ui/texts/LocalizationManager.h"

using Regions = std::vector<int>;

static void CheckPaintIsNoUse(StudioGame& game) {
    CHECK_FALSE(game.Model().CanShowLevelStartTip());
    CHECK(game.Model().GetLevelCoinCnt(TestEvents::FirstLevel()) == 0);
}

TEST_CASE("each run of colouring plays the next group, and after the last the studio is closed") {
    StudioGame game;
    auto& model = game.Model();
    CHECK(model.CurrentGroupId == 1);
    model.SaveStorageLevelData(1, 3);
    game.Own(game.Paint, 9);

    game.ToNextRound();
    CHECK(model.CurrentGroupId == 2);
    CHECK(model.IsSubActivityOpen);
    CHECK(game.Painted().empty());
    CHECK(game.Owned(game.Paint) == 0);
    CHECK(model.GetLevelCoinCnt(TestEvents::FirstLevel()) > 0);
    CHECK(model.EntranceNode());

    int last = model.ConfigMgr().GroupList.back()->GroupId;
    model.GetData().CurrentGroup = last;  // as after some more rounds
    for (const auto& picture : model.GetGroupLevel(last)) model.Claim(picture->Id);
    game.ToNextRound();
    CHECK(model.CurrentGroupId == last);
    CHECK_FALSE(model.IsSubActivityOpen);
    for (bool isRestarted : {false, true}) {
        INFO(isRestarted);
        if (isRestarted) game.Restart(86'400);
        game.FetchList();
        game.Run(2);
        REQUIRE(game.Model().IsActivityOpened());
        CheckPaintIsNoUse(game);
        CHECK(game.Model().EntranceNode());
    }
}

TEST_CASE("a group that is painted can be looked at, and brings paint only if that is kept for the next") {
    StudioGame game;
    for (int picture : {1, 2, 3}) game.Model().Claim(picture);
    game.Restart(86'400);
    game.FetchList();
    game.Run(2);
    CheckPaintIsNoUse(game);
    CHECK(game.Text("UIEnterPanel/Root/Desc") == Localized("UI_color_notice_done"));
    game.Click("UIEnterPanel/Root/CloseButton");  // it greets the player each day
    game.ToSelection();
    CHECK_FALSE(game.Find("BottomGroup/Description"));
    game.Model().ConfigBase()->CanSavePaint = 1;
    CHECK(game.Model().GetLevelCoinCnt(TestEvents::FirstLevel()) > 0);
}

TEST_CASE("runs within a group's hours go on with the latest paint, also after a restart") {
    StudioGame game;
    game.Model().SaveStorageLevelData(1, 3);
    game.BeginRun("second");
    CHECK(game.Model().CurrentGroupId == 1);
    game.Restart();
    game.BeginRun("second");
    for (int region : {17, 5, 17}) game.Model().SaveStorageLevelData(1, region);
    CHECK(game.Model().Claim(1));

    game.BeginRun("third");
    CHECK(game.Model().GetData().ColorLevelData[1] == "[3,17,5]");
    CHECK_FALSE(game.Model().Claim(1));
}

TEST_CASE("what an earlier record says decides the group of a new run") {
    const struct {
        const char* Name;
        void (*Change)(StorageEventColor&);
        int Group;
        bool IsOpen;
    } cases[] = {
        {"closed for good", [](StorageEventColor& record) { record.CurrentGroup = -1; }, -1, false},
        {"never begun", [](StorageEventColor& record) { record.CurrentActivityStartTime = 0; }, 1, true},
        {"run out", [](StorageEventColor& record) { record.CurrentActivityStartTime = 1; }, 2, true},
        {"last picture finished", [](StorageEventColor&) { StudioGame::Model().UnLockLevel(3); }, 2, true},
        {"a group that the tables lack", [](StorageEventColor& record) { record.CurrentGroup = 99; }, 1, true}};
    StudioGame game;
    for (auto& one : cases) {
        INFO(std::string(one.Name));
        Activity::Configure::GetData().ActivityEventColor.Clear();
        game.BeginRun("earlier");
        one.Change(game.Model().GetData());
        game.BeginRun("new");
        CHECK(game.Model().CurrentGroupId == one.Group);
        CHECK(game.Model().IsSubActivityOpen == one.IsOpen);
    }
}

TEST_CASE("a picture with a new id keeps its paint and its marks") {
    StudioGame game;
    StorageEventColor& record = game.Model().GetData();
    game.Model().SaveStorageLevelData(1, 8);
    game.Model().Claim(1);
    record.CurrentLevel = 1;
    Json tables = game.ShippedTables();
    tables.Set("level", Json::Parse(R"([{"Id": 11, "Id_old": 1, "GroupId": 1, "LevelName": "Teatime"}])"));
    game.ExpectError("有老存档1：11");
    game.BeginRun("renumbered", tables);
    CHECK(game.Painted(11) == Regions{8});
    CHECK(game.Model().IsClaimed(11));
    CHECK(record.CurrentLevel == 11);
}

TEST_CASE("tables that don't fit are refused by colouring") {
    StudioGame game;
    CHECK_THROWS(game.BeginRun("a", game.TablesWith("base", "CurrencyTypeId", 987654)));
    CHECK_THROWS(game.BeginRun("b", game.TablesWith("base", "ResPath", "../")));
    CHECK_THROWS(game.BeginRun("c", game.TablesWith("level", "RewardCounts", Json::Array({1}))));
    CHECK_THROWS(game.BeginRun("d", game.TablesWith("level", "BoxType", 4)));
}

TEST_CASE("marked orders bring paint when the level is won, and leaving it asks first") {
    using namespace EventLevels;
    StudioGame game;
    auto serveTwo = [&] {
        Enter(game);
        REQUIRE(Player(game).PlayUntil([&] { return game.Model().OrdersServed() == 2; }));
    };
    CHECK(game.Find("LevelRushIcon"));
    serveTwo();
    AskToQuit(game);
    game.Run(0.5);
    CHECK(game.Text("UIWarning/Root/CountText") == "x2");
    game.Picture("color_warning");
    game.Click("UIWarning/Root/BottomGroup/Continue");
    Lose(game);
    GoHome(game);
    CHECK(game.Owned(game.Paint) == 0);

    serveTwo();
    Win(game);
    CHECK(game.Owned(game.Paint) == 2);
    CHECK(game.RunUntil([&] { return bool(game.Find("UISchedule")); }));
    CHECK(game.Text("UISchedule/Root/Text") == "x2");
    CHECK(game.Model().LastAddCurrencyCount == 2);
}

static void LosePicture(const std::string& name) {
    REQUIRE(Files::Remove(Folder::Downloads, "color/colorres/" + name + ".ab") == FileResult::Done);
}

TEST_CASE("pictures that are asked for are fetched in turn, and those that are there tell nobody") {
    StudioGame game;
    EventColor::ActivityColorModel& queue = *game.Model().ColorModel;
    LosePicture("reef");
    LosePicture("butterfly");
    game.ExpectError("尝试下载Color资源");
    std::string told;
    for (std::string name : {"Reef", "Teatime", "Butterfly"}) {
        queue.Init({.colorLevels = {name}, .onFinish = [&told, name](bool hasCome) { told += hasCome ? name : "?"; }});
    }
    CHECK_FALSE(queue.IsColorResReady());
    CHECK(game.WaitUntil([&] { return queue.IsColorResReady(); }));
    CHECK(told == "ReefButterfly");
    CHECK(queue.IsCurrentColorComplete({"Reef", "Butterfly"}));
}

TEST_CASE("the selection waits for pictures that are missing, and sets itself up when they have come") {
    StudioGame game;
    LosePicture("lighthouse");
    EventColor::UIMainSelectLevel::Open();
    CHECK(game.Window(EventColor::UIDownload::Path));
    CHECK_FALSE(game.Find("btnSelect"));
    CHECK(game.WaitUntil([&] { return bool(game.Find("btnSelect")); }));
    CHECK_FALSE(game.Window(EventColor::UIDownload::Path));
    CHECK(game.Model().GetRegionCount(2) > 0);
}

TEST_CASE("pictures that can't be fetched are told of, and the way leads home") {
    bool isDown = false;
    StudioGame game({.BeforeEachStart = MissingFiles("colorres", isDown)});
    isDown = true;
    LosePicture("lighthouse");
    LosePicture("reef");
    for (const char* error : {"尝试下载Color资源", "404.Response is not ok", "can not download"})
        game.ExpectError(error);
    std::optional<bool> hasCome;
    game.Model().ColorModel->Init({.colorLevels = {"Reef"}, .onFinish = [&](bool result) { hasCome = result; }});
    REQUIRE(game.WaitUntil([&] { return hasCome.has_value(); }));
    CHECK_FALSE(*hasCome);

    EventColor::UIMainSelectLevel::Open();
    game.Click("UIDownload/Root/Button");
    CHECK(game.WaitUntil([&] { return game.Text("UIDownload/Root/Desc") == Localized("UI_notice_connect_error"); }));
    game.Picture("color_no_download");
    CHECK_FALSE(game.Find("btnSelect"));
    CHECK_FALSE(game.Find("UIDownload/Root/Button"));  // the way leads on by the cross
    game.Click("UIDownload/Root/CloseButton");
    CHECK(game.TryClick("BtnNextGoToLevel", 3));
}
