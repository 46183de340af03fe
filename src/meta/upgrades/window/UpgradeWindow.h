#pragma once
#include "meta/levelui/LevelDialog.h"

class UIUpgradeItem;
class UpgradeDetails;

// Where the player upgrades the facilities of the current map and hurries their deliveries: a list of them beside the
// details of the chosen one. Its arguments: the facility to choose (-1: the recommended one), whether the guide to
// speeding up has opened it, and whether it leads back to the window before a level.
class UpgradeWindow : public LevelDialog {
public:
    static Ref<UpgradeWindow> Open(const Args& args = {}, UIWindowType type = UIWindowType::Fixed);
    static Ref<UpgradeWindow> Get();  // none unless it is seen
    static void InitPool();

    void SelectItem(int itemId);
    void OnClickClose();
    bool InSpeedUpGuide() const;
    void EndSpeedUpGuide();  // from now on it has its price

    // --- The pack that halves deliveries ----------------------------------------------------------------------------
    void CheckPopupAcceleratePack();  // offers it, if that is due
    void OnBuyAcceleratePack();
    void HideWindow() { HideUI(); }  // while the offer is shown
    void ShowWindow() { ShowUI(); }

    Ref<Node> BtnUpgrade, SpeedUpRect, CloseTrans;  // what guides point at
    Action ClickOnLevelTabAction;                   // as a tab of another window

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void Tick(float seconds) override;
    std::vector<std::string> TaskCheckNameList() const override { return {"RetryUpgradeCheck", "CheckPopUpgrade"}; }

    void MakeCells();
    Ref<UIUpgradeItem> CellOf(int itemId) const;
    Routine ScrollTo(Ref<UIUpgradeItem> cell);
    void OnSelectItem(int itemId);
    void RefreshUI();
    void ShowCurrencies();
    void PauseButtons();

    void OnClickUpgrade();
    void OnClickSpeedUp();
    void OnClickRV();
    void OnUpgrade(const BaseEvent& event);
    void CountTowardsPackOffer();
    void PopPackOrShowTip(bool isAuto);

    std::vector<Ref<UIUpgradeItem>> _cells;
    Ref<UpgradeDetails> _details;
    Ref<ScrollRect> _list;
    Ref<Node> _accelerateButton, _buttonCover;
    RoutineHandle _scrolling;
    int _curId = 0;
    float _sinceRefresh = 0, _coveredFor = 0;
    bool _openFromLevelObj = false;
};
