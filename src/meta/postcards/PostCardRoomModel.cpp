#include "meta/postcards/PostCardRoomModel.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/postcards/PostCardRoomMainUIController.h"
#include "meta/present/CurrencyUtils.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "meta/scene/CutSceneCtrl.h"
#include "meta/wallet/HotelItemModel.h"
#include "meta/wallet/UserData.h"
#include "services/store/window/UIStore.h"
#include "ui/common/ExtendMethods.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

static ItemData PostCardCost(const RoomNode& node) { return ItemData::Parse(node.Config().PostCard_Cost); }

static void ShowRoomTags(bool show) {
    auto window =
        UIManager::Instance().GetOpenedWindowByPath<PostCardRoomMainUIController>(UINameConst::PostCardMainUI);
    if (window) window->AnimShow(show);
}

// --- Coming and going -----------------------------------------------------------------------------------------------

void PostCardRoomModel::BehindCover(Action change) {
    auto onStage = [change](SceneCover::Stage stage) {
        if (stage == SceneCover::CoverScreen) change();
    };
    CutSceneCtrl::Instance().Play(SceneCover::Black, onStage, 0.5f);
}

void PostCardRoomModel::EntryPostCardRoom(Row<PostCardModel::PostCard> card, Action onRoomInitOver) {
    auto& current = PostCardModel::I().CurrentPostCard;
    if (!current || current->Id != card->Id) {
        current = card;
        CommonEvent::DispatchEventImmediately(EventEnum::OnChangePostCardRoom);
    }
    BehindCover({this, [=, this] { Enter(onRoomInitOver); }});
}

void PostCardRoomModel::Enter(Action onRoomInitOver) {
    InitInjector();
    ListenToDecoration(true);
    Gameplay::RoomManager::Instance().EnterSpecialRoomFromHomeState(PostCardRoomId, [onRoomInitOver] {
        CommonEvent::DispatchEvent(EventEnum::OnEnterPostCardRoom);
        UIManager::Instance().OpenWindow(UINameConst::PostCardMainUI, UIWindowType::Fixed);
        onRoomInitOver();
    });
}

// The room keeps its own prices for as long as it is seen.
void PostCardRoomModel::ReturnNormalRoom() {
    BehindCover([this] {
        DeInit();
        auto& rooms = Gameplay::RoomManager::Instance();
        rooms.EnterNormalRoomFromHomeState(rooms.GetCurrentStorageRoomId(), false, true);
    });
}

void PostCardRoomModel::DeInit() {
    _hooks.Release();
    CurrencyUtils::SetOnShowSelectPanelListenerEnable(true);
    ListenToDecoration(false);
}

// --- What is different there ----------------------------------------------------------------------------------------

void PostCardRoomModel::InitInjector() {
    CurrencyUtils::SetOnShowSelectPanelListenerEnable(false);
    MethodInjector& hooks = MethodInjector::I();
    _hooks = hooks.Take(this);
    hooks.ExCanShowSelectUIRepBadge.Set([](auto) { return false; });
    hooks.ExShouldAddExp.Set([](auto, RoomItem&) { return false; });
    hooks.ExShouldShowSelectBagNum.Set([](bool) { return false; });
    hooks.ExCantShowBubbles.Set([](auto) { return false; });
    hooks.ExItemCompleteAni.Set([](Action, Animator& style) { ExtendMethods::Play(style, "first_confirm"); });
    hooks.ExBuyNodeLackRes.Set([](auto, auto, int, Action) { Store::UIStore::Open(true); });
    hooks.ExHideUIForCompleteShow.Set([](auto) { ShowRoomTags(false); });
    hooks.ExOnRoomCompleteShowOver.Set([](auto) {
        AudioManager::ResumeAllMusic();
        ShowRoomTags(true);
    });
}

bool PostCardRoomModel::NodeAffordCheck(RoomNode& node, bool& afford) {
    afford = HotelItemModel::Instance().AffordItem(PostCardCost(node).Id, PostCardCost(node).Count);
    return true;
}

bool PostCardRoomModel::BuyNodeCost(RoomNode& node) {
    ItemData cost = PostCardCost(node);
    HotelItemModel::Instance().CostItem(cost.Id, cost.Count, ItemChangeReason::OldActivityRoomnode);
    return true;
}

bool PostCardRoomModel::ReplaceCurrencyIcon(RoomNode&, Node& star) {
    auto gem = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(
        "UI/TarvikUI/Postcards/PostCardRoomGem_FlyCoin");
    if (!gem) return false;
    gem->MakeIn(*star.Parent()).Name = star.Name;
    star.DestroyNow();
    return true;
}

bool PostCardRoomModel::SetCurrencyCount(RoomNode& node, Node& text) {
    auto label = text.Get<Label>();
    if (label) label->SetText(std::to_string(PostCardCost(node).Count));
    return bool(label);
}

bool PostCardRoomModel::ShouldShowDecoTip(bool& show) {
    show = false;
    return true;
}

// --- What the decoration window tells -------------------------------------------------------------------------------

void PostCardRoomModel::ListenToDecoration(bool listen) {
    const std::pair<const char*, EventListener> listeners[] = {
        {EventEnum::OnHomeUIInitOver, {this, &PostCardRoomModel::OnDecorationReady}},
        {EventEnum::OnDecorShowSelectPanel, {this, &PostCardRoomModel::OnShowSelectPanel}},
        {EventEnum::OnDecorBackToMainUIState, {this, &PostCardRoomModel::OnBackToMainUIState}},
    };
    for (auto& [name, listener] : listeners) {
        EventDispatcher::Instance().RemoveEventListener(name, listener);
        if (listen) EventDispatcher::Instance().AddEventListener(name, listener);
    }
}

void PostCardRoomModel::OnDecorationReady() {
    if (&MethodInjector::I().Module() != this) return DeInit();  // the room was left by a new login
    CurrencyUtils::Show(TopCurrencyType::Diamond, true);
    if (auto window = UIDecorationMainController::Opened()) {
        window->SetCurrencyTrans(CurrencyUtils::GetTransform(TopCurrencyType::Diamond));
        window->SetCurrencyTypeForEffectFly(Gameplay::UserData::Diamond);
    }
    CommonEvent::DispatchEvent(EventEnum::OnShowBubbleEvent);
}

void PostCardRoomModel::OnShowSelectPanel() { ShowRoomTags(false); }

void PostCardRoomModel::OnBackToMainUIState() {
    CommonEvent::DispatchEvent(EventEnum::OnShowBubbleEvent);
    if (!UIManager::Instance().IsWindowOpen(UINameConst::UIHomeComplete)) ShowRoomTags(true);
}
