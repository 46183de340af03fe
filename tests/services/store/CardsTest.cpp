#include "TestOffers.h"
#include "debug/StraightToLevel.h"
#include "debug/cheats/DebugModel.h"
#include "services/store/StoreModel.h"
#include "services/store/cards/CardWindow.h"
#include "services/store/cards/PrivilegeCardModel.h"

namespace {

using namespace TestOffers;

constexpr uint64_t DayLength = 86'400'000;

struct CardHolder : TestGame {
    explicit CardHolder(int level = 11016, bool hasSeenPopup = true)
        : TestGame({.Prepare = [=] { Begin(level, hasSeenPopup); },
                    .BeforeEachStart = [] { Cards().ShowsAtHome = true; }}) {}

    static void Begin(int level, bool hasSeenPopup) {
        StraightToLevel::Prepare(level);
        Record().TaskPopTime = hasSeenPopup ? 1 : 0;
    }
    static PrivilegeCardModel& Cards() { return PrivilegeCardModel::Instance(); }
    static StorageEventPrivilegeCard& Record() { return PrivilegeCardModel::GetData(); }
    static std::string Button(const PaidCard& card, const std::string& name) {
        return std::string(card.Name) + "/ButtonGroup/" + name;
    }
    bool IsLit() {
        Run(1.2);
        return bool(Find("UIPrivilegeCardButton/Reminder"));
    }
};

}  // namespace

TEST_CASE("however the purchase of a card ends, one that is paid arrives once, and no other card with it") {
    CardHolder game;
    const std::pair<const PaidCard*, int> cards[] = {
        {&PaidCard::Monthly, 100}, {&PaidCard::Weekly, 40}, {&PaidCard::Permanent, 200}};
    for (auto [card, reward] : cards) {
        for (Payment payment : AllPayments) {
            if (card != &PaidCard::Monthly && (payment == Payment::Late || payment == Payment::Never)) continue;
            INFO(std::string(card->Name) << ", outcome " << int(payment));
            game.Cards().Debug_Close();
            game.Record().TaskPopTime = 1;
            int diamonds = Diamonds();
            if (card->Expires) {
                game.Click("UIPrivilegeCardButton");
            } else {
                game.Cards().Debug_OpenUIPrivilegeCard();
            }
            game.Click(game.Button(*card, "BuyButton"));
            Pay(game, payment, [&] {
                if (payment == Payment::Late) game.Click("Root/CloseButton");
            });
            game.Run(2);
            CHECK(Diamonds() - diamonds == (IsPaid(payment) ? reward : 0));
            for (auto [other, _] : cards) CHECK(other->IsActive() == (other == card && IsPaid(payment)));
            if (!CardWindow::IsAnyOpen()) continue;
            CHECK(game.Find(game.Button(*card, IsPaid(payment) ? "GetButton" : "BuyButton")));
            game.Click("Root/CloseButton");
            game.Run(0.5);
        }
    }
}

TEST_CASE("a card runs for its calendar days, pays once on each, and ends with the claim of the last") {
    CardHolder game;
    const uint64_t now = game.Cards().GetLastSyncServerTime(), midnight = now - now % DayLength;
    for (auto [card, days] : {std::pair{&PaidCard::Monthly, 30}, {&PaidCard::Weekly, 7}, {&PaidCard::Permanent, 99}}) {
        const bool lasts = !card->Expires;
        auto ago = [&](int count) { return midnight - uint64_t(count) * DayLength; };
        const struct {
            const char* What;
            uint64_t Bought, Claimed;
            bool IsActive, CanClaim;
            int Left;
            bool IsActiveAfterClaim;
        } cases[] = {
            {"never bought", 0, 0, false, false, days, false},
            {"bought today", midnight, 0, true, true, days, true},
            {"bought a moment before midnight", midnight - 1, midnight - 1, true, true, days - 1, true},
            {"claimed today", ago(2), midnight, true, false, days - 2, true},
            {"days were missed", ago(5), ago(5), true, true, days - 5, true},
            {"the last day", ago(days - 1), ago(1), true, true, 1, lasts},
            {"the day after", ago(days), ago(2), lasts, lasts, days, lasts},
            {"bought in the future", now + DayLength, 0, lasts, lasts, days, lasts},
        };
        for (const auto& one : cases) {
            INFO(std::string(card->Name) << ": " << std::string(one.What));
            game.Record().*card->BuyTime = one.Bought;
            game.Record().*card->RewardTime = one.Claimed;
            CHECK(card->IsActive() == one.IsActive);
            CHECK(card->GetDailyRewardDone() == (one.IsActive && !one.CanClaim));
            if (card->Expires) CHECK(card->GetLeftTime() == one.Left);
            int diamonds = Diamonds();
            CHECK(card->GetDailyReward() == one.CanClaim);
            CHECK_FALSE(card->GetDailyReward());
            CHECK(Diamonds() - diamonds == (one.CanClaim ? card->DailyReward()[0].Count : 0));
            CHECK(card->IsActive() == one.IsActiveAfterClaim);
        }
    }
}

TEST_CASE("a card that is paid while it runs loses none of its days") {
    CardHolder game;
    const PaidCard& card = PaidCard::Weekly;
    const int before = Diamonds();
    card.Get(ItemChangeReason::Iap);
    for (int day = 0; day < 20; ++day) {
        game.Cards().DebugSetDayOffset(day);
        card.GetDailyReward();
        if (day == 2) card.Get(ItemChangeReason::Iap);
    }
    CHECK(Diamonds() - before == 2 * (card.PurchaseReward()[0].Count + 7 * card.DailyReward()[0].Count));
}

TEST_CASE("the window shows what cards bring, takes the day's claim, and follows into the next day") {
    CardHolder game;
    Picture(game, "cards_home");
    game.Click("UIPrivilegeCardButton");
    game.Run(1);
    Picture(game, "cards");
    CHECK(game.Text("Monthly/Diamond/Count") == "x100");
    CHECK(game.Text("Monthly/ContentGroup/Boosts/ItemLife") == "30min");
    CHECK_FALSE(game.Find("Weekly/ContentGroup/Boosts/ItemLife"));
    CHECK(game.Text(game.Button(PaidCard::Weekly, "BuyButton")) == "$4.99");

    PaidCard::Monthly.Get(ItemChangeReason::Iap);
    game.Run(2);
    int diamonds = Diamonds();
    game.Click(game.Button(PaidCard::Monthly, "GetButton"));
    game.Run(0.6);
    Picture(game, "cards_flight");
    CHECK(Diamonds() == diamonds + 15);
    game.Run(2);
    CHECK(game.Find(game.Button(PaidCard::Monthly, "DoneButton")));
    CHECK_FALSE(game.Find(game.Button(PaidCard::Monthly, "GetButton")));

    REQUIRE(RunCheat("Privilege cards/时间偏移(day)", "1"));
    game.Run(0.5);
    CHECK(game.Find(game.Button(PaidCard::Monthly, "GetButton")));
    CHECK(game.Text("Monthly/RemainingTime") == "29 days");
    CheckRefusedOffline(game, game.Button(PaidCard::Weekly, "BuyButton"));
    game.Click("Root/CloseButton");

    PaidCard::Permanent.Get(ItemChangeReason::Iap);
    game.Click("UIPrivilegeCardButton");
    game.Run(1);
    Picture(game, "cards_permanent");
    CHECK(game.Window(UIPrivilegeCard::Path));
    CHECK_FALSE(game.Find("UIPrivilegeCardButton/BG"));
}

TEST_CASE("the cards' free gift goes round its list, rests in between, and is kept though its chest is never closed") {
    CardHolder game;
    const std::string claim = "FreeGift/ButtonGroup/GetButton";
    int diamonds = Diamonds(), shoes = Owned(601);
    CHECK(game.IsLit());
    game.Click("UIPrivilegeCardButton");
    game.Click(claim);
    game.Run(0.5);
    CloseChest(game);
    CHECK(game.Text("CDButton").starts_with("07:59"));
    CHECK_FALSE(game.Find(claim));
    game.Click("Root/CloseButton");
    CHECK_FALSE(game.IsLit());

    for (int round = 0; round < 3; ++round) {
        game.Restart(8 * 3600);
        CHECK(game.IsLit());
        game.Click("UIPrivilegeCardButton");
        game.Click(claim);
        game.Frames(2);
    }
    game.Restart();
    CHECK_FALSE(game.Cards().FreeGiftCardCanGet());
    CHECK(Diamonds() == diamonds + 2);
    CHECK(Owned(601) == shoes + 1);
}

TEST_CASE("the cards come with their level, and pop up once") {
    SUBCASE("too early") {
        CardHolder game(11015, false);
        game.Run(3);
        CHECK_FALSE(game.Find("UIPrivilegeCardButton"));
        CHECK_FALSE(CardWindow::IsAnyOpen());
    }
    SUBCASE("far enough") {
        CardHolder game(11016, false);
        REQUIRE(game.RunUntil(&CardWindow::IsAnyOpen));
        game.Restart();
        CHECK_FALSE(game.RunUntil(&CardWindow::IsAnyOpen, 5));
    }
    SUBCASE("also to a player who has opened them by their button") {
        CardHolder game;
        game.Record().TaskPopTime = 0;
        game.Click("UIPrivilegeCardButton");
        game.Click("Root/CloseButton");
        game.Restart();
        CHECK(game.RunUntil(&CardWindow::IsAnyOpen));
    }
}

TEST_CASE("a paid product that nothing grants is an error, and the player is told where to turn") {
    CardHolder game;
    const auto product = StoreModel::GetShopConfigById(PaidCard::Weekly.ShopId());
    SUBCASE("its type has no grant") {
        product->ProductType = 999;
        game.ExpectError("nothing grants its type 999");
    }
    SUBCASE("its grant fails") {
        using Tables = Tamberlo::ConfigHub::PrivilegeCard::PrivilegeCardConfigManager;
        Tables::Instance().GetConfig<PaidCard::Base>().clear();
        game.ExpectError("the card Weekly has no row");
    }
    StoreModel::Instance().Purchase(product->Id);
    Pay(game);
    CloseNotice(game, "UI_notice_order_resend_contactus");
}
