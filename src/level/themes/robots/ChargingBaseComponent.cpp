/*
 * Gives the cleaner robot its energy back in step with the progress of a work. WorkStart notes how
 * much is lacking, Tick adds a unit each time the progress reaches the next share, and WorkDone
 * fills up what is left. StopWorkAnim clears the two counts and the effects. The robot is fetched
 * anew from ClientMgr at each use, and may be none.
 */
#include "level/themes/robots/ChargingBaseComponent.h"

#include "level/ClientMgr.h"
#include "level/facilities/FacilityKind.h"
#include "level/map/HotelMapBaseController.h"
#include "level/themes/robots/CleanerRobot.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<ChargingBaseComponent>(eHotelComponentType::ChargingBase)};

static Ref<CleanerRobot> RobotToCharge() { return ClientMgr::Instance().CleanerRobot; }

void ChargingBaseComponent::OnInitData() {
    _shine = FindObject("Shine");
    _workEffect = FindObject("vfx_electricity");
    ShowCharging(false);
}

void ChargingBaseComponent::OnUpgrade() {
    HotelBaseComponent::OnUpgrade();
    // CleanerRobot::ReSetEmployee takes the avatar from this base's level, so the staff has to be
    // set up again after an upgrade.
    MapBaseController().ReSetEmployees(false);
}

// A robot that is full may be sent home all the same.
eCanWorkReason ChargingBaseComponent::CheckCanWork(Ref<Employee>) {
    auto robot = RobotToCharge();
    bool hasReason = robot && (robot->CurrentPoint != PointNodeID() || robot->IsAllowCharging());
    return hasReason ? eCanWorkReason::OK : eCanWorkReason::NoWork;
}

float ChargingBaseComponent::AdjustCostTime(float seconds) const {
    auto robot = RobotToCharge();
    // Only the missing part costs time: at 30% energy a charge of 10 seconds takes 7. A rate above
    // 1 would give a negative time, hence the floor at 0.
    return robot ? seconds * std::max(0.f, 1 - robot->RemainEnergyRate()) : seconds;
}

void ChargingBaseComponent::WorkStart(Ref<Employee> worker) {
    HotelBaseComponent::WorkStart(worker);
    LackEnergyWhenWorkStart = RobotToCharge() ? RobotToCharge()->LackEnergy() : 0;
    HasChargedWhenWorkStart = 0;
    ShowCharging(true);
}

void ChargingBaseComponent::Tick(float dt) {
    HotelBaseComponent::Tick(dt);
    if (!IsWorking || LackEnergyWhenWorkStart <= 0) return;
    // With 4 units lacking, they fall due at 0.25, 0.5, 0.75 and 1 of the work. A tick adds one at
    // most, so after a long frame the rest follows in later ticks or with WorkDone.
    if (WorkSchedule < (HasChargedWhenWorkStart + 1) / LackEnergyWhenWorkStart) return;
    ++HasChargedWhenWorkStart;
    if (auto robot = RobotToCharge()) robot->AddEnergy(1);
}

void ChargingBaseComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    if (auto robot = RobotToCharge()) robot->FillEnergy();
}

// However a charge ends: done, given up, or with the level.
void ChargingBaseComponent::StopWorkAnim() {
    HotelBaseComponent::StopWorkAnim();
    LackEnergyWhenWorkStart = HasChargedWhenWorkStart = 0;
    ShowCharging(false);
}

void ChargingBaseComponent::ShowCharging(bool charging) {
    Show(_shine, charging);
    Show(_workEffect, charging);
}
