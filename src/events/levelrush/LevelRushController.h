#pragma once
#include <vector>

#include "events/common/views/EventWindow.h"
#include "events/levelrush/LevelRushTask.h"

class LevelRushActivityModel;
class LevelRushFoodCellController;
class Slider;
class UIPageable;

// The level rush's days as a row of pots, and how far today's task is. It claims a task that it finds full.
class LevelRushController : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventLevelRush/UIEventLevelRush";
    static void Open();  // unless the event is closed

    LevelRushController();
    void OnClickOpenStart();  // builds the window anew

private:
    using Cell = LevelRushFoodCellController;

    void Bind() override;
    void AddEventListener() override;
    void Show(const Args&) override;
    void OnAppeared() override { StartProgress(); }
    void OnEventEnd() override;
    void OnCloseWindow(bool destroy) override;
    void Tick(float seconds) override;

    void MakeCells();
    int PageOfToday() const;  // -1: it has none
    void ShowTask();
    void ShowTodayState();
    void ShowLight(bool isOn);
    void OnNextDay();
    void OnTaskTimeOut();
    void OnClickStart();

    void StartProgress();
    Routine PlayProgress();
    Routine PlayClaim(LevelRushTaskPtr task, Ref<Cell> cell);
    void OnRewardsSeen();

    LevelRushActivityModel& _model;
    LevelRushTaskPtr _task;
    std::vector<Ref<Cell>> _cells;  // a page each
    Ref<UIPageable> _pager;
    Ref<Slider> _bar;
    RoutineHandle _progressPlay;
    std::vector<int> _unannounced;  // items that are paid, but not yet handed to the list of rewards
    bool _isClaiming = false, _isLit = false;
};
