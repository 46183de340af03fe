#pragma once
#include "meta/levelui/LevelDialog.h"

// The days of the welcome with their boxes, and today's task. It plays what has been gained since the player looked
// last, and pays a task that is reached.
class UIRecallTask : public LevelDialog {
public:
    static constexpr const char *Path = "EventRecall/UIRecallTask", *TaskName = "CheckRecallTask";
    static void Open();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    std::vector<std::string> TaskCheckNameList() const override { return {TaskName}; }

    void Refresh();
    void ShowBundleButton();
    void ShowDay(Node& cell);
    void ShowProgress(double progress);
    Routine PlayNews();
    Routine ShowReward(int day);
    void ComeBack();

    void OnDayClick(Node& cell);
    void OnPlay();
    void OnBundle();
    void OnClose();

    Ref<Node> _days;
    int _goal = 0;
};
