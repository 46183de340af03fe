#include "TestAds.h"
#include "TestOffers.h"
#include "TestTexts.h"
#include "config/hub/ConfigHubManager.h"
#include "debug/StraightToLevel.h"
#include "services/ads/dailyladder/AdTaskManager.h"
#include "services/ads/dailyladder/FreeAdsButton.h"
#include "services/ads/dailyladder/WatchVedioUIController.h"
#include "ui/redpoints/RedPointCenter.h"

namespace {

struct DailyLadderGame : TestGame {
    DailyLadderGame() : TestGame({.Prepare = [] { REQUIRE(StraightToLevel::Prepare(11012)); }}) {}
    static AdTaskV2::AdTaskManager& Ladder() { return AdTaskV2::AdTaskManager::Instance(); }
    static bool IsLit() { return Tamberlo::RedPointCenter::Instance().Get("adtaskv2") > 0; }
    void ToNextReset() { SkipSeconds(Ladder().NextResetTime()); }

    void Watch(Videos& videos, bool watched = true) {
        Click("Button/WatchButton");
        Frames(3);
        videos.End(watched);
        Run(1.5);
    }
};

}  // namespace

TEST_CASE("the daily ladder pays step by step with waits between, and begins anew in its open window") {
    DailyLadderGame game;
    auto& ladder = game.Ladder();
    Node& shelf = game.Find("BtnNextGoToLevel")->GetAbove<UIWindow>()->Host();
    Ref<Node> button = AdTaskV2::FreeAdsButton::Create(shelf);
    game.Frames(2);
    game.Tap(*button);
    game.Run(1);
    REQUIRE(game.Window(AdTaskV2::WatchVedioUIController::Path));
    CHECK(game.Find("LoadingButton"));
    Videos videos;
    game.Run(1.2);

    game.Watch(videos, false);
    CHECK(ladder.Count() == 0);
    CHECK(game.Find("MainGroup/ScrollView")->Get<ScrollRect>()->Horizontal);
    const int diamonds = TestOffers::Diamonds();
    game.Watch(videos);
    game.Watch(videos);
    CHECK(TestOffers::Diamonds() == diamonds + 1);
    CHECK(game.Find("CellFirst/Get"));
    CHECK(game.Text("UnavailableButton/Label").find("00:2") != std::string::npos);
    CHECK_FALSE(ladder.Watch());
    CHECK_FALSE(game.IsLit());
    TestOffers::Picture(game, "daily_ladder");

    for (int step = 2; step < ladder.StepCount(); ++step) {
        game.SkipSeconds(120);
        game.Run(1.1);
        CHECK(game.IsLit());
        game.Watch(videos);
    }
    CHECK(TestOffers::Diamonds() == diamonds + 9);
    CHECK(game.Text("Button/DescribeText") == Localized("UI_adstask_desc_04"));
    CHECK_FALSE(ladder.Watch());

    game.ToNextReset();
    game.Run(0.5);
    CHECK(game.Find("CellFirst/UnGet"));
    CHECK(game.Find("Button/WatchButton"));
}

TEST_CASE("a video of the daily ladder that is slow to answer gives the buttons back, and pays without the window") {
    DailyLadderGame game;
    Videos videos;
    AdTaskV2::WatchVedioUIController::Open();
    game.Click("Button/WatchButton");
    game.Frames(3);
    CHECK_FALSE(game.Find("BGGroup/CloseButton"));
    game.Click("BGGroup/CloseButton");
    game.Run(1);
    videos.End(true);
    game.CutOff();
    CHECK(game.Ladder().Count() == 1);
    game.Restart(86'400);
    CHECK(game.Ladder().Count() == 0);
}

TEST_CASE("another group reaches the daily ladder three resets after the one that noticed it") {
    DailyLadderGame game;
    TestTexts texts;
    texts["server/groups"] =
        R"([{"Module":"config_adtaskv2","Version":100,"Group":5,"Percent":100,"Text":"Server/short"}])";
    texts["server/short"] = R"({"base": [{"ResetTime":0}], "adtask": [{"Id":2,"RewardIDs":[101],"RewardNums":[9]}]})";
    Tamberlo::ConfigHub::ConfigHubManager::Instance().Init();
    game.Run(1);
    AdTaskV2::WatchVedioUIController::Open();
    for (int ladder : {1, 1, 1, 2}) {
        game.ToNextReset();
        game.Frames(10);
        CHECK(game.Ladder().ConfigID() == ladder);
    }
    CHECK(game.Text("CellFirst/UnGet/Normal/Reward/CountText") == "x9");
    CHECK_FALSE(game.Find("Cell01"));
}
