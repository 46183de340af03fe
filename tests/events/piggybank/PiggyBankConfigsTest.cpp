#include "events/piggybank/PiggyBankConfigs.h"

#include "TestEngine.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"
#include "save/records/StorageHotel.h"

using Tamberlo::Config::PiggyBankActivityConfigManager;

namespace {

struct PiggyBankGame : TestEngine {
    PiggyBankGame() {
        StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>(), StorageRoot::Of<StorageHotel>()});
        Banks.StorageKey.Set([this] { return Event; });
    }
    // As many dollars in as many purchases, the last one so many days ago.
    void Pay(double dollars, int count, double days) {
        StorageCommon& common = *StorageManager::Instance().GetStorage<StorageCommon>();
        common.RevenueUSDCents = uint64_t(dollars * 100 + 0.5);
        common.RevenueCount = uint32_t(count);
        common.LastRevenueTime = uint64_t(Clock::Instance().UtcMilliseconds() - days * 24 * 60 * 60 * 1000);
    }
    std::string Chain() {
        std::string ids;
        for (auto& bank : Banks.GetPiggyBankActivityConfigs()) ids += bank->Id + " ";
        return ids;
    }

    std::string Event = "Activity_1";
    PiggyBankActivityConfigManager& Banks = PiggyBankActivityConfigManager::Instance();
};

}  // namespace

TEST_CASE("what players have paid decides on their piggy banks") {
    PiggyBankGame game;
    game.Banks.InitConfigs(R"({"activityconfig": [], "usergroup": [
        {"Id":1, "PaymentAmountMin":"0", "PaymentAmountMax":"lots", "LastPaymentTimeMin":"0", "LastPaymentTimeMax":"999",
         "AvgPaymentMin":"0", "AvgPaymentMax":"999"},
        {"Id":2, "PaymentAmountMin":"0", "PaymentAmountMax":"10", "LastPaymentTimeMin":"0", "LastPaymentTimeMax":"30",
         "AvgPaymentMin":"0", "AvgPaymentMax":"4.99"},
        {"Id":3, "PaymentAmountMin":"10", "PaymentAmountMax":"100", "LastPaymentTimeMin":"0", "LastPaymentTimeMax":"30",
         "AvgPaymentMin":"0", "AvgPaymentMax":"50"},
        {"Id":4, "PaymentAmountMin":"-1"}]})");
    struct {
        double Dollars;
        int Count;
        double Days;
        int Group;
    } players[] = {
        {0, 0, 19000, 4}, {0.01, 1, 1, 2}, {9.98, 2, 30, 2},   {10, 3, 1, 2},
        {10.01, 3, 1, 3}, {9.99, 1, 1, 4}, {9.98, 2, 30.1, 4}, {100.01, 9, 1, 4},
    };
    for (auto& player : players) {
        CAPTURE(player.Dollars);
        game.Event += "1";
        game.Pay(player.Dollars, player.Count, player.Days);
        CHECK(game.Banks.GetUserGroupConfig()->Id == player.Group);
    }
    game.Pay(5, 2, 1);
    CHECK(game.Banks.GetUserGroupConfig()->Id == 4);  // for as long as the event lasts
    game.Event = "Activity_2";
    CHECK(game.Banks.GetUserGroupConfig()->Id == 2);
}

TEST_CASE("piggy banks come in the order of their chain") {
    PiggyBankGame game;
    const std::string banks = R"({"activityconfig": [{"Id":"10"}, {"Id":"2"}, {"Id":"x"}, {"Id":"1"}])";
    game.Banks.InitConfigs(banks + "}");
    CHECK(game.Chain() == "10 2 x 1 ");
    CHECK(game.Banks.GetPiggyBankActivityConfigIDs() == std::vector<std::string>{"1", "10", "2", "x"});

    game.Banks.InitConfigs(banks + R"(, "usergroup": [{"Id":1,"PiggyListId":5}], "piggylist": [
        {"Id":5,"PiggyConfigId":2,"NextPiggyId":6}, {"Id":6,"PiggyConfigId":77,"NextPiggyId":7},
        {"Id":7,"PiggyConfigId":10,"NextPiggyId":0}]})");
    CHECK(game.Chain() == "2 10 ");
    CHECK(game.Banks.PiggyBankIdList() == std::vector<std::string>{"1", "10", "2", "x"});
    game.Banks.GetNowConfigId.Set([] { return "2"; });
    CHECK(game.Banks.GetConfig()->Id == "2");
    CHECK(game.Banks.GetConfig("1")->Id == "1");
    CHECK_FALSE(game.Banks.GetConfig("3"));

    game.Banks.InitConfigs(banks + R"(, "piggylist": [{"Id":5,"PiggyConfigId":1,"NextPiggyId":6},
        {"Id":6,"PiggyConfigId":2,"NextPiggyId":5}]})");
    CHECK(game.Chain() == "1 2 ");  // the chain bites its own tail
}
