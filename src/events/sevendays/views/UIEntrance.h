#pragma once
#include "events/common/frame/UIEntranceBase.h"

namespace SevenDaysCarnival {

// The carnival's button at home. It settles the carnival when its time runs out there.
class UIEntrance : public Activity::UIEntranceBase {
public:
    static bool IsShow();
    static Ref<Node> Create(Node& parent);

private:
    std::string ActivityId() override;
    bool IsActivityResReady() override { return true; }
    bool IsActivityOpenedWithoutRes() override { return true; }
    bool IsActivityInRewardWithoutRes() override { return true; }
    float GetProgress() override { return 1; }
    void UpdateTime() override;
    void OnClick() override;
    void OnEnable() override;
    void OnStart() override { _isStarted = true; }

    bool _isStarted = false;  // no chest opens while home is still being built
};

}  // namespace SevenDaysCarnival
