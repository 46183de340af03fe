/*
 * Queues the player's taps for one employee and works them off one at a time. A tap that passes
 * the checks joins WorkList; on a frame when no job is being done, Execution makes the head
 * CurWork and sends the employee there. On arrival the job leaves the list but stays CurWork,
 * WorkRules names an outcome, and Follow starts the work, takes a product, gives up or refuses.
 * The next job can start only once SetCurWorkNotDoing has cleared IsDoing, so each way out of a
 * job has to reach it. Init must come first, as the handlers use WorkEmployee.
 */
#include "level/staff/WorkContainer.h"

#include <map>
#include <set>

#include "app/core/DebugUtil.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/staff/Employee.h"
#include "level/staff/WorkRules.h"
#include "ui/haptics/HapticsManager.h"

using Ferrunkit::DebugUtil;

// Jobs at any counter are shown on the main one.
static Ref<HotelBaseComponent> MarkedFor(const Work& work) {
    auto map = Employee::MapBaseController();
    bool atCounter = work.Target && work.Target->CType == eHotelComponentType::Reception;
    // Without a map or a main counter the marker stays on the facility that was tapped.
    return atCounter && map && map->Reception ? map->Reception : work.Target;
}

// Facilities that share a work point count as one place here; a job whose target is gone matches
// no point.
static bool IsAtPoint(const Work& work, int pointId) { return work.Target && work.Target->PointNodeID() == pointId; }

void WorkContainer::Init(Employee& employee) {
    WorkEmployee = employee;
    WorkList.clear();
    AddEventListener();
}

void WorkContainer::AddEventListener() {
    auto& bus = EventDispatcher::Instance();
    bus.ListenOnce(EventEnum::CLICK_HOTEL_COMPONENT, {this, &WorkContainer::OnClick});
    bus.ListenOnce(EventEnum::DO_WORK_START, {this, &WorkContainer::OnWorkStart});
    bus.ListenOnce(EventEnum::DO_WORK_DONE, {this, &WorkContainer::OnWorkDone});
}

// --- The list -------------------------------------------------------------------------------------------------------

// Takes jobs off with their markers, and numbers the others anew.
template <class Test>
bool WorkContainer::RemoveWorks(Test drops) {
    // The test runs exactly once per job, from front to back, which lets a test carry state from
    // one job to the next.
    std::vector<WorkPtr> kept;
    for (const WorkPtr& work : WorkList) {
        if (!drops(work)) {
            kept.push_back(work);
        } else if (auto marked = MarkedFor(*work)) {
            // Other jobs may remain at this facility. ReSetWorkStep below shows its marker again
            // with the new numbers, so hiding has to come first.
            marked->HideStep();
        }
    }
    // When nothing was dropped there is no renumbering and the employee is not told of a change.
    if (kept.size() == WorkList.size()) return false;
    WorkList = std::move(kept);
    ReSetWorkStep();
    WorkEmployee->OnWorkListChange();
    return true;
}

// A facility shows the places of all its jobs, "1+3+4", up to four of them.
void WorkContainer::ReSetWorkStep(Ref<HotelBaseComponent> newlyTapped) {
    constexpr int MostNumbers = 4;
    struct Marker {
        std::string Text;
        int Jobs = 0;
    };
    // Keyed by point, so jobs at several counters gather in the one marker of the main counter.
    std::map<int, Marker> markers;  // by work point
    bool showsNumbers = WorkEmployee->EType != EmployeeType::MAGICBROOM;
    int step = 0;
    for (const WorkPtr& work : WorkList) {
        work->Step = ++step;
        auto marked = MarkedFor(*work);
        if (!marked) continue;
        Marker& marker = markers[marked->PointNodeID()];
        if (++marker.Jobs <= MostNumbers) marker.Text += (marker.Jobs > 1 ? "+" : "") + std::to_string(step);
        // Only the fifth job adds the dots: jobs 1, 3, 4, 5, 6 and 8 at one place read
        // "1+3+4+5...".
        if (marker.Jobs == MostNumbers + 1) marker.Text += "...";
        // This runs for each job, so a facility with several is shown repeatedly, the last time
        // with its full text.
        marked->ShowStep(showsNumbers ? marker.Text : "", work->Target == newlyTapped, WorkEmployee->EType);
    }
}

bool WorkContainer::WorkEnqueue(WorkPtr work, bool insertAtHead) {
    // With nine jobs waiting the tenth is turned away. A job that has been arrived at is off the
    // list and takes up no place.
    if (WorkListCount() >= MAX_WORK_COUNT) return false;
    WorkList.insert(insertAtHead ? WorkList.begin() : WorkList.end(), work);
    ReSetWorkStep(work->Target);
    WorkEmployee->OnWorkListChange();
    return true;
}

WorkPtr WorkContainer::WorkDequeue() {
    // On an empty list head is null, nothing matches, and null is returned.
    WorkPtr head = WorkList.empty() ? nullptr : WorkList.front();
    RemoveWorks([&](const WorkPtr& work) { return work == head; });
    return head;
}

// The taps on one place that follow right after a refused one would be refused too.
void WorkContainer::DequeueSuccessionVoidWork(int pointId) {
    // Once a job elsewhere has been met this stays false. With points 5, 5, 7, 5 and a refusal at
    // 5, the first two go, while 7 and the last 5 stay.
    bool unbroken = true;
    RemoveWorks([&](const WorkPtr& work) { return unbroken &= IsAtPoint(*work, pointId); });
}

void WorkContainer::RemoveWorkFromTarget(Ref<HotelBaseComponent> target) {
    RemoveWorks([&](const WorkPtr& work) { return work != CurWork && work->Target == target; });
}

void WorkContainer::StopTargetCurWork(Ref<HotelBaseComponent> target) {
    // CurWork outlives its job, so a match of target alone is not enough: it must still be in
    // progress.
    if (!IsWorking() || CurWork->Target != target) return;
    WorkEmployee->CancelWalk();
    WorkEmployee->StopAllAsynAction();
    // This finds the job only while he is on his way; after arrival it has already left the list.
    RemoveWorks([&](const WorkPtr& work) { return work == CurWork; });
    SetCurWorkNotDoing();
}

bool WorkContainer::CleanWork() {
    return RemoveWorks([&](const WorkPtr& work) { return work != CurWork; });
}

void WorkContainer::Reset() {
    if (IsWorking() && CurWork->Target) {
        DebugUtil::Log("{0}停止了正在进行的工作，类型{1}", ToString(WorkEmployee->EType),
                       ToText(CurWork->Target->CType));
        CurWork->Target->StopWork();
    }
    // CurWork is cleared before the list, so that the employee, told of the change, no longer
    // finds a current job.
    CurWork = nullptr;
    _takesProduct = false;
    RemoveWorks([](const WorkPtr&) { return true; });
}

void WorkContainer::SetCurWorkNotDoing() {
    // Only the flag falls. CurWork stays, so IsCurrent can still match a later report from the
    // same facility.
    if (CurWork) CurWork->IsDoing = false;
    _takesProduct = false;
}

int WorkContainer::GetWorkNumByTargetType(const std::vector<eHotelComponentType>& types, bool removeDuplicate) const {
    std::vector<WorkPtr> works = WorkList;
    // A job he has arrived at is no longer in the list but still counts while it is being done.
    if (IsWorking() && !std::ranges::count(works, CurWork)) works.push_back(CurWork);
    std::set<int> areas;
    int count = 0;
    for (const WorkPtr& work : works) {
        if (!work->Target || !std::ranges::count(types, work->Target->CType)) continue;
        // With jobs in areas 3, 3 and 8 this gives 2 when duplicates are removed and 3 otherwise.
        count += areas.insert(work->Target->AreaId()).second || !removeDuplicate;
    }
    return count;
}

// --- Taps -----------------------------------------------------------------------------------------------------------

bool WorkContainer::EmployeeTypeCheck(const HotelBaseComponent& hbc) const {
    return hbc.WorkerType() == WorkEmployee->EType;
}

bool WorkContainer::ComponentWorkCheck(HotelBaseComponent& hbc) const {
    return WorkRules::TapMakesJob(hbc, *WorkEmployee);
}

void WorkContainer::OnClick(const BaseEvent& event) {
    auto hbc = event.Get<Ref<HotelBaseComponent>>();
    if (!ClientMgr::Instance().IsInTheGame || !IsActive || !hbc || !EnqueueCheck(*hbc)) return;
    // The job is queued before the second test, so a tap on an empty counter where he already
    // stands still counts; it merely gives no haptic feedback.
    if (!WorkEnqueue(std::make_shared<Work>(Work{hbc})) || IsIdleAtEmptyCounter(*hbc)) return;
    DebugUtil::Log("触感反馈:ClickHotelComponentEven,Employee:{0}", ToString(WorkEmployee->EType));
    HapticsManager::Haptics(HapticTypes::Medium);
}

bool WorkContainer::IsIdleAtEmptyCounter(HotelBaseComponent& hbc) const {
    int point = hbc.PointNodeID();
    if (hbc.CType != eHotelComponentType::Reception || WorkEmployee->CurrentPoint != point) return false;
    // Each counter is judged by its own line: guests waiting to check out do not make the check-in
    // counter busy.
    auto isEmpty = [&](eScenePointType counter, MapPointQueueType line) {
        return point == Employee::MapBaseController()->GetKeyPoint(counter) &&
               !HotelQueuePointManager::Instance().ExistGuestInQueue(line);
    };
    return isEmpty(eScenePointType::CheckInQueueTarget, MapPointQueueType::CheckInQueue) ||
           isEmpty(eScenePointType::CheckOutQueueTarget, MapPointQueueType::CheckOutQueue);
}

// --- One job --------------------------------------------------------------------------------------------------------

void WorkContainer::Execution() {
    if (IsWorking() && !CurWork->Target) SetCurWorkNotDoing();  // its facility is gone
    if (WorkList.empty() || IsWorking() || !WorkEmployee || WorkEmployee->IsInService) return;
    // The temporary pointer keeps the job alive during the call even if the list changes
    // meanwhile. For the same reason the head is read again afterwards.
    WorkEmployee->BeginExecutionNewWork(*WorkPtr(WorkList.front()));  // which may put another job before it
    if (WorkList.empty()) return;

    WorkPtr work = CurWork = WorkList.front();
    work->IsDoing = true;
    // If he is there already no walk is started, so the arrival is handled at once.
    if (work->Target && WorkEmployee->StandsOn(work->Target->PointNodeID())) {
        WorkEmployee->TellGuideOfArrival(*work->Target);
        return WhenOnWorkPoint(work);
    }
    // The callback shares ownership of the job, so it stays valid even when the list drops it
    // during the walk.
    FacilityAction arrived{this, [this, work](Ref<HotelBaseComponent>) { WhenOnWorkPoint(work); }};
    if (WorkEmployee->MoveTo(work->Target, arrived)) return;
    // Without this the same unreachable job would be tried again on the next frame and block those
    // behind it.
    WorkDequeue();  // there is no way to it
    SetCurWorkNotDoing();
}

void WorkContainer::WhenOnWorkPoint(const WorkPtr& work) {
    // A walk can end after a reset or after another job has become current; such an arrival is
    // ignored.
    if (work != CurWork) return;
    // Leaving the list is also the sign of arrival that IsCurrent looks for.
    RemoveWorks([&](const WorkPtr& queued) { return queued == work; });
    if (!work->Target) return SetCurWorkNotDoing();
    work->IsDoing = true;
    // Asked anew on arrival, since things may have changed since the tap.
    eCanWorkReason reason = work->Target->CanWork(WorkEmployee);
    Follow(WorkRules::OnArrival(*work->Target, *WorkEmployee, reason), *work->Target, reason);
}

void WorkContainer::Follow(WorkOutcome outcome, HotelBaseComponent& hbc, eCanWorkReason reason) {
    switch (outcome) {
        case WorkOutcome::GiveUp:
        case WorkOutcome::GiveUpAndGo:
            SetCurWorkNotDoing();
            DebugUtil::Log("组件类型:{0},ID={1},PointNodeID={2},ToolId={3},name={4},当前不能工作,原因:{5}",
                           ToText(hbc.CType), hbc.ID(), hbc.PointNodeID(), hbc.ToolId(), hbc.Host().Name,
                           ToText(reason));
            if (outcome == WorkOutcome::GiveUpAndGo) WorkEmployee->Recycle();
            return;
        case WorkOutcome::TakeProduct: WorkEmployee->TakeItem(hbc.Pick()); return SetCurWorkNotDoing();
        case WorkOutcome::Done: return SetCurWorkNotDoing();
        case WorkOutcome::Start:
        // Set before the work starts, because OnDoWorkDone reads it and can run from within
        // StartWork.
        case WorkOutcome::StartAndTake: _takesProduct = outcome == WorkOutcome::StartAndTake; return StartWork(hbc);
        default: return Refuse(outcome, hbc);
    }
}

// What works by itself has only been brought its material: nobody waits for it.
void WorkContainer::StartWork(HotelBaseComponent& hbc) {
    if (!hbc.DoWork(WorkEmployee)) SetCurWorkNotDoing();
    // Forced, because OnDoWorkDone otherwise does not release the employee from work that runs by
    // itself.
    if (hbc.IsAutoWork()) OnDoWorkDone(hbc, true);
}

ThinkType WorkContainer::GetDependThinType(int dependAreaId) {
    auto type = eHotelComponentType(Employee::MapBaseController()->GetComponentTypeByAreaId(dependAreaId));
    if (type == eHotelComponentType::MagicPot) return ThinkType::NeedMagicService;
    return type == eHotelComponentType::WaterVat ? ThinkType::NeedFullWaterVat : ThinkType::Busy;
}

static void HintAtItem(const Row<HotelItemData>& item) {
    if (item && item->UpgradeCfg) CommonEvent::DispatchEvent(EventEnum::HOTEL_NEEDITEM, item->UpgradeCfg->ItemId);
}

static void HintAtArea(int areaId) { CommonEvent::DispatchEvent(EventEnum::HOTEL_NEEDAREA, areaId); }

// A bubble says what is missing, and the place where it can be had draws the player's eye.
void WorkContainer::Refuse(WorkOutcome outcome, HotelBaseComponent& hbc) {
    auto think = [&](ThinkType type, Row<HotelItemData> item = nullptr, Row<HotelServiceData> service = nullptr) {
        // The refused job is off the list already, so this drops those right behind it. The job
        // stays in progress until the bubble's callback frees it, which holds back the next one.
        DequeueSuccessionVoidWork(hbc.PointNodeID());
        WorkEmployee->ShowThink(type, item, {this, &WorkContainer::SetCurWorkNotDoing}, service);
    };
    switch (outcome) {
        case WorkOutcome::InProduction: return think(ThinkType::InAutoProduction);
        case WorkOutcome::LacksMaterial:
            // Each missing item is hinted at, but the bubble has room only for the first;
            // IsNeedMaterial guards the call to front().
            for (auto& item : hbc.ItemNeed()) HintAtItem(item);
            return think(ThinkType::NeedGoods, hbc.IsNeedMaterial() ? hbc.ItemNeed().front() : nullptr);
        case WorkOutcome::LacksOrder: HintAtItem(hbc.CurNeedItem); return think(ThinkType::NeedGoods, hbc.CurNeedItem);
        case WorkOutcome::LacksEnergy: HintAtArea(WorkEmployee->ChargingAreaId()); return think(ThinkType::NeedCharge);
        case WorkOutcome::LacksMusician:
            if (hbc.CurNeedTool) HintAtArea(hbc.CurNeedTool->RelateAreaId());
            return think(ThinkType::NeedService, nullptr, hbc.CurNeedTool);
        case WorkOutcome::LacksOperation: HintAtArea(hbc.DependOnArea()); return think(ThinkType::InAutoProduction);
        case WorkOutcome::LacksService:
            HintAtArea(hbc.WorkDependOnArea());
            return think(GetDependThinType(hbc.WorkDependOnArea()));
        default:
            // Busy lands here, and with full hands the waiter may also trigger the guide on
            // throwing things away.
            if (WorkEmployee->IsFullGoods()) WorkEmployee->OnHandsFull();
            return think(ThinkType::Busy);
    }
}

// --- What facilities report -----------------------------------------------------------------------------------------

// Of the job that he has arrived at: one that is still queued has nothing to do with earlier work there.
bool WorkContainer::IsCurrent(const HotelBaseComponent& hbc) const {
    // Example: he walks to a machine for a second job when the first one's work ends there. The
    // second is still in the list, so that report does not finish it.
    return CurWork && CurWork->Target.Get() == &hbc && !std::ranges::count(WorkList, CurWork);
}

void WorkContainer::OnWorkStart(const BaseEvent& event) {
    auto hbc = event.Get<Ref<HotelBaseComponent>>();
    if (!hbc || !IsCurrent(*hbc) || hbc->IsAutoWork() || !EmployeeTypeCheck(*hbc)) return;
    // He turns to the facility before the work animation begins.
    WorkEmployee->ReviseOrientation();
    hbc->PlayEmployeeWork(nullptr);
}

void WorkContainer::OnWorkDone(const BaseEvent& event) {
    if (auto hbc = event.Get<Ref<HotelBaseComponent>>()) OnDoWorkDone(*hbc, false);
}

void WorkContainer::OnDoWorkDone(HotelBaseComponent& hbc, bool force) {
    if (!IsCurrent(hbc)) return;
    // Wider than the check for taps: workers that the facility merely lists may finish a job here
    // too.
    bool isWorker = EmployeeTypeCheck(hbc) || std::ranges::count(hbc.WorkerTypeList, WorkEmployee->EType);
    if (isWorker && (force || !hbc.IsAutoWork())) {
        if (WorkEmployee->CAnimationName != "talk") WorkEmployee->ChangeAnimation("idle");
        // The product is taken first, as SetCurWorkNotDoing clears _takesProduct.
        if (_takesProduct && hbc.Count() >= 1) WorkEmployee->TakeItem(hbc.Pick());
        SetCurWorkNotDoing();
        WorkEmployee->OnWorkListChange();
    }
    // If a new tap here would make no job now, the jobs still queued for this point are pointless
    // and go as well.
    if (!WorkRules::AllowRemoveFollowSteps(hbc.CType) || ComponentWorkCheck(hbc)) return;
    RemoveWorks([&](const WorkPtr& work) { return IsAtPoint(*work, hbc.PointNodeID()); });
}
