#pragma once
#include "meta/levelui/LevelDialog.h"

class LevelObjWindow;
class LevelRewardProgressComponent;
class UpgradeWindow;

// The upgrade window and the window before a level as two tabs of one. Its first argument is the tab to begin with.
class UpgradeAndLevelController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/UpgradeUp/HotelUpgradeAndLevel";
    enum class SubWindowType { Upgrade, LevelObj };

    void ClickOnUpgradeTab();
    void ClickOnLevelTab();
    void ShowRewardProgress(bool withAnima);
    void ClickOnPlay();
    void OnClickClose();

    Ref<::UpgradeWindow> UpgradeWindow;
    Ref<::LevelObjWindow> LevelObjWindow;
    Ref<Node> CloseTrans;

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void ShowTab(SubWindowType tab);

    Ref<LevelRewardProgressComponent> _levelRewardProgress;
    bool _isLevelRewardRefresh = false;
};
