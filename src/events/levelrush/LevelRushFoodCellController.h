#pragma once
#include "engine/scene/Component.h"
#include "events/levelrush/LevelRushTask.h"

class CommonBubbleGroup01Controller;

// One day in the level rush's window: a pot, in which the flower grows when the day's task is claimed.
class LevelRushFoodCellController : public Component {
public:
    enum class eTaskStatus { Finish, UnFinish, Lock, Doing };

    void SetData(LevelRushTaskPtr task);
    void Refresh();
    Routine Grow();

    int Day() const { return _task->Day(); }
    const Row<LevelRushTaskRow>& Cfg() const { return _task->Cfg(); }
    Vec3 BoxPosition() const { return Host().Find("UnlockDoing/RewardBox")->Position(); }

private:
    eTaskStatus StatusOn(int currentDay) const;
    void Show(eTaskStatus status);
    void ShowTime();
    void PlayFlower(const std::string& animation, bool loop);
    void OnClickLock();
    void OnClickReward();

    LevelRushTaskPtr _task;
    Ref<CommonBubbleGroup01Controller> _tip;
    bool _isGrowing = false;
};
