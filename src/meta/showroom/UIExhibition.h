#pragma once
#include <memory>
#include <vector>

#include "meta/decoration/DecorationPanel.h"
#include "meta/decoration/panel/UISelectableItem.h"

class RoomItem;

namespace Exhibition {

// The pieces for one place of the showroom, in a row that scrolls. Any can be tried on, even one that is still locked;
// each opening takes one.
class UIExhibition : public DecorationPanel {
public:
    static constexpr const char* Path = "UI/Exhibition/UIExhibition";

    explicit UIExhibition(UIDecorationMainController& window);
    ~UIExhibition() override;
    static Ref<UIExhibition> I();  // none outside of the showroom

    void SetData(RoomNode& node, bool isNodeBuy) override;
    void SelectItem(const std::string& graphicId, bool change, bool firstShow) override;
    void CancelItemSelection() override;
    void OnSelectionConfirmClick();
    void ExitDeco() { Raise(Event::SelectionConfirm); }

    Ref<Node> ConfirmSelectBtn() const { return GetItem("Root/BottomGroup/ConfirmButton"); }
    Ref<Node> RowOfPieces() const { return GetItem("Root/BottomGroup/ItemGroup"); }
    Ref<Node> GetItemRectByIndex(size_t index) const;

private:
    std::string Clip(bool isAppearing) const override;
    Hold HoldWhileMoving() override;
    float HideDelay() const override;

    void ClearUiItems();
    void AddCell(const RoomItem& style);
    void OnCellClick(size_t index);
    void UpdateConfirmButton();

    void BuyItem(RoomItem& style);
    Routine FlyPrice(Ref<RoomItem> style);
    void ChangeTo(RoomItem& style);
    void TellLackOfCoins();
    Action RaiseLater(Event event);  // not once the panel has been opened anew

    Ref<Node> _cellTemplate;
    Ref<RoomNode> _node;
    std::vector<Ref<RoomItem>> _itemList;
    std::vector<std::unique_ptr<UIExhibitionItem>> _selectUiItems;
    Ref<RoomItem> _selectItem;
    size_t _selectIndex = 0;
    int _opening = 0;  // counts them
    bool _canClickComfirm = false, _hasPendingItem = false, _isNodeBuy = false, _isFlyingStar = false;
};

}  // namespace Exhibition
