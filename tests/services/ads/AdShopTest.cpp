#include "TestAds.h"
#include "TestOffers.h"
#include "events/EventLevels.h"
#include "guide/HotelWorldGuideManager.h"
#include "services/ads/shop/UIRvShopMain.h"
#include "ui/redpoints/RedPointCenter.h"

namespace {

using TestOffers::Owned;
using TestOffers::Picture;
using Cinema = RVShop::RvShopModel;
constexpr int Shoes = 601, ShoesSlot = 3;

struct CinemaGame : TestGame {
    explicit CinemaGame(int level = 11012)
        : TestGame({.Prepare = [=] { REQUIRE(StraightToLevel::Prepare(level)); },
                    .BeforeEachStart = [] { Cinema::Instance().LaunchesAtHome = true; }}) {
        Run(2);
    }

    void Open() {
        Click("UIEntrance");
        Run(0.6);
        REQUIRE(RVShop::UIRvShopMain::Instance());
    }

    void Close() {
        Click("TopGroup/CloseButton");
        Run(0.6);
    }

    static bool IsLit() { return Tamberlo::RedPointCenter::Instance().Get("RvShop") > 0; }
    static auto& Tables() { return Tamberlo::ConfigHub::RvShop::RvShopConfigManager::Instance(); }
};

}  // namespace

TEST_CASE("the advert shop opens at its level, and fills up at midnight before the player's eyes") {
    {
        CinemaGame early(11005);
        CHECK_FALSE(Cinema::IsLaunched());
    }
    CinemaGame game;
    CHECK(game.IsLit());
    game.Open();
    CHECK(game.Text("RVItem1/BuyButton") == Localized("UI_adstask_button_02"));
    Videos videos;
    game.Run(1.1);
    CHECK(game.Text("RVItem1/BuyButton") == Localized("UI_button_watch"));

    const int shoes = Owned(Shoes);
    for (bool watched : {true, false, true}) {
        game.Click("RVItem1/BuyButton");
        game.Frames(3);
        videos.End(watched);
        game.Run(1.5);
    }
    CHECK(Owned(Shoes) == shoes + 2);
    CHECK(game.Text("RVItem1/ItemBase") == "2 / 2");
    CHECK(game.Find("RVItem1/NotBuyButton"));
    CHECK_FALSE(Cinema::GainRvShopReward(ShoesSlot));
    game.Click("RVItem3/ItemIcon");
    game.Run(0.3);
    CHECK(game.Find("RVItem3/Tips"));
    Picture(game, "cinema");
    game.Run(3);
    CHECK_FALSE(game.Find("RVItem3/Tips"));
    game.Close();
    CHECK_FALSE(game.IsLit());

    game.Open();
    game.SkipSeconds(Cinema::SecondsToRefresh() - 3);
    CHECK(game.Text("RVItem1/ItemBase") == "2 / 2");
    game.Run(5);
    CHECK(game.Text("RVItem1/ItemBase") == "0 / 2");
    CHECK(Cinema::Storage().SlotTallyMap[ShoesSlot] == 2);
    CHECK(game.Text("TimerGroup/TimerText").starts_with("23:59"));
}

TEST_CASE("a video in the advert shop pays once, whatever its window is doing") {
    CinemaGame game;
    Videos videos;
    game.Open();
    const int shoes = Owned(Shoes);
    game.Click("RVItem1/BuyButton");
    game.Frames(3);

    SUBCASE("no other starts while its claim plays") {
        videos.End(true);
        game.Tap(*game.Find("RVItem2/BuyButton"));
        game.Frames(5);
        CHECK(videos.Shown() == 1);
    }
    SUBCASE("the window has gone") {
        game.Close();
        videos.End(true);
    }
    SUBCASE("the power fails") {
        videos.End(true);
        game.CutOff();
    }
    game.Run(2);
    CHECK(Owned(Shoes) == shoes + 1);
    CHECK(Cinema::GetSlotInfo(ShoesSlot)->GotCount == 1);
}

TEST_CASE("the pass empties a slot at once, and lasts its days from the one on which it is paid") {
    CinemaGame game;
    game.Open();
    game.Click("Privilege/BuyButton");
    Pay(game);
    CHECK(game.Find("Privilege/BoughtButton"));
    CHECK(game.Text("FirstIItem/BuyButton") == Localized("UI_button_claim_text"));

    const int diamonds = TestOffers::Diamonds();
    game.Click("FirstIItem/BuyButton");
    game.Run(0.9);
    CHECK(game.Text("FirstIItem/Diamond") == "x6");
    CHECK(TestOffers::Diamonds() == diamonds + 6);
    game.Run(1.5);
    TestOffers::CloseChest(game);
    CHECK(game.Find("FirstIItem/NotBuyButton"));
    Picture(game, "cinema_pass");
    game.Close();
    CHECK(game.IsLit());

    for (auto [away, isActive] : {std::pair{1, true}, {5, true}, {1, false}}) {
        game.Restart(away * 86'400);
        game.Run(1);
        CHECK(Cinema::VipFlag() == isActive);
    }
    game.SkipSeconds(Cinema::SecondsToRefresh() + 1);  // and the shop hasn't noticed
    Cinema::BuyVip();
    Pay(game);
    Cinema::TryRefresh();
    CHECK(Cinema::Storage().VipRemainderDays == 7);
}

TEST_CASE("extras are drawn from the band of each claim's number") {
    CinemaGame game;
    auto bands = game.Tables().GetConfig<Tamberlo::ConfigHub::RvShop::RandomReward>();
    *bands[0] = {1, 2, {1, 8}, {602, 604}, {1, 1}, {0, 1}};
    *bands[2] = {3, 2, {9, 9}, {605}, {1}, {1}};
    StorageRVShop& shop = Cinema::Storage();
    shop.CurUserGroupMappingId = 7;  // which has no slots of its own

    struct Case {
        bool HasPass;
        int Got, Tally;  // 0: none is stored
        int Diamonds, GotAfter, TallyAfter;
        std::vector<int> Extras;
    };
    for (const Case& one :
         {Case{false, 1, 7, 2, 2, 8, {604}}, Case{true, 1, 7, 4, 3, 10, {604, 605}}, Case{false, 2, 0, 2, 3, 3, {604}},
          Case{true, 2, 0, 2, 3, 3, {604, 604, 604}}, Case{false, 0, 11, 2, 1, 12, {}}}) {
        shop.VipFlag = one.HasPass;
        shop.SlotState.Set(1, one.Got);
        shop.SlotTallyMap.Clear();
        if (one.Tally) shop.SlotTallyMap.Set(1, one.Tally);
        const int diamonds = TestOffers::Diamonds();
        auto claim = Cinema::GainRvShopReward(1);
        std::vector<int> extras;
        for (ItemData extra : claim.value().AdditionRewardItems) extras.push_back(extra.Id);
        CHECK(extras == one.Extras);
        CHECK(TestOffers::Diamonds() == diamonds + one.Diamonds);
        CHECK(shop.SlotState[1] == one.GotAfter);
        CHECK(shop.SlotTallyMap[1] == one.TallyAfter);
    }
}

TEST_CASE("the guide of the advert shop shows its buttons without pressing them") {
    CinemaGame game;
    Videos videos;
    auto& guides = HotelWorldGuideManager::Instance();
    guides.OpenGuide = true;
    game.Open();
    for (auto target : {"Marquee", "FirstIItem/BuyButton", "Privilege/BuyButton", "Marquee"}) {
        game.Run(2);
        REQUIRE(guides.IsRunning());
        if (target == std::string("Privilege/BuyButton")) Picture(game, "cinema_guide");
        game.Tap(*game.Find(target));
    }
    game.Run(1);
    CHECK(guides.IsFinished(HotelWorldGuideStepEnum::WorldGuide_RvShop_2));
    CHECK(videos.Shown() == 0);
    CHECK_FALSE(game.Window(PaymentSheet::Path));
}
