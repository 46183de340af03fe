#pragma once
#include "events/common/views/EventWindow.h"

// The last chance to buy a piggy whose time is up.
class PiggyBankWarningController : public Activity::EventWindow {
public:
    static void Open();
    void CloseWindowUI() { DismissNow(); }

private:
    void Bind() override;
    void Show(const Args&) override;
    void OnClose() override;

    int _refusals = 0;
};

// The diamonds of a level drop into the piggy, which holds them already. It closes by itself.
class PiggyBankRewardAniController : public LevelDialog {
public:
    static void Open(int diamonds, Action next = nullptr);

private:
    void PrivateAwake() override {}
    void OnOpenWindow(const Args& args) override;
    std::vector<std::string> TaskCheckNameList() const override;
    Routine CloseInTime(Action next);
};

// The piggy has been bought and bursts. Its diamonds, which the wallet has already, fly to their counter.
class PiggyBankRewardController : public LevelDialog {
public:
    static Ref<PiggyBankRewardController> Open(int diamonds);
    void SetButtonCallback(Action onClosed) { _onClosed = std::move(onClosed); }

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void OnBtnClose();

    int _diamonds = 0;
    Action _onClosed;
};

// The piggy's keeper has a word or two to say; a tap anywhere leads on.
class PiggyBankLeadController : public LevelDialog {
public:
    enum class HotelPiggyBankLeadType { FirstOpen, NewPiggyBank, EndWarning, EndActivity };
    static void Open(HotelPiggyBankLeadType page);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void SayNext();
    void OnClickDialogButton();

    HotelPiggyBankLeadType _page{};
    std::vector<const char*> _lines;  // still to be said
};
