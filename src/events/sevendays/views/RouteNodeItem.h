#pragma once
#include "engine/scene/Component.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"

namespace SevenDaysCarnival {

class UICarnivalMain;

// A box on the route. A tap tells what is in it, and how much fuel the car lacks to get there.
class RewardBoxItem : public Component {
public:
    void Init(UICarnivalMain& window, const Table::RoteNodeInfos& node, bool tipIsAbove);
    void ShowTips(bool autoHide);
    void HideTips();
    bool TpsIsShow() const;
    Ref<Node> TipsTransform() const { return _tips; }

private:
    void InitTips(const Table::RoteNodeInfos& node);

    Ref<UICarnivalMain> _window;
    Ref<Node> _tips;
    int _needScore = 0;
};

// A point of the car's route, with its box while that hasn't been handed out.
class RouteNodeItem : public Component {
public:
    bool Init(UICarnivalMain& window);  // false: no row has its name

    int Id() const { return _row->Id; }
    int NeedScore() const { return _row->Score; }
    bool HasReward() const { return bool(_box); }  // it had when the window was opened
    Ref<RewardBoxItem> Box() const { return _box; }
    bool IsRewardBoxShow() const;
    void HideBox();
    Routine ShowSendReward();  // what the model has granted, until the player has closed it all

private:
    Row<Table::RoteNodeInfos> _row;
    Ref<RewardBoxItem> _box;
};

}  // namespace SevenDaysCarnival
