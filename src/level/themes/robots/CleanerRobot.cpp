/*
 * Runs the map's one cleaner robot, which ClientMgr holds, and its battery. The static functions
 * look that robot up and act on it. Changes of energy go through SetEnergy, whose event recolours
 * the robot's light and refreshes the energy bar. Capacity and cleaning time come from the upgrade
 * row of the charging base, and are 0 without one. Before a cleaning starts, BeginExecutionNewWork
 * may queue a charge.
 */
#include "level/themes/robots/CleanerRobot.h"

#include "app/util/StringExtension.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/staff/WorkContainer.h"
#include "level/themes/robots/ChargingBaseComponent.h"
#include "ui/figures/OssaController.h"

static const std::vector PlacesToClean{eHotelComponentType::Room, eHotelComponentType::SpaceChair};

static Ref<ChargingBaseComponent> FindChargingBase() {
    auto base = CleanerRobot::MapBaseController()->GetComponentByType(eHotelComponentType::ChargingBase);
    return base ? base->As<ChargingBaseComponent>() : nullptr;
}

// Returned by reference, so that ReSetEmployee passes Employ the slot in ClientMgr itself and not
// a copy.
static Ref<CleanerRobot>& TheCleaner() { return ClientMgr::Instance().CleanerRobot; }

// --- The map's robot ------------------------------------------------------------------------------------------------

// Each level of the base comes with a robot of its own.
void CleanerRobot::ReSetEmployee(Node& parent, float roleScale, int spawnPoint, bool resetPoint) {
    auto base = FindChargingBase();
    // A base at level 2 gives "robot3"; with no base found it is "robot1".
    std::string avatar = Format("robot{0}", (base ? base->Level() : 0) + 1);
    Employ(TheCleaner(), "UI/TarvikMaps/Map31/", avatar, "RobotAvatar", parent, roleScale, spawnPoint, resetPoint);
}

void CleanerRobot::ReSetInfo(bool resetLocalPosition) {
    if (auto robot = TheCleaner()) robot->ReSetGameInfo(resetLocalPosition);
}

void CleanerRobot::SetAndUseSpeed(SpeedType type, SpeedType base, float rate) {
    auto robot = TheCleaner();
    if (!robot) return;
    float speed = base == SpeedType::NormalSpeed ? robot->NormalSpeed : robot->InitialSpeed;
    // The static function of the same name hides the inherited one, so the call has to name
    // Character. A base speed other than NormalSpeed counts as InitialSpeed.
    robot->Character::SetAndUseSpeed(type, speed * rate);
}

bool CleanerRobot::SetEffectStatus(EffectType effect, bool show) {
    auto robot = TheCleaner();
    return robot && (show ? robot->ShowEffect(effect) : robot->HideEffect(effect));
}

bool CleanerRobot::CleanWork() { return TheCleaner() && TheCleaner()->WorkContainer->CleanWork(); }

void CleanerRobot::BackToChargingBase() {
    auto robot = TheCleaner();
    if (robot && robot->TheChargingBase) robot->SetPoint(robot->TheChargingBase->PointNodeID());
}

void CleanerRobot::Init() {
    TheChargingBase = FindChargingBase();
    InitFloorStaff(EmployeeType::CLEANERROBOT);
}

void CleanerRobot::ReSetGameInfo(bool resetLocalPosition) {
    // Fills up to what TheChargingBase allows, so Init has to find the base first: while it is
    // null the capacity is 0, and so is the energy.
    FillEnergy();
    FloorStaff::ReSetGameInfo(resetLocalPosition);
}

void CleanerRobot::AddEventListener() {
    FloorStaff::AddEventListener();
    AddEvent(EventEnum::OnCleanerRobotEnergyChange, {this, &CleanerRobot::OnEnergyChange});
}

// --- Energy ---------------------------------------------------------------------------------------------------------

float CleanerRobot::FullEnergyValue() const {
    return TheChargingBase ? TheChargingBase->UpgradeConfig()->RobotEnergy : 0;
}

// The check keeps a capacity of 0 out of the division; such a robot counts as empty.
float CleanerRobot::RemainEnergyRate() const { return FullEnergyValue() > 0 ? _energy / FullEnergyValue() : 0; }

int CleanerRobot::PromisedEnergy() const { return WorkContainer->GetWorkNumByTargetType(PlacesToClean, true); }

void CleanerRobot::SetEnergy(float value) {
    // Stored as given: AddEnergy has applied its cap beforehand. The event goes out even if the
    // value is the same as before.
    _energy = value;
    CommonEvent::DispatchEvent(EventEnum::OnCleanerRobotEnergyChange);
}

void CleanerRobot::OnEnergyChange() {
    float rate = RemainEnergyRate();
    // With a capacity of 4, 3 units give the first colour, 2 or 1 the second, since exactly half
    // is not above 0.5, and 0 the third.
    const char* light = rate > 0.5f ? "00EAFF" : rate > 0 ? "FFE90A" : "FF3D3D";
    if (ossaController) ossaController->SetSlotColor("light", StringExtension::HexToColor(light));
}

// --- Work -----------------------------------------------------------------------------------------------------------

float CleanerRobot::OwnCleanTime() const { return TheChargingBase ? TheChargingBase->UpgradeConfig()->TimeClean : 0; }

int CleanerRobot::ChargingAreaId() const { return TheChargingBase ? TheChargingBase->AreaId() : 0; }

// The energy is unchanged here, but the energy bar also shows PromisedEnergy, which depends on the
// queue, and it listens to this event alone.
void CleanerRobot::OnWorkListChange() { CommonEvent::DispatchEvent(EventEnum::OnCleanerRobotEnergyChange); }

// When it is empty it charges first, unasked; but not at a base that would only send it away, again and again.
void CleanerRobot::BeginExecutionNewWork(Work& work) {
    bool costsEnergy = work.Target && std::ranges::count(PlacesToClean, work.Target->CType);
    // With a capacity of 0 the rate below stays 0 for good. IsAllowCharging, which then compares 0
    // with 0, is what keeps such a base from being queued before each cleaning.
    bool canCharge = TheChargingBase && TheChargingBase->IsUnlock() && IsAllowCharging();
    if (!costsEnergy || !canCharge || RemainEnergyRate() > 0) return;
    // The base's type is not among PlacesToClean, so when this charge begins in turn, it doesn't
    // queue another one.
    WorkContainer->WorkEnqueue(std::make_shared<Work>(Work{TheChargingBase}), true);
}

// --- Animation ------------------------------------------------------------------------------------------------------

std::string CleanerRobot::GetIdleAniName() {
    if (IsNotEnoughEnergy()) return "idle3";
    // From 2 units on it is "idle1", from 1 to below 2 "idle2", and below 1 the "idle3" of the
    // line above.
    return _energy >= 2 * NEED_ENERGY ? "idle1" : "idle2";
}

std::string CleanerRobot::GetWorkAniName() {
    // Work at the base is charging, for which it just stands there. EnableChangeAnimation compares
    // with this name too, so at the base it is "idle1" that isn't started over.
    return TheChargingBase && CurrentPoint == TheChargingBase->PointNodeID() ? "idle1" : "work";
}

void CleanerRobot::ShowDoubt(Action callback) {
    constexpr float Fidgeting = 1.7f;
    PlayDoubt(GetIdleAniName(), Fidgeting, std::move(callback));
}
