#pragma once
#include <array>

#include "meta/levelui/GoalRows.h"
#include "meta/levelui/LevelDialog.h"

class HotelLevelObjectiveItemController;

// The window before a level: its goal, its rules, three boosters to choose from, and Play. The level's start spends the
// boosters and the energy; this window only sees to it that they are there.
class LevelObjWindow : public LevelDialog {
public:
    // None when the level is locked, or is one of the very first, which begin at once.
    static Ref<LevelObjWindow> TryOpen(UIWindowType type, bool isRetry = false);
    // With the first argument false its close doesn't bring home back, but raises OnActivityLevelObjClose. The second
    // says that the player tries the same level again.
    static Ref<LevelObjWindow> Open(UIWindowType type, const Args& args = {});
    static Ref<LevelObjWindow> Get();
    static void StartAtOnce(bool isRetry = false);  // the current level, without boosters and without this window

    void CheckGuide(bool showBoostTip);
    void OnClickPlay();
    void OnClickClose();

    Action ClickOnPlayAction, ClickOnUpgradeTabAction;  // as a tab of another window

    // What guides point at, and rewards fly to.
    Ref<Node> PlayBtnTrans, NormalPlayBtnTrans, CloseTrans, PlayerMask, HelpBtn;
    Ref<Node> RectBooster(int itemId) const;
    Ref<Node> GetFailConditionTrans(eFaildConditionType type) const;

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    std::vector<std::string> TaskCheckNameList() const override { return {"RetryPlayCheck"}; }

    void ShowEntryFee();
    void ShowLook(bool isHard, bool isTopSpeed);
    void ShowGoals(const struct HotelLevelConfig& level);
    void ShowRewardTrack();
    void ExplainOnClick(Ref<Node> cell, const char* key);
    void HintAtBooster();
    int BoosterToHint() const;
    void SuggestUpgrade();

    bool PayEntryFee();
    void EnterLevel();
    void OnClickUpgrade();
    void OnItemChanged(const BaseEvent& event);
    Ref<HotelLevelObjectiveItemController> Slot(int itemId) const;

    GoalRows _goals;
    std::array<Ref<HotelLevelObjectiveItemController>, 3> _slots;
    eConditionType _objective{};
    int _shownLevelId = 0;
    bool _showsHomeOnClose = true, _isRetry = false;
};
