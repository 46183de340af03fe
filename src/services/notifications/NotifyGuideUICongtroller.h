#pragma once
#include "meta/levelui/LevelDialog.h"

// Asks the player to allow notifications, and leads to where the system lets them.
class NotifyGuideUICongtroller : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/Common/PushNews";
    static constexpr const char* TaskName = "CheckNotifyGuide";

    static Ref<NotifyGuideUICongtroller> Open(UIWindowType type);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override { Appear(); }
    std::vector<std::string> TaskCheckNameList() const override { return {TaskName}; }

    void OnConfirmClick();
    void OnCloseClick();
};
