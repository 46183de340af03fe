/*
 * Runs a slot machine as a small cycle that Tick drives while the machine is unlocked. Free takes
 * a guest from the level and turns to Waiting; on arrival the guest calls for service, which lets
 * CheckCanWork answer OK; WorkDone serves him and turns to Playing, where Tick advances his game.
 * OnGuestExit brings the machine back to Free.
 */
#include "level/spots/SlotComponent.h"

#include "app/core/DebugUtil.h"
#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/run/HotelLevelCollection.h"
#include "ui/figures/OssaController.h"

using Ferrunkit::DebugUtil;

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<SlotComponent>(eHotelComponentType::Slot)};

SlotComponent::SlotComponent() : BaseGroupComponent(eHotelComponentType::Slot) { SetNeedKeepSpace(true); }

void SlotComponent::OnInitData() {
    _machine = LevelFigure("Slot");
    if (!_machine) DebugUtil::LogError("未找到赌博要Ossa组件，Level={0}", Level());
    SetSlotStatus(Status);
}

void SlotComponent::Reset() {
    BaseGroupComponent::Reset();
    OnGuestExit();
}

void SlotComponent::SetSlotStatus(eSlotStatus status) {
    Status = status;
    if (!_machine) return;
    // Animation names count from 1 and levels from 0, so level 0 plays "slots_1_work" or
    // "slots_1_idle"; Waiting shares the idle loop.
    _machine->PlayLoop(Format(status == eSlotStatus::Playing ? "slots_{0}_work" : "slots_{0}_idle", Level() + 1));
}

void SlotComponent::OnGuestExit() {
    SlotGuest = nullptr;
    SetSlotStatus(eSlotStatus::Free);
}

void SlotComponent::Tick(float dt) {
    BaseGroupComponent::Tick(dt);
    if (!IsUnlock()) return;
    if (Status == eSlotStatus::Playing && SlotGuest) SlotGuest->PlaySlot(dt);
    if (Status == eSlotStatus::Free) TakeNextGuest();
}

void SlotComponent::TakeNextGuest() {
    SlotGuest = HotelLevelCollection::Instance().GetSlotGuest();
    if (!SlotGuest) return;
    SetSlotStatus(eSlotStatus::Waiting);
    // A false from MoveTo is handled as an arrival at once, or the machine would stay in Waiting
    // with nobody calling for service.
    if (!SlotGuest->MoveTo(this, {this, &SlotComponent::OnGuestArrived})) OnGuestArrived();
}

void SlotComponent::OnGuestArrived() {
    if (!SlotGuest) return;
    DebugUtil::Log("客人{0},{1}到达赌博机{2}", SlotGuest->ID, SlotGuest->AvatarName, Host().Name);
    SlotGuest->CallSlotService(this);
}

bool SlotComponent::IsCalled() const { return SlotGuest && SlotGuest->Status == GuestServiceState::CallSlotService; }

eCanWorkReason SlotComponent::CheckCanWork(Ref<Employee>) {
    return IsCalled() ? eCanWorkReason::OK : eCanWorkReason::NoWork;
}

void SlotComponent::WorkDone() {
    BaseGroupComponent::WorkDone();
    // The guest may be gone by the time the work ends; Playing must not begin without him.
    if (!IsCalled()) return;
    SlotGuest->DoService();
    SetSlotStatus(eSlotStatus::Playing);
}
