#include "events/specialoffers/OfferGame.h"
#include "events/specialoffers/Triggers.h"
#include "net/account/ProfileSync.h"
#include "player/wallet/HotelCoinModel.h"
#include "save/StorageManager.h"
#include "services/store/StoreModel.h"

namespace {

using SpecialOffer::SpecialOfferType;
constexpr int64_t OfferHour = OfferGame::Hour, OfferDay = OfferGame::Day;

// So many seconds pass with the game closed; then it is started, and the player does something.
struct OfferStep {
    const char* What;
    int64_t Away = 0;
    int Wins = 0, LosesThrice = 0, Buys = 0;  // a level, a level, a product
    int64_t ThenWaits = 0;                    // with the game running
    int ThenWins = 0;
    const char* OnSale = "";
};

void Play(OfferGame& game, std::initializer_list<OfferStep> steps) {
    for (const OfferStep& step : steps) {
        INFO(std::string(step.What));
        game.Restart(step.Away);
        if (step.Wins) game.EndLevel(step.Wins, true);
        for (int defeat = 0; step.LosesThrice && defeat < 3; ++defeat) game.EndLevel(step.LosesThrice, false);
        if (step.Buys) game.Offers().OnPurchaseSuccess(*StoreModel::GetShopConfigById(step.Buys));
        if (step.ThenWaits) game.SkipSeconds(step.ThenWaits);
        game.Frames(2);
        if (step.ThenWins) game.EndLevel(step.ThenWins, true);
        CHECK(game.OnSale() == step.OnSale);
    }
}

}  // namespace

TEST_CASE("offers come, move on, rest and go by the clock, whenever the game is restarted") {
    OfferGame game;
    Play(game,
         {
             {.What = "the level's pack comes", .Wins = 11026, .OnSale = "2"},
             {.What = "it lasts twelve hours", .Away = 11 * OfferHour, .OnSale = "2"},
             {.What = "after a purchase the chain cools", .Buys = 12, .ThenWaits = OfferHour - 60, .ThenWins = 11027},
             {.What = "a restart offers it again", .OnSale = "2"},
             {.What = "once cool, a win brings the next",
              .Buys = 12,
              .ThenWaits = OfferHour,
              .ThenWins = 11028,
              .OnSale = "3"},
             {.What = "missed while away: the type rests", .Away = 35 * OfferHour, .Wins = 12007},
             {.What = "for a day from the sale's end", .Away = OfferHour + 60, .Wins = 12007, .OnSale = "2"},
             {.What = "missed in play: it rests too", .ThenWaits = 12 * OfferHour, .ThenWins = 13007},
             {.What = "the fourth day has its own offer", .Away = 14 * OfferHour, .OnSale = "9"},
             {.What = "which comes once", .Away = OfferDay + 60},
         });
}

TEST_CASE("three defeats bring help, and coins to a player who is short of them") {
    OfferGame game(12005);
    auto setCoins = [](int coins) { HotelCoinModel::Instance().SetCoin(coins); };
    setCoins(1'000'000);
    for (bool isWin : {false, false, true, false, false}) game.EndLevel(12005, isWin);
    CHECK(game.OnSale() == "");
    Play(game, {{.What = "the third in a row", .LosesThrice = 12005, .OnSale = "6"}});

    game.Offers().OnPurchaseSuccess(*StoreModel::GetShopConfigById(103));
    game.SkipSeconds(OfferHour);
    setCoins(0);
    for (int defeat = 0; defeat < 3; ++defeat) game.EndLevel(12005, false);
    CHECK(game.OnSale() == "5");
    setCoins(1'000'000);
    Play(game, {{.What = "it stays the one with coins", .OnSale = "5"},
                {.What = "the last one ends its chain", .Buys = 102},
                {.What = "without a rest", .LosesThrice = 12005, .OnSale = "6"}});
}

TEST_CASE("which moment a chain waits for") {
    using enum SpecialOfferType;
    struct Case {
        SpecialOfferType Type;
        int TriggerType, TriggerLevel, TriggerParam;
        SpecialOffer::Condition Moment;
        bool Fits, IsExtreme = false;
    };
    auto won = [](int next) { return SpecialOffer::Condition{.isWin = true, .Id = next}; };
    auto lost = [](int next, int times) { return SpecialOffer::Condition{.Id = next, .args = times}; };
    const Case cases[] = {
        {NewPlayer, 11006, 0, 0, won(11006), true},
        {NewPlayer, 11006, 0, 0, lost(11006, 1), false},
        {Level, -1, 8, 0, won(11008), true},
        {Level, -1, 8, 0, won(13008), false},
        {Level, 1, 8, 0, won(11008), false},
        {Level, 1, 8, 0, won(13008), true},
        {Level, 2, 8, 0, won(13008), false},
        {Level, 2, 8, 0, won(22008), true},
        {Level, 2, 8, 0, won(22009), false},
        {NormalLevelFailed, 2, 0, 3, lost(22004, 3), true},
        {NormalLevelFailed, 2, 0, 3, lost(22004, 4), false},
        {NormalLevelFailed, 2, 0, 3, lost(22004, 3), false, true},
        {NormalLevelFailed, -1, 0, 0, lost(11004, 7), true},
        {NormalLevelFailed, -1, 0, 0, lost(21004, 7), false},
        {SpecialLevelFailed, 2, 0, 3, lost(22004, 3), false},
        {SpecialLevelFailed, 2, 0, 3, lost(22004, 3), true, true},
        {NewCreatePlayer, 3600, 0, 0, {}, true},
        {NewCreatePlayer, 3600, 7000, 0, {}, false},
        {NewCreatePlayer, 7400, 0, 0, {}, false},
        {NewCreatePlayer, -1, 0, 0, {}, false},
    };
    TestGame game;
    Save::Common().InstalledAt = Save::Common().InstalledAt - 7200'000;
    for (const Case& one : cases) {
        CAPTURE(&one - cases);
        ClientMgr::Instance().CurMapMode = one.IsExtreme ? eMapMode::Extreme : eMapMode::Main;
        SpecialOffer::BundleChain rule{.OfferType = int(one.Type),
                                       .TriggerType = one.TriggerType,
                                       .TriggerLevel = one.TriggerLevel,
                                       .TriggerParam = one.TriggerParam};
        CHECK(IsTriggered(rule, one.Moment, *Save::Hotel().SpecialOfferData[int(one.Type)]) == one.Fits);
    }
}

TEST_CASE("saved chains that are unknown or there twice are dropped, and a save from elsewhere brings its own") {
    OfferGame game;
    std::string withoutOffers = StorageManager::Instance().ToJson();
    game.EndLevel(11026, true);
    auto chains = []() -> auto& { return Save::Hotel().SpecialOfferData[int(SpecialOfferType::Level)]->Chains; };
    for (int id : {2, 999}) {
        auto record = Shared<StorageSpecialOfferChainData>::New();
        record->ChainId = id;
        record->Index = 1;
        record->BundleStartTime = chains()[0]->BundleStartTime.Get();
        chains().Add(record);
    }
    game.ExpectError("链数据缺失");
    game.Restart();
    CHECK(game.OnSale() == "3");
    CHECK(chains().size() == 1);

    REQUIRE(StorageManager::Instance().Replace(withoutOffers, 0));
    Ferrunkit::EventManager::Instance().Trigger<Ferrunkit::SDKEvents::ProfileReplacedEvent>().Data(false).Trigger();
    game.Run(1);
    CHECK(game.OnSale() == "");
    CHECK_FALSE(game.Find("3_HotelSpecialOfferButton"));
    game.EndLevel(11026, true);
    CHECK(chains().size() == 1);
}
