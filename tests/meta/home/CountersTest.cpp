/*
 * Runs a whole game per test and reads the counters of coins, energy and the like as text from the
 * screen. One test changes the stack of layouts that says which counters the bar shows; the others
 * change the wallet's models and let time pass, because the numbers count up or tick rather than
 * jump. The last two also make a set of counters under the root, as a window would hold them, and
 * watch how these share the work with the bar.
 */
#include "TestGame.h"
#include "engine/content/Template.h"
#include "meta/home/currency/UICurrencyController.h"
#include "meta/home/currency/UICurrencyGroupController.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"

using enum TopCurrencyType;

// The counters that are on the screen, by their first letters.
static std::string CountersSeen() {
    // The letters come in the order of this list, not in the order of asking, so an expected
    // string has to keep to E, C, D, S, T. The first pair is spelled out to give the list its
    // type; the others take it over.
    std::string seen;
    for (auto [type, letter] : {std::pair(Energy, 'E'), {Coin, 'C'}, {Diamond, 'D'}, {Star, 'S'}, {DecoCoin, 'T'}}) {
        if (UICurrencyGroupController::Instance()->ButtonOf(type)->IsActive()) seen += letter;
    }
    return seen;
}

// Serves as an owner by its address alone; the value isn't read.
static const int SomeWindow = 0;

// The steps build on each other, so their order matters. A layout that names no currency keeps
// those beneath it, Show drops what was pushed before, and a Pop with nothing left to take leaves
// the usual ECDS. TakeBack finds the owner's layout even under a later one: the Pop after it reads
// C, where a Star layout left in the stack would give S.
TEST_CASE("the bar shows what the latest layout asks for, also when a number changes at that moment") {
    struct {
        void (*Change)();
        const char* Seen;
    } steps[] = {
        {[] { CurrencyUtils::Push(Coin | Diamond); }, "CD"},
        {[] { CurrencyUtils::Push({.LayoutSortingOrder = 77}); }, "CD"},
        {[] { CurrencyUtils::Append(Star | DecoCoin); }, "CDST"},
        {[] { CurrencyUtils::Pop(); }, "CD"},
        {[] { CurrencyUtils::Show(Coin, true); }, "C"},
        {[] { CurrencyUtils::Pop(); }, "ECDS"},
        {[] { CurrencyUtils::Pop(); }, "ECDS"},
        {[] { CurrencyUtils::Show(Coin, true), CurrencyUtils::RefreshByLayoutInfoStack(); }, "C"},
        {[] { CurrencyUtils::Push({.CurrencyType = Star, .Owner = &SomeWindow}); }, "S"},
        {[] { CurrencyUtils::Push(Diamond), CurrencyUtils::TakeBack(&SomeWindow); }, "D"},
        {[] { CurrencyUtils::TakeBack(&SomeWindow); }, "D"},
        {[] { CurrencyUtils::Pop(); }, "C"},
        {[] { CurrencyUtils::Show(None); }, ""},
    };
    TestGame game;
    for (auto& step : steps) {
        // Gives the bar a number to count just before its layout changes, so that the two overlap
        // in every step.
        HotelCoinModel::Instance().AddCoin(10, {}, false);
        step.Change();
        game.Run(1.7);
        CHECK_MESSAGE(CountersSeen() == step.Seen, "step " << (&step - steps));
    }
}

// The coins are added without word to the bar, so it goes on showing the old number until it is
// made anew.
TEST_CASE("the bar counts to a gain when it is told of it, and the next bar counts on from there") {
    TestGame game;
    game.Run(1);
    int coins = HotelCoinModel::Instance().CoinNumber();
    // Tells how far the counter is from the coins at the beginning, whatever a new player starts
    // with.
    auto shown = [&] { return std::stoi(game.Text("CoinButton/Root/CountText")) - coins; };
    HotelCoinModel::Instance().AddCoin(1000, {}, false);
    StarModel::Instance().AddStar(12'000, {});
    game.Run(1);
    CHECK(shown() == 0);
    // The counter stops at 9999, though at least 12,000 stars are owned.
    CHECK(game.Text("StarButton/Root/CountText") == "9999");

    UIManager::Instance().CloseWindow(UINameConst::UICurrencyGroup, true);
    game.Frames(1);
    CurrencyUtils::Show(Coin, true);
    game.Run(0.25);
    // Caught on the way: after 0.25 s the new bar has left the old number, and after 0.55 s it has
    // reached the full 1000.
    CHECK(shown() > 0);
    game.Run(0.3);
    CHECK(shown() == 1000);
}

TEST_CASE("energy reads as a count or a clock, on the bar and in a window, and is refilled only when it isn't full") {
    TestGame game;
    auto& energy = HotelEnergyModel::Instance();
    Node& widget = UIRoot::LoadTemplet("TarvikUI/Common/Counters")->MakeIn(*UIRoot::Instance().mRoot);
    auto reads = [&](const std::string& beginning) {
        // The clock goes on during this wait, which is why the callers compare beginnings and not
        // whole texts.
        game.Run(1.2);
        CHECK(game.Text("UICurrencyGroup/Root/EnergyButton/Root/CountText").starts_with(beginning));
        CHECK(widget.Get<Label>("Root/EnergyButton/Root/CountText")->Text().starts_with(beginning));
    };
    reads("5/5");
    game.Click("UICurrencyGroup/Root/EnergyButton");
    CHECK(game.Text("Root/Bubble") == "Your energy is full. Time to play!");
    game.TapAt({600, 20});
    CHECK_FALSE(game.Find("Root/Bubble"));

    energy.SetEnergyUnlimitedTime(3'725'000, {});
    // 3,725,000 ms are 62 minutes and 5 seconds; after the wait of 1.2 s the seconds still begin
    // with 0.
    reads("62:0");
    game.SkipSeconds(3'725);
    reads("5/5");
    energy.CostEnergy(5, {});
    // With no energy left the counter shows the time to the next one. Two seconds are taken off
    // for the wait inside reads, so that the minute is the one that will be on the screen.
    reads(std::to_string((energy.LeftAutoAddEnergyTime() - 2000) / 60'000) + ":");
    energy.AddEnergy(2, {});
    reads("2/5");
    game.Click("UICurrencyGroup/Root/EnergyButton");
    CHECK(game.Window(UINameConst::PurchaseLifeUI));
}

TEST_CASE("counters inside of a window follow the wallet unless told not to, and take rewards while they are there") {
    TestGame game;
    Node& widget = UIRoot::LoadTemplet("TarvikUI/Common/Counters")->MakeIn(*UIRoot::Instance().mRoot);
    auto counters = widget.Get<UICurrencyController>();
    auto coins = [&] { return game.Run(0.4), game.Text("Counters/Root/CoinButton"); };
    HotelCoinModel::Instance().SetCoin(120);
    CHECK(coins() == "120");
    // While a window has a counter of coins, that one and not the bar's is given as the place for
    // them.
    CHECK(CurrencyUtils::GetTransform(Coin)->IsBelow(widget));
    CHECK(CurrencyUtils::GetCurrencyRect(Diamond));
    CHECK_FALSE(CurrencyUtils::GetCurrencyRect(DecoCoin));

    counters->DisableEvent = true;
    HotelCoinModel::Instance().SetCoin(999);
    CHECK(coins() == "120");
    counters->AddGoldNumAni(50);
    // The reward is added to the number on the counter, 120 + 50, and not to the 999 of the
    // wallet, which it wasn't told of.
    CHECK(coins() == "170");

    widget.DestroyNow();
    // Once the window's counters are gone, GetCurrencyRect finds nothing, whereas GetTransform
    // falls back to the bar.
    CHECK_FALSE(CurrencyUtils::GetCurrencyRect(Diamond));
    CHECK(CurrencyUtils::GetTransform(Coin)->IsBelow(CurrencyUtils::InsUi()->Host()));
}
