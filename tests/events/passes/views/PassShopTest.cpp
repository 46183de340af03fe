#include "events/EventLevels.h"
#include "events/passes/views/PassWindows.h"
#include "player/flights/EffectFly.h"

TEST_CASE("the price of a level leads to the shop only when a diamond is lacking") {
    for (int lacking : {0, 1}) {
        PassWindows game;
        Save::Hotel().DiamondData.SetValue(game.BP().GetBuyLevelPrice() - lacking);
        BattlePass::BPWinBuyLevel::Open(game.BP());
        game.Click("ButtonGroup/Button");
        game.Run(1);
        CHECK(game.Shows("BPWinBuyLevel") == (lacking > 0));
        CHECK(bool(game.Find("UIStore")) == (lacking > 0));
    }
}

TEST_CASE(
    "the golden pass bought on the tab of tasks opens its track, and the offer that follows closes when it ends") {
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

TEST_CASE("one bubble at a time crosses the home screen, and pays for an advert that is watched") {
    PassWindows game;
    Videos videos;
    auto bubbles = [] { return UIMainGroupController::Instance()->Host().GetAll<Passes::ComFlyBubble>().size(); };
    HotelWorldGuideManager::Instance().SaveStep(game.Pass().Descriptor.Guide(2));
    EventLevels::Enter(game);
    EventLevels::GoHome(game);
    game.CloseWindows();
    game.Run(2);
    REQUIRE(Passes::ComFlyBubble::ShowSoon(game.Pass(), false));
    game.Run(3);
    CHECK(bubbles() == 1);  // the home screen's own
    game.Run(3);
    REQUIRE(bubbles() == 1);
    game.Look("bubble");
    Ref<Slider> countdown = game.Find("ItemImage/Icon/Countdown")->Get<Slider>();
    const float passed = countdown->Value();
    UIManager::Instance().OpenWindow(UINameConst::UILackOfStar);
    game.Run(3);
    UIManager::Instance().CloseWindow(UINameConst::UILackOfStar, true);
    game.Run(0.5);
    CHECK(countdown->Value() > passed + 0.1f);  // its time runs behind the window too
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

TEST_CASE("over the map the bubble drifts on, and what it pays flies to the way home") {
    PassWindows game;
    Videos videos;
    HotelWorldGuideManager::Instance().SaveStep(game.Pass().Descriptor.Guide(2));
    game.CloseWindows();
    game.Click("BtnRoomList");
    REQUIRE(game.RunUntil([&] { return bool(game.Find("BtnRoomReturn")); }));
    game.Run(3);
    REQUIRE(Passes::ComFlyBubble::ShowSoon(game.Pass(), true));
    game.Run(6);
    REQUIRE(game.Find("ItemImage/Icon/Countdown"));
    CHECK(game.Find("ItemImage/Icon/Countdown")->Get<Slider>()->Value() > 0);
    game.Tap(*game.Find("ItemImage/Icon"));
    videos.End(true);
    game.Run(0.6);
    game.Look("bubble_map");
    CHECK(!UIRoot::Instance().mRootCanvas->Host().GetAll<EffectFly>().empty());
}

TEST_CASE("in a pass's last two days a larger head start takes the place of the other") {
    PassWindows game;
    for (int days : {2, 1}) {
        game.PassDays(days);
        game.Resume();
        BattlePass::BPWinPurchase::Open(game.BP());
        game.Run(0.6);
        CHECK(bool(game.Find("Bundle2")) == (days == 2));
        CHECK(bool(game.Find("Bundle5")) == (days == 1));
    }
    game.Click("Bundle5/Button");
    Pay(game);
    CHECK(game.BP().GetStatus() == BpStatus::Golden);
    CHECK(game.BP().GetCurrentLevel() == 15);
}

TEST_CASE("a bundle is on sale between its two times before the end") {
    struct {
        int From, Until;
        int64_t Left;
        bool IsSold;
    } cases[] = {{0, 0, 0, true},         {3600, 0, 3'600'001, false}, {3600, 0, 3'600'000, true},
                 {0, 600, 600'000, true}, {0, 600, 599'999, false},    {3'000'000, 0, 5, true}};
    for (auto [from, until, left, isSold] : cases) {
        BattlePass::BPBundle bundle;
        bundle.StratTime = from;
        bundle.EndTime = until;
        CHECK(BattlePass::BPWinPurchase::IsOnSale(bundle, left) == isSold);
    }
}
