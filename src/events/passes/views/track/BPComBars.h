#pragma once
#include "events/passes/views/PassWidget.h"

// What shows how far the player has come.
namespace BattlePass {

struct CellWidths {
    float Head = 0, Level = 0, Chest = 0;
};

// The bar between the tracks, from the middle of the first level to that of the last cell.
class BPComProgress : public PassWidget {
public:
    BPComProgress(BattlePassModel& model, CellWidths widths) : PassWidget(model), _widths(widths) {}
    void SetProgress(int levelStart, int levelEnd, float progress);
    void SetProgressAnim(int levelViewed, int levelCurrent, float seconds);

private:
    void OnCreate() override;
    float LengthAt(int level) const;

    CellWidths _widths;
    float _length = 0;
};

// Stands behind the level that is reached, and sells the next where the event allows it.
class BPComLine : public PassWidget {
public:
    BPComLine(BattlePassModel& model, CellWidths widths) : PassWidget(model), _widths(widths) {}
    void UpdateStatus(int level);
    void PlayAnimation(const std::string& state);

private:
    void OnCreate() override;
    void OnClick();

    CellWidths _widths;
};

// The points towards the next level.
class BPComExp : public PassWidget {
public:
    using PassWidget::PassWidget;

private:
    void OnCreate() override;
    void OnEnable() override { UpdateLevel(); }
    void UpdateLevel();
    void SetLevel(int level, int exp);
    void OnExpChanged(const BaseEvent& event);
    void OnExpFly(const BaseEvent& event);
    Routine Fill(int level, int exp, int added);
};

}  // namespace BattlePass
