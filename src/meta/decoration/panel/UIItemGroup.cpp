/*
 * Fills a row of at most four style cells for one room node and keeps the cells, the style shown
 * in the room and the buttons below in step. SetData rebuilds everything for a node. A tap then
 * passes through OnCellClick to SelectItem, which marks the cell, puts the style into the room and
 * lets UpdateConfirmButton pick the advert, diamond or confirm button. CancelItemSelection takes
 * the trial back. SetData has to come first, since it supplies the node and the list; _itemList
 * and _selectUiItems share their indices.
 */
#include "meta/decoration/panel/UIItemGroup.h"

#include "app/core/DebugUtil.h"
#include "engine/ui/Layout.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomNode.h"
#include "player/progress/HotelReputationModel.h"
#include "player/wallet/UserData.h"
#include "services/ads/AdLogicManager.h"
#include "ui/common/UIInterface.h"

using Ferrunkit::DebugUtil;
using Gameplay::UserData;

static constexpr size_t MostCells = 4;
static constexpr float CellWidth = 174;

// Gives 0 when the price has no entry for the resource, so callers test for more than 0 to learn
// whether a style is sold for that currency at all.
static int PriceIn(const RoomItem& style, int resourceId) {
    auto entry = std::ranges::find(style.Price(), resourceId, &ItemData::Id);
    return entry == style.Price().end() ? 0 : entry->Count;
}

UIItemGroup::UIItemGroup(Ref<Node> panel, UIDecorationMainController& window)
    : DecorationPanel(panel, window),
      _row(GetItem("SelectFurnituresGroup/FurnituresLayout")),
      _buttons(GetItem("SelectFurnituresGroup/ButtonGroup")) {
    const std::string buttons = "SelectFurnituresGroup/ButtonGroup/";
    BindButton(buttons + "ConfirmSelectButton", {this, &UIItemGroup::OnSelectionConfirmClick});
    BindButton(buttons + "DiamondBuyButton", {this, &UIItemGroup::OnDiamondBuyClick});
    auto advert = BindButton(buttons + "WatchVideoGetButton/Image", {this, &UIItemGroup::OnWatchAdsClick});
    AdRewardedVideoPlacementMonitor::Bind(advert->Host(), eAdReward::RoomItemGet);
}

// The choice rests on the number of cells after SetData has cut the list, so the panel must be
// filled before it appears. Two and three cells have clips of their own; any other count, one as
// well as four, takes the 03 pair.
std::string UIItemGroup::Clip(bool isAppearing) const {
    if (_itemList.size() == 2)
        return isAppearing ? "UIDecorationMainSelectUI_Appear02" : "UIDecorationMainSelectUI_disappear02";
    if (_itemList.size() == 3)
        return isAppearing ? "UIDecorationMainSelectUI_Appear" : "UIDecorationMainSelectUI_disappear";
    return isAppearing ? "UIDecorationMainSelectUIpay_Appear03" : "UIDecorationMainSelectUIpay_disappear03";
}

// --- Cells ----------------------------------------------------------------------------------------------------------

void UIItemGroup::SetData(RoomNode& node, bool isNodeBuy) {
    _canClickComfirm = true;
    _node = node;
    _isNodeBuy = isNodeBuy;
    _selectItem = nullptr;
    _itemList = node.ItemListWithOutOld();
    // Searched before the list is cut to the cells: a pending style in fifth place still hides the
    // row and makes SelectItem refuse every choice.
    _hasPendingItem =
        std::ranges::any_of(_itemList, [](auto& style) { return style->ItemStatus() == RoomItem::Pending; });
    _itemList.resize(std::min(_itemList.size(), MostCells));

    // FillCell appends, so the old cells must go first and the new ones come in rising order, or
    // the indices would no longer match _itemList.
    _selectUiItems.clear();
    for (size_t i = 0; i < MostCells; ++i) _row->Find(Format("Furnitures{0}", i))->SetActive(i < _itemList.size());
    for (size_t i = 0; i < _itemList.size(); ++i) FillCell(i, GetHighestEarnedExp(node));
    _row->SetActive(!_hasPendingItem);
    // Three styles make a row 3 * 174 = 522 wide. The panel then takes the wider of the row and
    // the buttons.
    _row->SetSize({CellWidth * float(_itemList.size()), _row->Size().Y});
    Scenode()->SetSize({std::max(_row->Size().X, _buttons->Size().X), Scenode()->Size().Y});
    // Cleared only after the cells have read it, so a request for the guide lasts for one filling.
    ShowGuide = false;

    Label& debugId = *GetItem<Label>("SelectFurnituresGroup/DebugId");
    debugId.Host().SetActive(GlobalData::Instance().g_ShowId);
    debugId.SetText(std::to_string(node.Id()));
}

// What was bought before there was reputation hasn't counted yet: its place starts at nothing.
int UIItemGroup::GetHighestEarnedExp(const RoomNode& node) {
    Room& room = node.Room();
    return HotelReputationModel::Instance().GetNodeExp(room.Data().MapId(), room.Id(), node.Id());
}

void UIItemGroup::FillCell(size_t index, int earnedExp) {
    const RoomItem& style = *_itemList[index];
    auto& cell = *_selectUiItems.emplace_back(
        std::make_unique<UISelectableItem>(_row->Find(Format("Furnitures{0}/FurnitureItem{0}", index)),
                                           _node->Config().UseSpecialIcon ? "IconTestureNew" : "IconTesture",
                                           Action(this, [this, index] { OnCellClick(index); })));

    // A free style gets an empty ItemData, so front() isn't read for it. The badge and the coin
    // mark go by the first entry alone, while diamonds are looked for in the whole price.
    ItemData price = style.IsFree() ? ItemData() : style.Price().front();
    bool isForSale = !style.IsPurchased(), isForAdvert = style.WatchVideo();
    int diamonds = PriceIn(style, UserData::Diamond);
    bool isForCoins = price.Id == UserData::Coin || price.Id == UserData::Star;
    cell.ShowBadge(isForAdvert && isForSale, style.IsMagicWandItem && !isForAdvert,
                   style.IsFree() || UserData::CanAfford(price), price.Count);
    cell.ShowDiamondInfo(isForSale && diamonds > 0, diamonds);
    // The coin mark gives way to adverts and diamonds: at 500 coins and 20 diamonds the cell shows
    // only the 20 diamonds.
    cell.ShowCoinInfo(isForSale && isForCoins && !isForAdvert && diamonds == 0, price.Id, price.Count);
    cell.ShowFree(isForSale && style.IsFree() && !isForAdvert && !style.IsMagicWandItem);
    cell.ShowOwned(!isForSale);
    cell.ShowBubble(false, 0);
    cell.SetIcon(style.Icon());
    cell.ShowGuide(ShowGuide);
    // Only what goes beyond the experience already earned here is promised: a style worth 30 after
    // 20 earned shows 10, and a result of 0 or less hides the bag.
    cell.SetReputationExpUI(style.Exp() - earnedExp);
}

void UIItemGroup::OnCellClick(size_t index) {
    if (_decoCtrl.Status() != DecoStatus::Decorating) return;
    SelectItem(_itemList[index]->GraphicId(), true, false);
    CommonEvent::DispatchEvent(EventEnum::OnDecoSelectChange);
}

// Finds the style by its graphic id, then updates buttons, cells and room in that order. An id
// without a cell clears the selection and returns before the room is touched.
void UIItemGroup::SelectItem(const std::string& graphicId, bool change, bool onBuy) {
    if (_hasPendingItem) return;
    auto found = std::ranges::find(_itemList, graphicId, [](auto& style) { return style->GraphicId(); });
    _selectItem = found == _itemList.end() ? nullptr : *found;
    if (!_selectItem) return;
    // Reads _selectItem, so it can only follow the assignment above.
    UpdateConfirmButton();
    // An owned style counts as 0 diamonds, which keeps its price bubble hidden.
    int diamonds = _selectItem->IsPurchased() ? 0 : PriceIn(*_selectItem, UserData::Diamond);
    for (size_t i = 0; i < _selectUiItems.size(); ++i) {
        bool isSelected = _itemList[i] == _selectItem;
        _selectUiItems[i]->SetSelected(isSelected);
        _selectUiItems[i]->ShowBubble(isSelected && diamonds > 0, diamonds);
    }
    _node->Room().SetItem(_node->Id(), graphicId, change, onBuy);
    // The light goes out while a style is tried on in a place still being bought;
    // CancelItemSelection turns it on again.
    if (_isNodeBuy) _node->SwitchLight(false);
    _node->Room().CheckTriggeredSubPart();
}

void UIItemGroup::CancelItemSelection() {
    // The selection is emptied before OnDeSelect runs, so a second cancel doesn't deselect the
    // same style again.
    if (auto style = std::exchange(_selectItem, nullptr)) style->Graphic().OnDeSelect(nullptr);
    if (!_node) return;
    _node->resetDefault();
    _node->SwitchLight(true);
}

// --- Buttons --------------------------------------------------------------------------------------------------------

void UIItemGroup::UpdateConfirmButton() {
    if (!_selectItem) return DebugUtil::Log("item is null");
    const RoomItem& style = *_selectItem;
    bool isForSale = !style.IsPurchased();
    int diamonds = PriceIn(style, UserData::Diamond);

    // Both can be true at once, and then both buttons show. The confirm button appears only when
    // neither applies, which covers owned, free and coin or star styles.
    bool isForAdvert = isForSale && style.WatchVideo(), isForDiamonds = isForSale && diamonds > 0;
    _buttons->Find("WatchVideoGetButton")->SetActive(isForAdvert);
    if (isForAdvert) {
        // Without an advert to show, the button stays in place and only its AdsNone part is
        // switched on.
        bool hasAdvert = AdLogicManager::Instance().ShouldShowRV(eAdReward::RoomItemGet, false);
        _buttons->Find("WatchVideoGetButton/AdsNone")->SetActive(!hasAdvert);
    }
    _buttons->Find("DiamondBuyButton")->SetActive(isForDiamonds);
    _buttons->Get<Label>("DiamondBuyButton/ButText")->SetText(std::to_string(diamonds));
    ConfirmSelectBtn()->SetActive(!isForAdvert && !isForDiamonds);
    // Here the whole price has to be affordable, while the cell's badge checks just the first
    // entry.
    bool isTooDear = isForSale && !UserData::CanAfford(style.Price());
    ConfirmSelectBtn()->Get<Image>("Image")->Grey = isTooDear || style.ItemStatus() == RoomItem::Lock;
    ShowPrices(style, isForSale && !style.IsFree());
    // Comes last because the buttons and prices switched above change what the layout has to
    // place.
    Layout::Rebuild(*Scenode());
}

// The prices and the plain button text exclude each other. A currency with count 0 is hidden: for
// 300 coins and no stars, only the coin part shows, with 300.
void UIItemGroup::ShowPrices(const RoomItem& style, bool show) {
    static constexpr std::pair<int, const char*> Currencies[] = {{UserData::Coin, "Coin"}, {UserData::Star, "Star"}};
    Node& prices = *ConfirmSelectBtn()->Find("Prices");
    prices.SetActive(show);
    ConfirmSelectBtn()->Find("ButText")->SetActive(!show);
    for (auto [resourceId, name] : Currencies) {
        Node& price = *prices.Find(name);
        int count = PriceIn(style, resourceId);
        price.SetActive(count > 0);
        price.Get<Image>("Icon")->SetSprite(UserData::GetPriceIcon(resourceId));
        price.Get<Label>("Price")->SetText(std::to_string(count));
    }
    // This loop only logs. Coins and stars were shown above and diamonds have their own button, so
    // what remains are resources this panel has no place for.
    for (ItemData price : style.Price()) {
        if (price.Id == UserData::Coin || price.Id == UserData::Star || price.Id == UserData::Diamond) continue;
        DebugUtil::Log(price.Id == UserData::Video ? "暂时没有视频购买UI" : "家具价格未支持:{0}", _node->Id());
    }
}
