/*
 * Registers a tab of debug commands that put the growth fund's saved state where a tester wants
 * it. GetGrowth lists them, and they write to the save directly. The one for buying only sets
 * IsBuy, without the purchase time, the event and the refresh that Model::OnPurchase adds.
 */
#include "guide/HotelWorldGuideManager.h"
#include "player/HotelUtils.h"
#include "save/Save.h"
#include "services/growth/GrowthModel.h"
#include "services/growth/UIOpenButtonController.h"
#include "ui/cheats/Cheat.h"
#include "ui/common/CommonUtils.h"

namespace Growth {

static void ResetFund(const CheatInput&) {
    StorageGrowthFound& record = Model::GetData();
    // Clear would wipe this level too, so it is carried over.
    int showLevel = record.ShowLevel;
    record.Clear();
    record.ShowLevel = showLevel;
    UIOpenButtonController::Refresh();
}

static void ForgetLevelChests(const CheatInput&) {
    // These are the chests of the levels, kept for each map, which HadGetFirstLevelReward looks
    // at; the fund's own rows are in GiftGetMap.
    for (const auto& map : Save::Hotel().Maps) map->LevelRewardsGot.Clear();
}

static void RepeatGuides(const CheatInput&) {
    using enum HotelWorldGuideStepEnum;
    for (auto step : {WorldGuide_Growth_Enter, WorldGuide_Growth}) HotelWorldGuideManager::Instance().ClearStep(step);
    StorageGrowthFound& record = Model::GetData();
    record.FirstOpen = false;
    record.FirstShow = false;
    // At 0 the countdown counts as not started, so the fund isn't over until StartCountdown sets a
    // new time.
    record.OpenTime = 0;
}

static std::string TimeReport() {
    auto start = int64_t(Model::GetData().OpenTime.Get());
    int64_t left = Model::Instance().SecondsToEnd();
    if (start == 0) return "成长基金还未激活";
    // SecondsToEnd isn't cut off at 0, so a negative number shows how long ago the fund ended.
    if (left < 1) return Format("成长基金已到期{0}", left);
    return Format("成长基金开启时间{0:yyyy-MM-dd HH:mm:ss}\n成长基金剩余时间:{1}",
                  CommonUtils::ConvertFromUnixTimestamp(start * 1000), HotelUtils::GetFormatTimeString(left));
}

static std::vector<DebugCfg> GetGrowth() {
    return {{"清空数据", "Reset", &ResetFund},
            {"清除领取数据", "Forget what is claimed", [](auto&) { Model::GetData().GiftGetMap.Clear(); }},
            {"清除主线领取数据", "Forget the chests of levels", &ForgetLevelChests},
            {"清除新手引导", "Repeat the guides", &RepeatGuides},
            {"清除vip购买数据", "Not bought", [](auto&) { Model::GetData().IsBuy = false; }},
            {"vip购买", "Bought", [](auto&) { Model::GetData().IsBuy = true; }},
            {"打印剩余时间", "Tell the time left", [](auto&) { CheatMessage(TimeReport()); }}};
}

static const Registered<CheatTab> NAMELESS{{48, "成长基金", "Growth fund", &GetGrowth}};

}  // namespace Growth
