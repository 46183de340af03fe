/*
 * Sets the speed of tap-driven staff and translates their animation names. InitFloorStaff builds
 * one up with its first speed; afterwards a level start, an endless round or a bought upgrade
 * arrives as an event and has it worked out again. ResetInitSpeed sets the initial speed, and
 * ChangeSpeed scales that by the level's rate.
 */
#include "level/staff/FloorStaff.h"

#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/run/HotelLevelAdjuster.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/progress/HotelMapModel.h"
#include "player/upgrades/HotelUpgradeItem.h"
#include "player/upgrades/HotelUpgradeModel.h"

std::string FloorStaff::OutfitOf(EmployeeType type) { return HotelFashionModel::Instance().GetOssaName(type); }

void FloorStaff::InitFloorStaff(EmployeeType type) {
    SetUp(type, true);
    AdjustSortingOrder = true;
    _speedFx = Host().Find("SpeedFx");
    Employee::Init();
    ReSetGameInfo(true);
    ResetInitSpeed();
    // Counts as out of the map, so the effect starts switched off; OnLevelStart turns it on if
    // speed has been bought.
    RefreshSpeedEffect(true);
}

void FloorStaff::AddEventListener() {
    AddEvent(EventEnum::HotelLevelStart, {this, &FloorStaff::OnLevelStart});
    if (FollowsEndlessRounds()) AddEvent(EventEnum::OnEndlessLevelRoundChange, {this, &FloorStaff::ChangeSpeed});
    AddEvent(EventEnum::HOTELCOMPONENT_UPGRADE, {this, &FloorStaff::OnUpgrade});
}

void FloorStaff::OnUpgrade(const BaseEvent& event) {
    if (event.Get<int>() == HotelUpgradeModel::MoveSpeedItemId()) ResetInitSpeed();
}

void FloorStaff::OnLevelStart() {
    ChangeSpeed();
    RefreshSpeedEffect(false);
}

// On a map that doesn't sell speed, none, or another facility that has its number and no speed to give.
static Row<HotelUpgradeConfig> SpeedUpgrade() {
    auto& upgrades = ClientMgr::Instance().UpgradeModel;
    auto item = upgrades ? upgrades->GetUpgradeItemByID(HotelUpgradeModel::MoveSpeedItemId()) : nullptr;
    return item ? item->Config() : nullptr;
}

float FloorStaff::BaseSpeed() const { return HotelConfigManager::Instance().HotelGlobalConfig->WaiterMoveSpeed; }

void FloorStaff::ResetInitSpeed() {
    auto upgrade = SpeedUpgrade();
    // At least 1, so a row that has no speed to give can't slow anyone: a base of 200 with a
    // bought 1.2 and a map factor of 1 makes 240, and with a bought 0 it stays 200.
    float bought = upgrade ? std::max(upgrade->MoveSpeed, 1.f) : 1;
    InitSpeed(BaseSpeed() * bought * HotelMapModel::GetMoveSpeedFactor(ClientMgr::Instance().CurMapId()));
}

void FloorStaff::ChangeSpeed() {
    // With an initial 200 and a rate of 1.1 the result is 220, but a current speed of 300 set
    // elsewhere stays 300.
    if (CurrentSpeed != InitialSpeed) return;
    SetAndUseSpeed(SpeedType::NormalSpeed, InitialSpeed * HotelLevelAdjuster::EmployeeSpeedRate());
}

void FloorStaff::RefreshSpeedEffect(bool isOutMap) {
    if (!_speedFx) return;
    auto upgrade = isOutMap ? nullptr : SpeedUpgrade();
    _speedFx->SetActive(upgrade && upgrade->MoveSpeed > 1);
}

std::string FloorStaff::OwnAnimation(const std::string& name) {
    if (name == "idle") return GetIdleAniName();
    return name == "run" ? GetRunAniName() : name;
}

void FloorStaff::ChangeAnimation(const std::string& name, bool loop, Action callback, float duration, float timeScale) {
    PlayAnimation(OwnAnimation(name), loop, std::move(callback), duration, timeScale);
}

void FloorStaff::PlayDoubt(const std::string& name, float timeScale, Action callback) {
    Action done{this, [this, callback] {
                    callback();
                    // Idle comes after callback, so it replaces an animation that callback has
                    // started.
                    ChangeAnimation(GetIdleAniName());
                }};
    ChangeAnimation(name, false, done, 0, timeScale);
}
