#include "TestPayments.h"
#include "events/EventLevels.h"
#include "events/passes/PassGame.h"
#include "player/wallet/HotelEnergyModel.h"

namespace {

using namespace BattlePass;

constexpr int GoldenPass = 1, HeadStart = 2, FinalSprint = 3, Tailwind = 4;
constexpr int NoOffer = BattlePassModel::NoOffer;

int MaxEnergy() { return HotelEnergyModel::Instance().MaxEnergy(); }

void GrantProduct(int bundle) {
    auto product = StoreModel::GetShopConfigById(PassGame::Pass().GetBundleInfo(bundle, false)->ShopItemId);
    StoreModel::Instance().ForRewards(*product, ItemChangeReason::Iap);
}

}  // namespace

TEST_CASE("the golden pass is granted once when it is paid, however the store answers") {
    for (Payment payment : {Payment::Paid, Payment::Cancelled, Payment::AfterRestart}) {
        INFO(int(payment));
        PassGame game;
        const int diamonds = game.Owned(game.Diamonds), energy = MaxEnergy();
        CHECK(game.BP().GetBundlePrice(HeadStart) == "$8.99");
        game.BP().Purchase(HeadStart);
        Pay(game, payment);
        game.Resume();
        CHECK(game.BP().IsGolden() == IsPaid(payment));
        CHECK(game.BP().GetCurrentLevel() == (IsPaid(payment) ? 10 : 0));
        CHECK(game.Owned(game.Diamonds) == diamonds + (IsPaid(payment) ? 60 : 0));
        CHECK(MaxEnergy() == energy + (IsPaid(payment) ? 3 : 0));
    }
}

TEST_CASE("what is paid while no run is known waits for the next one, over a restart") {
    PassGame game;
    const int diamonds = game.Owned(game.Diamonds);
    game.Pass().DropEntity();
    GrantProduct(GoldenPass);
    CHECK(game.Owned(game.Diamonds) == diamonds);
    for (int start = 0; start < 2; ++start) {
        game.Restart();
        game.Resume();
        CHECK(game.BP().IsGolden());
        CHECK(game.Owned(game.Diamonds) == diamonds + 30);
    }
}

TEST_CASE("a run whose tables don't know what is paid leaves it to the next one, whenever it was paid") {
    for (bool isRunKnown : {false, true}) {
        CAPTURE(isRunKnown);
        PassGame game;
        const Activity::Record without = game.RunWith({{"bpbundle", "[]"}}), shipped = game.RunWith({});
        game.ExpectError("no bundle has the product");
        game.Pass().DropEntity();
        if (isRunKnown) game.Pass().InitFromServerData(without);
        GrantProduct(GoldenPass);
        for (const Activity::Record* run : {&without, &shipped}) {
            game.Pass().InitFromServerData(*run);
            game.Pass().TakePaid();
            CHECK(game.BP().IsGolden() == (run == &shipped));
        }
    }
}

TEST_CASE("a bundle that is paid during a level opens no window over it") {
    PassGame game;
    EventLevels::Enter(game);
    GrantProduct(GoldenPass);
    game.Frames(5);
    CHECK(game.BP().IsGolden());
    CHECK_FALSE(game.Window(game.Pass().Descriptor.Path("UIMain")));
}

TEST_CASE("the golden pass's energy lasts as long as its run, and the next run begins afresh") {
    PassGame game;
    const int energy = MaxEnergy();
    game.Pass().Join();
    game.BP().BuyBundle(HeadStart, ItemChangeReason::Debug);
    game.ToRewardTime();
    CHECK(game.Pass().IsActivityInReward());
    CHECK(MaxEnergy() == energy + 3);
    game.BP().Purchase(FinalSprint);
    game.Run(1);
    CHECK_FALSE(game.Window(PaymentSheet::Path));

    game.ToEnd();
    CHECK(MaxEnergy() == energy);
    game.ToNextRound();
    REQUIRE(game.Pass().IsActivityOpened());
    CHECK(MaxEnergy() == energy);
    CHECK_FALSE(game.BP().IsGolden());
    CHECK(game.BP().GetCurrentLevel() == 0);
}

TEST_CASE("special offers come to the golden pass one at a time, each once") {
    PassGame game;
    BattlePassModel& pass = game.BP();
    pass.AddLevel(10, false);
    pass.SetStatus(BpStatus::Golden, false);
    pass.SpecialOfferTrigger();
    CHECK(pass.SpecialOfferGetActiveId() == NoOffer);
    pass.SetStatus(BpStatus::Normal, false);
    pass.AddLevel(1, false);
    CHECK(pass.SpecialOfferGetActiveId() == NoOffer);
    pass.BuyBundle(GoldenPass, ItemChangeReason::Debug);
    REQUIRE(pass.SpecialOfferGetActiveId() == Tailwind);
    CHECK(pass.SpecialOfferLeftTime(Tailwind) / 60'000 >= 12 * 60 - 1);

    CHECK(pass.CheckAutoPopSpecialOffer());
    pass.AutoPopSpecialOffer();
    CHECK_FALSE(pass.CheckAutoPopSpecialOffer());
    game.PassSeconds(2 * 3600);  // past midnight
    CHECK(pass.CheckAutoPopSpecialOffer());

    SUBCASE("bought") { pass.BuyBundle(Tailwind, ItemChangeReason::Debug); }
    SUBCASE("run out") {
        game.PassSeconds(10 * 3600);
        CHECK(pass.SpecialOfferLeftTimeString(Tailwind) == "Over");
    }
    pass.AddLevel(1, false);
    CHECK(pass.SpecialOfferGetActiveId() == NoOffer);

    game.PassSeconds(pass.GetActivityLeftTime() / 1000 - 80'000);
    pass.AddExp(1, true, false);
    REQUIRE(pass.SpecialOfferGetActiveId() == FinalSprint);
    CHECK(pass.SpecialOfferLeftTime(FinalSprint) == pass.GetActivityLeftTime());
    game.ToRewardTime();
    CHECK(pass.SpecialOfferGetActiveId() == NoOffer);
}

TEST_CASE("an offer whose row doesn't fit is passed over, and the purchase still ends") {
    PassGame game;
    game.BeginWith({{"bpbundle", R"([{"Id": 1, "Type": 1, "Golden": true},
        {"Id": 2, "Type": 2, "TriggerType": 7},
        {"Id": 3, "Type": 2, "TriggerType": 1, "TriggerParam": [0, 5], "ConditionType": [1], "ConditionParam": [0]},
        {"Id": 4, "Type": 2, "TriggerType": 1, "TriggerParam": [0, 5], "ConditionType": [1, 2], "ConditionParam": [1, 0],
         "Duration": -1}])"}});
    game.ExpectError("the bundle 2 of a pass isn't offered");
    EventsHeard bought(EventEnum::BattlePassOnPurchaseSuccess);
    GrantProduct(GoldenPass);
    game.Frames(2);
    CHECK(bought.Events.size() == 1);
    CHECK(game.BP().SpecialOfferGetActiveId() == 4);
    CHECK(game.BP().SpecialOfferLeftTime(4) == -1);
}

TEST_CASE("the reward that an offer of levels shows is reached with these, whenever the offer comes") {
    PassGame game;
    for (const Row<BPBundle>& offer : game.BP().GetBundles(BundleType::SpecialOffer)) {
        if (offer->RewardRouteId == 0) continue;
        CAPTURE(offer->Name);
        REQUIRE(SpecialOfferTriggerType(offer->TriggerType) == SpecialOfferTriggerType::LevelRange);
        const int shown = game.BP().GetConfigRoute(offer->RewardRouteId)->Level;
        CHECK(offer->TriggerParam[1] < shown);
        CHECK(offer->TriggerParam[0] + offer->Level >= shown);
    }
}
