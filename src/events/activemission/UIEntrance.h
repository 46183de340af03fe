#pragma once
#include "events/common/frame/UIEntranceBase.h"

namespace ActiveMission {

// The button at home. The missions come with the game and have no end in time: it shows neither download nor clock.
class UIEntrance : public Activity::UIEntranceBase {
public:
    static bool IsShow();
    static Ref<Node> Create(Node& parent);

private:
    std::string ActivityId() override { return ""; }
    bool IsActivityResReady() override { return true; }
    bool IsActivityOpenedWithoutRes() override { return IsShow(); }
    bool IsActivityInRewardWithoutRes() override { return false; }
    float GetProgress() override { return 1; }
    void UpdateTime() override {}
    void OnClick() override;
    void OnCreate() override;
    void OnDestroy() override;
    void FollowStatus();
};

}  // namespace ActiveMission
