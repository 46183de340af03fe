#include "events/passes/TaskPass.h"

#include "engine/data/Text.h"
#include "events/common/frame/Utils.h"
#include "events/passes/BiUtils.h"
#include "events/passes/TaskGuides.h"
#include "events/passes/rank/PassBoard.h"
#include "events/passes/views/PassViews.h"
#include "level/LevelListener.h"

namespace Passes {

using BattleTask::BattleTaskModel;

TaskPass::TaskPass(const PassDescriptor& descriptor) : PassEvent(descriptor) {
    if (descriptor.HasBoard()) _board = std::make_unique<PassBoard>(*this);
}

TaskPass::~TaskPass() = default;

std::vector<Ref<TaskPass>> TaskPass::All() {
    std::vector<Ref<TaskPass>> passes;
    for (const PassDescriptor& descriptor : PassDescriptor::All()) {
        if (auto* pass = dynamic_cast<TaskPass*>(Find(descriptor).Get())) passes.push_back(pass);
    }
    return passes;
}

PassBoard& TaskPass::Board() const {
    if (!_board) throw MissingObject();
    return *_board;
}

bool TaskPass::IsJoinedActivity() { return IsLoaded() && (GetData().LastAutoOpenTime > 0 || GetData().IsJoinGame); }

// --- How it meets the game ------------------------------------------------------------------------------------------

void TaskPass::MeetGame() {
    PassEvent::MeetGame();
    Offer(Views::EntranceOf(*this));
    OfferNotice([this] { Views::OpenNotice(*this); });
    if (Descriptor.Windows.PopsForTasks) {
        Offer(Popup{.Task = PopBPMain,
                    .Opens = [this] { Views::OpenMain(*this); },
                    .When = [this] { return BT.IsAnyTaskFinished(); },
                    .During = Phase::Both,
                    .On = Popup::Maps::All});
    }
    OfferSpecialOffer();
    Offer(NoticeGuide(*this));
    Offer(MainGuide(*this));
    CountForTasks();
    if (_board) AddEvent(EventEnum::BattlePassOnExpChanged, {this, &TaskPass::OnExpChanged});
}

static void CountLevelEnd(int levelId, bool won) {
    for (const auto& pass : TaskPass::All()) pass->BT.OnLevelEnd(levelId, won);
}

static void CountLevelQuit() {
    for (const auto& pass : TaskPass::All()) pass->BT.OnLevelQuit();
}

// Not over the bus: what a level brings the tasks is saved with the level.
static const Registered<LevelListener> NAMELESS{{.OnEnd = &CountLevelEnd, .OnQuit = &CountLevelQuit}};

void TaskPass::CountForTasks() {
    AddEvent(EventEnum::HOTELCOMPONENT_UPGRADE, {this, &TaskPass::OnUpgrade});
    AddEvent(EventEnum::HotelLevelStart, {&BT, &BattleTaskModel::OnLevelStart});
    AddEvent(EventEnum::OnDiamondChanged, {&BT, &BattleTaskModel::OnDiamondChanged});
    AddEvent(EventEnum::OnLevelGiftChanged, {&BT, &BattleTaskModel::OnLevelGiftChanged});
}

// An upgrade may arrive while the game starts, before the server has told of the run.
void TaskPass::OnUpgrade(const BaseEvent& event) {
    if (!event.Get<bool>(1)) return;
    if (IsLoaded()) return BT.OnUpgrade();  // which counts none while the pass is closed to the player
    _upgradeCache.push_back(Activity::Utils::GetServerTime());
}

void TaskPass::ShowPurchase() {
    if (!Views::IsMainOpen(*this)) Views::OpenMain(*this);
}

// --- A run ----------------------------------------------------------------------------------------------------------

void TaskPass::CheckTables() const {
    const auto& tables = ConfigMgr().BPConfig;
    auto hasNoType = [](const BattleTask::BTTask& task) {
        return std::ranges::count(BattleTask::TaskTypes, BattleTask::TaskType(task.Type)) == 0;
    };
    Require(!tables.BTBaseList.empty(), "the tasks have no base row");
    Require(!tables.BTTaskList.First(hasNoType), "a task has no type");
    Require(!ConfigBase().OpenTypeParam.empty(), "there is no level from which tasks count");
    const char* fault = _board ? PassBoard::FaultOf(ConfigMgr()) : nullptr;
    Require(!fault, fault);
}

void TaskPass::LoadRun() {
    BT.Load(ConfigMgr().BPConfig, Run(), int64_t(StartTime()), ConfigBase().OpenTypeParam.front());
    for (uint64_t time : std::exchange(_upgradeCache, {})) {
        if (time >= StartTime() && time <= EndTime()) BT.OnUpgrade();
    }
    BT.ReplaceImpossible();
    if (_board) _board->RebuildRankTinyGame();
}

std::vector<Activity::OwedReward> TaskPass::Owes() {
    if (!IsLoaded()) return {};
    const int expToCome = BT.GetExp(BT.GetUpdateInfo());
    if (!IsVisited(expToCome)) return {};
    std::vector<Activity::OwedReward> owed = BP.Owes(expToCome);
    if (auto prize = _board ? _board->Owes() : std::nullopt) owed.push_back(*prize);
    return owed;
}

// --- The board ------------------------------------------------------------------------------------------------------

void TaskPass::OnLevelByExp() {
    if (!_board || Descriptor.Board.ReportsScore) return;
    BiUtils::SendRankLevelChanged(Descriptor, BP.GetCurrentLevel(), _board->GetUserRank());
}

void TaskPass::OnExpChanged(const BaseEvent& event) {
    if (!BP.HasRaised(event) || event.Get<int>(1) == BP.GetCurrentLevel()) return;
    _board->UpdateRankGame();
    if (Descriptor.Board.ReportsScore) {
        BiUtils::SendRankScoreChanged(Descriptor, _board->GetUserScore(), _board->GetUserRank());
    }
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

std::vector<DebugCfg> TaskPass::GetDebugCfg() {
    auto reset = [this](auto&) {
        Views::CloseMain(*this);
        return Debug_Clear();
    };
    auto moveBoard = [this](const std::string& arg) {
        return _board->Debug_RankForceUpdate(std::max(1, ToNumber<int>(arg).value_or(1)));
    };
    auto showBubble = [this](auto&) { return Views::ShowFlyBubbleNow(*this) ? "ok" : "can not open!"; };

    std::vector<DebugCfg> cheats{
        Cheat("重置活动", "Reset", reset),
        Cheat("加BP经验", "Add points (1: count)", [this](auto& arg) { return BP.Debug_AddExp(arg); }),
        Cheat("加BT进度", "Add to all tasks (1: count)", [this](auto& arg) { return BT.Debug_AddProgress(arg); }),
        Cheat("购买礼包", "Grant a bundle (1: id)", [this](auto& arg) { return BP.Debug_BuyBundle(arg); })};
    if (_board) cheats.push_back(Cheat("强行更新排行榜", "Move the board (1: times)", moveBoard));
    cheats.push_back(Cheat("广告气泡Exp", "Show the bubble", showBubble));
    return cheats;
}

}  // namespace Passes
