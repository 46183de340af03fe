#pragma once
#include "meta/levelui/LevelDialog.h"

class WatchVideoRow;

// The ladder of videos: a row of steps, and the button that plays the next one.
class WatchVideoUIController : public LevelDialog {
public:
    static constexpr const char* AutoPopTask = "CheckAutoPopWatchVideoUI";

    static void Open();
    // Once a day it opens by itself after a level, for players who have been here for a while.
    static bool CheckCanPop();
    static void AutoPop();

    void ShowTip(const std::string& nameTerm, const std::string& descriptionTerm, Vec3 position);
    void HideTip() { _tipBox->SetActive(false); }

private:
    static constexpr float ArrowPointToVisibleTime = 3, ArrowPointToVisibleTimeSpan = 5;

    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void Tick(float seconds) override;
    std::vector<std::string> TaskCheckNameList() const override { return {AutoPopTask}; }

    void RefreshAll();
    void UpdateCell();
    void UpdateBtn();
    void UpdateDesc();
    void AwaitVideo();
    Routine PollVideo();

    void OnClickWatch();
    void ShowWatchAndClose(bool areShown);
    void OnRewardWatchResult(bool watched, int step);
    void FlyReward(int step);
    void OnShowRewardEnd();
    void OnClickClose();

    void FocusOnCurItem();
    void OnClickArrowPointTo();

    Ref<Node> _closeButton, _watchButton, _loadingButton, _waitButton, _tipBox, _arrow;
    Ref<Label> _waitText, _description;
    Ref<ScrollRect> _scrollRect;
    Ref<WatchVideoRow> _row;
    Tween _buttonsReturn;
    RoutineHandle _poll;
    float _arrowPointToTimer = ArrowPointToVisibleTime;
};
