/*
 * Sends a guest on side trips at four moments of its stay, before and after check-in and
 * check-out: to a service spot, a vending machine, the pet foster zone, or on an errand.
 * CheckTriggerService starts at most one trip, and the chosen check stores the trigger and the
 * spot in members. On arrival the guest joins the spot's line, a Call method starts its patience
 * clock, and the matching After method hands the stored trigger to GoOnAfterTrip, which resumes
 * the stay where it was broken off. Those members must therefore stay set until the After method
 * has used them.
 */
#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "engine/core/Random.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelCollection.h"
#include "level/spots/HotelGuestComponent.h"
#include "level/spots/PrayEntity.h"
#include "level/themes/pets/GuestPet.h"
#include "level/themes/pets/PetFosterZoneComponent.h"
#include "level/themes/vending/VendingMachineComponent.h"
#include "player/HotelUtils.h"
#include "ui/figures/OssaController.h"

using Ferrunkit::DebugUtil;

constexpr float TripStateDelay = 0.2f;  // for so long it still counts as done with what came before

// Gives null when the template can't be loaded or the parent is null, so callers can pass the
// result of a Find straight in and need to test only what comes back.
static Ref<Node> MakeWornThing(const std::string& path, Ref<Node> parent) {
    auto thing = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    if (!thing || !parent) return nullptr;
    return thing->MakeIn(*parent);
}

// --- All trips ------------------------------------------------------------------------------------------------------

bool Guest::CheckTriggerService(Trigger trigger) {
    // The order is a priority: the first check that returns true has already sent the guest
    // walking, and || keeps the later ones from starting a second walk. False means there is no
    // trip and the caller must carry on with the stay itself.
    return CheckAndCallSpecialService(trigger) || CheckAndCallVendingService(trigger) ||
           CheckAndCallPetFosterService(trigger) || CheckAndRunErrand(_giveBack, trigger) ||
           CheckAndRunErrand(_takeClothes, trigger);
}

void Guest::SetOffOnTrip(int point, MapPointQueueType queue, Action arrived) {
    // The status is captured here, ahead of WalkTo, whose arrival may already set a new one. A
    // guest that leaves in DoneFeatureService drops to None after 0.2 seconds, while one that has
    // changed to CallFeatureService by then keeps that state.
    auto forget = [this, before = Status] {
        if (Status == before) Status = State::None;  // not when the way was so short that it calls already
    };
    DelayedCall(TripStateDelay, {this, forget});
    WalkTo(point, std::move(arrived), queue);
}

// Each trigger maps to the step that the trip had put off. None does nothing, so a trip whose
// trigger is already cleared can't move the guest twice.
void Guest::GoOnAfterTrip(Trigger trigger) {
    switch (trigger) {
        case Trigger::None: return;
        case Trigger::BeforeCheckIn: return GoToCheckInPoint();
        case Trigger::AfterCheckIn: return MoveToRoomAfterCheckIn();
        case Trigger::BeforeCheckOut: return GoToCheckOutPoint();
        case Trigger::AfterCheckOut:
            // The guest counts as finished before it is known how it leaves. LeaveByService still
            // reads the status, the service type and the spot, so whoever calls this must clear
            // those afterwards.
            LevelCollection().GuestFinish(*this);
            if (!LeaveByService()) ToExitPoint();
            return;
    }
}

// --- Service spots --------------------------------------------------------------------------------------------------

int Guest::GetSpecialServiceIdByTriggerType(Trigger trigger) {
    // Besides finding the id, this uses the entry up: it leaves the list, so one entry gives one
    // trip, and its type goes to LastSpecialServiceType. Ids without a config or with another
    // trigger stay in the list. Returning right after erase matters, as the iterator is no longer
    // valid. 0 means nothing fits.
    for (auto id = FeatureServiceList.begin(); id != FeatureServiceList.end(); ++id) {
        auto tool = HotelConfigManager::Instance().GetToolsAreaConfigById(*id);
        if (!tool || tool->SpecialTriggerType != int(trigger)) continue;
        LastSpecialServiceType = ToSpecialServiceType(tool->SpecialServiceType);
        FeatureServiceList.erase(id);
        return tool->Id;
    }
    return 0;
}

bool Guest::CheckAndCallSpecialService(Trigger trigger) {
    CurSpecialServiceToolId = GetSpecialServiceIdByTriggerType(trigger);
    auto area = CurSpecialServiceToolId
                    ? HotelConfigManager::Instance().GetResponseAreaConfigByToolId(CurSpecialServiceToolId)
                    : nullptr;
    if (!area) {
        // The lookup may have set the type although the tool has no response area, so it is taken
        // back here.
        LastSpecialServiceType = SpecialServiceType::None;
        // With no service before check-out, a guest with slot rounds left goes to the slot queue
        // instead. True holds the check-out back, and LeaveSlotMachine later goes there by itself.
        bool wantsToPlay = trigger == Trigger::BeforeCheckOut && RemainSlotCount > 0;
        if (wantsToPlay) ToSlotPoint();
        return wantsToPlay;
    }

    CurSpecialServiceTriggerType = trigger;
    // A show has its own path: the guest walks to the stage queue, not to the area's node, and
    // LeaveStage does the clearing that AfterSpecialService does for other spots. The tool id
    // stays set because PayForShow looks up the price with it.
    if (LastSpecialServiceType == SpecialServiceType::WatchShow) {
        ToStagePoint();
        return true;
    }
    bool isBalloon = LastSpecialServiceType == SpecialServiceType::HotAirBalloon;
    auto queue = isBalloon ? MapPointQueueType::GuestWaitTaxiQueue : MapPointQueueType::FeatureQueue;
    SetOffOnTrip(area->PathNode, queue, {this, &Guest::JoinSpot});
    return true;
}

bool Guest::CheckAndRunErrand(const Errand& errand, Trigger trigger) {
    // A tool id below 1 stands for no errand. A started errand stays stored during the walk and is
    // emptied in KeepWhatTheSpotGave once the service is done.
    if (errand.ToolId < 1 || errand.When != trigger) return false;
    if (!HotelConfigManager::Instance().GetResponseAreaConfigByToolId(errand.ToolId)) return false;
    CurSpecialServiceToolId = errand.ToolId;
    LastSpecialServiceType = errand.Type;
    CurSpecialServiceTriggerType = trigger;
    int point = MapBaseController()->GetKeyPoint(eScenePointType::SpecialServiceQueue1);
    SetOffOnTrip(point, MapPointQueueType::FeatureQueue, {this, &Guest::JoinSpot});
    return true;
}

// The level has it call when its turn has come.
void Guest::JoinSpot() { LevelCollection().OnGuestArrivedSpecialService(CurSpecialServiceToolId, *this); }

void Guest::CallSpecialService(int toolId) {
    // While the clock runs a repeated call is ignored, else the guest's patience would start
    // afresh. If the spot refused the guest earlier, no clock runs and the call gets through to
    // try again.
    if (Status == State::CallFeatureService && IsTimeStart()) return;
    auto facility = MapBaseController()->GetComponentByToolID(toolId);
    _spot = facility ? facility->As<HotelGuestComponent>() : nullptr;
    if (!_spot) {
        DebugUtil::LogError("guest {0} asks for the service {1}, which no spot of the map gives", ID, toolId);
        Status = State::MissFeatureService;
        // A missing spot must not strand the guest, so the trip ends as missed and the stay goes
        // on. The delayed call lets the current caller finish before the trip's members are
        // cleared.
        DelayedCall(0, {this, &Guest::AfterSpecialService});
        return;
    }

    Status = State::CallFeatureService;
    // On refusal the guest keeps the calling state but gets no clock or order picture, which is
    // what lets the check at the top admit a later call.
    if (!_spot->TryAddGuest(this)) return;
    SetUseMiniTimer(false);
    SetSpecailOrderState(false, true);
    StartTime(GetSpecialServiceSprite(), float(_spot->Patience()));
    CommonEvent::DispatchEvent(EventEnum::GUEST_CALL_SPECIAL_SERVICE, CurSpecialServiceToolId, this);
}

// Of some services it shows the thing itself, as good as the spot has it.
SpritePtr Guest::GetSpecialServiceSprite() const {
    using enum SpecialServiceType;
    constexpr SpecialServiceType Things[] = {VrGlasses, Kite, Telescope, HotAirBalloon, LaundryRack};
    if (std::ranges::find(Things, LastSpecialServiceType) == std::end(Things)) {
        return HotelConfigManager::Instance().GetToolsAreaIconById(_spot->ToolId());
    }
    const HotelUpgradeConfig& upgrade = *_spot->UpgradeConfig();
    // Glasses are asked for and returned at the same kind of spot, and a stored errand marks the
    // return. With both pictures set, the first visit shows ImageUI and the return shows Image.
    // Whatever the service, an empty ImageUI falls back to Image.
    bool givesBack = LastSpecialServiceType == VrGlasses && _giveBack.ToolId > 0;
    bool showsPlain = upgrade.ImageUI.empty() || (givesBack && !upgrade.Image.empty());
    return HotelUtils::GetMapSprite(showsPlain ? upgrade.Image : upgrade.ImageUI);
}

void Guest::AfterSpecialService() {
    if (Status == State::DoneFeatureService) KeepWhatTheSpotGave();
    // This has to come before the clearing below: after check-out LeaveByService reads the service
    // type and may need _spot for praying.
    GoOnAfterTrip(CurSpecialServiceTriggerType);

    LevelCollection().OnGuestExitSpecialService(CurSpecialServiceToolId, *this);
    // The member is already null when RemoveGuest runs, and a trip that found no spot skips the
    // call.
    if (auto spot = std::exchange(_spot, nullptr)) spot->RemoveGuest(this);
    CurSpecialServiceToolId = 0;
    CurSpecialServiceTriggerType = Trigger::None;
    LastSpecialServiceType = SpecialServiceType::None;
}

void Guest::KeepWhatTheSpotGave() {
    switch (LastSpecialServiceType) {
        // Skins and glasses count from one, kites use the level as it is: at level 2 the guest
        // gets map3_hat_3, glasses animation "3", but Kite2.
        case SpecialServiceType::Headwear: return ossaController->SetSkin(Format("map3_hat_{0}", _spot->Level() + 1));
        case SpecialServiceType::Mask: return ossaController->SetSkin("Japan_map");
        case SpecialServiceType::Kite: return TakeKite();
        case SpecialServiceType::VrGlasses: return _giveBack.ToolId > 0 ? GiveBackGlasses() : PutOnGlasses();
        case SpecialServiceType::LaundryRack: _takeClothes = {}; return;
        default: return;
    }
}

void Guest::TakeKite() {
    auto kite = MakeWornThing(Format("UI/TarvikMaps/Map33/Kite{0}", _spot->Level()), Host().Find("Kite"));
    if (kite) KiteOssa = kite->GetOrAdd<OssaController>();
}

void Guest::PutOnGlasses() {
    // The return is noted before the model is made, so it falls due after check-out even if the
    // glasses can't be shown.
    _giveBack = {CurSpecialServiceToolId, SpecialServiceType::VrGlasses, Trigger::AfterCheckOut};
    auto glasses = MakeWornThing("UI/TarvikMaps/Map64/VrGlasses", Host().Find("Hat"));
    if (!glasses) return;
    // The hat component is switched off while its node is switched on. GiveBackGlasses reverses
    // both and destroys the node's children.
    _hat->SetEnabled(false);
    _hat->Host().SetActive(true);
    SyncOssaPos(_hat->Host(), "glass");
    GlassOssa = glasses->Find("Root")->GetOrAdd<OssaController>();
    GlassOssa->PlayLoop(std::to_string(_spot->Level() + 1));
}

void Guest::GiveBackGlasses() {
    _giveBack = {};
    // Without glasses on show the hat was never changed, so there is nothing to restore.
    if (!std::exchange(GlassOssa, nullptr)) return;
    _hat->SetEnabled(true);
    _hat->Host().SetActive(false);
    _hat->Host().DestroyChildren();
}

// Some services after the check-out are a way to leave, or keep the guest a while longer.
bool Guest::LeaveByService() {
    // A missed service offers no way out, so such a guest walks to the exit.
    if (Status != State::DoneFeatureService) return false;
    switch (LastSpecialServiceType) {
        case SpecialServiceType::HotAirBalloon: GoToVehicle(ExitMapWay::TakeHotAirBalloon); return true;
        case SpecialServiceType::Taxi: GoToVehicle(ExitMapWay::ByCarter); return true;
        case SpecialServiceType::Pray:
            Status = State::WaitingForPray;
            // The prayer place may refuse; the false then sends the guest to the exit by foot.
            return _spot->Entity<PrayEntity>()->TryAddPrayGuest(this);
        default: return false;
    }
}

// --- The vending machine --------------------------------------------------------------------------------------------

bool Guest::CheckAndCallVendingService(Trigger trigger) {
    if (!TimelineInfo || TimelineInfo->VendingTools == 0) return false;
    auto machine = MapBaseController()->GetComponentByToolID(TimelineInfo->VendingTools);
    // At the wrong moment VendingTools is left alone, so a later trigger can still start the
    // visit.
    if (!machine || machine->VendingTriggerType() != trigger) return false;
    TimelineInfo->VendingTools = 0;  // one visit for each guest
    if (machine->CType != eHotelComponentType::VendingMachine) return false;

    _vendingMachine = machine;
    CurVendingServiceToolId = machine->ID();
    CurVendingServiceTriggerType = trigger;
    auto lineUp = [this, machine] { machine->As<VendingMachineComponent>()->TryAddGuest(this); };
    SetOffOnTrip(machine->PointNodeID(), MapPointQueueType::SouvenirQueue, {this, lineUp});
    return true;
}

void Guest::CallVendingService() {
    Status = State::CallVendingService;
    if (!_vendingMachine) return;
    SetSpecailOrderState(false, true);
    CalledVendingItemId = _vendingMachine->As<VendingMachineComponent>()->GetRandomItem();
    // The item is set before the clock starts, since StartTime is given _serviceSpriteUI.
    SetServiceItemAndSprite(CalledVendingItemId);
    StartTime(_serviceSpriteUI, float(_vendingMachine->Patience()));
    CommonEvent::DispatchEvent(EventEnum::GUEST_CALL_VENDING_SERVICE, CurVendingServiceToolId, this);
}

void Guest::AfterVendingService() {
    // The trigger is cleared as it is handed over, so a second call finds None and a null machine
    // and does nothing more.
    GoOnAfterTrip(std::exchange(CurVendingServiceTriggerType, Trigger::None));
    if (auto machine = std::exchange(_vendingMachine, nullptr))
        machine->As<VendingMachineComponent>()->RemoveGuest(this);
    CurVendingServiceToolId = 0;
}

// --- Foster care for pets -------------------------------------------------------------------------------------------

bool Guest::CheckAndCallPetFosterService(Trigger trigger) {
    // A guest that has its pet with it brings it after check-in; otherwise it fetches the pet
    // before check-out. At other moments there is no trip.
    if (!Pet || trigger != (IsTakingPetNow() ? Trigger::AfterCheckIn : Trigger::BeforeCheckOut)) {
        return false;
    }
    _petFosterZone = MapBaseController()->GetComponentByType(eHotelComponentType::PetFosterZone);
    if (!_petFosterZone) return false;
    CurPetFosterServiceTriggerType = trigger;
    SetOffOnTrip(MapBaseController()->GetKeyPoint(eScenePointType::SpecialServiceQueue1),
                 MapPointQueueType::FeatureQueue,
                 {this, [this] { PetFosterZoneComponent::OfMap()->TryAddGuest(this); }});
    return true;
}

void Guest::CallPetFosterService() {
    Status = State::CallFosterPetService;
    if (!_petFosterZone || !Pet) return;
    const std::string& icon = IsTakingPetNow() ? Pet->PetConfigData->PetInIcon : Pet->PetConfigData->PetOutIcon;
    StartTime(HotelUtils::GetMapSprite(icon), float(_petFosterZone->Patience()));
    CommonEvent::DispatchEvent(EventEnum::GUEST_CALL_FOSTER_PET_SERVICE, Pet, this, IsTakingPetNow());
}

void Guest::AfterPetFosterService() {
    Trigger trigger = std::exchange(CurPetFosterServiceTriggerType, Trigger::None);
    // The pet changes hands before the guest is sent on. The trigger is kept in a local because
    // the member is already cleared.
    if (trigger == Trigger::AfterCheckIn) PutPet();
    if (trigger == Trigger::BeforeCheckOut) TakePet();
    GoOnAfterTrip(trigger);
    PetFosterZoneComponent::OfMap()->RemoveGuest(this);
    _petFosterZone = nullptr;
}

void Guest::PutPet() {
    if (!IsTakingPetNow()) return;
    for (auto& root : {_petCatRoot, _petDogRoot}) {
        if (root) root->SetActive(false);
    }
    PetFosterZoneComponent::OfMap()->TryAddPet(Pet);
    // A walking guest keeps its walk; Idle would break into that animation.
    if (!IsMoveing) Idle();
}
