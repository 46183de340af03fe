#include <fstream>

#include "TestFolder.h"
#include "TestPayments.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "level/TestLevel.h"
#include "meta/TestProgress.h"
#include "net/APIManager.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/AdLogicManager.h"
#include "services/store/StoreModel.h"
#include "services/store/catalogue/Catalogue.h"
#include "services/store/payments/IAPUtils.h"
#include "services/store/window/UIStore.h"
#include "services/store/window/UIStoreSaleNotice.h"
#include "shop.pb.h"
#include "ui/window/WaitingManager.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Visitor.h"

namespace {

using Store::eStorePage;
using Store::StoreSaleGemType;

constexpr int DiamondItem = 101, ShoesItem = 601;
constexpr int DaysToDiscounts = 3, DaysToGifts = 10;  // from the day on which tests begin

// A player who has come far enough for sales, and the shop's cards by the names of their texts.
struct Shopper : TestGame {
    explicit Shopper(TestStart start = {}) : TestGame(Experienced(std::move(start))) {}

    static TestStart Experienced(TestStart start) {
        start.Prepare = [] { ClientMgr::Instance().DEBUG_SetMaxLevel(11, 11012); };
        return start;
    }
    static Store::Model& Shop() { return Store::Model::Instance(); }
    static int Has(int item) { return HotelItemModel::Instance().ItemNumber(item); }
    static std::string Card(const std::string& name, const std::string& part) {
        return "UI_store_" + name + "/Root/" + part;
    }

    void OpenShop() {
        Store::UIStore::Open();
        Run(1);
    }
    void Buy(const std::string& card, Payment payment = Payment::Paid) {
        Click(Card(card, "Button/Buy"));
        Pay(*this, payment);
    }
    bool Shows(const std::string& card, const std::string& part) {
        REQUIRE(RunUntil([&] { return bool(Find(Card(card, "Name"))); }));
        return bool(Find(Card(card, part)));
    }
    void GoOffline() {
        Ferrunkit::Network::API::DeviceNetwork::Instance().Status = Ferrunkit::Network::API::DeviceNetwork::None;
        REQUIRE(RunUntil([] { return !Ferrunkit::Network::API::APIManager::Instance().HasNetwork(); }));
    }
    void Picture(const std::string& name) { TestGame::Picture("shop_" + name); }
};

std::vector<int> IdsOn(eStorePage page) {
    std::vector<int> ids;
    for (auto& item : Shopper::Shop().GetItems(page)) ids.push_back(item->Id);
    return ids;
}

}  // namespace

TEST_CASE("however a purchase ends, what is paid arrives once and the player gets the game back") {
    Shopper game;
    for (Payment payment : AllPayments) {
        CAPTURE(int(payment));
        int diamonds = game.Has(DiamondItem), shoes = game.Has(ShoesItem);
        uint64_t cents = Save::Common().RevenueUSDCents;
        game.OpenShop();
        game.Click(game.Card("bundle_11", "Button/Buy"));
        Pay(game, payment, [&] {
            if (payment == Payment::Late) game.Click("TopGroup/CloseButton");
        });
        CHECK_FALSE(WaitingManager::IsOpening());
        CHECK_FALSE(AdLogicManager::Instance().TakeSpecialOrder());  // the return from the store has used it up
        if (payment == Payment::Paid || payment == Payment::AfterRestart) {
            game.CutOff();
            game.Run(2);
        }
        CHECK(game.Has(DiamondItem) - diamonds == (IsPaid(payment) ? 140 : 0));
        CHECK(game.Has(ShoesItem) - shoes == (IsPaid(payment) ? 7 : 0));
        CHECK(Save::Common().RevenueUSDCents - cents == (IsPaid(payment) ? 499 : 0));
        if (Store::UIStore::Get()) game.Click("TopGroup/CloseButton");
    }
}

TEST_CASE("the shop opens from the counter, steps aside for what is bought, and unfolds") {
    Shopper game;
    CHECK(IdsOn(eStorePage::Home) == std::vector{21, 11, 31, 2, 3});
    CHECK(IdsOn(eStorePage::Main) == std::vector{21, 11, 12, 13, 31, 1, 2, 3, 4, 5, 6});
    game.Click("DiamondButton");
    game.Run(1);
    game.Picture("home");
    CHECK(game.Text(game.Card("diamonds_2", "Content/Diamond")) == "110");
    CHECK(game.Text(game.Card("diamonds_2", "Button/Buy/PriceGroup/Now")) == "$4.99");
    CHECK_FALSE(game.Find(game.Card("diamonds_6", "Name")));

    int diamonds = game.Has(DiamondItem);
    game.Click(game.Card("diamonds_2", "Button/Buy"));
    game.Run(0.6);
    game.Picture("sheet");
    CHECK(game.Text("Product/Price") == "$4.99");
    Pay(game);
    CHECK(game.Has(DiamondItem) == diamonds + 110);
    game.Run(0.6);
    game.Picture("flight");
    CHECK_FALSE(game.Find("UIStore/SafeArea"));
    game.Run(2.5);
    CHECK(game.Text("Currency/Root/DiamondButton/Root/CountText") == std::to_string(diamonds + 110));

    game.Click("ExpandButton");
    game.Run(0.3);
    game.Picture("unfolding");
    game.Run(2);
    game.Picture("all");
    game.Buy("diamonds_6");
    CHECK(game.Has(DiamondItem) == diamonds + 3110);
}

TEST_CASE("a new player is led into the shop, and comes out again without having bought anything") {
    GameAlongTheWay game(11008);
    StarModel::Instance().SetStarNumber(0);  // stars would come first
    Visitor player(game);
    bool hasSeenShop = false;
    player.OnAction = [&] { hasSeenShop |= bool(TestGame::Window(Store::UIStore::Path)); };
    INFO(player.LastSteps());
    player.GoHome();
    CHECK(player.WorldGuides.contains(HotelWorldGuideStepEnum::Shop1));
    CHECK(hasSeenShop);
    CHECK(Save::Common().RevenueCount == 0);
}

TEST_CASE("the question of the back key lies over the shop, which is as it was after a no") {
    Shopper game;
    game.OpenShop();
    game.PressBack();
    game.Run(0.5);
    game.Picture("back");
    game.Click("ButtonGroup/NoButton");
    game.Click("TopGroup/CloseButton");
    CHECK_FALSE(TestGame::Window(Store::UIStore::Path));
}

static void CheckPicture(const std::string& icon, const List<int>& contents) {
    std::ifstream file(ProjectFolder() / "content/art/UIStore" / (icon + ".svg"));
    const std::string drawing(std::istreambuf_iterator<char>(file), {});
    std::set<std::string> inside;
    for (int id : contents) inside.insert(HotelItemModel::GetItemConfigByID(id)->Image);
    for (auto& item : HotelConfigManager::Instance().HotelItemConfigs) {
        if (drawing.find('/' + item->Image + ".svg") == drawing.npos) continue;
        CHECK_MESSAGE(inside.contains(item->Image), icon << " shows " << item->Image);
    }
}

TEST_CASE("every card shows what is in it, and has a product that grants its diamonds") {
    Shopper game;
    for (auto& item : game.Shop().GetItems(eStorePage::Main)) {
        if (item == game.Shop().FreeItem()) continue;
        CAPTURE(item->Name);
        const Store::ItemType& kind = *game.Shop().GetProxy(item->ItemType);
        auto product = StoreModel::GetShopConfigById(kind.GetIapId(*item));
        REQUIRE(product);
        CheckPicture(item->Icon, kind.GetItems(*item));
        int diamonds = game.Has(DiamondItem);
        StoreModel::Instance().GetIPAReward(*product, "");
        CHECK(game.Has(DiamondItem) > diamonds);
        CHECK(game.Has(DiamondItem) - diamonds == kind.GetDiamonds(*item));
    }
    game.Run(10);  // all of it flies without a shop
}

TEST_CASE("who lacks the diamonds to go on with a level buys them, while the level waits") {
    TestLevel game(11006);
    HotelDiamondModel::Instance().SetDiamondNumber(0);
    game.Level().End();
    game.Click("ConfirmButton");
    game.Click(Shopper::Card("diamonds_2", "Button/Buy"));
    Pay(game);
    game.Click("TopGroup/CloseButton");
    game.Run(0.5);
    CHECK(game.Level().IsPause);
    game.Click("ConfirmButton");
    game.Run(0.5);
    CHECK(Shopper::Has(DiamondItem) == 110 - 9);
    CHECK_FALSE(game.Level().IsPause);
}

TEST_CASE("the bundle of the day is sold out until the next") {
    Shopper game;
    game.OpenShop();
    game.Buy("bundle_21");
    CHECK(game.Shows("bundle_21", "Button/SoldOut"));
    CHECK_FALSE(game.Shows("bundle_21", "Button/Buy"));
    game.Click("TopGroup/CloseButton");
    game.SkipDays(1);
    game.OpenShop();
    CHECK(game.Shows("bundle_21", "Button/Buy"));
}

TEST_CASE("the free gift comes once a day of the server, and is kept though its chest is never closed") {
    Shopper game;
    int diamonds = game.Has(DiamondItem);
    game.OpenShop();
    game.Click(game.Card("daily_gift", "Button/Claim"));
    game.Restart();
    CHECK(game.Has(DiamondItem) == diamonds + 2);
    CHECK_FALSE(game.Shop().CanClaimFree());
    game.SkipDays(-2);
    CHECK_FALSE(game.Shop().CanClaimFree());
    game.SkipDays(2);

    game.Restart(game.Shop().FreeTimeRemain() - 30);
    game.OpenShop();
    CHECK(game.Shows("daily_gift", "Button/Timer"));
    Save::Hotel().CurFreeShopIdx = 4;  // the last
    game.Run(30);
    game.Click(game.Card("daily_gift", "Button/Claim"));
    CHECK(game.Shop().CurIdx() == 0);
    game.Run(4);
    game.TapAt({667, 100});
    CHECK(game.Shows("daily_gift", "Button/Timer"));

    game.Shop().FreeItem()->CoolTime = 60;
    CHECK_FALSE(game.Shop().CanClaimFree());
    game.SkipSeconds(60);
    CHECK(game.Shop().CanClaimFree());
}

TEST_CASE("a discount is announced once, and grants its item even when it is paid after the sale") {
    bool announces = false;
    Shopper game({.BeforeEachStart = [&] { Shopper::Shop().AnnouncesSales = announces; }});
    CHECK_FALSE(game.Shop().HasDiscount());
    announces = true;
    game.Restart(DaysToDiscounts * 86'400);
    REQUIRE(game.RunUntil([] { return bool(TestGame::Window(Store::UIStoreSaleNotice::Path)); }));
    game.Run(1);
    game.Picture("notice");
    game.Click("FirstButton");
    game.Run(1);
    game.Picture("discount");
    CHECK(game.Text(game.Card("diamonds_3", "Button/Buy/PriceGroup/Original")) == "$9.99");
    CHECK(game.Text(game.Card("diamonds_3", "Button/Buy/PriceGroup/Now")) == "$6.99");
    CHECK(game.Text(game.Card("diamonds_3", "Sale/Discount")) == "-30%");

    game.Restart();
    game.Run(3);
    CHECK(game.Shop().HasDiscount());
    CHECK_FALSE(game.Window(Store::UIStoreSaleNotice::Path));

    int diamonds = game.Has(DiamondItem);
    game.OpenShop();
    game.Click(game.Card("diamonds_3", "Button/Buy"));
    Pay(game, Payment::AfterRestart, [&] { game.SkipDays(4); });
    CHECK_FALSE(game.Shop().GetSaleConfigByShopId(3));
    CHECK(game.Has(DiamondItem) == diamonds + 240);
    CHECK(Save::Common().RevenueUSDCents == 699);
}

TEST_CASE("who buys enough in a sale gets all of its gift at once, and only once") {
    Shopper game({.Language = "de"});
    game.Restart(DaysToGifts * 86'400);
    int diamonds = game.Has(DiamondItem);
    game.OpenShop();
    for (std::string count : {"0/3", "1/3", "2/3"}) {
        CHECK_FALSE(game.Shows("bundle_11", "Button/Get"));
        CHECK(game.Text(game.Card("bundle_11", "Sale/Gift/Text3")) == count);
        game.Shop().ClaimFree(7);
        game.Buy("bundle_11");
    }
    game.Run(3);
    game.Picture("gift");
    game.Click(game.Card("bundle_11", "Button/Get"));
    CHECK(game.Has(DiamondItem) == diamonds + 5 * 140);
    game.Shop().ClaimFree(7);
    CHECK(game.Has(DiamondItem) == diamonds + 5 * 140);
    CHECK_FALSE(game.Shows("bundle_11", "Sale/Gift"));

    game.Restart(14 * 86'400);  // its next round
    game.Run(1);
    CHECK(game.Shop().GiftHas(7));
    CHECK(game.Shop().GetBuyCount(7) == 0);
}

TEST_CASE("the gift that was earned in a sale comes after its end, however late the last payment") {
    Shopper game;
    game.Restart(DaysToGifts * 86'400);
    game.OpenShop();
    int diamonds = game.Has(DiamondItem);
    game.Buy("diamonds_2");
    SUBCASE("paid in time") {
        game.Buy("diamonds_2");
        game.Restart(4 * 86'400);
    }
    SUBCASE("paid when the server names the sale no more") {
        game.Click(game.Card("diamonds_2", "Button/Buy"));
        Pay(game, Payment::AfterRestart, [&] { game.SkipDays(4); });
    }
    CHECK_FALSE(game.Shop().GetSaleConfigByShopId(2));
    game.Run(2);
    game.Restart();
    game.Run(2);
    CHECK(game.Has(DiamondItem) == diamonds + 3 * 110);
}

TEST_CASE("a sale is in force only while it is whole, running and open to the player") {
    using Sale = Protocol::ShopSaleConfig;
    using enum StoreSaleGemType;
    Shopper game;
    const auto now = uint64_t(Clock::Instance().UtcMilliseconds());
    const std::tuple<const char*, std::function<void(Sale&)>, StoreSaleGemType> cases[] = {
        {"whole", [](Sale&) {}, SecondDiscount},
        {"begins now", [&](Sale& sale) { sale.set_start_time(now); }, Normal},
        {"ends now", [&](Sale& sale) { sale.set_end_time(now); }, Normal},
        {"ended by hand", [](Sale& sale) { sale.set_manual_end(true); }, Normal},
        {"no product", [](Sale& sale) { sale.set_shop_sale_data3(0); }, Normal},
        {"unknown", [](Sale& sale) { sale.set_shop_sale_type("LOTTERY"); }, Normal},
        {"for later levels", [](Sale& sale) { sale.set_open_param("12001"); }, Normal},
    };
    for (auto& one : cases) {
        std::string name = std::get<0>(one);
        CAPTURE(name);
        Protocol::SGetShopConfig reply;
        reply.add_shop_sale_configs()->set_shop_item_id(3);  // the later row wins
        Sale& sale = *reply.add_shop_sale_configs();
        REQUIRE(Messages::FromJson(R"({"ShopItemId":3, "ShopSaleType":"SECOND_DISCOUNT", "ShopSaleData1":1,
            "ShopSaleData2":30, "ShopSaleData3":4, "OpenType":"1", "OpenParam":"11010"})",
                                   sale));
        sale.set_shop_sale_ins_id(name);
        sale.set_end_time(now + 1);
        std::get<1>(one)(sale);
        game.Shop().ParseActivityServerData(reply);
        CHECK(game.Shop().GetSaleConfigByShopId(3)->StoreSaleType() == std::get<2>(one));
    }
    game.Shop().ParseActivityServerData({});
    CHECK_FALSE(game.Shop().GetSaleConfigByShopId(3));
}

TEST_CASE("an event's bundles take the best place while it runs") {
    using Tables = Tamberlo::ConfigHub::BundleThanksGiving::BundleThanksGivingConfigManager;
    Shopper game({.Size = {1024, 768}});
    bool canBuy = true;
    game.Shop().ThanksGiving = {[] { return true; }, [&] { return canBuy; },
                                [] { return Tables::Instance().GetConfig<Store::Bundle>(); },
                                [] { return std::string("2d 4h"); }};
    CHECK(IdsOn(eStorePage::Home) == std::vector{41, 11, 31, 2, 3});
    game.OpenShop();
    game.Picture("event");
    CHECK(game.Text(game.Card("harvest_41", "Sale/Discount")) == "30%\nOFF");
    CHECK(game.Text(game.Card("harvest_41", "Content/Items/Item/Text")) == "x30");
    canBuy = false;
    game.Run(1.1);
    CHECK(game.Shows("harvest_41", "Button/SoldOut"));

    int diamonds = game.Has(DiamondItem);
    game.Shop().GetProxy("ThanksGiving")->SendBundle(*StoreModel::GetShopConfigById(35), ItemChangeReason::Iap);
    CHECK(game.Has(DiamondItem) == diamonds + 28);
}

TEST_CASE("listeners hear of a purchase in their order, and one that throws costs nothing") {
    Shopper game;
    StoreModel& store = StoreModel::Instance();
    std::string heard;
    auto note = [&](const char* word) -> StoreModel::Callback {
        return [&heard, word](auto&, auto&) { heard += word; };
    };
    auto first = note("first ");
    store.AddOnGetIPARewardCallback(note("any "), StoreModel::AnyProductType);
    store.AddOnGetIPARewardCallback(first, 0);
    store.AddOnGetIPARewardCallback([](auto&, auto&) { throw std::runtime_error("a broken listener"); }, 0);
    store.AddOnGetIPARewardCallback(note("second "), 0);
    store.AddOnGetIPARewardCallback(first, 0);
    store.AddOnGetIPARewardCallback(note("bundle "), 3);
    store.AddOnIPARewardFailedCallback(note("failed "), 0);
    game.ExpectError("a broken listener");

    int diamonds = game.Has(DiamondItem);
    for (Payment payment : {Payment::Failed, Payment::Paid}) {
        store.Purchase(1);
        Pay(game, payment);
    }
    CHECK(heard == "failed second first any ");
    CHECK(game.Has(DiamondItem) == diamonds + 40);
    CHECK(Preferences::Instance().GetInt("RFMWeight") == 2);
    CHECK(Save::Hotel().FirstRevenueTime > 0);
    CHECK(Save::Hotel().UserDebtsStatus == 1);
}

TEST_CASE("prices fall back on the table, and nothing is sold that can't be") {
    using Ferrunkit::IAPUtils;
    Shopper game;
    StoreModel& store = StoreModel::Instance();
    int failures = 0;
    EventDispatcher::Instance().AddEventListener(EventEnum::OnPurchaseFailOrCancel, [&](auto&) { ++failures; });
    StoreModel::GetShopConfigById(1)->Price = 2.5f;
    CHECK(store.GetPriceString(1) == "$2.50");
    CHECK(store.GetPriceString(999) == "error:999");
    game.ExpectError("product 999");
    store.Purchase(999);

    game.GoOffline();
    CHECK(store.GetPriceString(1) == "$2.5");
    store.Purchase(1);
    game.Shop().Claim();
    game.Frames(3);
    CHECK(failures == 2);
    CHECK(game.Shop().CanClaimFree());
    CHECK_FALSE(WaitingManager::IsOpening());

    IAPUtils::Instance().DeviceCurrencyCode = "KRW";
    IAPUtils::Instance().DeviceCurrencySymbol = "₩";
    CHECK(IAPUtils::GetLocalizedPriceString(2) == "₩2,226.58");
    IAPUtils::Instance().DeviceCurrencyCode = "XXX";
    CHECK(IAPUtils::GetLocalizedPrice(2) == 2);
}
