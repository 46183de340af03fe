#include "config/core/ItemIds.h"
#include "config/world/WorldConfigModel.h"
#include "engine/ui/Graphic.h"
#include "meta/TestProgress.h"
#include "player/HotelUtils.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "player/wallet/ItemFragmentSubSystem.h"
#include "player/wallet/UserData.h"

using Gameplay::UserData;

namespace {

HotelItemModel& Wallet() { return HotelItemModel::Instance(); }
int CoinsOf(int worldId) { return HotelCoinModel::Instance().CoinNumberByWorldId(worldId); }
int64_t ShoesLeft() { return Wallet().GetInfinityBoosterTime(eBoosterType::InfinityFlyShoes); }

// An item that the shipped table lacks.
int MakeItem(HotelItemConfig item) {
    HotelConfigManager::Instance().HotelItemConfigs.push_back(Row<HotelItemConfig>(item));
    return item.Id;
}

}  // namespace

TEST_CASE("each kind of item is kept where it belongs, and says so") {
    TestGame game;
    Heard heard(game, {EventEnum::CHANGE_ITEM, EventEnum::CHANGE_DIAMOND, EventEnum::CostDiamond, EventEnum::CostCoin,
                       EventEnum::STAR_CHANGED, EventEnum::DECOCOIN_CHANGED, EventEnum::OnRewardRoomItem,
                       EventEnum::CHANGE_ITEM_USE});
    HotelDiamondModel::Instance().SetDiamondNumber(0);
    HotelCoinModel::Instance().SetCoin(0);
    int sofa = MakeItem({.Id = 9001, .Type = 102, .SubId = 3001012});
    struct {
        int Id;
        const char *Granted, *Spent;  // 3 of it, then 2
    } kinds[] = {
        {101, "CHANGE_DIAMOND 3 3, CHANGE_ITEM 101 3 3",
         "CHANGE_DIAMOND 1 -2, CostDiamond 2, CHANGE_ITEM 101 1 -2, CHANGE_ITEM_USE 101"},
        {102, "CHANGE_ITEM 102 3 3", "CostCoin 2, CHANGE_ITEM 102 1 -2, CHANGE_ITEM_USE 102"},
        {601, "CHANGE_ITEM 601 3 3", "CHANGE_ITEM 601 1 -2, CHANGE_ITEM_USE 601"},
        {171, "CHANGE_ITEM 171 3 3", "CHANGE_ITEM 171 1 -2, CHANGE_ITEM_USE 171"},
        {158, "DECOCOIN_CHANGED 3 3, CHANGE_ITEM 158 3 3",
         "DECOCOIN_CHANGED 1 -2, CHANGE_ITEM 158 1 -2, CHANGE_ITEM_USE 158"},
        {150, "STAR_CHANGED 3 3, CHANGE_ITEM 150 0 3", ""},
        {sofa, "HOME_ONREWARDROOMITEM 3001012, CHANGE_ITEM 9001 1 3", ""},
        {2101, "CHANGE_ITEM 2101 1 3", ""},
    };
    for (auto& kind : kinds) {
        CAPTURE(kind.Id);
        Wallet().SetItemNumber(601, 0);
        CHECK_FALSE(Wallet().AddItem(kind.Id, 0));
        CHECK(Wallet().AddItem(kind.Id, 3));
        CHECK(heard.Take() == kind.Granted);
        for (int refused : {-1, 0, 4}) CHECK_FALSE(Wallet().CostItem(kind.Id, refused, {}));
        CHECK(Wallet().CostItem(kind.Id, 2, {}) == (*kind.Spent != 0));
        CHECK(heard.Take() == kind.Spent);
    }
    CHECK(Wallet().ItemNumberTotal(171) == 3);

    game.CutOff();
    CHECK(HotelDiamondModel::Instance().DiamondNumber() == 1);
    CHECK(StarModel::Instance().StarNumber() == 3);
    CHECK(Wallet().ItemNumber(171) == 1);
    CHECK(HotelFashionModel::Instance().IsOwned(101));
}

TEST_CASE("each world has coins of its own") {
    TestGame game;
    int first = CoinsOf(1);
    for (int worldId = 2; worldId <= 5; ++worldId) {
        auto world = WorldConfigModel::GetConfigWorld(worldId);
        Wallet().AddItem(world->CoinId, 10 * worldId);
        CHECK(CoinsOf(worldId) == 10 * worldId);
        CHECK(HotelItemModel::GetItemSprite(world->CoinId) != HotelItemModel::GetItemSprite(world->CoinId - 1));
    }
    HotelMapModel::Instance().UnlockMap(21);
    Wallet().AddItem(ItemId::HighestWorldCoin, 5);
    CHECK(CoinsOf(1) == first);
    CHECK(CoinsOf(2) == 25);
    CHECK(HotelItemModel::GetItemSprite(ItemId::HighestWorldCoin) == HotelUtils::GetWorldCoinSprite(2));

    StandAt(21001);
    CHECK_FALSE(HotelCoinModel::Instance().CostCoin(26, {}));
    CHECK(HotelCoinModel::Instance().CostCoin(25, {}));
    CHECK(CoinsOf(1) == first);

    WorldConfigModel::GetConfigWorld(5)->IsActivityWorld = true;  // it uses the coins of the latest level
    HotelCoinModel::Instance().AddCoinByWorldId(5, 7);
    CHECK(CoinsOf(2) == 7);
    HotelCoinModel::Instance().AddCoin(INT_MAX);
    CHECK(CoinsOf(2) == INT_MAX);
}

TEST_CASE("a timed booster adds up, runs while the game is closed, and leaves the save") {
    TestGame game;
    constexpr int64_t quarter = 900'000;
    Wallet().AddItem(611, 1);
    Wallet().AddItem(611, 4000);  // more milliseconds than an int holds
    CHECK(ShoesLeft() == 4001 * quarter);
    game.Restart(4000 * quarter / 1000);
    CHECK(ShoesLeft() > quarter - 60'000);
    CHECK(ShoesLeft() <= quarter);
    game.SkipSeconds(900);
    CHECK(ShoesLeft() == 0);
    game.Run(1.1);
    CHECK(Save::Hotel().InfinityBoosts.empty());
}

TEST_CASE("what is above a holding limit is exchanged, as the preview has said") {
    TestGame game;
    int hat = MakeItem({.Id = 9001, .HoldingLimit = 3, .ExchangeItemIds = {171}, .ExchangeItemCounts = {10}});
    struct {
        int Held;
        List<int> Ids, Counts;
        std::vector<ItemData> Gains;
    } cases[] = {{0, {hat}, {2}, {{hat, 2}}},
                 {2, {hat}, {5}, {{hat, 1}, {171, 40}}},
                 {3, {171, hat}, {1, 2}, {{171, 21}}},
                 {0, {hat, hat}, {2, 2}, {{hat, 3}, {171, 10}}}};
    for (auto& one : cases) {
        Wallet().SetItemNumber(hat, one.Held);
        Wallet().SetItemNumber(171, 0);
        CHECK(Wallet().PreviewItemsWithExchangeable(one.Ids, one.Counts) == one.Gains);
        CHECK(Wallet().AddItemsWithExchangeable(one.Ids, one.Counts, {}) == one.Gains);
        for (auto [id, count] : one.Gains) CHECK(Wallet().ItemNumber(id) == count + (id == hat ? one.Held : 0));
    }
}

TEST_CASE("a list of rewards goes on past an item that nobody knows, and fragments make wholes") {
    TestGame game;
    int shoes = Wallet().ItemNumber(601);
    game.ExpectError("4711");
    Wallet().AddItems({4711, 801}, {1, 12}, {});
    Wallet().ProcessFragmentsComposite(801);
    CHECK(Wallet().ItemNumber(4711) == 0);
    CHECK(Wallet().ItemNumber(801) == 2);
    CHECK(Wallet().ItemNumber(601) == shoes + 2);

    game.ExpectError("cfg:150");
    CHECK(ItemData::ParseList("150,20;x,5;0;150;") == std::vector<ItemData>{{150, 20}, {0, 5}, {}, {}, {}});
}

TEST_CASE("a picture that is used again shows the glow of its new item alone") {
    TestGame game;
    Node& icon = UIRoot::Instance().mRoot->AddChild("Icon");
    icon.SetSize({69, 69});
    icon.SetPivot({0, 0});
    Image& image = icon.Add<Image>();
    for (auto [itemId, glows] : {std::pair(611, 1), {302, 1}, {601, 0}}) {
        HotelItemModel::GetItemSprite(itemId, false, &image);
        game.Frames(1);
        CHECK(icon.Find("Items_Effect")->ChildCount() == glows);
    }
    CHECK(icon.Find("Items_Effect")->LocalScale().X == 0.5f);
    CHECK(icon.Find("Items_Effect")->LocalPosition().Y == 34.5f);
}

TEST_CASE("resources reach the same balances as items, and fragments of them make boosters") {
    TestGame game;
    for (int id : {UserData::Diamond, UserData::Coin, UserData::Energy, UserData::Star, UserData::MagicWand,
                   UserData::double_price}) {
        CAPTURE(id);
        UserData::SetRes(id, 4, {});
        UserData::AddRes(id, 3, {});
        for (int tries = 0; tries < 2; ++tries) UserData::CosumeRes(id, 5, {});
        CHECK(UserData::GetRes(id) == 2);
    }
    CHECK(Wallet().ItemNumber(101) == 2);
    CHECK(HotelEnergyModel::Instance().EnergyNumber() == 2);
    CHECK(MagicWandModel::Instance().MagicWandIncreased());
    CHECK_FALSE(MagicWandModel::Instance().MagicWandIncreased());
    CHECK_FALSE(UserData::CanAfford(ItemData::ParseList("101,2;150,3")));
    CHECK(UserData::ParseRewardNumText(UserData::infinity_energy, 7200).starts_with("2"));
    CHECK(UserData::ParseRewardNumText(UserData::infinity_energy, 5400).starts_with("90"));

    auto& fragments = ItemFragmentSubSystem::Instance();
    ItemData drawn = fragments.Random({UserData::fragment_box, 5});
    CHECK_FALSE(fragments.CosumeFragment2Item(drawn.Id));
    UserData::AddRes(drawn, {});
    CHECK(fragments.CosumeFragment2Item(drawn.Id));
    CHECK(fragments.Fragment2Item(UserData::fragment_double_price, 5) == ItemData{UserData::double_price, 1});
    CHECK_FALSE(fragments.Fragment2Item(UserData::fragment_box, 5));
}
