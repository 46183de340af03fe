#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "meta/decoration/DecorationPanel.h"
#include "meta/decoration/panel/UISelectableItem.h"

class RoomItem;

// The styles of one place, side by side. The one that is tapped is tried on in the room; the button below takes it, for
// nothing, for its price or for an advert. Each opening takes one such action.
class UIItemGroup : public DecorationPanel {
public:
    UIItemGroup(Ref<Node> panel, UIDecorationMainController& window);

    void SetData(RoomNode& node, bool isNodeBuy) override;
    void SelectItem(const std::string& graphicId, bool change, bool onBuy) override;
    void CancelItemSelection() override;
    void UpdateConfirmButton();
    Ref<Node> ConfirmSelectBtn() const { return _buttons->Find("ConfirmSelectButton"); }

    void OnSelectionConfirmClick();
    void OnDiamondBuyClick();
    void OnWatchAdsClick();

    static void DebugBuyItem(RoomItem& style);  // for nothing, and without a show
    static void FlyExpForeplay(int exp);        // home's button of reputation comes to take it

private:
    std::string Clip(bool isAppearing) const override;
    void FillCell(size_t index, int earnedExp);
    void OnCellClick(size_t index);
    static int GetHighestEarnedExp(const RoomNode& node);
    void ShowPrices(const RoomItem& style, bool show);

    bool TakeTheOneAction();
    void PayAndBuy(RoomItem& style);
    void PlayInstead();
    void ChangeTo(RoomItem& style);
    void OnAdvertOver(Ref<RoomItem> style, bool watched, const std::string& failure);
    void BuyItem(RoomItem& style);
    void SettleOn(RoomItem& style);
    Routine ShowChange(Ref<RoomItem> style, bool isAnother);
    Routine Celebrate(Ref<RoomItem> style, bool isFirst, std::optional<int> gainedExp);

    Ref<Node> _row, _buttons;
    Ref<RoomNode> _node;
    std::vector<Ref<RoomItem>> _itemList;  // those that have a cell
    std::vector<std::unique_ptr<UISelectableItem>> _selectUiItems;
    Ref<RoomItem> _selectItem;
    bool _canClickComfirm = false, _hasPendingItem = false, _isNodeBuy = false;
};
