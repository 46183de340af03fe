/*
 * Covers buying a place and choosing its style. A tap on a bubble opens the panel of an owned
 * place, or goes through ClickToBuyNode, which buys or offers a way to pay. BuyNode pays and
 * records the purchase before FlyPriceAndSelect plays the star's flight and opens the panel.
 * SelectNode fills the panel and tries a style on, and the panel's events come back through
 * OnSelectionEvent. _selectedNode is set from SelectNode until the panel has gone.
 */
#include "app/core/DebugUtil.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/decoration/Cue.h"
#include "meta/decoration/UIBubble.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/decoration/panel/UIItemGroup.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "meta/rooms/visits/MethodInjector.h"
#include "player/flights/CurrencyUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "player/wallet/UserData.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

// --- Buying a place -------------------------------------------------------------------------------------------------

static void BuyNodeCost(ItemData price) {
    if (ClientMgr::Instance().CurMapMode != eMapMode::ChallengeCup) {
        return Gameplay::UserData::CosumeRes(price, ItemChangeReason::Star);
    }
    HotelItemModel::Instance().CostItem(price.Id, price.Count, ItemChangeReason::ChallengeCup, false);
}

static void BuyNodeLackRes(Delegate<void(Ref<Node>)> onClose, int, Action) {
    // Neither the count nor the purchase action is used here: the button of the window just calls
    // onClose, for which OfferWayToPay passes OfferLevel.
    UIWindow::ClickAction onPlay = [onClose](Node& button) { onClose(button); };
    UIManager::Instance().OpenWindow(UINameConst::UILackOfStar, {onPlay});
}

void UIDecorationMainController::OnBubbleClick(UIBubble& bubble) {
    RoomNode& node = bubble.Node();
    // The last argument is false because an owned place is opened to change its style, not as a
    // purchase.
    if (node.NodeStatus() >= RoomNode::Own) return SelectNode(node, false, false);
    // In summer's room a place that costs too much is bought by the button of its own panel alone.
    if (CurActivityStatus() == ActivityStatus::SummerActivity && !MethodInjector::I().NodeAffordable(node)) return;
    ClickToBuyNode(bubble);
}

void UIDecorationMainController::ClickToBuyNode(UIBubble& bubble) {
    // The bubble's panel for missing currency calls this method directly, so the status can't be
    // left to OnBubbleClick.
    if (bubble.Node().NodeStatus() != RoomNode::Unlock) return;
    if (MethodInjector::I().NodeAffordable(bubble.Node())) return BuyNode(bubble);
    OfferWayToPay(bubble);
}

void UIDecorationMainController::OfferWayToPay(UIBubble& bubble) {
    MethodInjector& hooks = MethodInjector::I();
    // The function passed in is the plain answer, the full count of the price; the hook may work
    // out another.
    int count = hooks.ExLackResAmount([](ItemData price) { return price.Count; }, bubble.Node().Price());
    Action onPurchased{&bubble, [this, &bubble] { BuyNode(bubble); }};
    hooks.ExBuyNodeLackRes(&BuyNodeLackRes, {this, &UIDecorationMainController::OfferLevel}, count, onPurchased);
}

void UIDecorationMainController::OfferLevel() {
    MethodInjector::I().ExCloseLackRes([] { UIManager::Instance().CloseWindow(UINameConst::UILackOfStar, true); });
    // Takes the way of a cancelled choice, so the window is on its way back to its main state
    // before the level window opens.
    OnSelectionEvent(DecorationPanel::Event::SelectionCancel);
    LevelObjWindow::TryOpen(UIWindowType::PopupTip);
}

void UIDecorationMainController::BuyNode(UIBubble& bubble) {
    RoomNode& node = bubble.Node();
    // Checked again because the callback from OfferWayToPay comes straight here, perhaps much
    // later. A place no longer for sale must not be paid for.
    if (node.NodeStatus() != RoomNode::Unlock) return;
    MethodInjector::I().PayForNode(node, &BuyNodeCost);
    node.Room().Data().BuyNodeSuccess(node.Id());
    CommonEvent::DispatchEvent(EventEnum::ONBuyNodeSuccess, node.Room().Id(), node.Id());
    // The place is paid for and recorded by now, so an interrupted flight doesn't undo the
    // purchase.
    StartRoutine(FlyPriceAndSelect(bubble));
}

Ref<Node> UIDecorationMainController::CurrencyTrans() const {
    return _currencyTrans ? _currencyTrans : CurrencyUtils::GetTransform(TopCurrencyType::Star);
}

Routine UIDecorationMainController::FlyPriceAndSelect(Ref<UIBubble> bubble) {
    constexpr float Speed = 10, Shortest = 0.45f, Longest = 1;
    // The board opens without its animation, since its star is where the flight ends.
    bubble->ShowBubbleBoard(false);
    Hold flight = Play(DecoStatus::EffectFlying);
    Ref<Node> from = CurrencyTrans(), to = bubble->StarTransform();
    if (from && to) {
        // Distances of 3, 7 and 20 would take 0.3, 0.7 and 2 seconds; the limits turn that into
        // 0.45, 0.7 and 1.
        float seconds = std::clamp(Distance(from->Position(), to->Position()) / Speed, Shortest, Longest);
        Cue landed;
        CurrencyUtils::FlyCurrencyItem(_decorResType, from, from->Position(), to, PriceFlight(seconds), landed.Give());
        co_await landed.Given();
    }
    bubble->PlayStarHitEffect();
    co_await RealSeconds(0.35f);
    RoomNode& node = bubble->Node();
    // Read before the release, which gives up the very status it is compared with.
    bool isUndisturbed = Status() == DecoStatus::EffectFlying;
    flight.Release();
    if (isUndisturbed) {
        SelectNode(node, false, true);
    } else if (node.Room().Type() == Room::RoomType::Normal) {
        // SelectNode would have hidden the node of a normal room. As the panel isn't opened in
        // this case, it is done here.
        node.Room().HideNode(node.Id());
    }
}

// --- Choosing its style ---------------------------------------------------------------------------------------------

DecorationPanel& UIDecorationMainController::Panel() const {
    return _exhibitionPanel ? *_exhibitionPanel : *_selectPanel;
}

void UIDecorationMainController::SelectNode(RoomNode& node, bool focus, bool onBuy) {
    Room& room = node.Room();
    _selectedNode = node;
    // With the exhibition panel the room turns to the place whatever focus says.
    if (focus || _exhibitionPanel) room.FocusOn(node);
    HideBoards(std::nullopt);
    HideAllBubbles();
    if (room.Type() == Room::RoomType::Normal) room.HideNode(node.Id());

    CommonEvent::DispatchEvent(EventEnum::ONOpenSelectPanel);
    if (!_exhibitionPanel) UIMainGroupController::HideOtherUIForPopPanel(true);
    if (Panel().ShowGuide) {
        // The guide goes on after 0.5 seconds, which is also the time the panel takes to appear.
        StartRoutine(CommonUtils::DelayWork(0.5f, [] { HotelWorldGuideManager::Instance().CheckContinue(); }));
    }
    // The panel gets its node before it is shown, and a style is tried on last, when the panel is
    // set up and in place.
    Panel().SetData(node, onBuy);
    Panel().Show();
    if (!_exhibitionPanel) PlaceSelectPanel(node);
    CommonEvent::DispatchEvent(EventEnum::OnDecorShowSelectPanel);
    PreviewFirstStyle(node, onBuy || _exhibitionPanel);
}

void UIDecorationMainController::PlaceSelectPanel(const RoomNode& node) {
    Vec2 screen = UIRoot::Instance().mRoot->Size();
    // PanelPosition works in the design size, so the bubble is scaled to that and the result
    // scaled back. On a screen of 2730 x 768 a bubble at x = 1000 is passed as 500, and an answer
    // of x = 300 becomes 600.
    Vec2 stretch{screen.X / SelectUIFit::DesignSize.X, screen.Y / SelectUIFit::DesignSize.Y};
    // A node without a bubble is treated as if it were in the middle of the screen.
    Vec2 bubble = node.Bubble ? node.Bubble->LocalPosition().Flat() : screen / 2;
    Vec2 place = SelectUIFit::PanelPosition({bubble.X / stretch.X, bubble.Y / stretch.Y}) * stretch;
    _selectPanel->SetPosition(_screenOrigin->ToWorld(place).Flat(), Space::World);
    UIRoot::Instance().FitUIPos(_selectPanel->Scenode(), _safeArea);
}

// In the showroom that with the lowest id among those on show.
static Ref<RoomItem> FirstStyleOf(const RoomNode& node) {
    auto styles = node.ItemListWithOutOld();
    if (node.Room().Type() == Room::RoomType::Exhibition) {
        std::erase_if(styles, [](auto& style) { return !style->IsExhibitionItemShow(); });
        std::ranges::sort(styles, {}, [](auto& style) { return style->Id(); });
    }
    // Tested after the filter, which may have left none.
    return styles.empty() ? nullptr : styles.front();
}

void UIDecorationMainController::PreviewFirstStyle(RoomNode& node, bool onBuy) {
    std::string style = node.Room().Data().GetNodeSelectedItemId(node.Id());
    bool isBare = style.empty();
    if (isBare) {
        auto first = FirstStyleOf(node);
        // With no style to offer, the panel stays open and nothing is tried on.
        if (!first) return Ferrunkit::DebugUtil::LogError("挂点内无家具:{0}", node.Id());
        style = first->GraphicId();
    }
    // isBare goes in as change, so it is true only when no style was saved for this place and the
    // first one stands in.
    Panel().SelectItem(style, isBare, onBuy);
    if (!_exhibitionPanel && node.CurrentItem()) node.CurrentItem()->Graphic().OnTap();
}

void UIDecorationMainController::OnSelectionEvent(DecorationPanel::Event event) {
    using enum DecorationPanel::Event;
    // Hides the panel and no more: the room keeps its focus, and OnPanelHidden isn't asked for.
    if (event == CloseSelectPanel) return Panel().Hide();
    if (event == SelectionConfirm || event == SelectionCancel) BackToMainUIState();
}

void UIDecorationMainController::CloseSelectPanel() { _selectPanel->Hide(); }

void UIDecorationMainController::BackToMainUIState() {
    ExitPreviewMode();
    auto room = CurrentRoom();
    if (!room) return;
    room->FocusOff();
    // If the panel isn't open OnPanelHidden runs at once, otherwise when the panel has gone.
    Panel().Hide({this, &UIDecorationMainController::OnPanelHidden});
}

void UIDecorationMainController::OnPanelHidden() {
    CurrencyUtils::StaticUpdate();
    CommonEvent::DispatchEvent(EventEnum::OnDecorBackToMainUIState);
    // Cleared only after the event above has gone out.
    _selectedNode = nullptr;
}

void UIDecorationMainController::DebugBuyAllItem() {
    for (auto& style : CurrentRoom()->GetAllItemsOfRoom()) UIItemGroup::DebugBuyItem(*style);
    Gameplay::RoomManager::Instance().OnCompleteRoom();
}
