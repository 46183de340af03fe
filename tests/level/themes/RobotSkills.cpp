// What the player knows of the two robots.
#include "level/ClientMgr.h"
#include "level/Player.h"
#include "level/staff/WorkContainer.h"
#include "level/themes/robots/ChargingBaseComponent.h"
#include "level/themes/robots/CleanerRobot.h"
#include "level/themes/robots/CyberRobot.h"

// A cleaner that has nothing else to do may as well charge.
static void LookAtBattery(Sight& sight) {
    auto robot = ClientMgr::Instance().CleanerRobot;
    if (robot && robot->RemainEnergyRate() <= 0.5f && !robot->WorkContainer->IsWorking()) {
        sight.Want({robot->TheChargingBase, 0, Chore::Idle});
    }
}

// When the cyber robot stands about, it is sent to the machine that has least.
static void LookAtRobotStations(Sight& sight) {
    auto robot = ClientMgr::Instance().CyberRobot;
    if (!robot || robot->CAnimationName != robot->GetIdleAniName()) return;
    for (const auto& station : sight.All<HotelBaseComponent>()) {
        if (station->CType != eHotelComponentType::RobotOperation) continue;
        auto machine = sight.Map.GetComponentByAreaID(station->DependOnArea());
        if (!machine->IsFull()) sight.Want({station, 0, machine->Count() == 0 ? Chore::Waiting : Chore::Routine});
    }
}

static const Registered<PlayerSkill> NAMELESS{{"battery", &LookAtBattery}};
static const Registered<PlayerSkill> NAMELESS{{"robot stations", &LookAtRobotStations}};
