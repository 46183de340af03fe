#pragma once
#include <optional>

#include "meta/present/numbers/UINumberText.h"
#include "player/wallet/ItemData.h"
#include "ui/window/UIWindow.h"

class UICurrencyController;

namespace Passes {

class HomePass;

// Stands over the rooms of a pass: its tokens and the usual counters, a button for each room, the pass, and the way
// home. It leads there by itself when the pass is over.
class UIMainHome : public UIWindowController {
public:
    bool IsCanChangeRoom = true;  // not from the purchase of a place until it is furnished

    Ref<Node> BattlePassBtn() const { return GetItem("BattlePassButton"); }
    Ref<Node> GetBattlePassTransform() const { return GetItem("BattlePassButton/Image"); }
    Ref<Node> GetCurrencyTransform() const { return GetItem("Currency/EasterEgg/EggIcon"); }
    Ref<Node> CounterOf(eBoosterType kind) const;  // none for what it doesn't count

    void UpdateCurrency();
    void StartGuide() { StartRoutine(DoGuide()); }

private:
    void PrivateAwake() override;
    void AddEventListener() override;
    void OnOpenWindow(const Args& args) override;
    void Tick(float) override;
    void AnimShow(bool show);

    void ShowRooms();
    void ShowRoom(Node& button, int roomId);
    void OnClickChangeRoomCall(int roomId);
    void OnClickBattlePass();
    void OnClickReturn();
    void OnClickEggCurrency();
    void FlyCurrencyStar();
    void OnDialogue(bool isRunning);
    Routine DoGuide();

    Ref<HomePass> _pass;
    Ref<UICurrencyController> _counters;
    std::optional<UINumberText> _eggText;
    bool _isShown = true, _isInDialogue = false;
};

}  // namespace Passes
