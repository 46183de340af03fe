/*
 * Holds the work that rooms and club chairs share: which type of worker may come, how an order is
 * served and how the place is cleaned. A subclass tells through IsDirty when there is dirt and
 * through BeClean how it goes away. CanServe and CanClean judge a worker beforehand, Serve or
 * StartCleaning acts when the work starts, and EndCleaning closes a cleaning.
 */
#include "level/rooms/GuestPlace.h"

#include "app/core/DebugUtil.h"
#include "level/guests/Guest.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Employee.h"

using Ferrunkit::DebugUtil;

EmployeeType GuestPlace::WorkerType() const {
    auto lists = [this](EmployeeType type) { return std::ranges::find(WorkerTypeList, type) != WorkerTypeList.end(); };
    // The order is the preference: the robot first, then the broom, which also needs IsSwept. Both
    // are asked for dirt alone.
    if (IsDirty() && lists(EmployeeType::CLEANERROBOT)) return EmployeeType::CLEANERROBOT;
    if (IsDirty() && IsSwept() && lists(EmployeeType::MAGICBROOM)) return EmployeeType::MAGICBROOM;
    return lists(EmployeeType::WAITER) ? EmployeeType::WAITER : HotelBaseComponent::WorkerType();
}

void GuestPlace::ImmediatelyDoneWork() {
    if (!IsDirty()) return;
    ShowFinishNowEffect();
    // Work under way is ended through FinishNow; BeClean is called directly only when nobody is at
    // work.
    if (IsWorking) return FinishNow();
    BeClean(true);
}

eCanWorkReason GuestPlace::CanServe(Ref<Guest> guest, Ref<Employee> worker) {
    if (!guest || !worker) return eCanWorkReason::OK;
    eCanWorkReason brought = CheckBrought(guest->NeedServiceItem, *worker);
    // Laundry is picked up here, so a free hand counts and not what the worker has brought.
    if (!CurNeedItem || !CurNeedItem->IsLaundry()) return brought;
    return worker->IsFullGoods() ? eCanWorkReason::HandsNotFree : eCanWorkReason::OK;
}

// Laundry goes the other way.
void GuestPlace::Serve(Ref<Guest> guest, Ref<Employee> worker) {
    if (!guest || !worker || !guest->NeedServiceItem) return;
    if (guest->NeedServiceItem->IsLaundry()) {
        worker->TakeItem(guest->NeedServiceItem);
        guest->IsFinishClothesService = true;
        ++guest->NeedsTakeClothesCout;
    } else {
        worker->UseItem(guest->NeedServiceItem->ItemId);
    }
    guest->DoService();
}

eCanWorkReason GuestPlace::CanClean(Ref<Employee> worker) {
    if (!worker) return eCanWorkReason::NoWork;
    // Material comes before energy, so a worker who lacks both is refused for the material.
    if (IsNeedMaterial() && CheckBrought(ItemNeed().front(), *worker) != eCanWorkReason::OK) {
        return Refuse(eCanWorkReason::NotEnoughMaterial, "工作人员手中缺少材料");
    }
    return worker->HasEnergyToClean() ? eCanWorkReason::OK : eCanWorkReason::NotEnoughEnergy;
}

// It takes as long as the cleaning things say, or else the machine that does it.
void GuestPlace::StartCleaning(Ref<Employee> worker) {
    if (!IsNeedMaterial()) {
        // Without a time of the worker's own, the cost set by the caller stays.
        if (worker->OwnCleanTime() > 0) SetTimeCost(worker->OwnCleanTime());
    } else if (Row<HotelItemData> things = worker->GetItem(ItemNeed().front()->ItemId)) {
        SetTimeCost(things->UpgradeCfg ? things->UpgradeCfg->TimeClean : 0);
        CostMaterial();
    } else {
        DebugUtil::LogError("缺少打扫装备");
    }
    float seconds = AdjustTimeCost();
    DebugUtil::Log("设置打扫时间{0}", seconds);
}

void GuestPlace::EndCleaning(const char* workName) {
    if (Worker) Worker->OnCleaned();
    BeClean(false);
    HotelLevelCollection::Instance().AddFinishWorkCnt(workName);
}

void GuestPlace::WorkDone() {
    // A bath room or a dining chair has another type, so a robot's cleaning there sends no event.
    bool isWatched = CType == eHotelComponentType::Room || CType == eHotelComponentType::SpaceChair;
    if (isWatched && Worker && Worker->EType == EmployeeType::CLEANERROBOT) {
        HotelGuideGameEvent::Send(HotelGGEventTypeEnum::CleanerRobotCleanOver, BaseAreaId);
    }
    HotelBaseComponent::WorkDone();
}
