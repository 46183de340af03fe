#pragma once
#include "events/common/views/EventWindow.h"
#include "events/passes/PassEvent.h"

// The small windows of a pass. They only ask: the engine takes the price and grants the goods.
namespace BattlePass {

class PassPopup : public Activity::EventWindow {
protected:
    template <class Window, class... More>
    static void OpenFor(BattlePassModel& model, const std::string& path, More... more) {
        static_cast<Passes::PassEvent&>(model.Event()).Open<Window>(path, UIWindowType::PopupTip, more...);
    }

    BattlePassModel& Model() const { return static_cast<Passes::PassEvent&>(Event()).BP; }
    void Bind() override;                 // its close button
    static bool HasOrBuys(int diamonds);  // with too few, it opens the shop
    std::vector<std::string> TaskCheckNameList() const override { return {}; }
};

// The shop of the pass: the golden pass, alone or with more.
class BPWinPurchase : public PassPopup {
public:
    static void Open(BattlePassModel& model) { OpenFor<BPWinPurchase>(model, model.ResPath() + "BPWinPurchase"); }
    static bool IsOnSale(const BPBundle& bundle, int64_t millisecondsLeft);

private:
    void Show(const Args&) override;
    void AddEventListener() override;
    void ShowBundle(Node& card, const BPBundle& bundle);
    void ShowExtra(Node& badge, const BPBundle& bundle);
    void OnPurchaseSuccess(const BaseEvent& event);
};

// The special offer that runs. It closes when that is over.
class BPWinBundleLevel : public PassPopup {
public:
    static void Open(BattlePassModel& model, bool autoPop);

private:
    void Bind() override;
    void Show(const Args& args) override;
    void Tick(float) override;
    std::vector<std::string> TaskCheckNameList() const override { return {Passes::PassEvent::PopBPSpecialOffer}; }
    void ShowLevels();
    void OnClickConfirm();

    Row<BPBundle> _offer;
};

// One level for diamonds.
class BPWinBuyLevel : public PassPopup {
public:
    static void Open(BattlePassModel& model) { OpenFor<BPWinBuyLevel>(model, model.ResPath() + "BPWinBuyLevel"); }

private:
    void Show(const Args&) override;
    void OnClickConfirm();
};

// The banner over the track while it plays new levels.
class BPWinLevelUp : public UIWindow {
public:
    [[nodiscard]] static Hold Show(BattlePassModel& model, int rewardCount);  // for as long as that is held

private:
    void PrivateAwake() override {}
    void OnOpenWindow(const Args& args) override;
};

}  // namespace BattlePass
