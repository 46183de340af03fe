/*
 * Carries out the choice made in the panel of styles: paying for one, earning it with an advert,
 * or putting up one already owned. The three click handlers first pass TakeTheOneAction. What is
 * paid or earned goes to BuyItem and an owned style to ChangeTo; both call SettleOn, which saves
 * the selection and asks for the panel to close, and leave the show to a routine. Celebrate and
 * ShowChange keep the controller's status busy meanwhile and release it before they report the
 * end.
 */
#include "app/core/DebugUtil.h"
#include "level/ClientMgr.h"
#include "meta/decoration/Cue.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/decoration/panel/UIItemGroup.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomNode.h"
#include "meta/rooms/visits/MethodInjector.h"
#include "player/progress/HotelReputationModel.h"
#include "player/wallet/UserData.h"
#include "services/ads/AdLogicManager.h"
#include "services/store/window/UIStore.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;
using Gameplay::UserData;

// As analytics know them.
enum class StyleChangeReason { Free = 1, Diamond, Ads };

// An advert outranks the price, and of the price only the first cost counts. Diamonds there give
// 2; a cost in another currency is told as Free, 1, like a style without a price.
static StyleChangeReason PurchaseReason(const RoomItem& style) {
    if (style.WatchVideo()) return StyleChangeReason::Ads;
    bool isForDiamonds = !style.IsFree() && style.Price().front().Id == UserData::Diamond;
    return isForDiamonds ? StyleChangeReason::Diamond : StyleChangeReason::Free;
}

static void TellOfStyle(const char* event, const RoomItem& style, StyleChangeReason reason) {
    RoomNode& node = style.Node();
    int64_t visits = node.Room().Data().GetStorageRoom().EnterTime;
    CommonEvent::DispatchEvent(event, node.Room().Id(), visits, node.Id(), style.Id(), reason);
    CommonEvent::DispatchEvent(EventEnum::OnSelectComfirm, node.Config().changeType == RoomNode::LastAtalsReplace);
}

static ReputationStyle ReputationOf(const RoomItem& style) {
    Room& room = style.Node().Room();
    return {room.Data().MapId(), room.Id(), style.Node().Id(), style.Exp()};
}

static bool ShouldAddExp(RoomItem& style) {
    return HotelReputationModel::Instance().ShouldAddItemExp(ReputationOf(style));
}
static void AddExp(RoomItem& style) { HotelReputationModel::Instance().OnUnlockRoomItem(ReputationOf(style)); }

void UIItemGroup::FlyExpForeplay(int exp) {
    auto home = UIMainGroupController::Instance();
    if (!home) return;
    home->AnimShowReputationBtn(2, 1.5f);
    home->ShowReputationTip(exp, 0.5f);
}

// --- The three buttons ----------------------------------------------------------------------------------------------

bool UIItemGroup::TakeTheOneAction() {
    if (!_canClickComfirm) return false;
    if (!_selectItem) {
        DebugUtil::Log("_selectItem is null");
        Raise(Event::SelectionCancel);
        return false;
    }
    // The flag is used up only if the style isn't locked, as && stops before exchange. A first tap
    // finds true and leaves false, so a second is turned away at the top. A handler that gets true
    // has to act, or set the flag again if nothing came of it.
    return _selectItem->ItemStatus() != RoomItem::Lock && std::exchange(_canClickComfirm, false);
}

void UIItemGroup::OnSelectionConfirmClick() {
    if (!TakeTheOneAction()) return;
    if (_selectItem->ItemStatus() == RoomItem::UnBuy) return PayAndBuy(*_selectItem);
    ChangeTo(*_selectItem);
}

void UIItemGroup::OnDiamondBuyClick() {
    if (TakeTheOneAction() && !_selectItem->IsPurchased()) PayAndBuy(*_selectItem);
}

void UIItemGroup::OnWatchAdsClick() {
    if (!TakeTheOneAction()) return;
    DebugUtil::LogTagged("观看Video", "OnWatchAdsClick");
    // The advert is for the style of this moment, whatever is tapped while it loads.
    auto onEnd = [this, style = _selectItem](bool watched, const std::string& failure) {
        OnAdvertOver(style, watched, failure);
    };
    // False is taken to mean that no advert started, so the buttons are freed for another try.
    if (!AdLogicManager::Instance().TryShowRewardedVideo(eAdReward::RoomItemGet, {this, onEnd}))
        _canClickComfirm = true;
}

void UIItemGroup::OnAdvertOver(Ref<RoomItem> style, bool watched, const std::string& failure) {
    if (!style) return;
    if (!watched) {
        DebugUtil::Log("观看广告失败：{0}", failure);
        return OnSelectionCancelClick();
    }
    // The panel may have moved to another place while the advert ran. The choice there is
    // cancelled first, because BuyItem ends in SettleOn, which clears _selectItem and closes the
    // panel whatever place it shows.
    if (_node != Ref<RoomNode>(style->Node())) CancelItemSelection();
    BuyItem(*style);
}

// --- Taking a style -------------------------------------------------------------------------------------------------

void UIItemGroup::PayAndBuy(RoomItem& style) {
    // Every cost is checked before one is taken, so nothing is paid in part, and an empty price
    // finds nothing lacking and buys at once. If several are short, the first in the list decides
    // between the store and the message.
    auto lacking = std::ranges::find_if(style.Price(), [](ItemData cost) { return !UserData::CanAfford(cost); });
    if (lacking == style.Price().end()) {
        UserData::CosumeRes(style.Price(), ItemChangeReason::RoomBuyFurniture);
        return BuyItem(style);
    }
    if (lacking->Id == UserData::Diamond) {
        OnSelectionCancelClick();
        return Store::UIStore::Open(true);
    }
    _canClickComfirm = true;  // there may be a free one
    UIInterface::ShowMsgBoxWithTexture({.title = Localized("UI_HOME_LACKCOINS_Title"),
                                        .content = Localized("UI_HOME_LACKCOINS_Content"),
                                        .txtOk = Localized("UI_HOME_LACKCOINS_BUTTON_StartColoring"),
                                        .onButtonOk = {this, &UIItemGroup::PlayInstead}});
}

void UIItemGroup::PlayInstead() {
    OnSelectionCancelClick();
    LevelObjWindow::TryOpen(UIWindowType::PopupTip);
}

void UIItemGroup::ChangeTo(RoomItem& style) {
    RoomNode& node = style.Node();
    // Asked before the new style is put up and saved, while the room's data still name the former
    // choice.
    bool isAnother = node.Room().Data().GetNodeSelectedItemId(node.Id()) != style.GraphicId();
    node.SetItem(style.GraphicId(), true, true, false);
    SettleOn(style);
    if (isAnother) TellOfStyle(EventEnum::OnDecoItemChange, style, StyleChangeReason::Free);
    _decoCtrl.StartRoutine(ShowChange(style, isAnother));
}

Routine UIItemGroup::ShowChange(Ref<RoomItem> style, bool isAnother) {
    Hold change = _decoCtrl.Play(DecoStatus::ItemAniPlaying);
    Cue stands;
    if (isAnother) {
        style->Graphic().OnChangeDifferentAni(stands.Give(), false);
    } else {
        style->Graphic().OnDeSelect(stands.Give());
    }
    co_await stands.Given();
    // Released before the event, so its listeners no longer find this animation in Status.
    // Confirming the style that already stood there is reported as a cancel.
    change.Release();
    Raise(isAnother ? Event::SelectionConfirm : Event::SelectionCancel);
}

void UIItemGroup::SettleOn(RoomItem& style) {
    _selectItem = nullptr;
    style.Node().SwitchLight(true);
    style.SaveSelection();
    Raise(Event::CloseSelectPanel);
}

// All is saved here; what follows is only shown.
void UIItemGroup::BuyItem(RoomItem& style) {
    if (style.IsPurchased()) return;
    RoomNode& node = style.Node();
    // Read before the purchase and RefreshNodeStatus can move the node on from Own. Celebrate gets
    // the value as an argument, since the status may not tell it any more by then.
    bool isFirst = node.NodeStatus() == RoomNode::Own;
    node.Room().BuyItem(node.Id(), style.GraphicId());
    style.PendingReceived();
    TellOfStyle(isFirst ? EventEnum::ONNodeFirstPurchased : EventEnum::OnDecoItemChange, style, PurchaseReason(style));
    EventDispatcher::Instance().DispatchEventImmediately({EventEnum::IsFirstDecoItem, {isFirst}});

    MethodInjector& hooks = MethodInjector::I();
    std::optional<int> gainedExp;
    if (hooks.ExShouldAddExp(&ShouldAddExp, style)) {
        // Only the gain over the highest so far flies: with 20 earned and a style of 30 that is
        // 10, though ReputationOf carries the full 30. It is worked out before AddExp records the
        // style. When no experience is due it stays empty, which isn't the same as 0: Celebrate
        // picks its branch by that.
        gainedExp = style.Exp() - GetHighestEarnedExp(node);
        hooks.ExAddExp(&AddExp, style);
    }
    _decoCtrl.StartRoutine(Celebrate(style, isFirst, gainedExp));
    node.RefreshNodeStatus();
    CommonEvent::DispatchEvent(EventEnum::BuyDecoItemSuccess, node.Id());
    if (isFirst) node.Room().AutoInstallNode(node.Config().addition_nodes);
    SettleOn(style);
}

Routine UIItemGroup::Celebrate(Ref<RoomItem> style, bool isFirst, std::optional<int> gainedExp) {
    constexpr float ItemAniTime = 1.8f;
    RoomNode& node = style->Node();
    Hold show = _decoCtrl.Play(gainedExp ? DecoStatus::EffectFlying : DecoStatus::ItemAniPlaying);
    if (gainedExp) {
        Cue landed, rewarded;
        MethodInjector::I().ExFlyExpForeplay(&FlyExpForeplay, *gainedExp);
        CommonEvent::DispatchEvent(EventEnum::OnFlyReputationExp);
        style->Graphic().PlayFlyExpAnimation(landed.Give());
        co_await landed.Given();
        CommonEvent::DispatchEvent(EventEnum::OnFlyReputationExpAttach);
        HotelReputationModel::Instance().RefreshReputationUIAndReward(node.Room().Data().MapId(), rewarded.Give());
        co_await rewarded.Given();
        co_await RealSeconds(ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup ? 0.01f : 2);
    } else {
        co_await RealSeconds(ItemAniTime);
    }
    show.Release();
    Action goOn{this, [this] { Raise(Event::SelectionConfirm); }};
    if (!isFirst) co_return goOn();
    // After a first purchase goOn travels with the event, and SelectionConfirm is raised when a
    // listener calls it, not here. Thus a dialogue can come in between.
    EventDispatcher::Instance().DispatchEventImmediately(
        {EventEnum::ONNodeFirstPurchasedDialogue, {node.Room().Id(), node.Id(), goOn}});
}

// Buys without price, celebration or MethodInjector. It saves the selection itself, as SettleOn
// isn't called.
void UIItemGroup::DebugBuyItem(RoomItem& style) {
    if (style.IsOld() || style.IsPurchased()) return;
    RoomNode& node = style.Node();
    node.Room().BuyItem(node.Id(), style.GraphicId());
    style.PendingReceived();
    style.SaveSelection();
    if (ShouldAddExp(style)) {
        AddExp(style);
        HotelReputationModel::Instance().RefreshReputationUIAndReward(node.Room().Data().MapId());
    }
    CommonEvent::DispatchEvent(EventEnum::BuyDecoItemSuccess, node.Id());
}
