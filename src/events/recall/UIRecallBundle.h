#pragma once
#include "meta/levelui/LevelDialog.h"
#include "meta/present/Rewards.h"

// Sells the bundle of the welcome, as often as it may be bought.
class UIRecallBundle : public LevelDialog {
public:
    static constexpr const char* Path = "EventRecall/UIRecallBundle";
    static void Open();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnBuy();
    void OnClose();
    void OnPurchased() { StartRoutine(HandOver()); }
    Routine HandOver();

    Rewards::Items _items;
};
