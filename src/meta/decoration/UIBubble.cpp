/*
 * Shows one place of a room as a bubble with an icon, a price and a board that opens before
 * buying. UpdateStatus picks the visible parts from the place's status and the preview mode, and
 * closes the board. Taps arrive in onClick, which opens the board first and passes the next tap to
 * the decoration window. _isShowingBoard holds the open state of this bubble, and an animated
 * closing clears it only when its time is up. The panel for missing currency is made once, then
 * switched on and off with the board.
 */
#include "meta/decoration/UIBubble.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "config/home_tables/DataVisiter.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomNode.h"
#include "meta/rooms/visits/MethodInjector.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/PointerListeners.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::ResourcesManager;

static constexpr const char* BoardAppearAni = "ScreenOrigin_appear";
static constexpr const char* BoardDisappearAni = "ScreenOrigin_disappear";
// How long a board that closes with its animation still counts as open.
static constexpr float BoardDisappearAniTime = 0.7f;
static constexpr const char* BubbleStar = "PlaceBg_Rectangle/BorderBG/Star";
static constexpr const char* BubbleIcon = "PlaceBg_Rectangle/PlaceIcon";
static constexpr const char* BubbleRedPoint = "PlaceBg_Rectangle/RedPoint";

void FlashPriceStar(Ref<Node> effect) {
    // The clean button and the bubbles share this function; without an effect nothing happens.
    if (!effect) return;
    effect->SetActive(true);
    Tween::Call(1, [effect] { effect->SetActive(false); }, true).SetOwner(effect);
}

UIBubble::UIBubble(UIDecorationMainController& deco, RoomNode& node, ::Node& clone)
    : UIScenodeWrapper(clone), _deco(deco), _node(node), _id(node.Id()), _isPreview(deco.InPreviewMode()) {
    clone.Name = Format("{0}_{1}", clone.Name, _id);
    MethodInjector& hooks = MethodInjector::I();
    // The general hook is asked only when the module hasn't replaced the icon itself.
    if (!hooks.Module().ReplaceCurrencyIcon(node, *GetItem(BubbleStar))) {
        hooks.ExReplaceBoardStar(nullptr, *GetItem(BubbleStar));
    }
    DressForShowroom();
    // LockedPlaceBg isn't in this list, so the locked face gets no button.
    for (const char* face : {"PlaceBg_Rectangle", "FinishedBuyPlaceBg", "UnfinishedBuyPlaceBg"}) {
        BindButton(face, {this, &UIBubble::onClick});
    }
}

UIBubble::~UIBubble() {
    // The node may be gone before its bubble; then there is nothing left to destroy.
    if (Scenode()) Scenode()->Destroy();
}

RoomNode& UIBubble::Node() const { return *_node; }
void UIBubble::SetNewNode(RoomNode& node) { _node = node; }
Ref<Node> UIBubble::StarTransform() const { return GetItem(BubbleStar)->Find("StarOn"); }
SpritePtr UIBubble::IconSprite() const { return GetItem<Image>(BubbleIcon)->Picture(); }
void UIBubble::CheckRedPoint() { Switch(BubbleRedPoint, false); }

void UIBubble::Switch(std::string_view path, bool on) const {
    // A part that the template lacks is skipped.
    if (auto part = Scenode()->Find(path)) part->SetActive(on);
}

bool UIBubble::PendingBubble() const {
    // One style with a pending time is enough, and UpdateStatus then keeps the price face off.
    return std::ranges::any_of(_node->ItemListWithOutOld(), [this](const Ref<RoomItem>& style) {
        return _node->Room().Data().GetItemStorage(_id, style->GraphicId()).PendingTime != 0;
    });
}

// --- Looks ----------------------------------------------------------------------------------------------------------

void UIBubble::DressForShowroom() {
    bool isCup = _node->Config().isExhibitionCup, isInShowroom = _node->Room().Type() == Room::RoomType::Exhibition;
    // A cup place gets its own background in any room, while the paler icon and the hidden second
    // background are for the showroom alone.
    if (!isCup && !isInShowroom) return;
    const char* name = isCup ? "Exhibition_load_icon_BG" : "Exhibition_load_icon_BG_Orange";
    GetItem<Image>("PlaceBg_Rectangle/Background_True")
        ->SetSprite(ResourcesManager::Instance().GetSprite("Exhibition/Exhibition", name));
    if (!isInShowroom) return;
    GetItem<Image>(BubbleIcon)->SetAlpha(0.9f);
    Switch("PlaceBg_Rectangle/Background_False", false);
}

bool UIBubble::ShowIcon() {
    auto kind = DataVisiter::Instance().GetTableItemType(_node->Config().Nod_Type_ItemType);
    // Only an unknown kind gives false, which stops UpdateStatus. A kind that names no picture, or
    // whose picture isn't found, leaves the icon as it was and goes on.
    if (!kind) {
        DebugUtil::LogError("cfg == null !!!! {0}", _node->Config().Nod_Type_ItemType);
        return false;
    }
    if (kind->Item_RoomRes.empty()) return true;
    if (auto icon = ResourcesManager::Instance().GetSpriteVariant("UIDecorationMainAtlas", kind->Item_RoomRes, true)) {
        GetItem<Image>(BubbleIcon)->SetSprite(icon);
    } else {
        DebugUtil::LogError("获取icon失败：atlas:UIDecorationMainAtlas  iconName:{0}", kind->Item_RoomRes);
    }
    return true;
}

void UIBubble::ShowPrice(bool afford) {
    Switch("PlaceBg_Rectangle/BorderBG/Star/StarOn", afford);
    Switch("PlaceBg_Rectangle/BorderBG/Star/StarOff", !afford);
    Label& price = *GetItem<Label>("PlaceBg_Rectangle/BorderBG/Text");
    // True means that the module has written the amount itself; the colour is set here either way.
    if (!MethodInjector::I().Module().SetCurrencyCount(*_node, price.Host())) {
        price.SetText(std::to_string(_node->UnlockCost().Count));
    }
    price.SetColor(afford ? StarTextColor_On : StarTextColor_Off);
}

void UIBubble::UpdateStatus(bool preview, bool afford) {
    if (!_node) return;
    _isPreview = preview;
    if (!ShowIcon()) return;
    ShowPrice(afford);

    Room& room = _node->Room();
    int status = _node->NodeStatus();
    bool isInShowroom = room.Type() == Room::RoomType::Exhibition, isOwned = status >= RoomNode::Own;
    bool isOpen = status == RoomNode::Unlock || status == RoomNode::Own, isGreen = preview && _node->PreviewGreen();
    // Of these four faces only the price face can show outside preview, and only for Unlock or
    // Own. In preview an owned place shows the finished or the unfinished face. The locked face is
    // for places not owned, and joins the others on owned ones while the room is dirty.
    Switch("PlaceBg_Rectangle", !preview && isOpen && !PendingBubble());
    Switch("FinishedBuyPlaceBg", isGreen);
    Switch("UnfinishedBuyPlaceBg", preview && !isGreen && isOwned);
    Switch("LockedPlaceBg", preview && (!isOwned || room.NeedClean()));
    Switch("PlaceBg_Rectangle/UnSelect", status == RoomNode::Own && !isInShowroom);
    Switch("PlaceBg_Rectangle/Background_Sakura",
           MethodInjector::I().ExCantShowSpecialBubbles([](int) { return false; }, _id));
    Switch(BubbleRedPoint, isInShowroom && _node->HaveRedPointItem());

    // The panel is made and filled now but hidden again by the next line; ShowBubbleBoard is what
    // reveals it.
    InitLackBuyPanel(!afford);
    ToggleLackBuyPanel(false);
    ResetBubbleBoard();
}

void UIBubble::onClick() {
    DecoStatus status = _deco.Status();
    // Taps count only while the window waits or previews, so none gets through while a price is
    // flying.
    if (status != DecoStatus::Waiting && status != DecoStatus::Preview) {
        return DebugUtil::Log("[onClick] operation Lock On:{0}", int(status));
    }
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    // A place for sale takes two taps: the first opens the board, the second reaches the window.
    // With the status Own, or in preview, the first tap goes there directly.
    if (!_isShowingBoard && !_isPreview && _node->NodeStatus() != RoomNode::Own) return ShowBubbleBoard(true);
    if (_lackBuyPanel) _lackBuyPanel->SetActive(false);
    _deco.OnBubbleClick(*this);
}

// --- Place ----------------------------------------------------------------------------------------------------------

FDGNode UIBubble::AsMarker() const { return {_id, GetPosition(Space::Self).Flat(), Scenode()->Size().Y}; }

void UIBubble::PlaceAt(Vec2 position) {
    // A glide still running would drag the bubble off its new place.
    _gliding.Kill();
    SetPosition(position, Space::Self);
}

void UIBubble::GlideTo(Vec2 position) {
    _gliding.Kill();
    // A bubble that is already there starts no tween.
    if (position != GetPosition(Space::Self).Flat()) _gliding = Tween::MoveLocal(*Scenode(), position, 1, {1, 1, 0});
}

// --- The board ------------------------------------------------------------------------------------------------------

void UIBubble::ShowBubbleBoard(bool animate) {
    ToggleLackBuyPanel(true);
    UpdateStarState();
    // A start of 1 is the end of the clip, so the board is open without being seen to open.
    GetItem<Animator>()->Play(BoardAppearAni, nullptr, animate ? 0 : 1);
    // A closing still under way would clear _isShowingBoard after the board has opened again.
    _boardClosing.Kill();
    _isShowingBoard = _deco.isBubbleBoardShowing = true;
    Scenode()->SetLast();
    CommonEvent::DispatchEvent(EventEnum::HideBubbleStarBoard, _id);
}

void UIBubble::HideStarBoard(std::optional<int> butThatOf) {
    if (!_isShowingBoard) return;
    // Only a bubble whose board is open gets this far; -1 stands for no bubble.
    _deco.CurSelectBubbleId = butThatOf.value_or(-1);
    if (butThatOf == _id) return;
    if (_lackBuyPanel) _lackBuyPanel->SetActive(false);
    // Without an id there is neither animation nor sound, and the board counts as closed at once.
    if (!butThatOf) return ResetBubbleBoard();
    // A repeated call during the 0.7 seconds neither plays the sound again nor starts the time
    // anew.
    if (_boardClosing.Running()) return;
    AudioManager::PlaySound("sfx_ui_Common_Cancel");
    GetItem<Animator>()->Play(BoardDisappearAni);
    _boardClosing = Tween::Call(BoardDisappearAniTime, {this, [this] { _isShowingBoard = false; }});
}

void UIBubble::ResetBubbleBoard() {
    _boardClosing.Kill();
    _isShowingBoard = false;
    GetItem<Animator>()->Play(BoardDisappearAni, nullptr, 1);
}

void UIBubble::UpdateStarState() {
    // Without an activity, the price keeps the look that UpdateStatus gave it.
    if (_deco.CurActivityStatus() != ActivityStatus::NoneActivity)
        ShowPrice(MethodInjector::I().NodeAffordable(*_node));
}

void UIBubble::PlayStarHitEffect() {
    constexpr size_t Effect = 2;  // after the lit and the dim star, whatever an event has put in their place
    if (auto star = GetItem(BubbleStar); star->ChildCount() > Effect) FlashPriceStar(star->Child(Effect));
}

// --- What is missing ------------------------------------------------------------------------------------------------

void UIBubble::InitLackBuyPanel(bool active) {
    constexpr float OpensDownwardAbove = 500;
    std::string folder = DecorationEvent::LackPanelFolder();
    // Without a folder there is no panel, so the methods that switch it have to test _lackBuyPanel
    // first.
    if (folder.empty()) return;
    if (!_lackBuyPanel) {
        // Chosen once, when the panel is made: at a height of 620 it is UIRoomBubbleDown, at
        // exactly 500 still UIRoomBubble. The bubble must have been placed by then.
        const char* name = Scenode()->AnchoredPosition().Y > OpensDownwardAbove ? "UIRoomBubbleDown" : "UIRoomBubble";
        auto panel = ResourcesManager::Instance().LoadResource<Template>(Format("UI/{0}/{1}", folder, name));
        if (!panel) return;
        _lackBuyPanel = panel->MakeIn(*Scenode());
        _lackBuyPanel->SetAnchoredPosition({});
        MakeButton(*_lackBuyPanel->Find("Button")).Clicked.Add({this, &UIBubble::BuyNode});
    }
    _lackBuyPanel->SetActive(active);
    if (!active) return;
    // The function passed in answers 0 for both amounts; other numbers come from the hook.
    auto [missing, diamonds] =
        MethodInjector::I().ExLackCoinAmount([](ItemData) { return std::pair(0, 0); }, _node->Price());
    _lackBuyPanel->Get<Label>("Content/Count")->SetText(std::to_string(missing));
    _lackBuyPanel->Get<Label>("Button/diamond/Text")->SetText(std::to_string(diamonds));
}

void UIBubble::ToggleLackBuyPanel(bool active) {
    if (!_lackBuyPanel) return;
    bool isForSale = _node->NodeStatus() == RoomNode::Unlock;
    // Whether the place can be paid for is asked anew at each opening, as that may have changed
    // since the panel was filled.
    _lackBuyPanel->SetActive(active && isForSale && !MethodInjector::I().NodeAffordable(*_node));
}

void UIBubble::BuyNode() {
    _deco.ClickToBuyNode(*this);
    // The panel goes whether or not the purchase went through.
    ToggleLackBuyPanel(false);
}
