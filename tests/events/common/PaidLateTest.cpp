#include "TestPayments.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Preferences.h"
#include "events/TestEvents.h"
#include "events/common/frame/Utils.h"
#include "events/egghunt/Model.h"
#include "events/giftdrop/Model.h"
#include "events/nodemap/Model.h"
#include "events/passes/PassEvent.h"
#include "events/passes/PassReports.h"
#include "events/tiles/Model.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/StoreModel.h"
#include "ui/texts/LocalizationManager.h"

namespace {

using Product = StoreModel::eProductType;
using Holdings = std::map<std::string, int>;

// What only a run can use of the products that its event sells. The passes have some too.
const struct {
    const char* Event;
    Product Sells;
    Holdings (*Holds)();
} Sellers[] = {
    {"OPS_EVENT_TYPE_EASTER_2022", Product::Easter2022,
     [] {
         const auto& hunt = Easter2022::Model::Instance();
         return Holdings{{"egg tickets", hunt.TicketCount(Easter2022::TicketType::Egg)},
                         {"revive tickets", hunt.TicketCount(Easter2022::TicketType::Revive)}};
     }},
    {"OPS_EVENT_TYPE_XMAS_2022", Product::XmasCarnival,
     [] {
         const auto& carnival = ChristmasCarnival::Model::Instance();
         return Holdings{{"a magnet", carnival.IsHasMagnet()},
                         {"stockings", HotelItemModel::Instance().ItemNumber(carnival.TokenId())}};
     }},
    {"OPS_EVENT_TYPE_HALLOWEEN2022", Product::Halloween2022,
     [] { return Holdings{{"the trail's golden pass", EventHalloween2022::Model::Instance().GetStatus(false)}}; }},
    {"OPS_EVENT_TYPE_THANKSGIVING", Product::ThanksGiving,
     [] { return Holdings{{"leaves", Thanksgiving::Model::Instance().TokensCount()}}; }},
};

void Add(Holdings& all, const Passes::PassDescriptor& descriptor) {
    Ref<Passes::PassEvent> pass = Passes::PassEvent::Find(descriptor);
    const std::string name = descriptor.Name;
    all[name + ": golden pass"] = pass->BP.IsGolden();
    const bool hasRooms = descriptor.Kind == Passes::PassKind::Home;
    all[name + (hasRooms ? ": tokens" : ": levels")] =
        hasRooms ? HotelItemModel::Instance().ItemNumber(pass->ConfigBase().CurrencyTypeId)
                 : pass->BP.GetCurrentLevel();
}

void PayForAll() {
    std::vector<Product> sold;
    for (const auto& seller : Sellers) sold.push_back(seller.Sells);
    for (const auto& pass : Passes::PassDescriptor::All()) sold.push_back(pass.Product);
    for (const auto& product : HotelConfigManager::Instance().HotelShopConfigs) {
        if (std::ranges::count(sold, Product(product->ProductType)) == 0) continue;
        StoreModel::Instance().ForRewards(*product, ItemChangeReason::Iap);
    }
}

enum class Paid { InTime, TooLate, TooLateOnAnotherDevice };

// On the first day of the second runs, for which all has been paid; or it was while none of them was on.
Holdings HeldInNextRun(Paid paid) {
    std::vector<std::string> types;
    for (const auto& seller : Sellers) types.emplace_back(seller.Event);
    for (const auto& pass : Passes::PassDescriptor::All()) types.emplace_back(pass.ActivityType);
    bool isNewDevice = false;
    auto installAnew = [&] {
        if (std::exchange(isNewDevice, false)) Preferences::Instance().DeleteAll();
    };
    TestEvents game({.Types = types, .Game = {.BeforeEachStart = installAnew}});
    game.PassDays(20);
    if (paid != Paid::InTime) PayForAll();
    game.Run(2);
    isNewDevice = paid == Paid::TooLateOnAnotherDevice;
    game.Restart();
    game.PassDays(70);
    if (paid == Paid::InTime) PayForAll();

    Holdings all;
    for (const auto& seller : Sellers) all.merge(seller.Holds());
    for (const auto& pass : Passes::PassDescriptor::All()) Add(all, pass);
    return all;
}

}  // namespace

TEST_CASE("what is paid for when its event is over is there in the next run, as if it had been paid then") {
    const Holdings inTime = HeldInNextRun(Paid::InTime);
    for (const auto& [what, count] : inTime) CHECK_MESSAGE(count > 0, what);
    for (Paid paid : {Paid::TooLate, Paid::TooLateOnAnotherDevice}) {
        CAPTURE(int(paid));
        const Holdings late = HeldInNextRun(paid);
        for (const auto& [what, count] : inTime) CHECK_MESSAGE(late.at(what) == count, what);
    }
}

TEST_CASE("who pays for a pass too late reads once when it comes, and no window opens behind the loading screen") {
    PassReports reports;
    TestEvents game({.Types = {"OPS_EVENT_TYPE_BP_CHRISTMAS_2022"}, .Game = reports.Start()});
    Ref<Passes::PassEvent> pass = Passes::PassEvent::Find(Passes::PassDescriptor::Of("BPChristmas2022"));
    const uint64_t next = pass->StartTime() + 90 * Activity::Utils::Day;
    pass->BP.Purchase(1);
    Pay(game, Payment::Late, [&] {
        game.ToEnd();
        UIManager::Instance().OpenWindow(UINameConst::Settings);  // with which the player quits
    });
    CHECK_FALSE(game.Find("Notice/Root"));
    game.Restart();
    REQUIRE(game.WaitFor("Notice/Root"));
    CHECK(game.Text("MiddleGroup/Title") == Localized("UI_event_paid_late", "Christmas Lights"));
    game.Run(0.8);
    game.Picture("paid_late");
    game.Restart();
    CHECK_FALSE(game.WaitFor("Notice/Root", 5));

    reports.AllAfter(game);
    game.Restart(int64_t(next - Activity::Utils::GetServerTime()) / 1000 + 60);
    CHECK(game.WaitFor("UINotice/Root"));
    pass = Passes::PassEvent::Find(Passes::PassDescriptor::Of("BPChristmas2022"));
    CHECK(pass->BP.IsGolden());
    for (const std::string& line : reports.AllAfter(game)) CHECK(line.find("ShowMainui") == line.npos);
}

TEST_CASE("what an earlier version kept on the device for the next run is delivered, once") {
    const char* key = "EVENT_PAID_OPS_EVENT_TYPE_HALLOWEEN2022";
    TestEvents game("OPS_EVENT_TYPE_HALLOWEEN2022");
    Preferences::Instance().SetText(key, R"([["",0,[]]])");
    game.Restart();
    CHECK_FALSE(Preferences::Instance().Has(key));
    for (int isGolden : {1, 0}) {
        game.FetchList();
        CHECK(EventHalloween2022::Model::Instance().GetStatus(false) == isGolden);
        game.ToNextRound();
    }
}
