#include "TestAds.h"
#include "events/giftdrop/GiftDropGame.h"
#include "events/giftdrop/UIExchange.h"
#include "events/giftdrop/UIFlyBubble.h"
#include "events/giftdrop/UIGiftBag.h"
#include "events/giftdrop/UITip.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/world/WorldGuide.h"
#include "meta/customguests/Model.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/wallet/Currencies.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/window/UIRoot.h"

using namespace TestGiftDrop;
using ChristmasCarnival::UIExchange;
using ChristmasCarnival::UIFlyBubble;
using ChristmasCarnival::UIGiftBag;

TEST_CASE("the tree grows to its top, and each stage is paid once") {
    GiftDropGame game;
    int diamonds = Owned(Diamond);
    game.Give(Stocking, 3);
    game.OpenTree();
    CHECK(game.Find("Stages/Level1"));
    CHECK_FALSE(game.Find("ExchangeButton"));
    game.Click("Tree/Button");
    game.Click("Player/Button");
    game.Click("ActivityTokenButton");
    game.Run(0.5);
    game.Picture("tree_1");

    game.Click("LevelUpButton");
    game.Run(0.6);
    CHECK(Owned(Stocking) == 3);
    game.Click("ButtonGroup/YesButton");
    CHECK(game.RunUntil([] { return !UIMain::Get() && LevelObjWindow::Get(); }));

    game.Give(Stocking, 105);
    game.Restart();
    game.FetchList();
    game.OpenTree();
    game.Grow();
    game.Click("LevelUpButton");
    game.Run(0.3);
    game.Restart();  // in the midst of the show
    game.FetchList();
    game.OpenTree();
    CHECK(game.Find("Stages/Level3"));
    CHECK(game.Find("ExchangeButton"));
    game.Picture("tree_3");
    game.Grow();
    game.Click("LevelUpButton");
    for (int taps = 0; taps < 40 && !game.Find("UIPurchaseGuest"); ++taps, game.Run(0.4)) game.TapAt({200, 40});
    game.Run(1.1);
    CHECK(game.Text("UIPurchaseGuest/Root/Name") == Localized("UI_guest_singer"));
    CHECK(Module::CustomGuest::Model::CheckOwnGuest(2));
    game.Picture("singer");
    game.Click("UIPurchaseGuest/Root/CloseButton");
    game.Run(1.5);
    game.Picture("tree_5");
    CHECK(game.Text("Player/Base/Text") == Localized("UI_Christmas_Guest_Unlock"));
    CHECK(game.Text("ActivityTokenButton") == "2");
    CHECK_FALSE(game.Find("LevelUpButton"));
    CHECK_FALSE(bool(game.Carnival().UpgradeTree()));
    CHECK(Owned(Diamond) == diamonds + 50);
    game.Click("HelpButton");
    game.Run(0.6);
    game.Picture("help");
}

TEST_CASE("who knows the singer already gets diamonds in her place") {
    constexpr int singer = 4102, shipped = 30, worth = 25;
    GiftDropGame game;
    HotelItemModel::Instance().AddItem(singer, 1);
    game.Record().TreeLevel = 4;
    game.Give(Stocking, 50);
    const int diamonds = Owned(Diamond);
    game.OpenTree();
    game.Click("LevelUpButton");
    game.Run(2.5);
    game.Picture("no_singer");
    for (int taps = 0; taps < 40 && !game.CanClick(*game.Find("StartButton")); ++taps, game.Run(0.4)) {
        REQUIRE_FALSE(game.Find("UIPurchaseGuest"));
        game.TapAt({200, 40});
    }
    CHECK(Owned(Diamond) == diamonds + shipped + worth);
}

TEST_CASE("the tree lends a coat for three days, and gives diamonds to who has one for good") {
    constexpr int coat = 131, coatForGood = 2121, shipped = 5, worth = 5;
    for (bool ownsIt : {false, true}) {
        CAPTURE(ownsIt);
        GiftDropGame game;
        if (ownsIt) HotelItemModel::Instance().AddItem(coatForGood, 1, {}, false, nullptr, false);
        game.Record().TreeLevel = 2;
        game.Give(Stocking, 15);
        const int diamonds = Owned(Diamond);
        game.OpenTree();
        game.Grow();
        CHECK(Owned(Diamond) == diamonds + shipped + (ownsIt ? worth : 0));
        HotelFashionModel& outfits = HotelFashionModel::Instance();
        outfits.TakeOn(EmployeeType::WAITER, coat);
        game.SkipSeconds(3 * 86'400 - 60);
        game.Run(1.1);
        CHECK(outfits.IsOn(coat));
        game.SkipSeconds(60);
        game.Run(1.1);
        CHECK(outfits.IsOn(coat) == ownsIt);
    }
}

TEST_CASE("a stage without rewards doesn't lock the tree") {
    GiftDropGame game;
    Model::GetTreeConfigByLevel(2)->RewardItems = {};
    game.Give(Stocking, 8);
    game.OpenTree();
    game.Grow();
    CHECK(game.Find("Stages/Level2"));
}

TEST_CASE("an offer takes its whole price or nothing, sells what is missing, and sinks when it is used up") {
    GiftDropGame game({.Language = "de"});
    game.Record().TreeLevel = 3;
    game.Record().ExchangeTimes.Set(2, 1);
    game.Give(Stocking, 40);
    game.Give(Shoes, 0);
    int tea = Owned(Tea), diamonds = Owned(Diamond);
    game.OpenTree();
    game.Click("ExchangeButton");
    game.Click("Offer2/ButtonGroup/RedeemBtn");
    game.Click("Offer2/ButtonGroup/CompletedBtn");
    CHECK(Owned(Tea) == tea + 1);
    CHECK(game.Find("Offer2")->Position().Y < game.Find("Offer4")->Position().Y);

    game.Click("Offer4/ButtonGroup/NotRedeemBtn");
    game.Click("ButtonGroup/YesButton");
    game.Run(0.5);
    CHECK(Owned(Stocking) == 32);

    game.Tap(game.Find("Offer3/LeftGroup")->Child(1));
    game.Run(0.6);
    game.Picture("free");
    CHECK(game.Text("UITips/Root/BuyButton") == Localized("UI_Xmas2021_Btn_Free"));
    game.Tap(*ChristmasCarnival::UITip::GetBuyButton());
    game.Run(0.5);
    CHECK(game.Find("Offer3/ButtonGroup/RedeemBtn"));
    CHECK(Owned(Diamond) == diamonds);

    Node& shoes = game.Find("Offer4/LeftGroup")->Child(1);
    game.Tap(shoes);
    game.Run(0.6);
    game.Picture("exchange");
    game.TapAt({60, 300});
    game.Run(0.1);
    CHECK_FALSE(game.Find("UITips"));
    game.Tap(shoes);
    game.Run(0.5);
    game.Tap(*ChristmasCarnival::UITip::GetBuyButton());
    game.Click("Offer4/ButtonGroup/RedeemBtn");
    game.Run(0.2);
    CHECK(Owned(Diamond) == diamonds - 2 * 4 + 15);
    CHECK(Owned(Shoes) == 0);
    CHECK(game.Record().ExchangeTimes.Get(4) == 1);

    game.Run(2);
    game.Click("UIXmasCarnivalMain/Root/CloseButton");
    CHECK_FALSE(TestOffers::IsHeard("sfx_ui_Common_ClickButton"));
    CHECK_FALSE(TestOffers::IsHeard("sfx_ui_Common_Cancel"));
    game.Run(0.6);
    CHECK(game.Text("ActivityTokenButton") == "12");
}

TEST_CASE("bundles come daily, always or once, and the magnet with its payment, however late") {
    GiftDropGame game;
    auto freeBundles = [] { return Tamberlo::RedPointCenter::Instance().Get("eventxmas"); };
    game.OpenTree();
    CHECK(freeBundles() == 1);
    game.Click("BundleButton");
    game.Click("1/BuyButton");
    game.Run(2);
    CHECK(Owned(Stocking) == 3);
    CHECK(freeBundles() == 0);
    CHECK(game.Text("1/Bought").starts_with("01:4"));
    game.Picture("bundles");
    game.PassSeconds(2 * 3600);
    game.Click("1/BuyButton");

    game.Click("2/BuyButton");
    Pay(game);
    game.Click("3/BuyButton");
    Pay(game, Payment::Cancelled);
    CHECK_FALSE(game.Carnival().IsHasMagnet());
    game.Click("3/BuyButton");
    Pay(game, Payment::AfterRestart);
    game.FetchList();
    CHECK(Owned(Stocking) == 3 + 3 + 20 + 50);
    CHECK(game.Carnival().IsHasMagnet());
    CHECK(game.Record().BuyBundleTimes == 2);
    game.PassDays(1);
    CHECK(game.Carnival().BundleCanBuy(2));
    CHECK_FALSE(game.Carnival().BundleCanBuy(3));
}

TEST_CASE("the bubble stays after a failed video, pays for a watched one, and goes when its time is up") {
    GiftDropGame game;
    Videos videos;
    HotelWorldGuideManager::Instance().SaveStep(Model::MainGuide);
    auto comes = [&] {
        Routines::Start(game.Carnival().ShowFlyBubble());
        game.Run(6);
        return bool(UIFlyBubble::Find());
    };
    REQUIRE(comes());
    game.Picture("home");
    for (bool watched : {false, true}) {
        game.Tap(*game.Find("ItemImage/Icon"));
        game.Run(25);
        videos.End(watched);
        game.Frames(2);
        CHECK(bool(UIFlyBubble::Find()) == !watched);
        CHECK((Owned(Stocking) >= 3) == watched);
    }
    CHECK_FALSE(comes());
    game.PassSeconds(600);
    REQUIRE(comes());
    UIManager::Instance().OpenWindow(UINameConst::UILackOfStar);
    game.Run(19);
    UIManager::Instance().CloseWindow(UINameConst::UILackOfStar, true);
    CHECK_FALSE(UIFlyBubble::Find());  // also behind a window
}

TEST_CASE("the guides lead from the notice through the tree and its bundles") {
    GiftDropGame game;
    auto& guides = HotelWorldGuideManager::Instance();
    guides.OpenGuide = true;
    game.Carnival().RepeatGuides();
    game.Carnival().OpenNotice();
    for (int step = 1; step <= 8; ++step) {
        CAPTURE(step);
        REQUIRE(game.RunUntil([&] { return guides.IsRunning(); }, 5));
        game.Run(1.5);
        game.Picture("guide_" + std::to_string(step));
        CHECK(bool(UIGiftBag::Get()) == (step == 6 || step == 7));
        if (step == 1 || step == 5) {
            game.Tap(*game.Find(step == 1 ? "ConfirmButton" : "BundleButton"));
        } else {
            game.TapAt({60, 60});
        }
        game.Run(0.3);
    }
    CHECK(guides.IsFinished(Model::MainGuide));
}

TEST_CASE("the last day is for spending, the end leaves nothing, and the next run begins anew") {
    GiftDropGame game;
    game.Record().TreeLevel = 3;
    game.Record().ExchangeTimes.Set(1, 1);
    game.Give(Stocking, 5);
    game.OpenTree();
    game.ToRewardTime();
    game.Run(0.5);
    CHECK_FALSE(game.Find("BundleButton"));
    game.Click("LevelUpButton");
    TestOffers::CloseNotice(game, "UI_Christmas_Showtime");
    game.Click("ExchangeButton");
    game.Click("Offer1/ButtonGroup/RedeemBtn");
    game.Frames(2);
    CHECK(Owned(Stocking) == 0);

    game.ToEnd();
    game.Run(1.5);
    CHECK_FALSE((UIMain::Get() || UIExchange::Get() || game.Find("EventXmas2022_UIEntrance")));
    CHECK(UIMask::MaskCount() == 0);
    game.ToNextRound();
    CHECK(game.Carnival().GetTreeLevel() == 1);
    CHECK(game.Record().ExchangeTimes.Get(1) == 10);
}
