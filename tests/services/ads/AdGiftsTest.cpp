#include "TestAds.h"
#include "app/util/TimeUtils.h"
#include "debug/cheats/DebugModel.h"
#include "events/EventLevels.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/chest/AdsGiftModel.h"
#include "services/ads/chest/UIAdsGift.h"
#include "services/ads/ladder/WatchVideoTaskModel.h"
#include "services/ads/ladder/WatchVideoUIController.h"
#include "services/plugins/house/HouseAds.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LocalizationManager.h"

namespace {

enum class Ending { NotDisplayed, ClosedEarly, Watched, WindowGone, PowerCut };
constexpr Ending Endings[] = {Ending::NotDisplayed, Ending::ClosedEarly, Ending::Watched, Ending::WindowGone,
                              Ending::PowerCut};
constexpr int Diamond = 101, Hour = 3600, WholeDay = 24 * Hour;

struct GiftGame : TestGame {
    explicit GiftGame(int level = 11012) : TestGame({.Prepare = [=] { REQUIRE(StraightToLevel::Prepare(level)); }}) {
        REQUIRE(RunUntil([] { return Ladder().IsInit(); }));
    }
    static AdsGiftModel& Chest() { return AdsGiftModel::Instance(); }
    static WatchVideoTaskModel& Ladder() { return WatchVideoTaskModel::Instance(); }
    static int Diamonds() { return HotelItemModel::Instance().ItemNumber(Diamond); }
    static bool IsChestOffered() { return Window(UINameConst::AdGiftUI) || Window(UINameConst::AdGiftUINew); }

    // From the click to the answer; true when the video was seen to its end.
    bool Watch(const char* button, Ending ending) {
        Tivlet::HouseAds::Instance().Displays = ending != Ending::NotDisplayed;
        Click(button);
        if (ending == Ending::WindowGone) UIManager::Instance().CloseAllOpenWindows(true);
        if (ending == Ending::ClosedEarly) HouseFilms::CloseEarly(*this);
        if (ending >= Ending::Watched) HouseFilms::Watch(*this);
        if (ending == Ending::PowerCut) CutOff();
        Run(3);
        return ending >= Ending::Watched;
    }
    void LeaveALevel() {
        EventLevels::Enter(*this);
        EventLevels::GoHome(*this);
        Run(3);
    }
    void SkipTo(int secondOfDay) {  // the next time that it is
        SkipSeconds((secondOfDay - Ferrunkit::Utils::GetTimeStampSeconds() % WholeDay + WholeDay - 1) % WholeDay + 1);
    }
    void Picture(const std::string& name) {
        Run(0.6);
        TestGame::Picture(name);
    }
};

}  // namespace

TEST_CASE("the gift chest pays once for a video seen to its end, whatever happens meanwhile") {
    GiftGame game;
    for (Ending ending : Endings) {
        CAPTURE(int(ending));
        AdsGiftModel::ClearTodayCount();
        auto bundle = game.Chest().GenerateAdsRewards();
        bundle->ItemsRate = {1, 0, 0};
        int before = game.Diamonds(), reward = bundle->ItemsCount[0];
        HouseFilms::Load(game);
        REQUIRE(game.Chest().OpenUIAdsGift());
        game.Picture(game.Window(UINameConst::AdGiftUI) ? "chest" : "chest_new");

        bool isWatched = game.Watch("Root/Button", ending);
        CHECK(game.Diamonds() == before + (isWatched ? reward : 0));
        CHECK(Save::Hotel().StorageAdsBox.TotalClickCount == int(isWatched));
        CHECK_FALSE(game.IsChestOffered());
        CHECK(bool(game.Window(UINameConst::ListGiftBagWindow)) == (isWatched && ending != Ending::PowerCut));
        if (ending == Ending::Watched) game.Picture("chest_opened");
        UIManager::Instance().CloseAllOpenWindows(true);
    }
}

TEST_CASE("the chest is offered after a level once a video is ready, and goes with its second close") {
    GiftGame game;
    game.LeaveALevel();
    CHECK_FALSE(game.IsChestOffered());
    CHECK(game.Chest().isEnterGame);

    HouseFilms::Load(game);
    game.LeaveALevel();
    REQUIRE(game.IsChestOffered());
    CHECK_FALSE(game.Chest().isEnterGame);
    game.Click("BGGroup/CloseButton");
    game.Picture("chest_again");
    CHECK(game.Text("IntroduceText") == Localized("UI_AD_gift_giveUp_desc"));
    game.Run(5);
    game.Click("BGGroup/CloseButton");
    game.Run(0.5);
    CHECK_FALSE(game.IsChestOffered());

    game.LeaveALevel();
    CHECK_FALSE(game.IsChestOffered());
    RunCheat("Advert chest/Offer a chest");
    CHECK(game.IsChestOffered());
}

TEST_CASE("chests keep their daily limit and their rest, and their contents go by those opened") {
    GiftGame game(11011);
    CHECK_FALSE(game.Chest().IsCanShowUIAdsGift());
    REQUIRE(StraightToLevel::Prepare(11012));

    const struct {
        int Offered, Opened, Today, SecondsAgo;
        bool IsDue;
        int Bundle;
    } cases[] = {
        {1, 0, 1, 590, false, 1},     {1, 0, 1, 600, true, 1},       {3, 0, 1, 600, false, 1},
        {3, 2, 1, 8 * Hour, true, 1}, {3, 0, 3, Hour, false, 1},     {3, 0, 3, 23 * Hour, true, 1},
        {3, 3, 1, 8 * Hour, true, 2}, {9, 3, 2, 8 * Hour, false, 2},
    };
    for (auto& one : cases) {
        CAPTURE(&one - cases);
        StorageAdBox& record = Save::Hotel().StorageAdsBox;
        game.Chest().ReallyShowUIAdsGift();
        record.OccurTime = record.OccurTime - uint64_t(one.SecondsAgo);
        record.TotalCount = one.Offered;
        record.TotalClickCount = one.Opened;
        record.TodayCount = one.Today;
        CHECK(game.Chest().IsCanShowUIAdsGift() == one.IsDue);
        CHECK(game.Chest().GenerateAdsRewards()->Id == one.Bundle);
    }

    Save::Hotel().StorageAdsBox.TodayCount = 0;
    game.Chest().GenerateAdsRewards()->Times = {100, 200};  // now none fits
    CHECK_FALSE(game.Chest().IsCanShowUIAdsGift());
}

TEST_CASE("a step of the ladder pays once for a video seen to its end, whatever happens meanwhile") {
    GiftGame game;
    for (Ending ending : Endings) {
        CAPTURE(int(ending));
        Save::Hotel().AdTaskData.WatchCnt = 5;
        WatchVideoTaskModel::ClearWatchVideoCD();
        int before = game.Diamonds();
        HouseFilms::Load(game);
        EventLevels::ClickEntrance(game, "FreeAdsButton");

        bool isWatched = game.Watch("WatchButton", ending);
        CHECK(game.Diamonds() == before + (isWatched ? 2 : 0));
        CHECK(game.Ladder().WatchCount() == 5 + isWatched);
        if (ending > Ending::Watched) continue;
        CHECK(game.Find(isWatched ? "UnavailableButton" : "WatchButton"));
        CHECK(game.Find("MainGroup/ScrollView")->Get<ScrollRect>()->Horizontal);
        game.Click("BGGroup/CloseButton");
        game.Run(0.5);
    }
}

TEST_CASE("the ladder is climbed with its waits, rests, and begins anew before the player's eyes") {
    GiftGame game;
    auto isLit = [] { return Tamberlo::RedPointCenter::Instance().Get("adtask") > 0; };
    game.SkipTo(10 * Hour);
    WatchVideoTaskModel::ResetTask();
    CHECK_FALSE(isLit());
    EventLevels::ClickEntrance(game, "FreeAdsButton");
    game.Run(1);
    CHECK(game.Find("LoadingButton"));
    Videos videos;
    game.Picture("ladder_new");

    for (int wait : {0, 30, 30, 60, 60, 120, 120, 120, 120}) {
        game.Click("WatchButton");
        videos.End(true);
        CHECK(game.Ladder().GetWaitLeftSecond() == doctest::Approx(wait).epsilon(0.04));
        game.Run(2);
        CHECK(isLit() == (wait == 0));
        if (wait > 0) CHECK(game.Text("UnavailableButton/Label").starts_with("Next video in 0"));
        if (game.Ladder().WatchCount() == 4) game.Picture("ladder_waiting");
        game.SkipSeconds(wait);
    }
    game.Click("WatchButton");
    videos.End(true);
    game.Run(2);
    game.Picture("ladder_done");
    CHECK(game.Text("MainGroup/DescribeText").starts_with("New gifts in 13:4"));
    CHECK_FALSE(game.Find("WatchButton"));
    CHECK_FALSE(isLit());

    game.SkipDays(1);
    game.Run(1.5);
    CHECK(game.Ladder().WatchCount() == 0);
    CHECK(game.Find("CellFirst/UnGet"));
    CHECK(game.Find("WatchButton"));
    CHECK(isLit());
}

TEST_CASE("the ladder's button has a red point from the level on in which its films may be seen") {
    for (const auto& [level, isLit] : {std::pair{11003, false}, {11004, true}}) {
        GiftGame game(level);
        HouseFilms::Load(game);
        game.Run(2);
        CHECK(bool(game.Find("FreeAdsButton/Reminder")) == isLit);
        EventLevels::ClickEntrance(game, "FreeAdsButton");
        CHECK(game.Find("WatchButton")->Get<Button>()->Interactable() == isLit);
    }
}

TEST_CASE("for three of eight seconds an arrow tells that the ladder goes on, and leads to its end") {
    GiftGame game;
    HouseFilms::Load(game);
    EventLevels::ClickEntrance(game, "FreeAdsButton");
    auto secondsOfArrow = [&] {
        int frames = 0;
        for (int frame = 0; frame < 800; ++frame, game.Frames(1)) frames += bool(game.Find("Root/ArrowPointTo"));
        return frames * 0.02;
    };
    CHECK(secondsOfArrow() == doctest::Approx(6).epsilon(0.05));
    game.Click("Root/ArrowPointTo");
    game.Run(0.5);
    auto ladder = game.Find("MainGroup/ScrollView")->Get<ScrollRect>();
    CHECK(ladder->Position().X == doctest::Approx(1));
    CHECK(secondsOfArrow() == 0);
    ladder->SetPosition({0.5f, 0});
    game.Run(5.1);
    CHECK(secondsOfArrow() == doctest::Approx(6).epsilon(0.05));
}

TEST_CASE("a finished ladder begins anew two hours after its last video or at midnight, but not on its first day") {
    GiftGame game;
    const struct {
        int Steps, LastVideo, Now, Left;  // seconds from the midnight before it began
    } cases[] = {
        {10, 15 * Hour, 15 * Hour, 32'405},
        {10, 15 * Hour, WholeDay, 0},
        {10, 23 * Hour, WholeDay, 5},
        {10, 2 * WholeDay + 23 * Hour, 2 * WholeDay + 23 * Hour, Hour + 5},
        {10, 2 * WholeDay + 10 * Hour, 2 * WholeDay + 11 * Hour, Hour},
        {9, 15 * Hour, 5 * WholeDay, -1},
    };
    for (auto& one : cases) {
        CAPTURE(&one - cases);
        game.SkipTo(one.Now % WholeDay);
        int64_t now = Ferrunkit::Utils::GetTimeStampSeconds(), midnight = now - one.Now;
        StorageAdTask& record = Save::Hotel().AdTaskData;
        record.WatchCnt = one.Steps;
        record.LastResetTime = (midnight + 10 * Hour) * 1000;
        record.LastWatchAdTime = (midnight + one.LastVideo) * 1000;
        CHECK(game.Ladder().GetResetLeftTime() == one.Left);
        game.Ladder().TryResetTask();
        CHECK(record.WatchCnt == (one.Left == 0 ? 0 : one.Steps));
    }
}

TEST_CASE("the ladder opens by itself once a day after a level, but not for newcomers or early in a game") {
    GiftGame game;
    Videos videos;
    game.Chest().GenerateAdsRewards()->DailyMaxNum = 0;
    auto opensAfterLevel = [&] {
        game.LeaveALevel();
        return bool(game.Window(UINameConst::WatchVideoUI));
    };
    game.SkipDays(2);
    game.SkipTo(Hour);
    CHECK_FALSE(opensAfterLevel());

    Clock::Instance().Step(300);
    uint64_t installed = Save::Common().InstalledAt;
    Save::Common().InstalledAt = uint64_t(Ferrunkit::Utils::GetTimeStamp()) - 47 * Hour * 1000;
    CHECK_FALSE(opensAfterLevel());
    Save::Common().InstalledAt = installed;
    CHECK(opensAfterLevel());
    CHECK_FALSE(opensAfterLevel());
    game.SkipDays(1);
    CHECK(opensAfterLevel());
}
