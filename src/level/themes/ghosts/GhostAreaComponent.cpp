/*
 * Keeps track of the ghost and the guest at a haunted spot and runs the work that catches the
 * ghost. The static searches choose a spot for a ghost, or decide whether a passing guest is
 * stopped; OnGuestComing and OnGhostComing then reserve the place. When the ghost makes trouble,
 * CanWork lets a worker come, WorkStart times the ghost's end, and WorkDone serves the guest and
 * frees the spot. The acceptance checks rest on TheGhost and TheGuest, so both must be cleared
 * before the spot can be used again.
 */
#include "level/themes/ghosts/GhostAreaComponent.h"

#include "engine/ui/Graphic.h"
#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"
#include "level/staff/Employee.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "ui/figures/OssaController.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<GhostAreaComponent>(eHotelComponentType::GhostArea)};
static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<GhostMachineComponent>(eHotelComponentType::GhostMachine)};

static std::vector<Ref<GhostAreaComponent>> GhostAreasOfMap() {
    std::vector<Ref<GhostAreaComponent>> areas;
    for (auto& area : HotelBaseComponent::MapBaseController().GetComponentsByType(eHotelComponentType::GhostArea)) {
        areas.push_back(area->As<GhostAreaComponent>());
    }
    return areas;
}

Ref<GhostAreaComponent> GhostAreaComponent::FirstThatAccepts(HotelGhostType type) {
    for (const Ref<GhostAreaComponent>& area : GhostAreasOfMap()) {
        if (area->IsAcceptTheGhost(type)) return area;
    }
    return nullptr;
}

// No more guests are stopped than there are ghosts to come for them.
Ref<GhostAreaComponent> GhostAreaComponent::ThatWaylaysAt(int pointId) {
    int ghosts = HotelGhost::RedGhostsSearching();
    if (ghosts == 0) return nullptr;
    Ref<GhostAreaComponent> found;
    for (const Ref<GhostAreaComponent>& area : GhostAreasOfMap()) {
        // A spot where a guest still lacks its ghost uses up one of the searching ghosts. With two
        // searching and one such spot, one is left and the guest is stopped; with one searching,
        // none is left and it walks on. The loop must therefore visit the later areas even after a
        // match.
        ghosts -= area->IsAcceptTheGhost(HotelGhostType::RedGhost);
        bool waylays = area->ToolsConfig()->WaylaysGuests && area->IsAcceptTheGuest();
        if (area->PointNodeID() == pointId && waylays) found = area;
    }
    return ghosts > 0 ? found : nullptr;
}

// --- Its life on the map --------------------------------------------------------------------------------------------

void GhostAreaComponent::OnInitData() {
    if (IsNeedMaterial()) CurNeedItem = ItemNeed().front();
}

void GhostAreaComponent::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    _sobTimer = UILayer ? UILayer->Find("SobTimer") : nullptr;
    _sobFill = _sobTimer ? _sobTimer->Get<Image>("FillArea") : nullptr;
    if (_sobFill) _sobFill->FillClockwise = false;
    HideSobingTimer();
}

void GhostAreaComponent::Reset() {
    HotelBaseComponent::Reset();
    CleanArea();
    HideSobingTimer();
}

// --- Who comes ------------------------------------------------------------------------------------------------------

bool GhostAreaComponent::IsForBlueGhosts() const {
    return AreaId() == MapBaseController().MapResController->OnlyBlueGhostAreaId;
}

bool GhostAreaComponent::IsAcceptTheGhost(HotelGhostType type) const {
    if (TheGhost || !IsUnlock()) return false;
    // The blue spot takes blue ghosts only. Elsewhere the guest has to be reserved first, since a
    // red ghost is accepted only where TheGuest is set.
    return IsForBlueGhosts() ? type == HotelGhostType::BlueGhost : type == HotelGhostType::RedGhost && TheGuest;
}

bool GhostAreaComponent::IsAcceptTheGuest() const { return IsUnlock() && !TheGhost && !TheGuest && !IsForBlueGhosts(); }

void GhostAreaComponent::OnGhostComing(Ref<HotelGhost> ghost) { TheGhost = ghost; }

void GhostAreaComponent::OnGuestComing(Ref<Guest> guest) { TheGuest = guest; }

void GhostAreaComponent::OnGhostRrrived(Ref<HotelGhost> ghost) {
    // The guest begins to call when the red ghost is there, not when it is merely on its way.
    if (ghost && ghost->GhostType == HotelGhostType::RedGhost && TheGuest) TheGuest->CallCatchGhostService(this);
}

void GhostAreaComponent::CleanArea() {
    TheGhost = nullptr;
    TheGuest = nullptr;
}

void GhostAreaComponent::ShowSobingTimer() {
    SetSobingTimerFillAmount(1);
    Show(_sobTimer, true);
}

void GhostAreaComponent::SetSobingTimerFillAmount(float part) {
    if (_sobFill) _sobFill->SetFillAmount(part);
}

// --- The catch ------------------------------------------------------------------------------------------------------

bool GhostAreaComponent::HasCallingGuest() const {
    // TheGuest is set while the guest is still walking here, so the status has to tell whether it
    // is already calling.
    return TheGuest && TheGuest->Status == GuestServiceState::CallCatchGhostService;
}

eCanWorkReason GhostAreaComponent::CanWork(Ref<Employee> worker) {
    return TheGhost && TheGhost->IsMakeTroubling ? HotelBaseComponent::CanWork(worker) : eCanWorkReason::NoWork;
}

// The ghost vanishes just as the work ends.
void GhostAreaComponent::WorkStart(Ref<Employee> worker) {
    HotelBaseComponent::WorkStart(worker);
    // Stops the waiting time that the guest's CallCatchGhostService started, so that it doesn't
    // run on during the catch.
    if (HasCallingGuest()) TheGuest->StopTime();
    if (!TheGhost) return;
    float vanishing = TheGhost->ossaController ? TheGhost->ossaController->GetAnimationDuration("dead") : 0;
    // RealCostTime is brought up to date before it is used. With a work of 3 seconds and a
    // vanishing of 1, the ghost is given 2; if the vanishing takes longer than the work, it is
    // given 0.
    AdjustTimeCost();
    RefreshRealCostTime();
    TheGhost->PlayDeadAnimation(std::max(0.f, RealCostTime - vanishing));
}

// The ghost turns to flee from him.
void GhostAreaComponent::PlayEmployeeWork(Ref<Employee> worker) {
    if (!Worker) Worker = worker;
    // Without a figure the base class shows the work; the ghost isn't turned then, and the sob
    // timer isn't hidden here.
    if (!Worker || !Worker->ossaController) return HotelBaseComponent::PlayEmployeeWork(worker);
    Worker->ChangeAnimation(Worker->GetCatcherAniName());
    if (TheGhost) {
        TheGhost->Turn(!Worker->ossaController->IsOrientationLeft());
        TheGhost->BeCatching();
    }
    HideSobingTimer();
}

void GhostAreaComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    // Ghost and guest are dealt with before CleanArea, which drops both pointers. A guest that
    // isn't calling gets no service.
    if (TheGhost) TheGhost->BeEliminated();
    if (HasCallingGuest()) TheGuest->DoService();
    CleanArea();
    HideSobingTimer();
}
