/*
 * Sets the zone's empty plants growing from two kinds of station, one when its work is done and
 * the other as soon as it starts. Both look the zone up once the map's components are ready, and
 * offer work only while a plant needs planting. The watering one also moves a kettle about: its
 * own is hidden and the receptionist's shown during the work, and ReSetKettle swaps them back.
 */
#include "level/themes/plants/SowingStation.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/data/Format.h"
#include "level/facilities/FacilityKind.h"
#include "level/staff/Receptionist.h"
#include "level/themes/plants/PlantZoneComponent.h"
#include "player/HotelUtils.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<PlantControlComponent>(eHotelComponentType::PlantControl)};
static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<PlantWateringComponent>(eHotelComponentType::PlantWatering)};

void SowingStation::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    ThePlantZone = PlantZoneComponent::OfMap();
}

eCanWorkReason SowingStation::CheckCanWork(Ref<Employee>) {
    return ThePlantZone && ThePlantZone->IsNeedPlantNow() ? eCanWorkReason::OK : eCanWorkReason::NoWork;
}

void SowingStation::Sow() {
    if (ThePlantZone) ThePlantZone->StartGrow();
}

void PlantControlComponent::WorkDone() {
    SowingStation::WorkDone();
    Sow();
}

// --- Watering -------------------------------------------------------------------------------------------------------

void PlantWateringComponent::OnInitData() {
    // Each level has its own kettle node: an unlocked station at level 2 looks for
    // "Level2/Kettle", a locked one for "Lock/Kettle".
    _kettle = Host().Find(IsUnlock() ? Format("Level{0}/Kettle", Level()) : "Lock/Kettle");
}

void PlantWateringComponent::Reset() {
    ReSetKettle();
    SowingStation::Reset();
}

void PlantWateringComponent::OnLevelEnd(bool isPassLevel) {
    SowingStation::OnLevelEnd(isPassLevel);
    ReSetKettle();
}

void PlantWateringComponent::PlayEmployeeWork(Ref<Employee> worker) {
    // A worker already set is kept, and the argument only fills a gap. Gardener reads the same
    // field, so the animation and the kettle go to the same figure.
    if (!Worker) Worker = worker;
    if (Worker) Worker->ChangeAnimation("kettle");
}

void PlantWateringComponent::WorkStart(Ref<Employee> worker) {
    SowingStation::WorkStart(worker);
    Sow();
    Show(_kettle, false);
    Ref<Receptionist> gardener = Gardener();
    // The plants are sown and the station's kettle is hidden by now, so a worker who is no
    // receptionist only goes without a kettle in hand.
    if (!gardener) return;
    gardener->SetKettleImage(HotelUtils::GetMapSprite(Format("map43_Kettle_{0}", Level())));
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    gardener->SetKettleEffect(resources.LoadResource<Template>("UI/TarvikMaps/Map43/Map43Water"));
    gardener->SetKettleVisiable(true);
}

void PlantWateringComponent::WorkDone() {
    ReSetKettle();
    SowingStation::WorkDone();
}

// Finds who holds the kettle through Worker, which is why WorkDone and Reset call it before the
// base class gets its turn. With no receptionist there it still shows the station's own kettle.
void PlantWateringComponent::ReSetKettle() {
    if (Ref<Receptionist> gardener = Gardener()) gardener->SetKettleVisiable(false);
    Show(_kettle, true);
}

Ref<Receptionist> PlantWateringComponent::Gardener() const { return dynamic_cast<Receptionist*>(Worker.Get()); }
