// The work cycle of HotelBaseComponent.
#include "app/core/DebugUtil.h"
#include "config/core/GuestTables.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/facilities/props/MapAppendControllerBase.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Employee.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;

static bool IsNoMaterial(const Row<HotelItemData>& need) { return need->ItemId == 0; }

// False without a worker, and for a need that has no ItemCfg, so callers need not test for either
// first.
static bool IsInHands(const Row<HotelItemData>& need, const Ref<Employee>& worker) {
    return worker && need->ItemCfg && worker->HaveItem(need->ItemId);
}

// --- Whether it can --------------------------------------------------------------------------------------------------

EmployeeType HotelBaseComponent::WorkerType() const {
    // The first entry stands for the whole facility, and NONE for an empty list. CanWork compares
    // a worker's EType with this answer.
    return WorkerTypeList.empty() ? EmployeeType::NONE : WorkerTypeList.front();
}

// The first check that fails names the reason, so the order matters: a busy facility that also
// lacks material reports the material, not IsWorking. Without a worker the staff check is skipped,
// which is how automatic work gets through. Slots of 0 means no limit on outputs.
eCanWorkReason HotelBaseComponent::CanWork(Ref<Employee> worker) {
    if (!IsUnlock()) return eCanWorkReason::Lock;
    if (worker && worker->EType != WorkerType()) return eCanWorkReason::NoWork;
    if (auto reason = CheckCanWork(worker); reason != eCanWorkReason::OK) return reason;
    if (auto reason = CheckMaterial(worker); reason != eCanWorkReason::OK) return reason;
    if (IsWorking) return Refuse(eCanWorkReason::IsWorking, "正在工作");
    if (Slots() != 0 && Count() >= Slots()) return Refuse(eCanWorkReason::Max, "达到数量上限");
    return eCanWorkReason::OK;
}

// Having no dependency counts as being served. If the dependency goes out of service while a work
// is running, the answer is IsWorking, since that work goes on regardless.
eCanWorkReason HotelBaseComponent::CheckCanWork(Ref<Employee>) {
    if (!WorkDependComponent || WorkDependComponent->IsInService()) return eCanWorkReason::OK;
    return IsWorking ? eCanWorkReason::IsWorking : eCanWorkReason::DependComponentNotService;
}

// Material comes either from another area or from the worker's hands. A source with no slots has a
// Count of 1, so it can supply at any time.
eCanWorkReason HotelBaseComponent::CheckMaterial(Ref<Employee> worker) const {
    if (!IsNeedMaterial()) return eCanWorkReason::OK;
    if (ToolSource() != 0) {
        Ref<HotelBaseComponent> source = MapBaseController().GetComponentByAreaID(ToolSource());
        if (!source) return Refuse(eCanWorkReason::NotFoundComponent, "找不到工具");
        return source->Count() > 0 ? eCanWorkReason::OK : Refuse(eCanWorkReason::NotEnoughMaterial, "材料不够");
    }
    for (const Row<HotelItemData>& need : ItemNeed()) {
        // The needs are alternatives, so one match is enough. An entry with ItemId 0 lets someone
        // come without material, but only beside other entries: needs of 0 and 12 admit empty
        // hands, a lone 0 doesn't.
        if (IsInHands(need, worker) || (IsNoMaterial(need) && ItemNeed().size() > 1)) return eCanWorkReason::OK;
    }
    return Refuse(eCanWorkReason::NotEnoughMaterial, "工作人员手中缺少材料");
}

// CurNeedItem is overwritten even when the answer is a refusal, so afterwards it tells what is
// still to be fetched.
eCanWorkReason HotelBaseComponent::CheckBrought(Row<HotelItemData> item, const Employee& worker) {
    CurNeedItem = std::move(item);
    bool brought = !CurNeedItem || worker.HaveItem(CurNeedItem->ItemId);
    return brought ? eCanWorkReason::OK : eCanWorkReason::NotEnoughMaterial;
}

eCanWorkReason HotelBaseComponent::Refuse(eCanWorkReason reason, const char* why) const {
    DebugUtil::Log("{0}{1}", Host().Name, why);
    return reason;
}

// --- Beginning -------------------------------------------------------------------------------------------------------

bool HotelBaseComponent::DoWork(Ref<Employee> worker) {
    // Worker and IsWorking must be set before WorkStart, because CostMaterial takes the item from
    // Worker. The real time is worked out before the event goes out, so listeners can read
    // RealCostTime. A work that takes no time shows no timer and ends with the next tick.
    if (CanWork(worker) != eCanWorkReason::OK) return false;
    Worker = worker;
    IsWorking = true;
    DebugUtil::Log("{0}开始工作", Host().Name);
    WorkStart(worker);
    if (worker) PlayWorkSound(true);
    RefreshRealCostTime();
    CommonEvent::DispatchEvent(EventEnum::DO_WORK_START, this);
    StartWorkAnim(RealCostTime > 0);
    return true;
}

// Facilities that depend on this one are started through here. With the base IsFull, one that has
// neither slots nor stored volume counts as full (0 <= 1) and isn't started.
void HotelBaseComponent::TryDowork() {
    if (!IsWorking && IsAutoWork() && !IsFull()) DoWork(Worker);
}

void HotelBaseComponent::WorkStart(Ref<Employee>) {
    if (IsNeedMaterial()) CostMaterial();
    if (WorkDependComponent) WorkDependComponent->OnRelierComponentWorkStart(*this);
    for (auto& prop : AppendControllers) prop->OnWorkStart();
}

// Uses up one material and notes in _costIdx which one it was, since Pick gives the output at the
// same index. With needs of 0 and 12, a worker holding 12 sets index 1 and empty hands set index
// 0. Held material goes before the free entry. With a source area, or without a worker, the index
// stays as it was.
void HotelBaseComponent::CostMaterial() {
    if (ToolSource() != 0) {
        if (auto source = MapBaseController().GetComponentByAreaID(ToolSource())) source->Pick();
        return;
    }
    if (!Worker) return;
    const Rows<HotelItemData>& needs = ItemNeed();
    auto used = std::ranges::find_if(needs, [this](const auto& need) { return IsInHands(need, Worker); });
    if (used != needs.end()) {
        Worker->UseItem((*used)->ItemId);
    } else {
        used = std::ranges::find_if(needs, IsNoMaterial);
    }
    if (used != needs.end()) _costIdx = int(used - needs.begin());
}

void HotelBaseComponent::PlayEmployeeWork(Ref<Employee> worker) {
    if (!worker) worker = Worker;
    if (worker) worker->ChangeAnimation(worker->GetWorkAniName());
}

// --- Time ------------------------------------------------------------------------------------------------------------

void HotelBaseComponent::SetTimeCost(float seconds) {
    // The new time is a raw one, so the flag is cleared to let AdjustTimeCost scale it again.
    _timeCost = seconds;
    _isTimeAdjusted = false;
    RefreshRealCostTime();
}

// The factor is multiplied into _timeCost itself, so the flag keeps a second call from compounding
// it: 10 seconds at 0.8 become 8, and stay 8. Without a level or its difficulty the flag stays
// down, and a later call can still adjust. RealCostTime follows only at the next
// RefreshRealCostTime.
float HotelBaseComponent::AdjustTimeCost() {
    Ref<HotelLevelCollection> level = ClientMgr::Instance().LevelCollection;
    if (!_isTimeAdjusted && level && level->DynamicDifficultyConfig) {
        _timeCost *= DifficultyFactor(*level->DynamicDifficultyConfig);
        _isTimeAdjusted = true;
    }
    return _timeCost;
}

float HotelBaseComponent::DifficultyFactor(const DynamicDifficultyConfig& difficulty) const {
    return difficulty.TimeCostAdjust;
}

// HasWorkedTime is left alone, so a refresh during a work moves its progress: 2 seconds done of 4
// is half, but if the time drops to 2 the work ends with the next tick.
void HotelBaseComponent::RefreshRealCostTime() {
    Ref<HotelLevelCollection> level = ClientMgr::Instance().LevelCollection;
    RealCostTime = AdjustCostTime(_timeCost * (level ? level->ExtraWorkTime : 1));
}

void HotelBaseComponent::OnUseBoost(const BaseEvent& event) {
    // The first number is the booster's item id; the second only has to be there. Other kinds of
    // booster leave the time as it is.
    if (!event.Datas.Has<int>(0) || !event.Datas.Has<int>(1)) return;
    if (HotelItemModel::GetItemTypeById(event.Get<int>(0)) == eBoosterType::WorkTimeAddition) RefreshRealCostTime();
}

void HotelBaseComponent::Tick(float dt) {
    if (IsPause || !IsWorking) return;
    HasWorkedTime += dt;
    // A RealCostTime of 0 gives 1 here and is never divided by.
    WorkSchedule = HasWorkedTime < RealCostTime ? HasWorkedTime / RealCostTime : 1;
    OnWorkProgressChange(WorkSchedule);
    // EndWork sets WorkSchedule back to 0, so the timer update below shows an empty timer after
    // the last tick, while OnWorkProgressChange has already been given the full 1.
    if (HasWorkedTime >= RealCostTime) EndWork();
    UpdateTimer(WorkSchedule);
}

// --- Ending ----------------------------------------------------------------------------------------------------------

void HotelBaseComponent::EndWork() {
    DebugUtil::Log("{0}工作完成", Host().Name);
    // This has to come first: while IsWorking is set, the DoWork at the end would be refused.
    ClearWork();
    if (Slots() != 0) SetCount(_count + 1);
    WorkDone();
    CommonEvent::DispatchEvent(EventEnum::DO_WORK_DONE, this);
    // WorkDone has cleared Worker, so the next round runs without one. With no slots, Count is 1
    // and the test fails, so such a facility doesn't restart here.
    if (IsAutoWork() && Count() < Slots()) DoWork(Worker);
}

void HotelBaseComponent::WorkDone() {
    StopWorkSound();
    // Let go before the dependency and the props are told, so their hooks find no worker here.
    Worker = nullptr;
    if (WorkDependComponent) WorkDependComponent->OnRelierComponentWorkDone(*this);
    for (auto& prop : AppendControllers) prop->OnWorkDone();
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::WorkDone, BaseAreaId);
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::HasOutItemOrWorkDone, BaseAreaId);
}

// Adds no output and skips WorkDone, so neither the dependency nor the props hear of it. Material
// already used isn't given back.
void HotelBaseComponent::StopWork() {
    ClearWork();
    StopWorkSound();
    _badges.HideHint();
}

// HasWorkedTime must return to 0 here, because DoWork doesn't reset it and the next work would
// begin partly done.
void HotelBaseComponent::ClearWork() {
    StopWorkAnim();
    IsWorking = false;
    HasWorkedTime = WorkSchedule = 0;
}

void HotelBaseComponent::ImmediatelyDoneWork() {
    if (!HasWorkToDoneNow()) return;
    ShowFinishNowEffect();
    // Example: with 4 slots and 1 output, 4 - 1 is at least 2, so the count goes to 3 and the
    // finishing work makes it 4. When just one is missing, the work alone fills it. Slots of 0
    // give -1 and no filling.
    bool fillsUp = Slots() - Count() >= 2 && ShowOutput() && !HasLimitedSupply();
    if (fillsUp) SetCount(Slots() - 1);  // the work that ends brings the last one
    FinishNow();
}

// Outputs filled in at once have no WorkStart of their own, so a dependency with a volume would
// not be told of them. With such a one, only the running work is finished.
bool HotelBaseComponent::HasLimitedSupply() const {
    return WorkDependComponent && WorkDependComponent->MaxVolume() > 0;
}

// --- Outputs ---------------------------------------------------------------------------------------------------------

int HotelBaseComponent::MaxVolume() const {
    float stored = std::max(UpgradeConfig()->WaterVolume, UpgradeConfig()->FeedPortVolume);
    return std::max(Slots(), int(std::ceil(stored)));
}

// The number isn't clamped, so callers keep it between 0 and Slots.
void HotelBaseComponent::SetCount(int count) {
    _count = count;
    RefreshOutput();
}

// Null means there is nothing to give. With no slots the output is given without counting down.
Row<HotelItemData> HotelBaseComponent::Pick() {
    if (_costIdx < 0 || _costIdx >= int(Output().size())) {
        DebugUtil::LogError("没有产出,消耗下标{0}", _costIdx);
        return nullptr;
    }
    Row<HotelItemData> output = Output()[size_t(_costIdx)];
    if (Slots() == 0) return output;
    if (_count == 0) return nullptr;
    SetCount(_count - 1);
    // A full automatic facility stands still, so taking one must set it going again. If it is
    // already working, DoWork refuses and nothing changes. The output was read before this,
    // because a new work may change _costIdx.
    if (IsAutoWork()) DoWork(Worker);
    return output;
}

void HotelBaseComponent::RegsterWorkRelierComponent(Ref<HotelBaseComponent> relier) {
    // Entering the same one twice has no effect, so each gets one try in
    // WorkRelierComponentsTryDowork.
    if (relier && std::ranges::find(_reliers, relier) == _reliers.end()) _reliers.push_back(relier);
}

// For a dependency to call when it can serve again: work that was refused for want of it gets
// another try.
void HotelBaseComponent::WorkRelierComponentsTryDowork() {
    for (const Ref<HotelBaseComponent>& relier : _reliers) {
        if (relier) relier->TryDowork();
    }
}

// --- What is seen and heard of it ------------------------------------------------------------------------------------

void HotelBaseComponent::PlayWorkSound(bool enable) {
    // The former sound is stopped before its id is overwritten, or nothing could stop it later.
    StopWorkSound();
    if (enable) _workSoundID = AudioManager::PlaySound("sfx_Level_Make", true);
}

void HotelBaseComponent::StopWorkSound() {
    // The id is set to -1 as it is used, so a second call does nothing.
    if (_workSoundID != -1) AudioManager::StopSoundById(std::exchange(_workSoundID, -1));
}

void HotelBaseComponent::StartWorkAnim(bool showTimer) {
    if (showTimer) _badges.ShowTimer(true);
    ShowWorkAnim();
}

// Also reached through Reset, so the finish trigger may be set when no work was running.
void HotelBaseComponent::StopWorkAnim() {
    _badges.ShowTimer(false);
    ShowFinishAnim();
}

// A trigger that found no way to take would wait, and undo the next one.
static void TriggerInstead(const Ref<Animator>& animator, const char* trigger, const char* opposite) {
    if (!animator) return;
    animator->SetBool(opposite, false);
    animator->SetTrigger(trigger);
}

void HotelBaseComponent::ShowWorkAnim() { TriggerInstead(LevelAnimator, "work", "finish"); }

void HotelBaseComponent::ShowFinishAnim() { TriggerInstead(LevelAnimator, "finish", "work"); }

void HotelBaseComponent::ShowFinishNowEffect() {
    constexpr float EffectSeconds = 4;
    if (UILayer) EffectManager::Instance().PlayEffect("vfx_clean", UILayer, EffectSeconds);
}
