/*
 * Shows the bar over the showroom: the coin counter, the buttons, the switch for bubbles and the
 * timed tips. Opening it starts routines that wait, check that the bar is still shown and then put
 * up a tip or start the second guide. Wallet events refresh the counter, and the switch passes its
 * state to the room manager. AnimShow keeps _isShown, on which the routines and the bubble refresh
 * depend.
 */
#include "meta/showroom/UIMainHome.h"

#include "engine/motion/Animator.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/present/tips/TipBox.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomSurroundings.h"
#include "meta/showroom/Model.h"
#include "meta/showroom/ModelHome.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/ExtendMethods.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace Exhibition {

using Gameplay::RoomManager;

WINDOW_CLASS_AT(UIMainHome, UIMainHome::Path)

static constexpr const char *HintTip = "TarvikUI/TipBox/TipBox", *RewardTip = "TarvikUI/TipBox/TipBoxItems";

// Asked when the window opens and again a second later, so the answer can differ between the two.
static bool IsGuideDue() {
    const auto& guides = HotelWorldGuideManager::Instance();
    return guides.CanDoGuide(Model::WorldGuide2, 0);
}

Ref<UIMainHome> UIMainHome::I() { return UIManager::Instance().GetOpenedWindowByPath<UIMainHome>(Path); }

void UIMainHome::CloseTips() {
    for (const char* tip : {HintTip, RewardTip}) UIManager::Instance().CloseWindow(tip, true);
}

void UIMainHome::PrivateAwake() {
    Currency = FindObj("Currency");
    BindClick("Root/TopGroup/CloseButton", {this, &UIMainHome::OnClickBackBtn});
    BindClick("Root/TopGroup/HelpButton", {this, &UIMainHome::OnClickHelpBtn});
    _screenShot = BindClick("Root/BottomGroup/cutScreen", {this, &UIMainHome::OnClickScreenShot});
    _onlyNew = GetItem<Toggle>("Root/BottomGroup/togMark");
    // Set quietly and before the handler is added, so that waking the window does not already
    // switch the bubbles.
    _onlyNew->SetOnQuietly(true);
    _onlyNew->Changed.Add({this, &UIMainHome::OnClickToggleNodes});
    UpdateCurrency();
    AnimShow(true);
}

void UIMainHome::AddEventListener() {
    // Both events lead to a fresh read of the wallet, so it does not matter which one reports a
    // change or whether both do.
    for (auto change : {EventEnum::OnUpdateCurrency, EventEnum::CHANGE_ITEM}) {
        AddEvent(change, {this, &UIMainHome::UpdateCurrency});
    }
    AddEvent(EventEnum::OnBubbleShow, {this, &UIMainHome::OnBubblesRefreshed});
}

void UIMainHome::OnOpenWindow(const Args&) {
    Ref<Room> room = Model::Instance().GetRoom();
    // Once the room has been shared nothing below runs: no reward tip, no hint and no start of the
    // second guide from here.
    if (!room || room->Data().GetStorageRoom().AlreadyShare) return;
    // Stops the routine of an earlier opening, which could otherwise close the new reward tip too
    // soon.
    _preview.Stop();
    _preview = StartRoutine(HideShareReward());
    if (!IsGuideDue()) StartRoutine(ShowHintTip());  // the guide ends with it
}

void UIMainHome::UpdateCurrency() {
    int coins = HotelItemModel::Instance().ItemNumber(Model::Instance().DecoCoinId);
    Currency->Get<Label>("Count")->SetText(std::to_string(coins));
}

void UIMainHome::AnimShow(bool show) {
    // Does nothing if the state is already the wanted one, so the animation is not played twice.
    if (std::exchange(_isShown, show) == show) return;
    // While hidden, the bar lets taps through to what lies behind it.
    GetItem<CanvasGroup>("Root")->BlocksHits = show;
    ExtendMethods::Play(GetComponent<Animator>(), show ? "UIMainHome_appear" : "UIMainHome_disappear");
    if (!show) CloseTips();
}

// --- Buttons --------------------------------------------------------------------------------------------------------

void UIMainHome::OnClickToggleNodes(bool onlyNew) {
    auto window = UIDecorationMainController::Opened();
    if (!window) return;
    RoomManager::Instance().ShowAllNodes(!onlyNew);
    // Bubbles that were hidden until now need their places worked out again.
    if (!onlyNew) window->UpdateBubblePos();
}

// A refresh leaves only the bubbles with something new.
void UIMainHome::OnBubblesRefreshed() {
    if (GetToggleIsOn() && _isShown) OnClickToggleNodes(false);
}

void UIMainHome::OnClickBackBtn() {
    // The decoration window closes before the room is left.
    RoomSurroundings::CloseDecorationWindow();
    Model::Instance().HomeModel().ReturnNormalRoom();
}

void UIMainHome::OnClickHelpBtn(Node& button) {
    TipBoxController::ShowTipTop(Localized("UI_exhibition_coin_desc"), button, 0, -40);
}

void UIMainHome::OnClickScreenShot() {
    // Closed first, so that no tip hangs over the room while it is captured.
    CloseTips();
    RoomManager::Instance().CaptureRoom(Currency->Position().Flat(), nullptr, "Exhibition/ExhibitionShare");
}

// --- Tips, until the room has been shared ---------------------------------------------------------------------------

Routine UIMainHome::HideShareReward() {
    co_await Seconds(1);
    Rows<PostCard> cards = Model::GetPostCards();
    // The bar may have been hidden during the wait. The reward must hold at least two numbers, an
    // item and its count: 12 and 5 stand for five of item 12.
    if (_isShown && !cards.empty() && cards.front()->ShareReward.size() >= 2) {
        const List<int>& reward = cards.front()->ShareReward;
        constexpr float ownShift = 15;  // of a narrow tip's arrow
        // Shifted left by 15 to bring the arrow over the button: a centre at 40 gives 25.
        Vec2 over{_screenShot->Area().Center().X - ownShift, 60};
        TipBoxItemsController::ShowTip("", {reward[0]}, {reward[1]}, _screenShot,
                                       TipBoxItemsController::TipBoxItemDir::Down, over, true);
    }
    if (_isShown && IsGuideDue()) {
        // The guide's first step presses this node's bubble, so it has to be visible before the
        // guide starts.
        RoomManager::Instance().ShowNodeForce(GuidedNode);
        HotelWorldGuideManager::Instance().CheckGuide(Model::WorldGuide2, 0);
    }
    co_await Seconds(4);
    // Reached about five seconds after opening, four of them with the tip up. It also runs when no
    // tip was shown.
    UIManager::Instance().CloseWindow(RewardTip, true);
}

Routine UIMainHome::ShowHintTip() {
    co_await Seconds(2);
    // Hidden in the meantime, the bar gives no hint, and there is then nothing to close either.
    if (!_isShown) co_return;
    // Stands by the switch for five seconds, so it is gone about seven seconds after the routine
    // began.
    TipBoxController::ShowTip(Localized("&key.UI_exhibition_node_tip"), _onlyNew->Host(), 0, 60);
    co_await Seconds(5);
    UIManager::Instance().CloseWindow(HintTip, true);
}

}  // namespace Exhibition
