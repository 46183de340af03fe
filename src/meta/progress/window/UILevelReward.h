#pragma once
#include "config/core/LevelTables.h"
#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

// A chest on the track of a chapter. It tells what is in it until its level is passed; then it opens.
class UILevelReward : public Component {
public:
    Row<HotelLevelConfig> Cfg;
    Delegate<void(Ref<Node> chest)> ClickOnRewardAction;  // while it is out of reach

    void Refresh();
    void DoClickReward(Ref<Node> chest);  // this one shows its tip for a while, any other hides it
    void PlayAppear(Action onAppearEnd);  // then claims all that can be claimed, and shows it

private:
    void OnCreate() override;
    void OnClick();
    void RefreshTips();
    Routine ShowTip();
    Routine Open(Action onAppearEnd);

    RoutineHandle _tip;
};
