#include "TestOffers.h"
#include "config/home_tables/DataVisiter.h"
#include "debug/StraightToLevel.h"
#include "events/dailybonus/DailyBonusModel.h"
#include "events/dailybonus/UIDailyBonusOp.h"
#include "player/fashion/HotelFashionModel.h"
#include "ui/redpoints/RedPointCenter.h"

namespace {

using SignIn = DailyBonus::DailyBonusModel;
using TestOffers::Diamonds;
using TestOffers::Picture;

constexpr int ShowroomCoins = 161, FirstPhoto = 100, Invitations = 4001;

struct SignInGame : TestGame {
    explicit SignInGame(
        std::function<void()> prepare = [] {}, int level = 11012)
        : TestGame({.Prepare = [=] { Prepare(level, prepare); },
                    .BeforeEachStart = [] { SignIn::Instance().PopsAtHome = true; }}) {}

    static void Prepare(int level, const std::function<void()>& more) {
        REQUIRE(StraightToLevel::Prepare(level));
        more();
    }

    static bool IsOpen() { return bool(Window(UINameConst::Day30UIOp)); }
    static bool IsLit() { return Tamberlo::RedPointCenter::Instance().Get("menu.dailybonus") > 0; }

    // Taps through boxes and outfits, claims what there is, and leaves. Answers how many outfits were shown.
    int PlayThrough() {
        int outfits = 0;
        Ref<UIWindow> shown;
        RunUntil(&IsOpen, 3);
        for (int tries = 0; IsOpen() && tries < 60; ++tries) {
            auto outfit = Window(UINameConst::UIPurchaseFashion);
            outfits += outfit && std::exchange(shown, outfit) != outfit;
            if (!TryClick("Button/NextButton") && !TryClick("BGGroup/CloseButton")) TapAt({20, 20});
            Run(0.4);
        }
        REQUIRE_FALSE(IsOpen());
        return outfits;
    }
};

void CheckWeekBeginsAnew(SignInGame& game) {
    DailyBonus::UIDailyBonusOp::Open();
    for (const char* day : {"Day1", "Day7"}) CHECK_FALSE(game.Find(Format("{0}/Day/daycomplete", day)));
    game.PlayThrough();
}

int PriceOfShowroom() {
    int sum = 0;
    for (const auto& style : DataVisiter::Instance().GetRoomItemConfig()) {
        if (style->Item_Price.starts_with(Format("{0},", ShowroomCoins)))
            sum += ItemData::Parse(style->Item_Price).Count;
    }
    REQUIRE(sum > 0);
    return sum;
}

}  // namespace

TEST_CASE("the sign-in comes by itself once a day from its level on, and holds the player until they claim") {
    {
        SignInGame early([] {}, 11004);
        CHECK_FALSE(early.RunUntil(&SignInGame::IsOpen, 2));
        CHECK_FALSE(early.IsLit());
    }
    SignInGame game;
    const int diamonds = Diamonds();
    REQUIRE(game.RunUntil([&] { return game.IsOpen() && game.Find("Button/NextButton"); }));
    CHECK(game.IsLit());
    CHECK(game.Find("Day1/Day/Current"));
    CHECK_FALSE(game.Find("BGGroup/CloseButton"));
    CHECK(game.Text("Tip/BG/Text") == Localized("UI_dailybonus_skin", 6));
    game.Click("Node04");
    game.Run(0.4);
    CHECK(game.Text("BubbleGroup/TitleText") == Localized("UI_dailybonus_tips", 29));
    Picture(game, "sign_in");
    game.PlayThrough();
    CHECK(Diamonds() == diamonds + 3);
    CHECK_FALSE(game.IsLit());

    game.Restart();
    CHECK_FALSE(game.RunUntil(&SignInGame::IsOpen, 2));
    game.Click("IntegrationButton");
    game.Click("IntegrationUI/DailyBonus");
    game.Run(1);
    CHECK(game.Find("Day1/Day/daycomplete"));
    CHECK_FALSE(game.Find("Button/NextButton"));
    game.PlayThrough();
    CHECK(SignIn::GiftProgress() == 1);
    game.SkipDays(1);
    CHECK(game.IsLit());
}

TEST_CASE("a month of sign-ins goes round both loops and brings each outfit once") {
    SignInGame game;
    const int diamonds = Diamonds();
    std::vector<int> outfitDays;
    for (int day = 1; day <= 31; ++day) {
        CAPTURE(day);
        if (day > 1) {
            game.SkipDays(day == 5 ? 3 : 1);
            DailyBonus::UIDailyBonusOp::Open();  // as by the button, without home's queue
        }
        if (day == 19) {
            game.Run(3);
            Picture(game, "sign_in_later");
        }
        outfitDays.insert(outfitDays.end(), size_t(game.PlayThrough()), day);
        CHECK(SignIn::Count() == (day - 1) % 7 + 1);
        CHECK(SignIn::GiftProgress() == (day - 1) % 30 + 1);
        if (day == 7) CheckWeekBeginsAnew(game);
        if (day == 15) CHECK(TestOffers::Owned(ShowroomCoins) + FirstPhoto >= PriceOfShowroom());
    }
    constexpr int firstWeek = 23, laterWeek = 20, lastDays = 3, boxes = 120;
    CHECK(Diamonds() == diamonds + firstWeek + 3 * laterWeek + lastDays + boxes);
    CHECK(TestOffers::Owned(Invitations) >= 15 + 25);  // the clown and the ranger
    CHECK(outfitDays == std::vector{7, 14});
    CHECK(HotelFashionModel::Instance().IsOwned(103));
    CHECK(HotelFashionModel::Instance().IsOwned(104));
    game.Restart();
    CHECK(SignIn::Instance().SubModules().empty());
}

TEST_CASE("who owns an outfit of the sign-in gets diamonds for it") {
    constexpr int holidayShirt = 2102, worth = 25, firstDay = 3;
    SignInGame game([] { HotelItemModel::Instance().AddItem(holidayShirt, 1, {}, false, nullptr, false); });
    const int diamonds = Diamonds();
    REQUIRE(game.RunUntil(&SignInGame::IsOpen));
    SignIn::Instance().SubModules().at(0)->Storage()->CurSignTally = 7;
    CHECK(game.PlayThrough() == 0);
    CHECK(Diamonds() == diamonds + firstDay + worth);
}

TEST_CASE("a power cut at any moment of a sign-in pays it once") {
    int steps = 0, worth = 3;
    SUBCASE("the very first") {}
    SUBCASE("with the first box") { steps = 1, worth = 3 + 10; }
    SignInGame game([=] { Save::Hotel().Day30GiftProgress = steps; });
    const int diamonds = Diamonds();
    auto goOn = [&] {
        game.PlayThrough();
        CHECK(Diamonds() == diamonds + worth);
        CHECK(SignIn::Count() == 1);
        CHECK(SignIn::GiftProgress() == steps + 1);
        CHECK(SignIn::Instance().SubModules().at(0)->CurSignTally() == 1);
    };
    CHECK(game.CutOffAtEverySave([&] { game.PlayThrough(); }, goOn) >= 2);
}

TEST_CASE("an older save gets the second day's reward and box once, and today's claim after them") {
    SignInGame game([] {
        Save::Hotel().Day30count = 3;
        Save::Hotel().Day30GiftProgress = 5;
    });
    const int diamonds = Diamonds(), coins = TestOffers::Owned(102);
    game.PlayThrough();
    CHECK(TestOffers::Owned(102) == coins + 100);
    CHECK(Diamonds() == diamonds + 10 + 5);
    CHECK(SignIn::Count() == 4);
    CHECK(SignIn::GiftProgress() == 5);
    CHECK(Save::Hotel().Day30Get2DayClaim == 2);
    CHECK(Save::Hotel().Day30Get2DayGift == 2);
}

TEST_CASE("a board of an unknown kind stays in the save") {
    SignInGame game([] {}, 11004);
    auto record = DailyBonus::ISignBonusSubModule::Record::New();
    record->SubModuleType = "Later";
    Save::Hotel().SubSignBonus.Add(record);
    game.ExpectError("Type Later");
    game.Restart();
    CHECK(SignIn::Instance().SubModules().size() == 1);
    CHECK(Save::Hotel().SubSignBonus.size() == 2);
}
