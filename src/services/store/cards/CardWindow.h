#pragma once
#include "services/store/cards/PaidCard.h"
#include "ui/window/UIWindow.h"

// A window with a panel for each of some paid cards. It steps aside while their rewards fly.
class CardWindow : public UIWindow {
public:
    static void OpenForPlayer();  // the one that fits what they own
    static bool IsAnyOpen();

    void ShowAnim();
    void HideAnim();
    void Close();

protected:
    explicit CardWindow(std::vector<const PaidCard*> cards) : _cards(std::move(cards)) {}

    void PrivateAwake() override;
    void AddEventListener() override;
    virtual void Refresh();
    void OnButton(const std::string& path, Action action);

private:
    void OnOpenWindow(const Args&) override;
    void Tick(float seconds) override;
    std::vector<std::string> TaskCheckNameList() const override;

    Node& PanelOf(const PaidCard& card) const;
    void FillPanel(const PaidCard& card);
    void RefreshPanel(const PaidCard& card);
    void OnClickGet(const PaidCard& card);
    void OnPurchaseSuccess(const PaidCard& card);
    Routine FlyRewards(Ref<Node> from, Rewards::Items items);

    std::vector<const PaidCard*> _cards;
    float _sinceRefresh = 0;
    bool _isClosing = false;
};

// The monthly and the weekly card, and the free gift: what most players see.
class UIMonthlyCard : public CardWindow {
public:
    static constexpr const char* Path = "TarvikUI/EventPrivilegeCard/UIMonthlyCard";
    static Ref<UIMonthlyCard> Open();
    UIMonthlyCard() : CardWindow({&PaidCard::Monthly, &PaidCard::Weekly}) {}

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void Refresh() override;
    void OnClickGetFreeGift();
};

// The monthly and the permanent card, for those who own the latter.
class UIPrivilegeCard : public CardWindow {
public:
    static constexpr const char* Path = "TarvikUI/EventPrivilegeCard/UIPrivilegeCard";
    static Ref<UIPrivilegeCard> Open();
    UIPrivilegeCard() : CardWindow({&PaidCard::Monthly, &PaidCard::Permanent}) {}

private:
    void Refresh() override;
};
