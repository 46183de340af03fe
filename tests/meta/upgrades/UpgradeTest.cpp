#include "config/world/WorldConfigModel.h"
#include "meta/TestProgress.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"

namespace {

// A small hotel in place of the first one: a press makes juice, a bar makes punch of that, and the piano comes later.
struct UpgradeGame : TestGame {
    enum { Press = 1, Bar, Piano, Juice = 21, Punch };

    UpgradeGame() { Build(); }

    void Build() {
        UIManager::Instance().ClearAllWindows();  // they show the hotel that was there before
        Rows<HotelUpgradeConfig> rows;
        for (int id : {Press, Bar, Piano, Juice, Punch}) {
            for (int level = 2; level >= 0; --level) {  // the order of a table doesn't matter
                HotelUpgradeConfig row{.Id = id * 10 + level, .ItemId = id, .Level = level};
                row.Cost = id == Juice ? List<int>{10 + level, 5} : List<int>{100, 50, 20};
                row.Coins = 100 * id;
                row.Diamond = level;
                row.DeliveryTime = 1001;
                row.UnlockLevelId = id == Piano ? 11003 : 11001;
                row.AutoUpgradeLevelId = id == Piano && level == 1 ? 11003 : 0;
                row.ShowPriority = id <= Piano;
                row.RecommendPriority = level * 10 + id;
                row.IsCombine = true;
                row.CombineImage = {Format("0#punch{0}_pale", level), Format("1#punch{0}_red", level)};
                rows.push_back(Row<HotelUpgradeConfig>(row));
            }
        }
        HotelConfigManager::Instance().HotelConfigsUpgrade = rows;
        HotelConfigManager::Instance().ToolsAreaConfigs = {
            Row<ToolsAreaConfig>({.Id = Press, .Output = {Juice}, .RelateID = {Press}}),
            Row<ToolsAreaConfig>({.Id = Bar, .Output = {Punch}, .RelateID = {Bar}, .ItemNeed = {Juice}})};
        ClientMgr::Instance().UpgradeModel = std::make_shared<HotelUpgradeModel>(11);
        Model = ClientMgr::Instance().UpgradeModel.get();
    }
    void CutOffAndBuild(int64_t secondsAway) {
        Frames(1);
        CutOff(secondsAway);
        Build();
    }
    void Own(int coins, int diamonds) {
        HotelCoinModel::Instance().SetCoin(coins);
        HotelDiamondModel::Instance().SetDiamondNumber(diamonds);
    }
    void Reach(int levelId) {
        StandAt(levelId);
        CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS, levelId);
        Frames(1);
    }
    HotelUpgradeItem& Item(int id) { return *Model->GetUpgradeItemByID(id); }

    Ref<HotelUpgradeModel> Model;
};

}  // namespace

TEST_CASE_FIXTURE(UpgradeGame, "an upgrade is paid once, outlasts a power cut, and arrives outside of levels") {
    Own(99, 0);
    Model->StartUpgrade(Press);
    CHECK(Model->GetAllUpgrading().empty());
    Own(250, 0);
    for (int clicks = 0; clicks < 2; ++clicks) Model->StartUpgrade(Press);
    CutOffAndBuild(500);
    CHECK(HotelCoinModel::Instance().CoinNumber() == 150);
    CHECK(Item(Press).RemainingTime() == doctest::Approx(500).epsilon(0.03));

    ClientMgr::Instance().IsInTheGame = true;
    SkipSeconds(600);
    CHECK(Item(Press).Level() == 0);
    ClientMgr::Instance().IsInTheGame = false;
    Frames(1);
    Model->SpeedUp(Press);  // a click that comes too late
    CHECK(Item(Press).Level() == 1);
    CHECK(Model->LstUpgradeOK == std::vector<int>{Press});

    CHECK_FALSE(Item(Press).CanUpgrade());
    Own(100, 1);
    Model->StartUpgrade(Press);
    CHECK(HotelDiamondModel::Instance().DiamondNumber() == 0);
    Item(Press).SetPlayedAnim(true);  // the one before is shown only now
    CHECK(Model->GetAllUpgrading().size() == 1);
    Model->SpeedUp(Press);
    CHECK(Model->IsMaxLevel(Press));
    CHECK(Model->GetNextConfigByID(Press)->Level == 2);
}

TEST_CASE_FIXTURE(UpgradeGame, "the pack and adverts halve a delivery, and an advert ends a short one") {
    Own(300, 0);
    Model->StartUpgrade(Press);
    Model->UnLockUpgradeAcceleratePack();
    Model->OnUnlockAcceleratePack();
    Model->StartUpgrade(Bar);
    for (int id : {Press, Bar}) CHECK(Item(id).RemainingTime() == 501);
    for (int left : {251, 0}) {
        Model->AfterWatchVideo(Bar);
        CHECK(Item(Bar).RemainingTime() == left);
    }
    Frames(1);
    Model->AfterWatchVideo(Bar);
    CHECK(Item(Bar).Level() == 1);
    CHECK(Item(Bar).WatchRvTimes() == 2);
    Reach(11002);
    CHECK(Item(Bar).WatchRvTimes() == 0);
}

TEST_CASE_FIXTURE(UpgradeGame, "levels bring facilities and free upgrades; a level above the table's is repaired") {
    Heard heard(*this, {EventEnum::HOTEL_COMPONENT_UNLOCK, EventEnum::HOTELCOMPONENT_UPGRADE});
    Reach(11002);
    CHECK_FALSE(Model->IsUnlock(Piano));
    Reach(11003);
    CHECK(heard.Take() == "HOTEL_COMPONENT_UNLOCK 3, HOTELCOMPONENT_UPGRADE 3 True");
    CHECK(Model->LstUpgradeOK.empty());

    for (auto saved : HotelMapModel::Instance().GetStorageByMapID(11)->Upgrades) {
        if (saved->Id == Piano) saved->Level = 7;
    }
    ExpectError("修复数据");
    Build();
    CHECK(Item(Piano).Level() == 2);
}

TEST_CASE_FIXTURE(UpgradeGame, "a product is worth itself and what it is made from, each at its maker's level") {
    Item(Press).UpgradeNow(1);
    Item(Bar).UpgradeNow(2);
    List<int> price = Model->GetItemPrice(Punch);
    CHECK(std::vector(price.begin(), price.end()) == std::vector{111, 55, 20});
    CHECK(Model->GetCombineImage(Punch, false) == "punch2_red");
    CHECK(Model->GetCombineImage(Punch, true) == "");
    ExpectError("upgradeCfgNull");
    CHECK(Model->GetItemPrice(99)[2] == 0);
}

TEST_CASE_FIXTURE(UpgradeGame, "advice moves on with each purchase, and is given only when it can be followed") {
    Own(99, 9);
    Model->CheckUpgradeRecommendUpgradeID();
    CHECK_FALSE(Model->NeedRecommend);
    Own(9999, 9);
    Model->CheckUpgradeRecommendUpgradeID();
    CHECK(Model->NeedRecommend);
    for (int row : {10, 20, 11, 21}) {
        CHECK(Model->CurRecommendUpgradeID() == row);
        int id = Model->GetRecommendID();
        Model->StartUpgrade(id);
        CHECK(Model->GetRecommendID() != id);
        Model->SpeedUp(id);
    }
    CHECK(Model->GetRecommendID() == -1);

    // Above 11004 a level lies between two pieces of advice.
    for (auto [level, mayAdvise] : {std::pair(11003, true), {11004, true}, {11005, false}, {11006, true}}) {
        StandAt(level);
        CHECK(Model->UpgradeCDOver() == mayAdvise);
    }
}

TEST_CASE_FIXTURE(UpgradeGame, "the button has its badge when three upgrades can be paid in the latest hotel") {
    Own(9999, 9);
    CHECK_FALSE(Model->ShowUpgradeBtnRedPoint());
    Reach(11003);
    for (auto [coins, diamonds, hasBadge] : {std::tuple(599, 1, false), {600, 0, false}, {600, 1, true}}) {
        Own(coins, diamonds);
        CHECK(Model->ShowUpgradeBtnRedPoint() == hasBadge);
    }
    HotelMapModel::Instance().UnlockMap(12);
    CHECK_FALSE(Model->ShowUpgradeBtnRedPoint());
}

TEST_CASE_FIXTURE(UpgradeGame, "the pack is offered after some upgrades, a few times, and then rests") {
    const auto& rules = *Model->MapConfig;
    CHECK_FALSE(Model->IsMeetPopUpAcceleratePackCountAndTime());
    Model->SetTempUpgradeCount(rules.SpeedupTims);
    CHECK(Model->IsMeetPopUpAcceleratePackCountAndTime());
    Model->SetTempPopUpAcceleratePackCount(rules.SpeedupBoxTimes);
    Model->SetLastPopUpAcceleratePackTime(Clock::Instance().UtcSeconds());
    CHECK_FALSE(Model->IsMeetPopUpAcceleratePackCountAndTime());
    CHECK_FALSE(Model->TryResetTempPopUpAcceleratePackCount());
    SkipSeconds(rules.SpeedupCD + 1);
    CHECK(Model->IsMeetPopUpAcceleratePackCountAndTime());
    CHECK(Model->TryResetTempPopUpAcceleratePackCount());
}
