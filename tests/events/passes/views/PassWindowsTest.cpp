#include "TestAds.h"
#include "TestOffers.h"
#include "TestPayments.h"
#include "events/passes/PassGame.h"
#include "events/passes/views/ComFlyBubble.h"
#include "events/passes/views/UIMain.h"
#include "events/passes/views/shop/PassPopups.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/UIMainGroupController.h"
#include "ui/window/UIRoot.h"

using BattlePass::BpStatus;
using BattlePass::RouteStatus;
using BattleTask::TaskType;
using Passes::UIMain;
using TestOffers::CloseChest;
using TestOffers::Picture;

namespace {

struct PassWindows : PassGame {
    using PassGame::PassGame;

    static Ref<UIMain> Main() { return UIMain::Get(Pass()); }
    static bool Shows(const char* window) { return bool(Window(Pass().Descriptor.Path(window))); }
    static int FirstDaily() { return BT().GetTaskData(TaskType::Daily, 0, false)->Id; }
    static void FinishFirstDaily() {
        BT().GetTaskData(TaskType::Daily, 0, false)->CurValue = BT().GetTaskValueTarget(FirstDaily());
    }
    static int Points() {
        int points = BP().Exp();
        for (int level = 0; level < BP().GetCurrentLevel(); ++level) points += BP().GetExpNeeded(level);
        return points;
    }

    void Settle() {
        for (int round = 0; round < 2; ++round) {  // one showing may lead to another
            Run(0.4);
            REQUIRE(RunUntil([] { return UIMask::MaskCount() == 0; }, 40));
        }
    }
    void OpenMain() {
        UIMain::Open(Pass());
        Settle();
    }
    Node& Reward(int route, BpStatus track) {
        auto cell = Main()->Host().GetAll<VariVovir::TableView>().at(0)->GetCell(route);
        REQUIRE(cell);
        return *cell->Host().Find(BattlePass::BPCellLevel::PathOf(track));
    }
    void Look(const std::string& name) { Picture(*this, "pass_" + name); }
};

}  // namespace

TEST_CASE("a new player is led from the notice of a pass through its main window") {
    TestEvents game({.Types = {"OPS_EVENT_TYPE_BP_CHRISTMAS_2022"}});
    auto& guides = HotelWorldGuideManager::Instance();
    Passes::TaskPass& pass = PassGame::Pass();
    REQUIRE(game.RunUntil([] { return PassWindows::Shows("UINotice"); }));
    game.Run(1);
    CHECK(game.Text("UINotice/Root/Title") == "Christmas Lights");
    Picture(game, "pass_notice");
    guides.OpenGuide = true;
    pass.BeginGuide(pass.Descriptor.Guide(1));
    game.Run(1);
    REQUIRE(guides.IsRunning());
    game.Tap(*game.Find("Root/ConfirmButton"));
    game.Run(1.5);
    REQUIRE(PassWindows::Main());
    CHECK_FALSE(PassWindows::Shows("UINotice"));
    CHECK(game.Find("BTComMain"));

    int steps = 0;
    for (; guides.IsRunning() && steps < 20; ++steps) {
        Picture(game, "pass_guide" + std::to_string(steps));
        game.Tap(*PassWindows::Main()->GetTabRT(UIMain::Tab::BattlePass));
        game.Run(1.5);
    }
    CHECK(steps == 10);
    CHECK(guides.IsFinished(pass.Descriptor.Guide(2)));
    CHECK(game.Find("BPComMain"));
    CHECK(UIMask::MaskCount() == 0);
}

TEST_CASE("a finished task is paid once, wherever its showing is cut short") {
    for (double seconds : {0.5, 2.8, 4.7, 6.8, 8.0}) {
        CAPTURE(seconds);
        PassWindows game;
        int task = game.FirstDaily(), points = game.BT().GetTaskExp(task);
        game.FinishFirstDaily();
        UIMain::Open(game.Pass());
        game.Run(seconds);
        game.Look("cut" + std::to_string(int(seconds)));
        game.CloseWindows();
        CHECK(UIMask::MaskCount() == 0);
        CHECK_FALSE(game.Shows("BPWinLevelUp"));

        game.OpenMain();
        CHECK(game.Points() == points);
        CHECK(game.FirstDaily() != task);
        CHECK(game.Find("BPComMain"));
        CHECK_FALSE(game.BP().IsLevelChanged());
    }
}

TEST_CASE("the game may be quit while a pass holds the screen") {
    PassWindows game({.Size = {1024, 768}, .Language = "de"});
    game.BP().AddLevel(2, false);
    UIMain::Open(game.Pass());
    REQUIRE(game.RunUntil([] { return PassWindows::Shows("BPWinLevelUp"); }));
    game.Restart();
    game.Resume();
    CHECK(game.BP().IsLevelChanged());

    game.OpenMain();
    game.Look("tablet");
    for (RouteStatus status : {RouteStatus::Available, RouteStatus::AvailableAd}) {  // in a flight, in an advert
        Videos videos;
        REQUIRE(game.BP().GetRouteStatus(1, BpStatus::Normal) == status);
        game.Tap(game.Reward(1, BpStatus::Normal));
        game.Run(0.3);
        REQUIRE(UIMask::MaskCount() == 1);
        game.Restart();
        game.Resume();
        game.OpenMain();
    }
    game.Click("TabGroup/Button2");
    game.Settle();
    game.Look("tablet_tasks");
}

TEST_CASE("a level is bought for exactly its price, and one diamond less leads to the shop") {
    for (int lacking : {0, 1}) {
        PassWindows game;
        Save::Hotel().DiamondData.SetValue(game.BP().GetBuyLevelPrice() - lacking);
        BattlePass::BPWinBuyLevel::Open(game.BP());
        game.Click("ButtonGroup/Button");
        game.Run(1);
        CHECK(game.BP().GetCurrentLevel() == 1 - lacking);
        CHECK(bool(game.Find("UIStore")) == (lacking > 0));
    }
}

TEST_CASE("rewards are claimed by a tap, and again for an advert that outlasts the window") {
    PassWindows game;
    Videos videos;
    game.BP().AddLevel(2, false);
    game.OpenMain();
    game.Look("track");
    int item = game.BP().GetConfigRoute(3)->ItemFree, before = game.Owned(item);

    game.Tap(game.Reward(3, BpStatus::Golden));
    game.Run(0.5);
    CHECK(game.BP().GetRouteStatus(3, BpStatus::Golden) == RouteStatus::Locked);
    for (int taps = 0; taps < 2; ++taps) {
        game.Tap(game.Reward(3, BpStatus::Normal));
        game.Settle();
    }
    CHECK(game.Owned(item) == before + game.BP().GetConfigRoute(3)->ItemCountFree);
    CHECK(game.Reward(3, BpStatus::Normal).Find("Status/Claimed")->IsActive());

    game.Tap(game.Reward(1, BpStatus::Normal));
    game.Settle();
    game.Look("claimed");
    for (bool watched : {false, true}) {
        game.Tap(game.Reward(1, BpStatus::Normal));
        CHECK(UIMask::MaskCount() == 1);
        if (watched) game.CloseWindows();
        videos.End(watched);
        game.Settle();
        CHECK(game.BP().GetRouteStatus(1, BpStatus::Normal) ==
              (watched ? RouteStatus::Claimed : RouteStatus::AvailableAd));
    }
}

TEST_CASE("the golden pass bought on the tab of tasks opens its track, and the offer that follows closes when it ends") {
    PassWindows game;
    game.BP().AddLevel(3, false);
    game.BP().LevelViewed();
    game.OpenMain();
    game.Click("HelpButton");
    game.Run(0.6);
    game.Look("help");
    game.TapAt({667, 40});
    game.Click("TabGroup/Button2");
    game.Settle();
    game.Look("tasks");
    game.Click("Content/BPComBuyGolden");
    game.Run(0.6);
    game.Look("shop");
    game.Click("Bundle2/Button");
    Pay(game);
    game.Settle();
    CHECK_FALSE(game.Shows("BPWinPurchase"));
    CHECK(game.BP().GetStatus(true) == BpStatus::Golden);
    CHECK(game.BP().GetCurrentLevel(true) == 13);
    CHECK_FALSE(game.Find("Content/BPComBuyGolden"));
    CHECK(game.Reward(14, BpStatus::Golden).Find("Status/Available")->IsActive());

    REQUIRE(game.Shows("BPWinBundleLevel"));
    game.Look("offer");
    CHECK(game.Text("ContentGroup/Text") == "Takes you up 3 levels at once.");
    CHECK(game.Find("BPComSpecialOffer"));
    game.PassSeconds(game.BP().SpecialOfferLeftTime(game.BP().SpecialOfferGetActiveId()) / 1000 + 2);
    game.Run(1.5);
    CHECK_FALSE(game.Shows("BPWinBundleLevel"));
    CHECK_FALSE(game.Find("BPComSpecialOffer"));
}

TEST_CASE("chests beyond the last level open by themselves, also in the time of rewards, when nothing is sold") {
    PassWindows game;
    game.Pass().Join();
    game.BP().AddLevel(game.BP().LevelMax(), false);
    game.BP().LevelViewed();
    game.BP().AddLevel(2, false);
    game.ToRewardTime();
    game.CloseWindows();
    REQUIRE(game.BP().Chests() > 0);
    game.OpenMain();
    CHECK(game.BP().Chests() == 0);
    CloseChest(game);
    game.Click("Content/BPComBuyGolden");
    game.Run(0.5);
    game.Look("chest");
    CHECK_FALSE(game.Shows("BPWinPurchase"));
    game.Click("TabGroup/Button2");
    game.Settle();
    CHECK(game.Main()->GetTaskCell(TaskType::Daily, 0)->Host().Find("Root/End")->IsActive());

    game.ToEnd();
    game.Run(1);
    CHECK_FALSE(game.Main());
    CHECK(UIMask::MaskCount() == 0);
}

TEST_CASE("a card takes its new task for diamonds, or for an advert that ends while it is hidden") {
    PassWindows game({.Prepare = [] { Save::Hotel().DiamondData.SetValue(5); }});
    Videos videos;
    game.OpenMain();
    for (bool byAdvert : {false, true}) {
        game.Main()->ChangeTab(UIMain::Tab::BattleTask);
        game.Settle();
        int old = game.FirstDaily();
        auto card = game.Main()->GetTaskCell(TaskType::Daily, 0);
        game.Tap(*card->RefreshButton());
        game.Run(0.6);
        game.Look("refresh");
        game.Click(byAdvert ? "ButtonGroup/ButtonAD" : "ButtonGroup/Button");
        if (byAdvert) {
            game.Main()->ChangeTab(UIMain::Tab::BattlePass);
            videos.End(true);
            game.Settle();
            game.Click("TabGroup/Button2");
        }
        game.Settle();
        CHECK(game.FirstDaily() != old);
        CHECK(card->Host().Get<Label>("Root/Doing/Desc")->Text() == game.BT().GetTaskDesc(game.FirstDaily()));
        CHECK(game.Owned(PassGame::Diamonds) == 0);
    }
    game.Click("BtnNextGoToLevel");
    game.Run(1);
    game.Look("play");
    CHECK_FALSE(game.Main());
}

TEST_CASE("one bubble at a time crosses the home screen, and pays for an advert that is watched") {
    PassWindows game;
    Videos videos;
    auto bubbles = [] { return UIMainGroupController::Instance()->Host().GetAll<Passes::ComFlyBubble>().size(); };
    HotelWorldGuideManager::Instance().SaveStep(game.Pass().Descriptor.Guide(2));
    for (int asked = 0; asked < 2; ++asked) REQUIRE(Passes::ComFlyBubble::ShowSoon(game.Pass(), false));
    game.Run(8);
    REQUIRE(bubbles() == 1);
    game.Look("bubble");
    for (bool watched : {false, true}) {
        CHECK(game.Points() == 0);
        game.Tap(*game.Find("ItemImage/Icon"));
        game.Run(21);  // longer than it would stay
        videos.End(watched);
        game.Run(0.2);
        CHECK(bubbles() == (watched ? 0 : 1));
    }
    CHECK(game.Points() >= 5);
    CHECK_FALSE(Passes::ComFlyBubble::ShowSoon(game.Pass(), false));
}

TEST_CASE("a bundle is on sale between its two times before the end") {
    struct {
        int From, Until;
        int64_t Left;
        bool IsSold;
    } cases[] = {{0, 0, 0, true},          {3600, 0, 3'600'001, false}, {3600, 0, 3'600'000, true},
                 {0, 600, 600'000, true}, {0, 600, 599'999, false},    {3'000'000, 0, 5, true}};
    for (auto [from, until, left, isSold] : cases) {
        BattlePass::BPBundle bundle;
        bundle.StratTime = from;
        bundle.EndTime = until;
        CHECK(BattlePass::BPWinPurchase::IsOnSale(bundle, left) == isSold);
    }
}
