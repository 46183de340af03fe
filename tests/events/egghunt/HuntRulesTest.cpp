#include "config/ConfigText.h"
#include "events/egghunt/HuntGame.h"
#include "events/egghunt/UIEasterBundle.h"
#include "events/egghunt/UIStoreBuy.h"
#include "player/wallet/Currencies.h"
#include "services/store/StoreModel.h"

using namespace TestHunt;

static std::string ShippedHuntWith(const std::string& from, const std::string& to) {
    std::string text = LoadText(Config::Easter2022ConfigManager::Path);
    size_t at = text.find(from);
    REQUIRE(at != text.npos);
    return text.replace(at, from.size(), to);
}

TEST_CASE("empty eggs spare novices and revives, and neither luck nor bad luck lasts") {
    HuntGame game;
    Model& hunt = game.Hunt();
    const Base& odds = hunt.Tables().GetConfigBase();
    int failures = 0, winsInRow = 0, failuresInRow = 0;
    for (int round = 1; round <= 500; ++round) {
        CAPTURE(round);
        game.Record().Progress = 1;
        hunt.BeginRound(TicketType::Egg);
        bool fails = game.Record().IsFaild;
        std::set<int> drawn{game.Record().NormalRewards[0], game.Record().GoldRewards[0], game.Record().GoldRewards[1]};
        CHECK(drawn.size() == 3);
        CHECK(hunt.Tables().GetPoolById(game.Record().NormalRewards[0])->PoolId == (fails ? 11 : 1));
        hunt.SettleRound();
        CHECK(hunt.Progress() == (fails ? 1 : 2));
        if (round <= odds.NoviceWinCount + 1) {
            CHECK(game.Record().FaildCount == 0);
            CHECK_FALSE(fails);
            continue;
        }
        winsInRow = fails ? 0 : winsInRow + 1;
        failuresInRow = fails ? failuresInRow + 1 : 0;
        CHECK(winsInRow <= odds.WinCount);
        CHECK(failuresInRow <= odds.FaildCount);
        if (!fails) continue;

        ++failures;
        ItemData missed = hunt.RoundRewards().front();
        game.Record().CumulativeRewards.Clear();
        hunt.BeginRound(TicketType::Revive);
        hunt.SettleRound();
        CHECK(game.Record().CumulativeRewards.Get(missed.Id) == missed.Count);
        CHECK(game.Record().FaildCount == failuresInRow);
    }
    CHECK(failures > 120);
    CHECK(failures < 200);
}

TEST_CASE("what a revive can still win is as likely as its weight says") {
    HuntGame game;
    game.StandAt(1);
    game.Hunt().Tables().GetPoolById(11)->Weight = 1'000'000;
    for (int round = 0; round < 10; ++round) {
        game.FixNextRound(true);
        game.Hunt().BeginRound(TicketType::Egg);
        CHECK(game.Record().NormalRewards[0] == 11);
        game.Hunt().SettleRound();
        game.Hunt().GiveUp();
        game.StandAt(1);
    }
}

TEST_CASE("tables with which the hunt couldn't be finished are refused") {
    HuntGame game;
    const std::pair<const char*, const char*> faults[] = {
        {R"("WinCount": 5)", R"("WinCount": 0)"}, {R"("Type": 2, "Price")", R"("Type": 3, "Price")"},
        {R"("Level":  7)", R"("Level":  6)"},     {R"("IdNormal": 2)", R"("IdNormal": 9)"},
        {R"("IdGold": 12)", R"("IdGold": 9)"},    {R"("ItemId": [101, 605, 6023])", R"("ItemId": [])"},
        {R"("BundleId": 3)", R"("BundleId": 4)"}};
    for (auto [from, to] : faults) {
        CAPTURE(to);
        std::string text = ShippedHuntWith(from, to);
        CHECK_THROWS_WITH(HuntTables::Read(text), doctest::Contains("don't fit"));
    }
}

TEST_CASE("a won level brings an egg ticket, a lost one none, and a new run begins without any") {
    using namespace EventLevels;
    HuntGame game;
    Enter(game);
    Lose(game);
    GoHome(game);
    CHECK(Owned(EggTicket) == 0);

    Enter(game);
    Win(game);
    CHECK(Owned(EggTicket) == 1);
    game.Run(4);
    CHECK(game.Text("UISchedule/Root/Text") == "Tickets: 1");
    game.Picture("result");
    GoHome(game);

    game.Restart();
    game.FetchList();
    CHECK(Owned(EggTicket) == 1);
    game.ToNextRound();
    CHECK(Owned(EggTicket) == 0);
}

TEST_CASE("what lies in the basket when the hunt ends comes home, unless the last egg was empty") {
    enum LastRound { Won, Failed, RevivePaid };
    for (LastRound last : {Won, Failed, RevivePaid}) {
        CAPTURE(last);
        HuntGame game;
        game.StandAt(10);
        game.FixNextRound(false);
        game.Hunt().BeginRound(TicketType::Egg);
        game.Hunt().Tables().GetPoolById(game.Record().NormalRewards[0])->ItemId = Diamond;  // coins would be exchanged
        const ItemData found = game.Hunt().RoundRewards().front();
        game.Hunt().SettleRound();
        if (last != Won) {
            game.FixNextRound(true);
            game.Hunt().BeginRound(TicketType::Egg);
            game.Hunt().SettleRound();
        }
        if (last == RevivePaid) game.Hunt().BeginRound(TicketType::Revive);
        game.Run(1.5);
        const int owned = Owned(found.Id);
        game.ToEnd();
        game.Restart();
        game.FetchList();
        game.Run(3);
        CHECK(Owned(found.Id) - owned == (last == Failed ? 0 : found.Count));
    }
}

TEST_CASE("the hunt's bundles are had in turn, and the last one is free") {
    HuntGame game;
    game.Enter();
    game.Click("GiftButton");
    game.Run(0.5);
    CHECK(game.Text("Bundle2/ButtonGroup/Lock").ends_with("4.99"));
    game.Picture("shop");
    game.Hunt().Purchase(3);
    CHECK(Owned(EggTicket) == 0);

    for (const char* slot : {"Bundle1", "Bundle2", "Bundle3"}) {
        game.Click(slot + std::string("/ButtonGroup/Normal"));
        if (slot != std::string("Bundle3")) Pay(game);
        game.Frames(3);
        TestOffers::CloseChest(game);
        CHECK(game.Find(slot + std::string("/ButtonGroup/Purchased")));
    }
    game.Click("UIEasterBundle/Root/CloseButton");
    CHECK(game.Text("Tickets1") == "20");
    CHECK(game.Text("Tickets2") == "2");
    game.Click("PlayButton");
}

TEST_CASE("a bundle of the hunt is granted whenever its payment arrives, and only then") {
    for (Payment payment : {Payment::Cancelled, Payment::AfterRestart}) {
        HuntGame game;
        UIEasterBundle::Open();
        game.Click("Bundle1/ButtonGroup/Normal");
        Pay(game, payment);
        game.FetchList();
        CHECK(Owned(EggTicket) == (IsPaid(payment) ? 5 : 0));
        CHECK(game.Record().BundleId == (IsPaid(payment) ? 2 : 1));
        if (!IsPaid(payment)) continue;

        game.Hunt().OnPurchase(*StoreModel::GetShopConfigById(32));  // once more, and without a note of it
        CHECK(Owned(EggTicket) == 10);
        CHECK(game.Hunt().GetBundleState(2) == EasterBundleState::Normal);
    }
}

TEST_CASE("the question for tickets is confirmed only with enough diamonds") {
    HuntGame game;
    for (int diamonds : {50, 49}) {
        bool isConfirmed = false;
        HotelDiamondModel::Instance().SetDiamondNumber(diamonds);
        UIStoreBuy::Open(HotelItemModel::GetItemSprite(EggTicket), 5, 50, "Tickets", "Five more eggs?",
                         [&] { isConfirmed = true; });
        game.Run(0.5);
        game.Picture("buy");
        game.Click("BtOk");
        game.Run(0.5);
        CHECK(isConfirmed == (diamonds == 50));
        CHECK(bool(game.Window(UIStoreBuy::Path)) != isConfirmed);
    }
}
