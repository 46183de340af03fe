#pragma once
#include "meta/levelui/LevelDialog.h"
#include "services/ads/shop/RvShopModel.h"

namespace RVShop {

class RvShopSlotUiItem;

// The advert shop: its five slots, the time until they fill up, and the pass.
class UIRvShopMain : public LevelDialog {
public:
    static constexpr const char* Path = "RVStore/UIRvStore";

    static Ref<UIRvShopMain> Instance();  // while it is open
    // Pays one claim; the window shows it if it is still there.
    static void GainSlotReward(int slotId);

    bool IsClaimPlaying() const { return _claim.Running(); }
    void HideAllTips();
    Ref<Node> FirstGainButton() const;
    Ref<Node> PassButton() const { return FindObj("Root/Privilege/BuyButton"); }

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool destroy) override;

    void RefreshUI();
    void StartCountdown();
    void OnNewDay();
    Routine PlayClaim(int slotId, RvSlotInfo claim, RoutineHandle earlier);
    void BuyVip();
    void OnPurchased(const BaseEvent& event);
    void OnClickClose();

    std::vector<Ref<RvShopSlotUiItem>> _slots;
    RoutineHandle _claim;
    std::vector<ItemData> _unshown;  // paid, but the counters may not have heard of it yet
};

}  // namespace RVShop
