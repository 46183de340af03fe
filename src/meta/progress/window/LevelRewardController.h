#pragma once
#include "ui/window/UIWindow.h"

class LevelRewardProgressComponent;

// At home after a won level: the chapter's track fills by that level, and a chest that it reaches opens.
class LevelRewardController : public UIWindow {
public:
    bool AnyReward() const { return _anyReward; }

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool) override;
    std::vector<std::string> TaskCheckNameList() const override { return {"LevelRewardCheck"}; }
    void OnFilled();
    void OnSeen();

    Ref<LevelRewardProgressComponent> _track;
    bool _anyReward = false;
};
