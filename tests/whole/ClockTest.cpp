// What is left once the device's clock, which was a year ahead or behind for a while, is set right.
#include "engine/data/Text.h"
#include "level/ClientMgr.h"
#include "net/APIManager.h"
#include "player/progress/HotelMapTimeRewardModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/StorageManager.h"
#include "services/ads/AdLogicManager.h"
#include "services/store/cards/PaidCard.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Regular.h"

namespace {

constexpr int64_t OneHour = 3600, OneDay = 24 * OneHour, OneYear = 365 * OneDay;

// The places in a text whose numbers are times of about a year from now, in seconds or milliseconds.
std::string AYearAhead(const Json& value, const std::string& place) {
    std::string found;
    for (const auto& [name, member] : value.Members()) found += AYearAhead(member, place + "/" + name);
    for (size_t i = 0; value.IsArray() && i < value.Size(); ++i) found += AYearAhead(value[int(i)], place);
    const int64_t number = value.IsText() ? ToNumber<int64_t>(value.Text()).value_or(0) : value.Int64();
    for (int64_t second : {1, 1000}) {
        const int64_t left = number / second - Clock::Instance().UtcSeconds();
        if (left > OneYear / 2 && left < 2 * OneYear) found += place + " ";
    }
    return found;
}

}  // namespace

TEST_CASE("nothing that was done while the clock was a year ahead has to wait for that date") {
    for (bool isRunning : {false, true}) {
        CAPTURE(isRunning);
        GameAlongTheWay game(13001);
        Regular player(game);
        INFO(player.LastSteps());
        player.GoHome();
        game.Restart(OneYear);
        player.GoHome();
        player.PlayLevels(2);

        HotelEnergyModel::Instance().SetEnergy(0);
        const int energies = HotelEnergyModel::Instance().MaxEnergy();
        HotelEnergyModel::Instance().SetEnergyUnlimitedTime(OneHour * 1000, {});
        HotelItemModel::Instance().AddInfinityBoosterTime(eBoosterType::InfinityFlyShoes, OneHour * 1000, {});
        PaidCard::Monthly.Get(ItemChangeReason::Iap);
        auto takings = [] { return ClientMgr::Instance().MapTimeRewardModel->GetMapTimeRewardByMapID(12); };
        takings()->GetReward();
        auto& ads = AdLogicManager::Instance();
        ads.GetRewardedVideoWatchCount(eAdReward::AdTask);
        Save::Hotel().AdVideoWatchCount.Set(std::to_string(int(eAdReward::AdTask)), 99);
        player.Wait(2);

        if (isRunning) {
            game.SkipSeconds(-OneYear);
            Ferrunkit::Network::API::APIManager::Instance().HeartBeat();
            player.Wait(2);
        } else {
            game.Restart(-OneYear);
        }
        player.GoHome();
        CHECK(AYearAhead(Json::Parse(StorageManager::Instance().ToJson()), "") == "");
        CHECK(PaidCard::Monthly.IsActive());
        const int64_t unlimited = HotelEnergyModel::Instance().EnergyUnlimitedLeftTime() / 1000;
        CHECK(unlimited > OneHour / 2);
        CHECK(unlimited < 3 * OneHour);  // gifts bring some too

        game.Restart(OneDay);
        player.GoHome();
        CHECK(HotelEnergyModel::Instance().EnergyNumber() >= energies);
        CHECK(PaidCard::Monthly.CanGetDailyReward());
        CHECK(takings()->IsTimeOn());
        CHECK(AdLogicManager::Instance().GetRewardedVideoWatchCount(eAdReward::AdTask) < 99);
    }
}

TEST_CASE("a day that is played while the clock is a year behind costs nothing of what was there before") {
    for (bool isRunning : {false, true}) {
        CAPTURE(isRunning);
        GameAlongTheWay game(13001);
        Regular player(game);
        INFO(player.LastSteps());
        auto travel = [&](int64_t seconds) {
            if (isRunning) {
                game.SkipSeconds(seconds);
                Ferrunkit::Network::API::APIManager::Instance().HeartBeat();
                player.Wait(2);
            } else {
                game.Restart(seconds);
            }
            player.GoHome();
        };
        player.GoHome();
        player.PlayLevels(1);
        PaidCard::Monthly.Get(ItemChangeReason::Iap);
        HotelEnergyModel::Instance().SetEnergyUnlimitedTime(OneDay * 1000, {});
        HotelItemModel::Instance().AddInfinityBoosterTime(eBoosterType::InfinityFlyShoes, OneDay * 1000, {});
        player.Wait(2);

        travel(-OneYear);
        player.PlayLevels(1);
        travel(OneYear);
        CHECK(PaidCard::Monthly.IsActive());
        CHECK(HotelEnergyModel::Instance().EnergyUnlimitedLeftTime() / 1000 > OneDay / 2);
    }
}
