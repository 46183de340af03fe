// The cooking event's tab of the cheat panel.
#include "app/core/DebugUtil.h"
#include "events/common/frame/Utils.h"
#include "events/cooking/CookingModel.h"
#include "events/cooking/views/UIMain.h"
#include "ui/cheats/Cheat.h"

namespace MarchCooking2022 {

static Model& Running() {
    if (!Model::Instance().Entity()) throw CheatRefused("the cooking event isn't running");
    return Model::Instance();
}

static void AddBags(const CheatInput& in) {
    Running();
    CommonEvent::DispatchEvent(EventEnum::ADD_FOODBAG_COUNT, in.NumberOr(0));
}

static void AddPoints(const CheatInput& in) {
    Model& model = Running();
    model.Rank().AddScore(in.NumberOr(0));
    while (model.HasReachedNextLevel()) model.AddLevel();
}

static void ClearPoints(const CheatInput&) {
    StorageMarchCooking2022& record = Running().GetData();
    StorageRank& board = record.RankData;
    record.CurrentLevel = board.PlayerScore = board.PlayerRank = board.PlayerLastRank = board.PlayerLastScore = 0;
}

static void MoveBotsOn(const CheatInput& in) {
    ::Rank::Model& board = Running().Rank();
    int64_t ahead = in.NumberOr(0) * int64_t(Activity::Utils::Hour);
    board.SetAICurrentTime(true, int64_t(Activity::Utils::GetServerTime()) + ahead);
    board.UpdateAI();
}

static void LogRankReward(const CheatInput&) {
    int rank = Running().GetData().RankData.PlayerRank;
    auto reward = Running().Rank().FinalReward(rank);
    if (!reward) return Ferrunkit::DebugUtil::LogWarning("当前名次：{0}  无奖励", rank);
    std::string text = Format("当前名次：{0} ", rank);
    for (const ItemData& item : Rewards::Of(reward->RewardIds, reward->RewardCounts)) {
        text += Format("\r\n id={0}-----count:{1} ", item.Id, item.Count);
    }
    Ferrunkit::DebugUtil::LogWarning("{0}", text);
}

using CheatAction = std::function<void(const CheatInput&)>;

static CheatAction AndLeaveKitchen(CheatAction action) {
    return [action](const CheatInput& in) {
        action(in);
        UIManager::Instance().CloseWindow(UIMain::Path, true);
    };
}

static std::vector<DebugCfg> GetDebugCfg() {
    std::vector<DebugCfg> entries{
        {"重置活动", "Reset", AndLeaveKitchen([](auto&) { Running().Debug_Clear(); })},
        {"增加食袋", "Add bags (1: count)", &AddBags},
        {"增加食材", "Add food (1: id, 2: count)",
         [](auto& in) { Running().AddFood(in.NumberOr(0), in.NumberOr(0, 2)); }},
        {"删除食材", "Empty the fridge", [](auto&) { Running().GetData().FoodList.Clear(); }},
        {"删除食袋", "Take the bags", [](auto&) { Running().GetData().FoodBag = 0; }},
        {"升级", "Set the level (1: from 1)", [](auto& in) { Running().GetData().CurrentLevel = in.NumberOr(1) - 1; }},
        {"增加积分", "Add points (1: count)", &AddPoints},
        {"清理积分和排名", "Clear points and rank", AndLeaveKitchen(&ClearPoints)},
        {"清除引导", "Repeat the guides", AndLeaveKitchen([](auto&) { Model::Instance().RepeatGuides(); })},
        {"清理往期烹饪排行榜数据", "Forget earlier runs",
         AndLeaveKitchen([](auto&) { Model::GetLastRankData().Clear(); })},
        {"计算AI时间偏移(H)", "Move the bots on (1: hours)", AndLeaveKitchen(&MoveBotsOn)},
        {"显示当前排名奖励", "Log the rank's reward", &LogRankReward}};
    for (DebugCfg& entry : entries) entry.Afterwards = CheatPanel::Closes;
    return entries;
}

static const Registered<CheatTab> NAMELESS{{29, "烹饪活动", "Cooking", &GetDebugCfg}};

}  // namespace MarchCooking2022
