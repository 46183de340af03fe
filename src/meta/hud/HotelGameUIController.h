#pragma once
#include <memory>
#include <optional>

#include "engine/motion/Tween.h"
#include "level/run/AboveLevel.h"
#include "player/flights/EffectFly.h"

class BoosterTIpController;
class HandItems;
class UICleanerRobotEnergyBarController;
class UILoveProgressbarController;

// The display of a running level: clock, guests to come, goals, boosters, the waiter's hands, pause.
class HotelGameUIController : public LevelHud {
public:
    static Ref<HotelGameUIController> Open();  // or shows it again
    static Ref<HotelGameUIController> Get();   // also while it is hidden

    // The buttons, which guides press too.
    void OnClickPauseBtn();
    void OnClickLeftHandBtn();
    void OnClickRightHandBtn();
    void OnClickClearStepBtn();
    void OnClickBooster1();
    void OnClickBooster2();
    void OnClickDebugBtn();

    void ShowMask() override;
    void HideMask();
    bool TryShowLoveProgressbar() override;
    bool TryShowCleanerRobotEnergyBar();
    void FlyLovingHeart(Ref<Node> guest, Action onArrival) override;
    // Where the icon of a rule lands, by its eFaildConditionType; 0: that of the main goal.
    std::optional<EffectData> GetFailDataByCondi(int type) const;

    // What effects fly to and guides point at.
    Ref<Node> PauseBtn, DebugBtn, Booster1Btn, Booster2Btn;
    Ref<Node> HandsIndicator, TsPeople, TsObjective;
    Ref<UILoveProgressbarController> LoveProgressbar;
    Ref<UICleanerRobotEnergyBarController> CleanerRobotEnergyBar;

private:
    struct Corner {
        Ref<Node> Group;
        Vec2 Origin;
        float Inset;  // on long screens
    };
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void OnReloadWindow() override;
    void Tick(float seconds) override;
    void OnPause(bool paused) override;

    void BindButtons();
    void BindTips();
    void BindTip(Ref<Node> button, const char* key);
    void PlaceCorners();
    void Refresh(bool animated);
    void OnGameDataChanged() { Refresh(true); }
    void ShowProgress(int current, int target, bool animated);
    void ShowClock();
    void ShowBoosterCounts();
    void ClickBooster(int itemId, bool hasUse);

    Ref<Node> _objective, _rules, _mask;
    Ref<Image> _clockGreen, _clockRed;
    Ref<Label> _time;
    Ref<HandItems> _hands;
    std::vector<Corner> _corners;
    std::shared_ptr<BoosterTIpController> _boosterTips;
    Tween _filling;
    int _shownSeconds = -1;
    bool _isInset = false;
};
