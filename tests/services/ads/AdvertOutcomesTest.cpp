#include <sstream>

#include "TestAds.h"
#include "engine/data/Preferences.h"
#include "engine/draw/Screen.h"
#include "meta/levelend/LevelResultController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/levelui/LevelWindows.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "net/APIManager.h"
#include "player/upgrades/HotelUpgradeItem.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "services/ads/AdLogicManager.h"
#include "services/ads/chest/AdsGiftModel.h"
#include "services/plugins/house/HouseAds.h"
#include "ui/notices/NoticeController.h"
#include "ui/sound/Audio.h"

using Tivlet::HouseAds;

namespace {

enum class Outcome { Watched, ClosedEarly, NotDisplayed };
constexpr Outcome Outcomes[] = {Outcome::NotDisplayed, Outcome::ClosedEarly, Outcome::Watched};

bool IsMusicHeard() { return Ferrunkit::Audio::AudioManager::Instance().AnyMusicPlaying(); }

// From the click to the answer. Whatever the outcome, the game is afterwards as it was.
void PlayAdvert(TestGame& game, const char* button, Outcome outcome) {
    CAPTURE(int(outcome));
    HouseAds::Instance().Displays = outcome != Outcome::NotDisplayed;
    bool hadMusic = IsMusicHeard();
    game.Click(button);
    if (outcome == Outcome::Watched) HouseFilms::Watch(game);
    if (outcome == Outcome::ClosedEarly) HouseFilms::CloseEarly(game);
    game.Frames(4);
    if (hadMusic) CHECK(IsMusicHeard());
    CHECK(Clock::Instance().Scale() == 1);
    CHECK(!game.Find("SkipAdvert"));
}

// Each outcome in turn at one button, of which only the last one pays.
void CheckPaysWhenWatched(TestGame& game, const char* button, const std::function<int()>& owned, int reward) {
    int before = owned();
    for (Outcome outcome : Outcomes) {
        HouseFilms::Load(game);
        PlayAdvert(game, button, outcome);
        CHECK(owned() == before + (outcome == Outcome::Watched ? reward : 0));
    }
    game.Run(3);
    CHECK(owned() == before + reward);
}

void WinWithCoins(TestLevel& game) {
    game.Level().AddMoney(40);
    game.Level().AddCurrentMainObject(game.Level().CompleteTarget);
    game.Level().End();
    REQUIRE(game.RunUntil([] { return bool(LevelResultController::Get()); }));
}

}  // namespace

TEST_CASE("only a film that is watched doubles a level's coins, and they outlive a power cut") {
    TestLevel game(11006);
    HouseFilms::Load(game);
    int before = LevelWindows::Coins();
    WinWithCoins(game);
    int won = LevelWindows::Coins() - before;
    REQUIRE(won > 0);
    CheckPaysWhenWatched(game, "DoubleButton", &LevelWindows::Coins, won);
    game.CutOff();
    CHECK(LevelWindows::Coins() == before + 2 * won);
}

TEST_CASE("only a film that is watched lets a lost level go on, and no pause window follows it") {
    TestLevel game(11006);
    HouseFilms::Load(game);
    game.Level().End();
    CheckPaysWhenWatched(game, "VideoButton", [] { return TestLevel::Level().WatchAdReviveCount; }, 1);
    CHECK(!game.Level().IsPause);
}

TEST_CASE("only a film that is watched halves a delivery; its button comes back when the next one is loaded") {
    constexpr int Coffee = 102;
    TestGame game({.Prepare = [] { StraightToLevel::Prepare(11004); }});
    HouseFilms::Load(game);
    game.Click("BtnUpgrade");
    HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
    HotelUpgradeConfig& step = *upgrades.GetConfigByID(Coffee);
    step.Coins = step.Diamond = 0;
    step.DeliveryTime = 4400;
    UpgradeWindow::Get()->SelectItem(Coffee);
    game.Click("ContentGroup/UpgradeButton");
    auto thousandsLeft = [&] { return int(upgrades.GetUpgradeItemByID(Coffee)->RemainingTime() / 1000); };
    CheckPaysWhenWatched(game, "AdsButton", thousandsLeft, -2);
}

TEST_CASE("a film gives an energy, which is on the disk at once; then the button rests for a minute") {
    TestGame game({.Prepare = [] { StraightToLevel::Prepare(11005); }});
    HouseFilms::Load(game);
    HotelEnergyModel::Instance().SetEnergy(0);
    REQUIRE(LevelObjWindow::TryOpen(UIWindowType::Fixed));
    game.Click("PlayButtonGroup");
    PlayAdvert(game, "VideoButton", Outcome::Watched);
    game.CutOff();
    CHECK(LevelWindows::Energy() == 1);
    HouseFilms::Load(game);
    CHECK(!AdLogicManager::Instance().ShouldShowRV(eAdReward::Life, false));
    game.SkipSeconds(60);
    CHECK(AdLogicManager::Instance().ShouldShowRV(eAdReward::Life, false));
}

TEST_CASE("a level's chest is doubled once by a watched film, also when the chest has gone meanwhile") {
    TestGame game({.Prepare = [] { StraightToLevel::Prepare(11005); }});
    HouseFilms::Load(game);
    GiftBagOpenController::Open(ChestType::Purple, {101}, {7});
    auto chest =
        Ref<GiftBagOpenController>(static_cast<GiftBagOpenController*>(game.Window(UINameConst::GiftBagWindow).Get()));
    chest->SetIsLevelProgress(true, 0, 0);
    SUBCASE("it stays") { CheckPaysWhenWatched(game, "AdButton", &LevelWindows::Diamonds, 7); }
    SUBCASE("it goes") {
        int before = LevelWindows::Diamonds();
        game.Click("AdButton");
        UIManager::Instance().CloseWindow(UINameConst::GiftBagWindow, true);
        HouseFilms::Watch(game);
        CHECK(LevelWindows::Diamonds() == before + 7);
    }
}

TEST_CASE("behind a film the game stands still, is silent and takes no input; nobody is answered twice") {
    TestGame game({.Prepare = [] { StraightToLevel::Prepare(11020); }});
    AdLogicManager& adverts = AdLogicManager::Instance();
    int answers = 0;
    auto count = [&](bool, const std::string&) { ++answers; };
    CHECK(!adverts.TryShowRewardedVideo(eAdReward::Free, count));  // none is loaded
    HouseFilms::Load(game);
    REQUIRE(IsMusicHeard());
    REQUIRE(adverts.TryShowRewardedVideo(eAdReward::Free, count));
    CHECK(!adverts.TryShowRewardedVideo(eAdReward::Free, count));
    game.Run(1);
    float time = Clock::Instance().Time();
    CHECK(!IsMusicHeard());
    CHECK(game.Text("Countdown") == "Reward in 8 s");
    CHECK(!game.TryClick("BtnUpgrade"));
    game.PressBack();
    CHECK(!game.Window(NoticeController::Path));
    CHECK(Clock::Instance().Time() == time);
    game.SkipSeconds(100);
    HouseFilms::Watch(game);
    CHECK(answers == 1);
    CHECK(!HouseAds::Instance().IsShowing());  // the return leads into no interstitial
    CHECK(!adverts.TakeSpecialOrder());

    HouseFilms::Load(game);
    REQUIRE(adverts.TryShowRewardedVideo(eAdReward::Free, nullptr));
    HouseFilms::Watch(game);
    CHECK(answers == 1);

    HouseFilms::Load(game);
    game.ExpectError("the feature fails");
    adverts.TryShowRewardedVideo(eAdReward::Free, [](bool, auto&) { throw std::runtime_error("the feature fails"); });
    HouseFilms::Watch(game);
    CHECK(IsMusicHeard());

    HouseFilms::Load(game);
    Ferrunkit::Network::API::DeviceNetwork::Instance().Status = Ferrunkit::Network::API::DeviceNetwork::None;
    CHECK(game.RunUntil([] { return !AdLogicManager::IsRewardVideoReady(); }));
}

TEST_CASE("an interstitial greets a player who was away for long, unless the game has sent them away") {
    TestGame game({.Prepare = [] { StraightToLevel::Prepare(11020); }});
    HouseAds& films = HouseAds::Instance();
    films.Fills = true;
    auto comesAfter = [&](int secondsAway) {
        REQUIRE(game.RunUntil(&AdLogicManager::IsInterstitialReady));
        World::Instance().TellPause(true);
        game.SkipSeconds(secondsAway);
        World::Instance().TellPause(false);
        return films.IsShowing();
    };
    CHECK(!comesAfter(20));
    AdLogicManager::Instance().SetSpecialOrder();
    CHECK(!comesAfter(40));
    REQUIRE(comesAfter(40));
    HouseFilms::CloseEarly(game);
    CHECK(IsMusicHeard());
    CHECK(!comesAfter(1000));  // its cooldown

    films.Displays = false;
    REQUIRE(comesAfter(1000));
    game.Frames(4);
    CHECK(IsMusicHeard());
    AdLogicManager::Instance().TakeSpecialOrder();
    CHECK(!comesAfter(2000));  // two a day
    CHECK(comesAfter(86'400));
}

TEST_CASE("a film lies between a won level and home, where music and buttons work afterwards") {
    TestLevel game(11016);
    AdsGiftModel::Instance().ReallyShowUIAdsGift();  // a chest that is due would take the film's place
    HouseFilms::Load(game);
    REQUIRE(game.RunUntil(&AdLogicManager::IsInterstitialReady));
    WinWithCoins(game);
    game.Click("ContinueButton");
    REQUIRE(game.RunUntil([] { return HouseAds::Instance().IsShowing(); }));
    game.Run(6);
    CHECK(Clock::Instance().Scale() == 0);
    HouseFilms::Watch(game);
    CHECK(Clock::Instance().Scale() == 1);
    REQUIRE(game.RunToHome());
    game.SeeWhatIsDue();
    CHECK(IsMusicHeard());
    CHECK(game.TryClick("BtnUpgrade", 5));
}

TEST_CASE("who leaves the window while a film runs is left in silence, and hears the music afterwards") {
    TestGame game({.Prepare = [] { StraightToLevel::Prepare(11020); }});
    auto isHeard = [] {
        auto sources = Ferrunkit::Audio::AudioManager::Instance().Host().GetAll<AudioSource>();
        return std::ranges::any_of(sources, [](auto& source) { return source->IsPlaying(); });
    };
    // A film begins and ends, the player looks at another window and back, and minimises this one and restores it.
    for (const char* steps : {"film other end back", "film minimise end restore", "film minimise restore end",
                              "film other minimise end restore back", "film other minimise back restore end",
                              "other minimise film end back restore", "other film minimise restore end back"}) {
        CAPTURE(steps);
        HouseFilms::Load(game);
        REQUIRE((isHeard() && IsMusicHeard()));
        std::istringstream list(steps);
        for (std::string step; list >> step;) {
            constexpr float LongerThanAnyFilm = 20;
            CAPTURE(step);
            if (step == "film") REQUIRE(AdLogicManager::Instance().TryShowRewardedVideo(eAdReward::Free, nullptr));
            if (step == "end") game.Run(LongerThanAnyFilm);
            if (step == "other" || step == "back") World::Instance().TellFocus(step == "back");
            if (step == "minimise" || step == "restore") Screen::Instance().Minimise(step == "minimise");
            game.Run(1);
            if (Screen::Instance().IsMinimised()) CHECK_FALSE(isHeard());
        }
        game.Run(1);
        CHECK((isHeard() && IsMusicHeard()));
    }
}
