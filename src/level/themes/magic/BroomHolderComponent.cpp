#include "level/themes/magic/BroomHolderComponent.h"

#include <algorithm>

#include "engine/data/Format.h"
#include "level/facilities/FacilityKind.h"
#include "level/rooms/RoomComponent.h"
#include "level/staff/WorkContainer.h"
#include "level/themes/magic/MagicBroom.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<BroomHolderComponent>(eHotelComponentType::BroomHolder)};

static bool HoldsBroom(const Ref<MagicBroom>& place) { return bool(place); }

// --- Its life on the map --------------------------------------------------------------------------------------------

void BroomHolderComponent::AddEventListener() {
    HotelBaseComponent::AddEventListener();
    AddEvent(EventEnum::CLICK_HOTEL_COMPONENT, {this, &BroomHolderComponent::OnClickComponent});
    AddEvent(EventEnum::OnMagicPotServiceChange, {this, &BroomHolderComponent::OnMagicPotServiceChange});
}

void BroomHolderComponent::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    RenewBrooms();
}

void BroomHolderComponent::OnUpgrade() {
    HotelBaseComponent::OnUpgrade();
    RenewBrooms();
}

void BroomHolderComponent::Reset() {
    HotelBaseComponent::Reset();
    RenewBrooms();
}

void BroomHolderComponent::Pause() {
    HotelBaseComponent::Pause();
    SetBroomsPaused(true);
}

void BroomHolderComponent::Resume() {
    HotelBaseComponent::Resume();
    SetBroomsPaused(false);
}

void BroomHolderComponent::SetBroomsPaused(bool paused) {
    for (const Ref<MagicBroom>& broom : TheMagicBrooms) {
        if (broom) broom->SetPause(paused);
    }
}

// --- The rack -------------------------------------------------------------------------------------------------------

void BroomHolderComponent::RenewBrooms() {
    std::vector<Ref<MagicBroom>> old = std::exchange(TheMagicBrooms, {});
    old.insert(old.end(), MagicBroomsOnHolder.begin(), MagicBroomsOnHolder.end());
    MagicBroomsOnHolder = MagicBroomsSummoned = {};
    for (const Ref<MagicBroom>& broom : old) {
        if (broom) broom->BackToPool();
    }
    SetBroomOnHoler(true);
}

void BroomHolderComponent::SetBroomOnHoler(bool isFull) {
    if (!IsUnlock()) return;
    for (size_t place = 0; place < MagicBroomsOnHolder.size(); ++place) {
        if (MagicBroomsOnHolder[place]) continue;
        CreatBroomOnHolder(place);
        if (!isFull) return;
    }
}

void BroomHolderComponent::CreatBroomOnHolder(size_t place) {
    Ref<MagicBroom> broom = MagicBroomsOnHolder[place] = MagicBroom::Create(*this);
    if (!broom) return;
    broom->Host().Name = Format("MagicBroom_{0}", place);
    broom->Turn(false);
    broom->Host().SetLocalPosition(PlaceOf("Holder", place));
    broom->WorkContainer->IsActive = false;
    broom->ChangeAnimation(place % 2 ? "R_lay" : "L_lay");
}

// On the floor, however the rack itself is squashed just now by a tap or an upgrade.
Vec3 BroomHolderComponent::PlaceOf(const char* kind, size_t index) const {
    Ref<Node> mark = Host().Find(Format("Level{0}/{1}{2}", Level(), kind, index));
    return Host().LocalPosition() + (mark ? mark->PlacementIn(Host()).Point({}) : Vec3());
}

// --- Summoning ------------------------------------------------------------------------------------------------------

int BroomHolderComponent::SummonedCount() const { return int(std::ranges::count_if(MagicBroomsSummoned, HoldsBroom)); }

eCanWorkReason BroomHolderComponent::CanWork(Ref<Employee>) {
    if (!IsUnlock()) return eCanWorkReason::Lock;
    if (SummonedCount() == MAX_COUNT_ON_HOLDER) return eCanWorkReason::NoWork;
    if (std::ssize(TheMagicBrooms) >= MAX_COUNT_ON_HOLDER) return eCanWorkReason::IsWorking;
    return HasMagic() ? eCanWorkReason::OK : eCanWorkReason::DependComponentNotService;
}

void BroomHolderComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    SummonBroom();
}

void BroomHolderComponent::SummonBroom() {
    constexpr float FlightSeconds = 1.1f;
    auto place = std::ranges::find_if(MagicBroomsOnHolder, HoldsBroom);
    auto slot = std::ranges::find_if_not(MagicBroomsSummoned, HoldsBroom);
    if (place == MagicBroomsOnHolder.end() || slot == MagicBroomsSummoned.end()) return;

    Ref<MagicBroom> broom = *slot = std::exchange(*place, nullptr);
    TheMagicBrooms.push_back(broom);
    broom->IsSummoning = true;
    broom->ChangeAnimation(broom->GetIdleAniName());
    Vec3 goal = PlaceOf("Broom", size_t(slot - MagicBroomsSummoned.begin()));
    auto land = [this, broom] { OnBroomSummoned(*broom); };
    broom->AddDelayCallTween(Tween::MoveLocal(broom->Host(), goal, FlightSeconds).OnComplete({this, land}));
}

void BroomHolderComponent::OnBroomSummoned(MagicBroom& broom) {
    broom.SetPoint(PointNodeID(), false);
    broom.IsSummoning = false;
    ChooseActiveBroom();
}

// Only one takes the player's taps: the last of those that have arrived.
void BroomHolderComponent::ChooseActiveBroom() {
    Ref<MagicBroom> active;
    for (const Ref<MagicBroom>& broom : MagicBroomsSummoned) {
        if (!broom) continue;
        broom->WorkContainer->IsActive = false;
        if (!broom->IsSummoning) active = broom;
    }
    if (active) active->WorkContainer->IsActive = true;
}

void BroomHolderComponent::OnBroomMoveToWork(MagicBroom& broom) {
    broom.WorkContainer->IsActive = false;
    std::ranges::replace(MagicBroomsSummoned, Ref(broom), Ref<MagicBroom>());
    ChooseActiveBroom();
}

void BroomHolderComponent::OnBroomRecycle(MagicBroom& broom) {
    OnBroomMoveToWork(broom);
    std::erase(TheMagicBrooms, Ref(broom));
}

// --- What it hears --------------------------------------------------------------------------------------------------

// A tap on a dirty room that no broom can answer points at what is missing.
void BroomHolderComponent::OnClickComponent(const BaseEvent& event) {
    auto tapped = event.Get<Ref<HotelBaseComponent>>();
    auto room = tapped ? tapped->As<RoomComponent>() : nullptr;
    if (!room || !room->IsDirty() || room->SubscribeMagicBroom) return;
    if (IsNoBroomSummoned()) return PlayHint();
    if (!HasMagic()) WorkDependComponent->PlayHint();
}

void BroomHolderComponent::OnMagicPotServiceChange() {
    for (const Ref<MagicBroom>& broom : MagicBroomsSummoned) {
        if (broom) broom->ChangeAnimation(broom->GetIdleAniName());
    }
}
