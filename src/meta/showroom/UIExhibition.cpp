/*
 * Runs the panel where a piece is picked for one place of the showroom. SetData starts an opening:
 * it filters and sorts the styles and builds one cell for each, so that _itemList and
 * _selectUiItems share their indices. A tap on a cell tries the style on through SelectItem; the
 * confirm button then buys it or changes to it, and cancelling puts the old look back. _opening
 * tells late callbacks of an earlier opening from current ones, and _canClickComfirm lets one
 * confirm through per opening.
 */
#include "meta/showroom/UIExhibition.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "meta/decoration/Cue.h"
#include "meta/decoration/UIBubble.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomNode.h"
#include "meta/showroom/Model.h"
#include "meta/showroom/UIMainHome.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/CurrencyUtils.h"
#include "player/wallet/UserData.h"
#include "ui/common/BlockInput.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizationManager.h"

namespace Exhibition {

using Gameplay::UserData;
using ChangeReason = ZovuzAD::DecorRoomItemChangeReason;

static constexpr float ItemAniTime = 0.5f;

static Node& MakePanelIn(Node& window) {
    return Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(UIExhibition::Path)->MakeIn(window);
}

static void TellOfStyle(const char* event, const RoomItem& style, ChangeReason reason) {
    RoomNode& node = style.Node();
    int64_t visits = node.Room().Data().GetStorageRoom().EnterTime;
    CommonEvent::DispatchEvent(event, node.Room().Id(), visits, node.Id(), style.Id(), reason);
}

static void TellOfChange(const RoomItem& style, ChangeReason reason) {
    TellOfStyle(EventEnum::OnDecoItemChange, style, reason);
    CommonEvent::DispatchEvent(EventEnum::OnSelectComfirm, style.IsDissolution());
}

static void ShowOnlyWhatIsNew() {
    if (auto hud = UIMainHome::I()) hud->SetToggleExternal(false);
}

UIExhibition::UIExhibition(UIDecorationMainController& window)
    : DecorationPanel(MakePanelIn(window.Host()), window),
      _cellTemplate(GetItem("Root/BottomGroup/ItemGroup/ScrollView/Viewport/Content/ExhibitionItem")) {
    // The cell in the layout serves only as a pattern and stays hidden; AddCell switches its
    // copies on.
    _cellTemplate->SetActive(false);
    BindButton("Root/BottomGroup/ConfirmButton", {this, &UIExhibition::OnSelectionConfirmClick});
    BindButton("Root/BottomGroup/CancelButton", {this, &UIExhibition::OnSelectionCancelClick});
}

UIExhibition::~UIExhibition() {
    if (Scenode()) Scenode()->Destroy();
}

Ref<UIExhibition> UIExhibition::I() {
    auto window = UIDecorationMainController::Opened();
    // The decoration window can hold another kind of panel, in which case the cast gives null, as
    // it does when there is no panel.
    return window ? dynamic_cast<UIExhibition*>(window->ExhibitionPanel().Get()) : nullptr;
}

std::string UIExhibition::Clip(bool isAppearing) const {
    return isAppearing ? "UIExhibition_appear" : "UIExhibition_disappear";
}

Hold UIExhibition::HoldWhileMoving() { return BlockInput(); }
// The coin flies to a cell of this panel, so hiding waits half a second while one is on its way.
float UIExhibition::HideDelay() const { return _isFlyingStar ? ItemAniTime : 0; }

// --- Cells ----------------------------------------------------------------------------------------------------------

void UIExhibition::SetData(RoomNode& node, bool isNodeBuy) {
    // Makes the callbacks of RaiseLater from earlier openings void.
    ++_opening;
    _canClickComfirm = true;
    _node = node;
    _isNodeBuy = isNodeBuy;
    _selectItem = nullptr;
    _itemList = node.ItemListWithOutOld();
    std::erase_if(_itemList, [](auto& style) { return !style->IsExhibitionItemShow(); });
    // Stable, so styles with the same SortOrder keep the order of the node's own list. The guide
    // counts cells in this order.
    std::ranges::stable_sort(_itemList, {}, [](auto& style) { return style->SortOrder(); });
    // A pending style blocks SelectItem for the whole opening, since this is worked out only here.
    _hasPendingItem =
        std::ranges::any_of(_itemList, [](auto& style) { return style->ItemStatus() == RoomItem::Pending; });

    ClearUiItems();
    for (auto& style : _itemList) AddCell(*style);
    ShowGuide = false;
}

void UIExhibition::ClearUiItems() {
    // The member is emptied before the nodes go, so it never holds a cell whose node has been
    // destroyed.
    for (auto& cell : std::exchange(_selectUiItems, {})) cell->Scenode()->DestroyNow();
}

void UIExhibition::AddCell(const RoomItem& style) {
    // Taken before the cell is added, so the first cell gets 0. The click handler keeps this
    // number, which stays right because SetData rebuilds all cells together.
    size_t index = _selectUiItems.size();
    Node& copy = _cellTemplate->CopyTo(*_cellTemplate->Parent());
    copy.Name += std::to_string(index);
    auto& cell = *_selectUiItems.emplace_back(
        std::make_unique<UIExhibitionItem>(copy, _node->Config().UseSpecialIcon ? "IconTestureNew" : "IconTesture",
                                           Action(this, [this, index] { OnCellClick(index); })));

    auto entry = std::ranges::find(style.Price(), Model::Instance().DecoCoinId, &ItemData::Id);
    // A style without a price in showroom coins counts as costing 0.
    int cost = entry == style.Price().end() ? 0 : entry->Count;
    // The test for 0 must come first: without a matching entry there is nothing to dereference. An
    // owned style shows no price, even if it has one.
    cell.ShowDecoCoinInfo(cost > 0 && !style.IsPurchased(), cost, cost == 0 || UserData::CanAfford(*entry));
    cell.SetUnlock(style.ItemStatus() == RoomItem::Lock);
    cell.SetRedPoint(style.ItemStatus() == RoomItem::RedPoint);
    cell.SetIcon(style.Icon());
    cell.SetActive(true);
}

Ref<Node> UIExhibition::GetItemRectByIndex(size_t index) const {
    return index < _selectUiItems.size() ? _selectUiItems[index]->Scenode() : nullptr;
}

void UIExhibition::OnCellClick(size_t index) {
    RoomItem& style = *_itemList[index];
    // In any other status a tap changes no selection, but it still clears the cell's red point
    // below.
    if (_decoCtrl.Status() == DecoStatus::Decorating) {
        SelectItem(style.GraphicId(), true, true);
        TellOfStyle(EventEnum::OnPreviewRoomItem, style, ChangeReason::DEFAULT);
    }
    if (style.ItemStatus() != RoomItem::RedPoint) return;
    style.CheckRedPoint();
    _selectUiItems[index]->SetRedPoint(false);
}

void UIExhibition::SelectItem(const std::string& graphicId, bool change, bool firstShow) {
    auto found = std::ranges::find(_itemList, graphicId, [](auto& style) { return style->GraphicId(); });
    // Leaves quietly, with the earlier selection kept, if a style is pending or the id is not in
    // this row. The guide's TryOn comes through here too.
    if (_hasPendingItem || found == _itemList.end()) return;
    _selectItem = *found;
    // Kept for FlyPrice, which sends the coin to this cell.
    _selectIndex = size_t(found - _itemList.begin());
    UpdateConfirmButton();
    for (size_t i = 0; i < _selectUiItems.size(); ++i) _selectUiItems[i]->SetSelected(i == _selectIndex);
    _node->Room().SetItem(_node->Id(), graphicId, change, firstShow);
    // The light comes back with a confirm that goes through, or with CancelItemSelection.
    if (_isNodeBuy) _node->SwitchLight(false);
    _node->Room().CheckTriggeredSubPart();
}

void UIExhibition::UpdateConfirmButton() {
    // Grey is only the look of the button; OnSelectionConfirmClick is what turns a locked style
    // away.
    ConfirmSelectBtn()->Get<Image>()->Grey = _selectItem->ItemStatus() == RoomItem::Lock;
    const std::string& origin = _selectItem->Config().unlockDesc;
    Node& tip = *GetItem("Root/BottomGroup/ItemGroup/TipGo");
    tip.SetActive(!origin.empty());
    if (tip.IsOn()) tip.Get<Label>("Text")->SetText(Localized("&key." + origin));
}

void UIExhibition::CancelItemSelection() {
    Ref<RoomItem> style = std::exchange(_selectItem, nullptr);
    // Only a style that differs from the saved one has to be taken off again. A selected style
    // implies a node, as SelectItem works on the list that SetData filled; without a style, _node
    // may still be null.
    if (style && style->GraphicId() != _node->Room().Data().GetNodeSelectedItemId(_node->Id())) {
        style->Graphic().OnDeSelect(nullptr);
        _node->resetDefault();
    }
    if (_node) _node->SwitchLight(true);
    ShowOnlyWhatIsNew();
}

// --- Taking a piece -------------------------------------------------------------------------------------------------

void UIExhibition::OnSelectionConfirmClick() {
    if (!_selectItem) {
        Ferrunkit::DebugUtil::Log("_selectItem is null");
        return Raise(Event::SelectionCancel);
    }
    RoomItem& style = *_selectItem;
    // The lock is tested first, so pressing on a locked style does not use up the one confirm of
    // this opening. After that a second quick press stops here and cannot pay twice.
    if (style.ItemStatus() == RoomItem::Lock || !std::exchange(_canClickComfirm, false)) return;
    // Every status but UnBuy that gets this far means a change without payment.
    if (style.ItemStatus() != RoomItem::UnBuy) {
        ChangeTo(style);
    } else if (UserData::CanAfford(style.Price())) {
        BuyItem(style);
    } else {
        // Leaves before anything is saved. The confirm stays used up until SetData opens the panel
        // again.
        return TellLackOfCoins();
    }
    _node->SwitchLight(true);
    style.SaveSelection();
    Raise(Event::SelectionConfirm);
    ShowOnlyWhatIsNew();
}

void UIExhibition::TellLackOfCoins() {
    OnSelectionCancelClick();
    UIInterface::ShowMsgBox({.DescString = Localized("&key.UI_exhibition_coin_lack"),
                             .OKCallback = [] { CommonEvent::DispatchEvent(EventEnum::OnDecorBackToMainUIState); },
                             .OKButtonText = Localized("&key.UI_button_ok"),
                             .HasCloseButton = false});
}

// All is saved here; the coin that flies only shows it.
void UIExhibition::BuyItem(RoomItem& style) {
    UserData::CosumeRes(style.Price(), ItemChangeReason::CollectionRoomToken);
    _node->Room().BuyItem(_node->Id(), style.GraphicId());
    style.PendingReceived();
    TellOfChange(style, ChangeReason::EXHIBITION_TOKEN);
    CommonEvent::DispatchEvent(EventEnum::BuyDecoItemSuccess, _node->Id());
    // Runs on the window's controller rather than the panel, which is about to raise its confirm.
    // A free style has no flight, and so no ONNodeFirstPurchased from here.
    if (!style.IsFree()) _decoCtrl.StartRoutine(FlyPrice(style));
}

// The style is passed as a Ref by value, so the routine holds its own copy across the wait.
Routine UIExhibition::FlyPrice(Ref<RoomItem> style) {
    constexpr float Speed = 10, Shortest = 0.3f, Longest = 0.8f;
    if (auto hud = UIMainHome::I()) {
        _isFlyingStar = true;
        Ref<Node> from = hud->GetCurrencyTransform(), to = GetItemRectByIndex(_selectIndex);
        // The time is limited before it is halved: a distance of 6 gives 0.6 and then 0.3 seconds,
        // 1 gives 0.3 and then 0.15, and 20 gives 0.8 and then 0.4.
        float seconds = std::clamp(Distance(from->Position(), to->Position()) / Speed, Shortest, Longest) / 2;
        Cue landed;
        CurrencyUtils::FlyCurrencyItem(Model::Instance().DecoCoinId, from, from->Position(), to, PriceFlight(seconds),
                                       landed.Give());
        co_await landed.Given();
        _isFlyingStar = false;
    }
    // Sent after the landing, or at once when there is no home window to fly from.
    TellOfStyle(EventEnum::ONNodeFirstPurchased, *style, ChangeReason::EXHIBITION_TOKEN);
}

void UIExhibition::ChangeTo(RoomItem& style) {
    // Asked first, while the room's data still names the style from before this confirm; the
    // caller saves the new one afterwards.
    bool isAnother = _node->Room().Data().GetNodeSelectedItemId(_node->Id()) != style.GraphicId();
    _node->SetItem(style.GraphicId(), true, true, false);
    if (style.ItemStatus() == RoomItem::RedPoint) style.CheckRedPoint();
    // Comes after the style's own red point is cleared, so the last new style of the node also
    // clears the bubble.
    if (auto bubble = _decoCtrl.GetBubble(_node->Id()); bubble && !_node->HaveRedPointItem()) bubble->CheckRedPoint();
    if (!isAnother) return style.Graphic().OnDeSelect(RaiseLater(Event::SelectionCancel));
    style.Graphic().OnChangeDifferentAni(RaiseLater(Event::SelectionConfirm), false);
    TellOfChange(style, ChangeReason::FREE);
}

Action UIExhibition::RaiseLater(Event event) {
    // Remembers the opening in which it was made: a callback from opening 3 that fires during
    // opening 4 raises nothing.
    return {this, [this, event, opening = _opening] {
                if (opening == _opening) Raise(event);
            }};
}

}  // namespace Exhibition
