#pragma once
#include "events/common/views/EventWindow.h"
#include "events/nodemap/Model.h"

namespace EventHalloween2022 {

// Invites the player from home onto the trail.
class UIEnterTip : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventHalloween2022/UIEnterTip";
    static void Open();

private:
    void Bind() override;
    void OnClose() override;
    void OnClickOk();
};

// Tells a player without a ticket where they are earned, and leads there.
struct UINotice {
    static void Open();
};

// Sells a ticket to a player who has none.
class UIBuyTicket : public Activity::EventWindow {
public:
    static constexpr const char* Path = "EventHalloween2022/UIBuyTicket";
    static void Open();

private:
    void Bind() override;
    void Show(const Args&) override;
    void OnClose() override;
    void OnClickOk();

    Row<Config::BuyTicket> _price;
};

// Sells the golden pass.
class UIPurchase : public Activity::EventWindow {
public:
    static void Open();
    static Ref<UIPurchase> Get();
    Ref<Node> GetButtonTrans() const { return FindObj("Root/ContentGroup/Button"); }

private:
    void Bind() override;
    void AddEventListener() override;
    void Show(const Args&) override;
    void OnAppeared() override;
    void OnPurchaseSuccess(const BaseEvent& event);
};

}  // namespace EventHalloween2022
