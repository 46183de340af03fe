/*
 * Pays for missions that are complete, and then for the main mission. Each frame ShowReward may
 * take one id from RewardQueue; Claim grants its items at once, and the routine ShowGift only
 * shows them. The last mission of a day also brings tokens, and with enough of them ShowMainReward
 * pays the main gift and CheckMission starts what comes next. Owes lists the missions that are
 * complete but unpaid, for payment without the window. States are saved before anything is shown,
 * so a routine that is stopped halfway can't lead to a second payment.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "events/activemission/Model.h"
#include "events/activemission/UIMain.h"
#include "events/common/missions/MissionMonitors.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace ActiveMission {

static ItemChangeReasonArgs ReasonFor(int mainId, int missionId) {
    return {ItemChangeReason::ActiveTaskReward, std::to_string(mainId), std::to_string(missionId)};
}

static void ReportFinish(int missionId, int mainId) {
    Model::SendBiEvent("GAME_EVENT_ACTIVITY_TASK_FINISH", std::to_string(missionId), std::to_string(mainId));
}

// The wait keeps only the pointer, so the path must outlive it, as the constants of UINameConst
// do.
static Wait WindowClosed(const char* path) {
    return Until([path] { return !UIManager::Instance().IsWindowOpen(path); });
}

static bool IsWearable(int itemId) {
    using enum eBoosterType;
    eBoosterType kind = HotelItemModel::GetItemTypeById(itemId);
    return kind == Fashion || kind == Portrait || kind == PortraitFrame;
}

void Model::ShowReward() {
    // One claim at a time: the queue waits while the chest or the main gift of an earlier one is
    // being shown.
    if (RewardQueue.empty() || _presentation.Running() || UIMain::IsIntroducing()) return;
    int id = RewardQueue.front();
    RewardQueue.pop_front();
    // The day may have changed since, and drawn the same mission anew.
    auto record = MissionMain::Storage().CurrentSubMission.Get(id);
    // This also drops an id that was queued twice, since the first claim has left its record at
    // Claimed.
    if (!record || record->State != int(MissionStatus::Complete)) return;
    record->State = int(MissionStatus::Claimed);
    TellChange();  // its chest opens; a token is shown only after its flight
    // OnPaid runs before the body of Claim, which therefore finds the new tokens already in the
    // save.
    Claim(GetSubTaskConfigByID(id), OnPaid(id));
}

// All of a day bring a token.
bool Model::OnPaid(int id) {
    // Call this once for each mission. A second call for the last one would find the whole day
    // claimed again and add the tokens twice.
    auto& missions = MissionMain::Storage().CurrentSubMission;
    missions[id]->State = int(MissionStatus::Claimed);
    int claimed = 0;
    for (auto [other, record] : missions) claimed += record->State == int(MissionStatus::Claimed);
    MissionMain::Storage().CompleteCount = claimed;
    // With 3 missions, the first two claims count 1 and 2 and end here; the third counts 3 and
    // goes on to the tokens.
    if (claimed < int(missions.size())) return false;
    Data().Token += ConfigBase()->Energy;
    return true;
}

// Counts from the day of the draw, not from now: a draw at any hour of day 20000 gives the first
// moment of day 20001. So the result stays the same until the next draw.
static uint64_t EndOfMissionDay() {
    using namespace Activity::Utils;
    return (GetDayByMillisecond(uint64_t(Model::Data().RefreshTime.Get())) + 1) * Day;
}

std::string Model::RunKey() const { return Format("{0}_{1}", GUID, EndOfMissionDay()); }
uint64_t Model::PaysUntil() const { return EndOfMissionDay(); }

std::vector<Activity::OwedReward> Model::Owes() {
    std::vector<Activity::OwedReward> owed;
    for (auto [id, record] : MissionMain::Storage().CurrentSubMission) {
        Row<AMSub> mission = GetSubTaskConfigByID(id);
        if (record->State != int(MissionStatus::Complete) || !mission) continue;
        // RewardOf keeps what it has drawn, so a mission listed here and claimed later in the
        // window brings the same reward.
        Row<AMReward> reward = RewardOf(id);
        if (!reward) continue;
        // Settle goes through OnPaid like a claim in the window, so missions paid this way count
        // towards the day's tokens too.
        owed.push_back({.Id = std::to_string(id),
                        .Items = {{reward->RewardId, reward->RewardCount}},
                        .Reason = ReasonFor(MissionMain::Storage().Id, id),
                        .Chest = ChestType(mission->BoxType),
                        .Settle = [this, id = id] { OnPaid(id); },
                        .IsDrawn = true});
    }
    return owed;
}

void Model::Claim(Row<AMSub> mission, bool isDayDone) {
    const AMMain& main = *_currentTask->Config;
    ReportFinish(mission->Id, main.Id);
    GeneralGameMission::SendProgressChangedBiEvent("TASK", main.Id, Data().Token, main.CompleteEnergy);

    Row<AMReward> reward = RewardOf(mission->Id);
    // Forgotten once it is read, so that the same mission draws a new reward when it comes up on
    // another day.
    _rewards.erase(mission->Id);
    if (reward) Rewards::Grant({{reward->RewardId, reward->RewardCount}}, ReasonFor(main.Id, mission->Id));
    // This mission is already Claimed, so the SendOwed inside doesn't pay it again. New missions
    // appear at once only if the day has changed since the last draw.
    if (isDayDone) _currentTask->RefreshSubMission();
    Ferrunkit::DebugUtil::Log("RewardQueue.Count:{0}  Data.Token:{1}", RewardQueue.size(), Data().Token.Get());
    if (Data().Token >= main.CompleteEnergy) _currentTask->SetStatus(MissionStatus::Complete);
    _presentation = StartRoutine(ShowGift(mission, reward, isDayDone));
}

Routine Model::ShowGift(Row<AMSub> mission, Row<AMReward> reward, bool isDayDone) {
    if (reward) {
        // A gift window may still be open from something else; this chest waits for it.
        co_await WindowClosed(UINameConst::GiftBagWindow);
        GiftBagOpenController::Open(ChestType(mission->BoxType), {reward->RewardId}, {reward->RewardCount});
        co_await WindowClosed(UINameConst::GiftBagWindow);
    }
    if (isDayDone) co_await UIMain::FlyTokens();
    TellChange();
    // The last step, because ShowMainReward puts a routine of its own into _presentation.
    if (isDayDone) ShowMainReward();
}

void Model::ShowMainReward() {
    MissionStatus status = _currentTask ? _currentTask->Status() : MissionStatus::None;
    Ferrunkit::DebugUtil::Log("CurrentTask:{0}  {1}", !_currentTask, int(status));
    if (status != MissionStatus::Complete) return;

    const AMMain& main = *_currentTask->Config;
    // Claimed before the gift is added, so another call ends at the check above.
    _currentTask->SetStatus(MissionStatus::Claimed);
    // Tokens beyond the goal are lost: 4 where 3 were needed also become 0.
    Data().Token = 0;
    // An outfit may have been bought since the mission began.
    auto gains = HotelItemModel::Instance().AddItemsWithExchangeable({main.RewardID}, {main.RewardCount},
                                                                     ReasonFor(main.Id, main.Id));
    ReportFinish(main.Id, main.Id);
    _presentation = StartRoutine(ShowMainRewardEffect(std::move(gains)));
}

// The gains are taken by value because the routine runs on after its caller has returned.
Routine Model::ShowMainRewardEffect(std::vector<ItemData> gains) {
    co_await UIMain::Unveiled();
    for (auto [itemId, count] : gains) {
        if (IsWearable(itemId)) {
            UIManager::Instance().OpenWindow(UINameConst::UIPurchaseFashion, {itemId});
            co_await WindowClosed(UINameConst::UIPurchaseFashion);
        }
        co_await UIMain::FlyMainReward(itemId, count);
    }
    // Finds the main mission Claimed and moves on to the next. If the routine is stopped before
    // this, TakeUpSave makes the same step from the save.
    CheckMission();
}

}  // namespace ActiveMission
