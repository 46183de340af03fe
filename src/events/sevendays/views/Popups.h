#pragma once
#include "meta/levelui/LevelDialog.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"

class Label;

namespace SevenDaysCarnival {

// Keeps the carnival's time on the label.
void CountDownCarnival(Label& label, Action onEnd);

// Announces the carnival, and each building that has opened since.
class UIWelcomeEnterTip : public LevelDialog {
public:
    static constexpr const char* Path = "EventBPCarnival2022/CarnivalEnterTip";
    static void OpenUI();
    static Ref<UIWelcomeEnterTip> Instance();  // while it is open

    Ref<Node> StartBtnTransform;
    void OnClickEnter();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    std::vector<std::string> TaskCheckNameList() const override;
    void OnAppeared();
    void OnClickExit();
};

// Ends the closing show. A tap settles the carnival.
class UICongratulations : public LevelDialog {
public:
    static constexpr const char* Path = "EventBPCarnival2022/Congratulations";

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void OnFinish();
};

// Explains the carnival, until a tap anywhere.
class UIHelp : public LevelDialog {
public:
    static constexpr const char* Path = "EventBPCarnival2022/UIHelp";

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override { Appear(); }
};

// Opens a box of the route. It only shows what the player has already.
class CarnivalSpecialGiftBagOpenController : public GiftBagOpenController {
public:
    static constexpr const char* Path = "EventBPCarnival2022/CarnivalClaimReward";
    static constexpr int GreenType = 0, YellowType = 1;
    static Ref<UIWindow> Open(int boxType, const Rewards::Items& items, Action onClose = nullptr);

private:
    void PlayBox(ChestType chest) override;
    void OnClipEvent(const std::string& function, const std::string& argument) override;
};

}  // namespace SevenDaysCarnival
