/*
 * Keeps a line of guests, whose first one calls for staff, and the pets in the zone, which get
 * places and take turns in ordering food. TryAddGuest and RemoveGuest pass the call along the
 * line, and WorkDone serves the caller. TryAddPet lets a pet in; RemovePet frees its basket and
 * has an unfinished order recycled. CurServicePet ties this to the feeding zone: it is chosen here
 * and read there.
 */
#include "level/themes/pets/PetFosterZoneComponent.h"

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/AnyOf.h"
#include "engine/data/Text.h"
#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/themes/pets/GuestPet.h"
#include "level/themes/pets/PetFeedingZoneComponent.h"

using Ferrunkit::DebugUtil;

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<PetFosterZoneComponent>(eHotelComponentType::PetFosterZone)};

Ref<PetFosterZoneComponent> PetFosterZoneComponent::OfMap() {
    Ref<HotelBaseComponent> zone = MapBaseController().GetComponentByType(eHotelComponentType::PetFosterZone);
    return zone ? zone->As<PetFosterZoneComponent>() : nullptr;
}

// The resident pet begins each level afresh: the last one may have ended while it waited for its food.
void PetFosterZoneComponent::OnInitData() {
    _baskets.clear();
    if (!IsUnlock()) return;
    // The resident is drawn once and kept from level to level, as Reset doesn't drop it. An empty
    // group gives none, which is why it is checked again below.
    if (!TheResidentPet) {
        int group = HotelConfigManager::Instance().HotelGlobalConfig->MapAlwaysPetGroup;
        TheResidentPet = GuestPet::CreateGuestPet(PetModel::Instance().DrawFromGroup(group), nullptr);
    }
    if (TheResidentPet) ShowPet(*TheResidentPet);
}

void PetFosterZoneComponent::Reset() {
    HotelBaseComponent::Reset();
    _guests.Clear();
    // The resident goes out of this list too; OnLevelStart adds it again.
    _pets.clear();
    CurServicePet = nullptr;
    PrevServicePetId = -1;
}

void PetFosterZoneComponent::Pause() {
    HotelBaseComponent::Pause();
    SetPetsPaused(true);
}

void PetFosterZoneComponent::Resume() {
    HotelBaseComponent::Resume();
    SetPetsPaused(false);
}

void PetFosterZoneComponent::SetPetsPaused(bool paused) {
    for (const Ref<GuestPet>& pet : _pets) {
        if (pet) pet->SetPause(paused);
    }
}

// --- Guests ---------------------------------------------------------------------------------------------------------

bool PetFosterZoneComponent::IsNeedServiceStatus(const Guest& guest) {
    return guest.Status == GuestServiceState::CallFosterPetService;
}

bool PetFosterZoneComponent::TryAddGuest(Ref<Guest> guest) {
    if (!guest) return false;
    _guests.Add(guest);
    // Only a guest who finds the line empty calls at once. The others get their turn in
    // RemoveGuest.
    if (_guests.Count() == 1) guest->CallPetFosterService();
    return true;
}

bool PetFosterZoneComponent::RemoveGuest(Ref<Guest> guest) {
    if (!_guests.Remove(guest)) return false;
    Ref<Guest> next = _guests.First();
    // When someone further back leaves, the first guest is calling already and must not call a
    // second time.
    if (next && !IsNeedServiceStatus(*next)) next->CallPetFosterService();
    return true;
}

eCanWorkReason PetFosterZoneComponent::CheckCanWork(Ref<Employee>) {
    if (_guests.Empty()) return eCanWorkReason::NoGuest;
    return _guests.First(IsNeedServiceStatus) ? eCanWorkReason::OK : eCanWorkReason::NoWork;
}

void PetFosterZoneComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    if (Ref<Guest> caller = _guests.First(IsNeedServiceStatus)) return caller->DoService();
    if (_guests.Empty()) return DebugUtil::LogWarning("宠物寄养区服务工作完成，宠物寄养区客人列表数为：0");
    DebugUtil::LogWarning(
        "宠物寄养区服务工作完成，宠物寄养区服务客人列表数为：{0},但没有找到状态为呼叫宠物寄养服务的客人",
        _guests.Count());
}

// --- Pets -----------------------------------------------------------------------------------------------------------

bool PetFosterZoneComponent::TryAddPet(Ref<GuestPet> pet) {
    if (!pet || std::ranges::count(_pets, pet)) return false;
    std::erase(_pets, nullptr);
    _pets.push_back(pet);
    // The resident was shown by OnInitData; showing it again would put it on a new point.
    if (!pet->IsResident()) ShowPet(*pet);
    return true;
}

bool PetFosterZoneComponent::RemovePet(Ref<GuestPet> pet) {
    if (!pet || std::erase(_pets, pet) == 0) return false;
    std::erase_if(_baskets, [&](const auto& basket) { return basket.second == pet; });
    // Reads the mark and clears it in one step. Only a pet that was waiting for its food goes on
    // to the recycling.
    if (!std::exchange(pet->IsInOrderService, false)) return true;
    DebugUtil::LogError("宠物{0}正在订单中被带走,执行订单回收操作", pet->Host().Name);
    // Cleared before the order is withdrawn, so the feeding zone finds no pet: OnOrderOver would
    // return at once, with no smile lost and no callback to the guest.
    CurServicePet = nullptr;
    if (auto feeding = MapBaseController().PetFeedingZone) feeding->RecycleOrder();
    return true;
}

void PetFosterZoneComponent::ShowPet(GuestPet& pet) {
    constexpr float LandingSeconds = 0.3f;
    int point = GetPointId(pet);
    // Old walks and actions end before the pet is placed, or they could move it off its new point.
    pet.CancelWalk();
    pet.StopAllAsynAction(false);
    pet.IsInOrderService = false;
    pet.SetPetStatus(HotelPetStatus::InFosterCare);
    pet.Host().SetActive(true);
    pet.SetPoint(point);
    pet.PlayAnimation(GetAnimation(point));
    pet.Turn(pet.TheType == PetType::Dog);

    float size = MapBaseController().RoleScale;
    // A guest's pet grows from half size: with a RoleScale of 1 it goes from 0.5 to 1 in 0.3
    // seconds, a little beyond and back. The resident starts at full size.
    pet.SetScale(pet.IsResident() ? size : size / 2);
    pet.AddDelayCallTween(Tween::Scale(pet.Host(), size, LandingSeconds).SetEase(Ease::OutBack));

    if (IsCommonPoint(point)) {
        const List<int>& common = UpgradeConfig()->PetPointCommon;
        pet.ToVisit({common.begin(), common.end()});
    } else {
        // From now on GetPointId passes over this point, until RemovePet drops the entry or the
        // baskets are cleared.
        _baskets[point] = pet;
    }
}

// A guest's dog or cat gets a basket of its own while one is free.
int PetFosterZoneComponent::GetPointId(const GuestPet& pet) const {
    const HotelUpgradeConfig& zone = *UpgradeConfig();
    if (!pet.IsResident() && (pet.TheType == PetType::Dog || pet.TheType == PetType::Cat)) {
        // Taken in the order of the table: with dog points 11 and 12 and a pet in 11, the next dog
        // gets 12, and the one after it a random common point. Unicorns and the resident go
        // straight to the common points.
        for (int point : pet.TheType == PetType::Dog ? zone.PetPointDog : zone.PetPointCat) {
            auto basket = _baskets.find(point);
            // An entry whose pet no longer exists counts as free.
            if (basket == _baskets.end() || !basket->second) return point;
        }
    }
    return AnyOf(zone.PetPointCommon);
}

bool PetFosterZoneComponent::IsCommonPoint(int pointId) const {
    return std::ranges::count(UpgradeConfig()->PetPointCommon, pointId) > 0;
}

// The area says it like "61_lying"; the last word on a point holds.
std::string PetFosterZoneComponent::GetAnimation(int pointId) const {
    std::string animation = "idle";
    for (std::string_view action : PetPointAction()) {
        // TakeNumber has to run first, as it takes the number off the text: "61_lying" leaves
        // "_lying" for the second test.
        if (TakeNumber<int>(action) != pointId || !action.starts_with('_')) continue;
        // The name ends at the next underscore, if there is one: both "_lying" and "_lying_2" give
        // "lying".
        std::string_view name = action.substr(1, action.find('_', 1) - 1);
        if (!name.empty()) animation = name;
    }
    return animation;
}

// --- Who orders -----------------------------------------------------------------------------------------------------

Ref<GuestPet> PetFosterZoneComponent::GetRandomPetToService() {
    // Noted before the new choice, because GetPriorityList ranks by it.
    if (CurServicePet) PrevServicePetId = CurServicePet->ID;
    Pets candidates = _pets;
    std::erase_if(candidates, [this](const Ref<GuestPet>& pet) { return !IsPetEnableCallOrder(pet); });
    Pets inTurn = GetPriorityList(std::move(candidates));
    // With nobody fit to order the resident is taken, though it may be missing as well; callers
    // have to expect null.
    return CurServicePet = inTurn.empty() ? TheResidentPet : inTurn.front();
}

// Not one that is about to be fetched.
bool PetFosterZoneComponent::IsPetEnableCallOrder(Ref<GuestPet> pet) const {
    if (!pet) return false;
    return pet->IsResident() || (pet->Master && !_guests.Contains(pet->Master) && pet->Master->IsRemainServices());
}

// First those whose guests will stay longest, then the one that has just ordered, and the resident pet last.
PetFosterZoneComponent::Pets PetFosterZoneComponent::GetPriorityList(Pets candidates) const {
    auto rank = [this](const Ref<GuestPet>& pet) {
        int servicesLeft = pet->Master ? pet->Master->UnCallServiceCount() : 0;
        // Compared from left to right, with false before true. A pet that ordered last and has 3
        // services left gives (false, true, -3), another with 1 left gives (false, false, -1), and
        // the second goes first. The minus puts the higher count in front.
        return std::tuple(pet->IsResident(), pet->ID == PrevServicePetId, -servicesLeft);
    };
    // Stable, so pets of equal rank keep the order in which they came.
    std::ranges::stable_sort(candidates, {}, rank);
    return candidates;
}
