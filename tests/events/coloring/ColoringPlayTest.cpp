#include "TestAds.h"
#include "engine/data/Files.h"
#include "events/coloring/PigmentAds.h"
#include "events/coloring/StudioGame.h"
#include "guide/HotelWorldGuideManager.h"
#include "player/flights/DecorationEvent.h"
#include "player/wallet/Currencies.h"
#include "services/ads/AdLogicManager.h"
#include "ui/texts/LocalizationManager.h"

using EventColor::UIMainDone;
using EventColor::UIMainGaming;
using EventColor::UIMainSelectLevel;
using EventColor::UIWatchAd;

static void CheckHomeIsBack(StudioGame& game) {
    for (const char* window : {UIMainSelectLevel::Path, UIMainGaming::Path, UIMainDone::Path, UIWatchAd::Path}) {
        CHECK(game.RunUntil([&] { return !game.Window(window); }, 3));
    }
    CHECK(DecorationEvent::Instance().CurActivityStatus == ActivityStatus::NoneActivity);
    CHECK_FALSE(game.Model().ColorSubModel->Controller());
    CHECK(game.TryClick("BtnNextGoToLevel", 3));
}

TEST_CASE("a picture is painted to its reward through the pointer, with a restart in the middle") {
    StudioGame game;
    int regions = game.Model().GetRegionCount(1), half = regions / 2, coins = game.Owned(game.Coins);
    REQUIRE(regions >= 40);
    game.Own(game.Paint, regions + 3);
    game.ToPicture();
    for (int region = 1; region <= half; ++region) game.TapRegion(region);
    game.TapRegion(1);  // costs nothing
    game.Run(1.2);
    game.Picture("color_play");
    CHECK(int(game.Painted().size()) == half);
    CHECK(game.Text("Color/CountText") == std::to_string(regions + 3 - half));

    game.CutOff();
    game.FetchList();
    game.ToSelection();
    game.Run(1);
    game.Picture("color_select");
    game.Click("TabRight");
    game.Run(0.2);
    game.Picture("color_locked");
    CHECK(game.Find("ContentGroup/Lock"));
    CHECK_FALSE(game.TryClick("btnSelect"));
    game.Click("TabLeft");
    game.ToPicture();
    CHECK(game.Text("Award/Slider/Progress") == Format("{0:0.0}%", 100.0 * half / regions));
    for (int region = half + 1; region <= regions; ++region) game.TapRegion(region);
    game.Frames(2);
    CHECK(game.Owned(game.Paint) == 3);
    CHECK(game.Owned(game.Coins) == coins + 200);

    game.TapThroughChest();
    game.Run(1);
    game.Picture("color_done");
    game.Click("UIMainDone/Root/Continue");
    REQUIRE(game.WaitFor(UIMainSelectLevel::Path));
    CHECK(game.Model().GetData().CurrentLevel == 2);
    CHECK_FALSE(game.Find("ContentGroup/Lock"));

    game.Click("TabLeft");  // the finished one can be looked at, and pays no more
    game.ToPicture();
    game.Run(2);
    CHECK(game.Text("Award/Slider/Progress") == "100%");
    CHECK_FALSE(game.Find("btnScale"));
    CHECK(game.Owned(game.Coins) == coins + 200);
    game.Click("UIMainGaming/Root/BottomGroup/CloseButton");
    game.Click("UIMainSelectLevel/Root/BottomGroup/CloseButton");
    CheckHomeIsBack(game);
}

TEST_CASE("the last region and its reward are paid once, wherever the game is cut off") {
    StudioGame game;
    int last = game.Model().GetRegionCount(1), coins = game.Owned(game.Coins);
    game.Own(game.Paint, 5);
    game.ToPicture();
    RunCheat("Colouring/Paint all but one region");
    game.Run(2);
    auto finish = [&] {
        game.TapRegion(last);
        game.Run(1.1);
    };
    game.CutOffAtEverySave(finish, [&] {
        game.FetchList();
        if (!game.Model().IsClaimed(1)) {
            game.ToPicture();
            finish();
        }
        CHECK(game.Owned(game.Paint) == 4);
        CHECK(game.Owned(game.Coins) == coins + 200);
        CHECK(game.Model().GetData().UnLockLevel.Contains(2));
    });
}

TEST_CASE("a finished picture is shared, and the first share that gets through is paid for") {
    StudioGame game;
    TestOutlets& outlets = TestOutlets::Use();
    outlets.HasSheet = true;
    for (int region = 1; region <= 40; ++region) game.Model().SaveStorageLevelData(1, region);
    int diamonds = game.Owned(game.Diamonds);
    UIMainDone::Open(1, nullptr);
    game.Run(0.5);
    CHECK_FALSE(game.Find("btnShare")->Get<Button>()->Interactable());
    CHECK(game.Text("btnShare/Bubble/Count") == "x5");

    game.SetOnline(false);
    game.Click("btnShare");
    game.Run(2);
    CHECK(outlets.Posts.empty());
    CHECK(game.Owned(game.Diamonds) == diamonds);
    CHECK(game.Find("btnShare/Bubble"));
    CHECK(game.CanClick(*game.Find("btnShare")));

    game.SetOnline(true);
    for (size_t shares : {1, 2}) {
        game.Click("btnShare");
        REQUIRE(game.RunUntil([&] { return outlets.Posts.size() == shares; }));
        CHECK(game.Owned(game.Diamonds) == diamonds + 5);
        CHECK_FALSE(game.Find("btnShare/Bubble"));
    }
    std::string jpeg;
    REQUIRE(Files::Read(Folder::Player, "ShareImages/color_teatime.jpg", jpeg) == FileResult::Done);
    Pixels posted = Pixels::Decode(jpeg);
    Node& shown = *game.Find("GameImage");
    CHECK(posted.Width == doctest::Approx(shown.Size().X * shown.Parent()->LocalScale().X / 2).epsilon(0.01));
    CHECK(posted.Height == doctest::Approx(posted.Width).epsilon(0.01));
}

TEST_CASE("the countdown to more videos ends when there are more, in New York too") {
    StudioGame game;
    Clock::Instance().SetUtc(Clock::Instance().UtcMilliseconds(), -300);
    const EventColor::AdOffer& video = EventColor::PigmentAds::ForPigment;
    Save::Hotel().AdVideoWatchCount.Set(video.SaveKey(), video.Cap());
    game.ToPicture();
    UIWatchAd::Open();
    game.Run(0.5);
    CHECK(game.Text("LateButton/Count").starts_with("01:4"));  // it is 22:13 UTC
    game.Click("LateButton");
    game.Run(0.5);
    CHECK(game.Find("TipBox/Input/Image/Text"));
    game.SkipSeconds(video.SecondsToWait() - 5);
    CHECK(video.Left() == 0);
    game.SkipSeconds(10);
    CHECK(video.Left() == video.Cap());
}

TEST_CASE("without paint a tap offers more, for diamonds or for a video") {
    StudioGame game;
    HotelDiamondModel::Instance().SetDiamondNumber(10);
    game.ToPicture();
    game.TapRegion(1);
    REQUIRE(game.WaitFor(UIWatchAd::Path));
    game.Click("btnBuyDiamond");
    game.Run(0.6);
    game.Picture("color_more");
    CHECK(game.Owned(game.Paint) == 10);
    CHECK(game.Owned(game.Diamonds) == 2);
    CHECK(game.Painted().empty());

    HouseFilms::Load(game);
    game.Click("WatchButton");
    HouseFilms::CloseEarly(game);
    CHECK(game.Owned(game.Paint) == 10);
    AdLogicManager::Instance().GetRewardConfig(eAdReward::EventColorCurrency)->ShowInterval = 300;
    game.Frames(2);
    CHECK(game.Text("LateButton/Count").starts_with("00:0"));
    RunCheat("Colouring/End the pause of videos for paint");
    HouseFilms::Load(game);
    game.Click("WatchButton");
    HouseFilms::Watch(game);
    game.Run(2);
    CHECK_FALSE(game.Window(UIWatchAd::Path));
    CHECK(game.Text("Color/CountText") == "20");
    CHECK(game.Painted().empty());
    game.TapRegion(1);
    CHECK(game.Painted() == std::vector{1});

    game.Click("btnAdd");
    game.Click("btnBuyDiamond");
    game.Run(1);
    game.Picture("color_shop");
    CHECK(game.Find("UIStore"));
    CHECK(game.Owned(game.Paint) == 19);
}

TEST_CASE("hints grow dearer until the next day's notice, and one for a video leaves the price alone") {
    StudioGame game;
    game.Own(game.Coins, 270);
    game.ToPicture();
    CHECK_FALSE(game.Find("btnScale1"));
    for (auto [price, coinsAfter] : {std::pair{"Free", 270}, {"50", 220}, {"100", 120}, {"100", 20}, {"100", 20}}) {
        CHECK(game.Text("btnScale/Price/Num") == price);
        game.Click("btnScale");
        game.Frames(2);
        CHECK(game.Owned(game.Coins) == coinsAfter);
    }
    CHECK(game.Text("BottomGroup/HelpTip/Text") == "Not enough coins");
    game.Click("btnHelp");
    game.Run(1);
    game.Picture("color_hint");

    game.Model().GetData().CoinCost = 1;
    HouseFilms::Load(game);
    game.Click("btnScale1");
    HouseFilms::Watch(game);
    game.Frames(3);
    CHECK(game.Text("btnScale1/Price/Num") == "1/10");
    CHECK(game.Text("btnScale/Price/Num") == "50");
    game.Run(10.5);
    CHECK(game.Text("BottomGroup/HelpTip/Text").starts_with("Can't find"));

    game.Model().GetData().CoinCost = 99;
    game.Frames(2);
    CHECK(game.Text("btnScale/Price/Num") == "100");
    game.Restart(86'400);
    game.FetchList();
    REQUIRE(game.WaitFor(EventColor::UINotice::Path));
    CHECK(game.Model().GetData().CoinCost == 0);
}

TEST_CASE("the guides lead from the notice or, on the last day, from the studio to the first region") {
    auto skipOthers = [] {
        using Step = HotelWorldGuideStepEnum;
        for (int step = 0; step < 1000; ++step) HotelWorldGuideManager::Instance().SaveStep(Step(step));
    };
    StudioGame game({.Prepare = skipOthers});
    auto& guides = HotelWorldGuideManager::Instance();
    guides.OpenGuide = true;
    game.Model().RepeatGuides();
    auto follow = [&](HotelWorldGuideStepEnum guide, const char* target) {
        REQUIRE(game.RunUntil([&] { return guides.IsRunning() && guides.CurrentStep() == guide; }));
        game.Run(1.5);
        game.Picture(Format("color_guide_{0}_{1}", int(guide), target));
        game.Tap(*game.Find(target));
        game.Frames(3);
    };
    SUBCASE("from the notice") {
        EventColor::UINotice::Open();
        follow(game.Model().Guide1, "ConfirmButton");
    }
    SUBCASE("on the day of rewards") {
        game.ToRewardTime();
        game.ToSelection();
    }
    follow(game.Model().Guide2, "Awards");
    CHECK(game.Owned(game.Paint) == 15);
    follow(game.Model().Guide2, "btnSelect");
    follow(game.Model().Guide3, "CenterGroup");
    REQUIRE(game.RunUntil([&] { return game.Model().CanTouch(); }));
    game.TapRegion(1);
    follow(game.Model().Guide4, "btnHelp");
    follow(game.Model().Guide4, "CenterGroup");
    CHECK(game.RunUntil([&] { return game.Model().CanTouch(); }));
    CHECK(game.Painted() == std::vector{1});  // the taps on the guides have painted nothing
    CHECK(guides.IsFinished(game.Model().Guide4));
}

TEST_CASE("when colouring ends the player is brought home, from wherever in the studio") {
    StudioGame game;
    SUBCASE("the selection") {
        game.ToSelection();
        game.ToRewardTime();
        game.Run(0.5);
        CHECK(game.Find("AllFinished"));
    }
    SUBCASE("a picture, with the offer of paint") {
        game.ToPicture();
        game.Click("btnAdd");
    }
    game.ToEnd();
    CheckHomeIsBack(game);
}

TEST_CASE("a picture that has been begun can be finished until the event is over") {
    StudioGame game;
    const char *sign = "UI_color_still_open", *offer = "UI_color_more_paint_desc";
    SUBCASE("on the day of rewards") {
        sign = "UI_color_last_day";
        offer = "UI_color_more_paint_late";
        game.ToPicture();
        game.ToRewardTime();
        game.Click("UIMainGaming/Root/BottomGroup/CloseButton");
        REQUIRE(game.WaitFor(UIMainSelectLevel::Path));
    }
    SUBCASE("when its group's hours have run out") {
        game.Model().ConfigMgr().GroupList[0]->AliveTime = 23;
        game.ToSelection();
        CHECK(game.Find("TabRight"));
        game.PassSeconds(3600);
        game.Run(0.5);
    }
    game.Run(0.5);
    game.Picture("color_last_day");
    CHECK(game.Text("AllFinished/Text") == Localized(sign));
    CHECK_FALSE(game.Find("TabRight"));
    game.Click("Color/btnAdd");
    game.Run(0.5);
    game.Picture("color_more_paint");
    CHECK(game.Text("UIWatchAd/Root/Desc") == Localized(offer));
    game.Click("UIWatchAd/Root/CloseButton");
    game.Run(0.5);

    game.Own(game.Paint, 1);
    game.ToPicture();
    RunCheat("Colouring/Paint all but one region");
    game.Run(2);
    game.TapRegion(game.Model().GetRegionCount(1));
    game.TapThroughChest();
    for (int picture : {2, 3}) game.Model().Claim(picture);
    game.Click("UIMainDone/Root/Continue");
    REQUIRE(game.WaitFor(UIMainSelectLevel::Path));
    game.Picture("color_nothing_left");
    CHECK(game.Model().IsClaimed(1));
    CHECK_FALSE(game.Find("Color/btnAdd"));
}
