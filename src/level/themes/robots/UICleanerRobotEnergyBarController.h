#pragma once
#include <vector>

#include "engine/scene/Node.h"

enum class RobotEnergyCellStatus { Empty, Half, FUll, Lock };

// One unit of the cleaner's energy: it shows the child that is named after its status.
class RobotEnergyCellController : public Component {
public:
    RobotEnergyCellStatus Status() const { return _status; }
    void SetStatus(RobotEnergyCellStatus status);
    bool SetCellDisplay(bool show);

private:
    RobotEnergyCellStatus _status = RobotEnergyCellStatus::Lock;
};

// The cleaner robot's battery at the side of the display. From its first cell on: what is free, what queued cleanings
// will cost, what is used up, and what upgrades would add.
class UICleanerRobotEnergyBarController : public Component {
public:
    static Ref<UICleanerRobotEnergyBarController> Create(Node& parent);  // none without its template

    void OnOpenWindow() { OnCleanerRobotEnergyChange(); }
    void SetFullEnergy(int cells);
    void SetCurEnergy(int cells);
    void SetOrderEnergy(int cells);

    std::vector<Ref<RobotEnergyCellController>> RobotEnergyCells;
    int FullEnergy = 0, CurEnergy = 0, HalfEnergy = 0, MaxEnergy = 0;

private:
    void OnCreate() override;
    void OnCleanerRobotEnergyChange();
    RobotEnergyCellStatus StatusOf(int cell) const;
    void ShowCells();
};
