/*
 * Shows the cleaner robot's battery as a row of cells. OnCreate gathers the cells, reveals as many
 * as the best upgrade could hold, and listens for energy events. At each event, and when the
 * window opens, the bar reads capacity, energy and promised energy from the robot, and StatusOf
 * works out every cell from these three numbers.
 */
#include "level/themes/robots/UICleanerRobotEnergyBarController.h"

#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "level/ClientMgr.h"
#include "level/themes/robots/ChargingBaseComponent.h"
#include "level/themes/robots/CleanerRobot.h"

using EnergyBar = UICleanerRobotEnergyBarController;

void RobotEnergyCellController::SetStatus(RobotEnergyCellStatus status) {
    constexpr const char* Looks[] = {"Empty", "Half", "Full", "Lock"};
    _status = status;
    for (const char* name : Looks) {
        // Compares pointers, not text, which works because both come from the same array. The
        // array has to keep the order of RobotEnergyCellStatus, whose value is the index.
        if (auto look = Host().Find(name)) look->SetActive(name == Looks[size_t(status)]);
    }
}

bool RobotEnergyCellController::SetCellDisplay(bool show) {
    Host().SetActive(show);
    return show;
}

// Goes through the upgrade rows of the robot's base for the largest capacity. Without a robot or
// its base it is 0, which hides all the cells, so the robot has to be there before the bar is
// created.
static int MostEnergyOfAnyLevel() {
    auto robot = ClientMgr::Instance().CleanerRobot;
    if (!robot || !robot->TheChargingBase) return 0;
    float most = 0;
    for (const auto& row : HotelConfigManager::Instance().HotelConfigsUpgrade) {
        if (row->ItemId == robot->TheChargingBase->ID()) most = std::max(most, row->RobotEnergy);
    }
    return int(most);
}

Ref<EnergyBar> EnergyBar::Create(Node& parent) {
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    auto templet = resources.LoadResource<Template>("UI/TarvikMaps/Map31/CleanerRobotEnergyBar");
    if (!templet) return nullptr;
    return templet->MakeIn(parent).Add<EnergyBar>();
}

void EnergyBar::OnCreate() {
    MaxEnergy = MostEnergyOfAnyLevel();
    for (const Ref<Node>& child : Host().Find("EnergyBar")->Children()) {
        if (!child->Name.starts_with("Cell")) continue;
        auto& cell = child->Add<RobotEnergyCellController>();
        // The size is read before the cell is added: with a MaxEnergy of 5, cells 0 to 4 are shown
        // and the sixth is hidden. Hidden cells join the list as well.
        cell.SetCellDisplay(std::ssize(RobotEnergyCells) < MaxEnergy);
        RobotEnergyCells.push_back(cell);
    }
    // The capacity is still 0 here, so each cell starts out as Lock until the robot is first read.
    ShowCells();
    EventDispatcher::Instance().AddEventListener(EventEnum::OnCleanerRobotEnergyChange,
                                                 {this, &EnergyBar::OnCleanerRobotEnergyChange});
}

void EnergyBar::OnCleanerRobotEnergyChange() {
    auto robot = ClientMgr::Instance().CleanerRobot;
    if (!robot) return;
    SetFullEnergy(int(robot->FullEnergyValue()));
    SetCurEnergy(int(robot->Energy()));
    SetOrderEnergy(robot->PromisedEnergy());
}

void EnergyBar::SetFullEnergy(int cells) {
    FullEnergy = cells;
    ShowCells();
}

void EnergyBar::SetCurEnergy(int cells) {
    CurEnergy = cells;
    ShowCells();
}

void EnergyBar::SetOrderEnergy(int cells) {
    HalfEnergy = cells;
    ShowCells();
}

RobotEnergyCellStatus EnergyBar::StatusOf(int cell) const {
    if (cell >= FullEnergy) return RobotEnergyCellStatus::Lock;
    if (cell >= CurEnergy) return RobotEnergyCellStatus::Empty;
    // With a capacity of 5, an energy of 4 and 1 promised, cells 0 to 2 are full, 3 is half, 4 is
    // empty and 5 onwards are locked. If more is promised than there is, all the charged cells are
    // half.
    return cell < CurEnergy - HalfEnergy ? RobotEnergyCellStatus::FUll : RobotEnergyCellStatus::Half;
}

void EnergyBar::ShowCells() {
    for (size_t i = 0; i < RobotEnergyCells.size(); ++i) RobotEnergyCells[i]->SetStatus(StatusOf(int(i)));
}
