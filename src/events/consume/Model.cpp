#include "events/consume/Model.h"

#include "engine/core/Random.h"
#include "engine/data/Json.h"
#include "events/common/frame/Utils.h"
#include "events/consume/UIMain.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"
#include "meta/present/Rewards.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"
#include "ui/redpoints/RedPointController.h"
#include "ui/tasks/TaskSystem.h"

namespace EventConsume {

// --- How it meets the game ------------------------------------------------------------------------------------------

static void AddRedPoint(Node& button) {
    button.Find("Reminder")
        ->Add<Tamberlo::RedPointController>()
        .SetData(Tamberlo::RedPointKeys::RedPointType_EventConsumeCurrency);
}

void Model::MeetGame() {
    auto onClick = [this] {
        SendBI("GAME_EVENT_ICON_CLICK");
        OpenUI();
    };
    Offer(Entrance{.Id = Kind.Name,
                   .Template = std::string(Kind.Name) + "_UIEntrance",
                   .Opens = onClick,
                   .When = [this] { return IsActivityOpened(); },
                   .Refresh = [](Node&) { RefreshRedPoint(); },
                   .Adds = &AddRedPoint,
                   .ReportsShown = false});
    Offer(Popup{.Task = Kind.Task, .Opens = {this, &Model::OpenUI}, .When = [this] {
                    return HasAnyReward() || GetData().LastOpenTime == 0;
                }});
    Offer(Guide{.Id = Kind.GuideStep, .Steps = {[this] { return PointAtFirstTask(); }}});

    auto countAs = [this](eBoosterType type) {
        return EventListener{this, [=, this](const BaseEvent& event) { OnConsumeItemByType(type, event.Get<int>(0)); }};
    };
    AddEvent(EventEnum::ConsumeItem, {this, &Model::OnConsumeItem});
    AddEvent(EventEnum::CostCoin, countAs(eBoosterType::AutoConvertCoin));
    AddEvent(EventEnum::CostDiamond, countAs(eBoosterType::Diamond));
}

std::optional<HotelWorldGuideData> Model::PointAtFirstTask() const {
    constexpr int tip = 850101;
    GuideStep::Finder firstTask = In(WindowPath("UIMain"), "Task0");
    Ref<Node> cell = firstTask();
    if (!cell) return std::nullopt;
    return Highlight(tip, firstTask).Radius(0.6f).Box(cell->Size())();
}

void Model::OpenUI() {
    Open<UIMain>(WindowPath("UIMain"), UIWindowType::Normal);
    GetData().LastOpenTime = int64_t(Activity::Utils::GetServerTime());
    RefreshRedPoint();
}

void Model::CloseUI() { UIManager::Instance().CloseWindow(WindowPath("UIMain"), true); }

bool Model::WantsAttention() {
    return IsActivityOpened() && HasData() && (HasAnyReward() || OnceADay(GetData().LastOpenTime).IsDue());
}

void Model::TryPop() {
    if (!IsIn(Phase::Play) || ClientMgr::Instance().IsInTheGame || !HasAnyReward()) return;
    TaskSystem::Model::Instance().InsertTaskAtLast(Kind.Task, true);
}

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    ReadTables(record.ConfigJson);
    if (!HasData()) RepeatGuides();
    EnsureTasks();
}

void Model::ForgetRun() {
    _isAllRewardClaimed = false;
    RefreshRedPoint();
}

void Model::ReadTables(const std::string& configJson) {
    Variant::Tables tables = Kind.ReadTables(configJson);
    Require(!tables.BaseList.empty() && tables.BaseList.front()->TaskCount > 0, "there are no tasks");
    Require(!tables.RewardList.empty(), "there are no stages");
    _base = *tables.BaseList.front();
    _items.clear();
    _ladders.clear();
    for (const Row<Reward>& stage : tables.RewardList) {
        Rows<Reward>& ladder = _ladders[stage->ItemID];
        if (ladder.empty()) _items.push_back(stage->ItemID);
        ladder.push_back(stage);
        Require(stage->Stage == int(ladder.size()), "an item's stages aren't 1, 2, 3, ...");
        Require(stage->RewardCounts.size() >= stage->RewardIds.size(), "a reward has no count");
    }
}

bool Model::HasData() const { return Activity::Configure::GetData().ActivityConsume.Has(StorageKey()); }

StorageEventConsume& Model::GetData() const {
    return *Activity::Configure::GetData().ActivityConsume.GetOrAdd(StorageKey());
}

// Where there is a choice, the tasks are what the player has most of. They stay for the whole run.
void Model::EnsureTasks() {
    auto& tasks = GetData().Info;
    size_t count = tasks.Keys().size(), wanted = std::max(count, size_t(_base.TaskCount));
    std::vector<int> items = _items;
    std::erase_if(items, [&](int id) { return tasks.Has(id); });
    if (items.size() > wanted - count) {
        Random::Instance().Shuffle(items);  // decides between equal balances
        std::ranges::stable_sort(items, std::greater(),
                                 [](int id) { return HotelItemModel::Instance().ItemNumber(id); });
        items.resize(wanted - count);
    }
    for (int itemId : items) tasks.GetOrAdd(itemId)->ItemId = itemId;
    _isAllRewardClaimed = IsAllGained();
    RefreshEntrances();
}

// --- Counting -------------------------------------------------------------------------------------------------------

// Diamonds and coins have events of their own.
void Model::OnConsumeItem(const BaseEvent& event) {
    using enum eBoosterType;
    int itemId = event.Get<int>(0);
    eBoosterType type = HotelItemModel::GetItemTypeById(itemId);
    if (type != Diamond && type != Coin && type != AutoConvertCoin) OnConsumeItemByID(itemId, event.Get<int>(1));
}

void Model::OnConsumeItemByType(eBoosterType type, int count) {
    if (!IsActivityOpened()) return;
    for (int itemId : GetData().Info.Keys()) {
        if (HotelItemModel::GetItemTypeById(itemId) == type) return OnConsumeItemByID(itemId, count);
    }
}

void Model::OnConsumeItemByID(int itemId, int count) {
    if (!IsActivityOpened() || !GetData().Info.Has(itemId)) return;
    Saved<int>& spent = GetData().Info[itemId]->ConsumeCount;
    int before = spent;
    spent = int(std::min<int64_t>(int64_t(before) + count, std::numeric_limits<int>::max()));
    RefreshRedPoint();
    TryPop();
    SendProgressBI(itemId, before, spent);
    CommonEvent::DispatchEvent(EventEnum::EventConsumeRefresh, itemId);
}

// --- Stages ---------------------------------------------------------------------------------------------------------

const Rows<Reward>& Model::GetRewardConfigsByItem(int itemId) const {
    static const Rows<Reward> none;
    auto ladder = _ladders.find(itemId);
    return ladder == _ladders.end() ? none : ladder->second;
}

Row<Reward> Model::GetCurrentConfig(int itemId) const {
    const Rows<Reward>& ladder = GetRewardConfigsByItem(itemId);
    if (!GetData().Info.Has(itemId)) {
        Ferrunkit::DebugUtil::LogError("Try to get item[{0}] info but not exist!", itemId);
        return nullptr;
    }
    if (ladder.empty()) {
        Ferrunkit::DebugUtil::LogError("Try to get item[{0}] info but reward config not exist!", itemId);
        return nullptr;
    }
    return ladder[std::min(size_t(GetData().Info[itemId]->RewardStage.Get()), ladder.size() - 1)];
}

bool Model::HasAnyReward() { return !Owes().empty(); }

bool Model::IsAllGained() const {
    for (auto [itemId, task] : GetData().Info) {
        if (task->RewardStage < int(GetRewardConfigsByItem(itemId).size())) return false;
    }
    return true;
}

bool Model::ClaimReward(const Row<Reward>& stage) {
    if (!stage || !GetData().Info.Has(stage->ItemID)) return false;
    if (GetData().Info[stage->ItemID]->RewardStage >= stage->Stage) return false;
    Activity::OwedReward reward = RewardOf(*stage);
    Rewards::Grant(reward.Items, reward.Reason);
    reward.Settle();
    return true;
}

Activity::OwedReward Model::RewardOf(const Reward& stage) {
    return {.Id = Format("{0}.{1}", stage.ItemID, stage.Stage),
            .Items = Rewards::Of(stage.RewardIds, stage.RewardCounts),
            .Reason = {ItemChangeReason::ConsumptionReward, Kind.AnalyticsKey, std::to_string(stage.Id)},
            .Settle = [this, stage] { OnPaid(stage); }};
}

void Model::OnPaid(const Reward& stage) {
    GetData().Info.GetOrAdd(stage.ItemID)->RewardStage = stage.Stage;
    _isAllRewardClaimed = IsAllGained();
    RefreshRedPoint();
    RefreshEntrances();
}

std::vector<Activity::OwedReward> Model::Owes() {
    std::vector<Activity::OwedReward> owed;
    if (!HasData()) return owed;
    for (auto [itemId, task] : GetData().Info) {
        for (const Row<Reward>& stage : GetRewardConfigsByItem(itemId)) {
            if (stage->Count <= task->ConsumeCount && stage->Stage > task->RewardStage)
                owed.push_back(RewardOf(*stage));
        }
    }
    return owed;
}

// --- Analytics ------------------------------------------------------------------------------------------------------

void Model::SendBI(const char* event, const std::string& data2, const std::string& data3) const {
    ZovuzAD::SendGameEvent(event, Kind.AnalyticsKey, data2, data3);
}

void Model::SendProgressBI(int itemId, int before, int now) const {
    auto send = [&](const char* event, const Reward& stage) {
        SendBI(event, std::to_string(stage.Id),
               Json::Object({{"task_goal", stage.Count}, {"task_progress", now}}).Write());
    };
    Row<Reward> crossed, ahead;
    for (const Row<Reward>& stage : GetRewardConfigsByItem(itemId)) {
        if (before < stage->Count && stage->Count <= now) crossed = stage;
        if (stage->Count >= now) ahead = stage;
    }
    if (crossed) send("GAME_EVENT_ACTIVITY_TASK_FINISH", *crossed);
    if (ahead) send("GAME_EVENT_ACTIVITY_TASK_PROGRESS", *ahead);
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

void Model::DebugReset() {
    if (!Entity()) throw CheatRefused("the event isn't running");
    GetData().Clear();
    RepeatGuides();
    EnsureTasks();
    CloseUI();
}

void Model::DebugSetProgress(int count) {
    if (!IsActivityOpened()) throw CheatRefused("the event isn't open");
    for (auto [itemId, task] : GetData().Info) task->ConsumeCount = count;
}

std::vector<DebugCfg> Model::GetDebugCfg() {
    return {{"重置活动", "Reset", [this](auto&) { DebugReset(); }, CheatPanel::Closes},
            {"重置引导", "Repeat the guide", [this](auto&) { RepeatGuides(); }},
            {"设置进度", "Set the progress (1: count)", [this](auto& in) { DebugSetProgress(in.Number()); }}};
}

}  // namespace EventConsume
