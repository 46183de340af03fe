#pragma once
#include "meta/levelui/LevelDialog.h"

// The end of a lost level: how its goals stood, and three ways out of it.
class HotelLevelFaildController : public LevelDialog {
public:
    static Ref<HotelLevelFaildController> Open(UIWindowType type, const Args& args = {});
    static Ref<HotelLevelFaildController> Get();

    void OnClickRetry();
    void OnClickUpgrade();
    void OnClickClose();
    Ref<Node> UpgradeBtn;

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void ShowAdviser();
    void LeaveLevel();
};
