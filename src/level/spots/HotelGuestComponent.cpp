/*
 * Runs a spot where calling guests are listed and a worker's job serves the first of them. The
 * entity made for the service type gets its turn in each phase, mostly after the base class has
 * done its part. Init has to come before the rest, as the entity is used without a check. A job
 * goes from CheckCanWork through WorkStart to WorkDone, and the list is searched again at each of
 * these steps, since guests may change meanwhile.
 */
#include "level/spots/HotelGuestComponent.h"

#include "app/core/DebugUtil.h"
#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"

using Ferrunkit::DebugUtil;

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<HotelGuestComponent>(eHotelComponentType::GuestService)};

// The first registered entity of the type is used. A type without one gets the plain base class,
// so a spot has an entity for any service.
std::unique_ptr<FeatureServiceEntityBase> FeatureServiceEntityBase::Create(HotelGuestComponent& spot,
                                                                           SpecialServiceType type) {
    for (const ServiceEntity& entity : Registered<ServiceEntity>::All()) {
        if (entity.Type == type) return std::unique_ptr<FeatureServiceEntityBase>(entity.Make(spot));
    }
    return std::make_unique<FeatureServiceEntityBase>(spot);
}

HotelGuestComponent::HotelGuestComponent() : HotelBaseComponent(eHotelComponentType::GuestService) {
    SetNeedKeepSpace(true);
}

void HotelGuestComponent::Init(HotelComponentData data) {
    // Read here because data is moved into the base below. The entity must also exist before the
    // base is initialised, as OnInitData goes straight through its pointer.
    ServiceType = ToSpecialServiceType(data.ToolCfg->SpecialServiceType);
    FeatureServiceEntity = FeatureServiceEntityBase::Create(*this, ServiceType);
    HotelBaseComponent::Init(std::move(data));
    FeatureServiceEntity->OnInitDataAndComponent();
}

void HotelGuestComponent::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    // An area of 0 or less means no dependence. The lookup waits for this step because the other
    // component may be set up after this one.
    if (DependOnArea() > 0) DependAreaComponent = MapBaseController().GetComponentByAreaID(DependOnArea());
}

void HotelGuestComponent::OnUpgrade() {
    HotelBaseComponent::OnUpgrade();
    // Parts of the look can depend on the level, as the gate in ParkingEntity does, so the entity
    // looks for them again.
    FeatureServiceEntity->OnInitDataAndComponent();
}

void HotelGuestComponent::Reset() {
    HotelBaseComponent::Reset();
    // The guests are dropped without OnRemoveGuest, so an entity that keeps something about them
    // has to clear it in OnReset.
    GuestList.Clear();
    FeatureServiceEntity->OnReset();
}

void HotelGuestComponent::Pause() {
    HotelBaseComponent::Pause();
    FeatureServiceEntity->OnPause();
}

void HotelGuestComponent::Resume() {
    HotelBaseComponent::Resume();
    FeatureServiceEntity->OnResume();
}

void HotelGuestComponent::Tick(float dt) {
    HotelBaseComponent::Tick(dt);
    FeatureServiceEntity->OnTick(dt);
}

// --- Its guests -----------------------------------------------------------------------------------------------------

bool HotelGuestComponent::IsNeedServiceStatus(const Guest& guest) {
    return guest.Status == GuestServiceState::CallFeatureService ||
           guest.Status == GuestServiceState::CallParkingService;
}

bool HotelGuestComponent::TryAddGuest(Ref<Guest> guest) {
    if (!guest || !IsNeedServiceStatus(*guest)) return false;
    GuestList.Add(guest);
    FeatureServiceEntity->OnAddGuest(*guest);
    return true;
}

bool HotelGuestComponent::RemoveGuest(Ref<Guest> guest) {
    // A guest that isn't listed is refused before the entity hears of it.
    if (!GuestList.Contains(guest)) return false;
    FeatureServiceEntity->OnRemoveGuest(*guest);
    return GuestList.Remove(guest);
}

// --- Work -----------------------------------------------------------------------------------------------------------

eCanWorkReason HotelGuestComponent::CheckCanWork(Ref<Employee> worker) {
    if (GuestList.Empty()) return eCanWorkReason::NoGuest;
    // Listed guests may have stopped calling; that gives NoWork, while an empty list gives
    // NoGuest. The entity is asked last and can count on a caller being there.
    if (!GuestList.First(IsNeedServiceStatus)) return eCanWorkReason::NoWork;
    return FeatureServiceEntity->CheckCanWork(worker);
}

void HotelGuestComponent::WorkStart(Ref<Employee> worker) {
    HotelBaseComponent::WorkStart(worker);
    // Set before the entity is told, so that it can read whom the work is for.
    CurServiceGuest = GuestList.First(IsNeedServiceStatus);
    FeatureServiceEntity->OnWorkStart(worker);
}

void HotelGuestComponent::PlayEmployeeWork(Ref<Employee> worker) {
    if (!FeatureServiceEntity->OnPlayEmployeeWork(worker)) HotelBaseComponent::PlayEmployeeWork(worker);
}

// The guest may have given up during the work.
void HotelGuestComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    // Searched anew rather than taken from CurServiceGuest: if A was first at the start but no
    // longer calls, and B does, B is served.
    TheLastServiceGuest = GuestList.First(IsNeedServiceStatus);
    if (TheLastServiceGuest) {
        TheLastServiceGuest->DoService();
    } else if (GuestList.Empty()) {
        // With nobody to serve there is just a warning, and the entity is still told below that
        // the work is done.
        DebugUtil::LogWarning("特色服务{0}工作完成，特色服务客人列表数为：0", ToText(ServiceType));
    } else {
        DebugUtil::LogWarning("特色服务{0}工作完成，特色服务客人列表数为：{1},但没有找到状态为呼叫特色服务的客人",
                              ToText(ServiceType), GuestList.Count());
    }
    FeatureServiceEntity->OnWorkDone();
}

void HotelGuestComponent::OnRelierComponentWorkStart(HotelBaseComponent& relier) {
    FeatureServiceEntity->OnRelierComponentWorkStart(relier);
}

void HotelGuestComponent::OnRelierComponentWorkDone(HotelBaseComponent& relier) {
    FeatureServiceEntity->OnRelierComponentWorkDone(relier);
}
