/*
 * Runs the layer over the room from which its places are furnished and cleaned. What it is busy
 * with isn't stored: Status derives it from the dialogue, the entries Play puts in _playing, the
 * panel, the preview and the room, and Tick compares it with the frame before to call
 * OnStatusChange. Opening sets up the bubbles and, for an exhibition room, its panel; closing
 * drops both. Taps arrive through OnPointerUp, which closes an open board before the room sees
 * one.
 */
#include "meta/decoration/UIDecorationMainController.h"

#include "app/core/DebugUtil.h"
#include "engine/draw/Screen.h"
#include "guide/story/DialogueModel.h"
#include "level/ClientMgr.h"
#include "meta/decoration/CleanButton.h"
#include "meta/decoration/UIBubble.h"
#include "meta/decoration/panel/UIItemGroup.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "meta/rooms/visits/FeatureRoomMode.h"
#include "meta/showroom/UIExhibition.h"
#include "player/wallet/UserData.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(UIDecorationMainController)

UIDecorationMainController::UIDecorationMainController() : _decorResType(Gameplay::UserData::Star) {}
UIDecorationMainController::~UIDecorationMainController() = default;

Ref<UIDecorationMainController> UIDecorationMainController::I() {
    return UIManager::Instance().GetUIWindow<UIDecorationMainController>(UINameConst::UIDecorationMain);
}

Ref<UIDecorationMainController> UIDecorationMainController::Opened() {
    return UIManager::Instance().GetOpenedWindowByPath<UIDecorationMainController>(UINameConst::UIDecorationMain);
}

DecoStatus UIDecorationMainController::CurrentStatus() {
    auto window = Opened();
    return window ? window->Status() : DecoStatus::Unknown;
}

bool UIDecorationMainController::IsFurnishing() {
    DecoStatus status = CurrentStatus();
    return status != DecoStatus::Unknown && status != DecoStatus::Waiting && status != DecoStatus::NeedClean;
}

Ref<Room> UIDecorationMainController::CurrentRoom() {
    return Gameplay::RoomManager::Instance().CurrentInOrStrorageRoom();
}

// --- What it is busy with -------------------------------------------------------------------------------------------

DecoStatus UIDecorationMainController::Status() const {
    using enum ::DecoStatus;
    // The order is the ranking, and the first that holds wins. With ItemAniPlaying and
    // EffectFlying both in _playing the answer is EffectFlying, whichever began first, and a panel
    // that still moves counts as an animation, not as Decorating.
    if (DialogueModel::IsTelling()) return OnDialogue;
    if (std::ranges::count(_playing, EffectFlying)) return EffectFlying;
    if (!_playing.empty() || Panel().IsMoving()) return ItemAniPlaying;
    if (Panel().IsActive()) return Decorating;
    if (_isPreviewing) return Preview;
    auto room = CurrentRoom();
    return room && room->NeedClean() ? NeedClean : Waiting;
}

// Each call adds an entry of its own, and its Hold takes out one equal entry. With two
// EffectFlying at once the end of the first leaves one, so the status lasts until both are over.
// The Hold may outlive the window, hence the Ref tested before _playing is touched.
Hold UIDecorationMainController::Play(DecoStatus what) {
    _playing.push_back(what);
    return Hold([window = Ref<UIDecorationMainController>(this), what] {
        if (window) window->_playing.erase(std::ranges::find(window->_playing, what));
    });
}

void UIDecorationMainController::OnStatusChange(DecoStatus before, DecoStatus now) {
    using enum ::DecoStatus;
    Ferrunkit::DebugUtil::Log("decoration: {0} > {1}", NameOf(before), NameOf(now));
    if (now == NeedClean) return DeployCleanState(true);
    if (now != EffectFlying) HideCleanBtn();  // the price of cleaning flies there
    // Entering and leaving both refresh the bubbles: a dialogue in the middle gives Preview >
    // OnDialogue > Preview, thus two refreshes.
    if (now == Preview || before == Preview) UpdateBubbles();
}

// --- Life -----------------------------------------------------------------------------------------------------------

void UIDecorationMainController::PrivateAwake() {
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    _screenOrigin = GetItem("Root/ScreenOrigin");
    _safeArea = GetItem("Root/SafeArea");
    _bubbleTemplate = GetItem("Root/ScreenOrigin/FurniturePointButton");
    _bubbleTemplate->SetActive(false);
    _cleanBtn = std::make_unique<CleanButton>(GetItem("Root/CleanButton"));
    BindClick("Root/CleanButton/PlaceBg", {this, &UIDecorationMainController::OnClickCleanBtn});
    _selectPanel = std::make_unique<UIItemGroup>(GetItem("Root/SelectUI"), *this);
}

void UIDecorationMainController::AddEventListener() {
    using Self = UIDecorationMainController;
    using namespace EventEnum;
    AddEvent(UIPointerUpEvent, {this, &Self::OnPointerUp});
    AddEvent(EventEnum::OnResetUI, {this, &Self::OnReset});
    // The event names the node whose board may stay. OnPointerUp sends -1, which is still a value
    // and so differs from the nullopt below, at which boards go at once.
    AddEvent(HideBubbleStarBoard, [this](const BaseEvent& event) { HideBoards(event.Datas[0].As<int>()); });
    AddEvent(EventEnum::OnOpenWindow, [this](const BaseEvent&) { HideBoards(std::nullopt); });
    for (auto name : {OnMainUIHide, OnDialogueEnter}) AddEvent(name, {this, &Self::HideAllBubbles});
    for (auto name :
         {OnMainUIShow, OnShowBubbleEvent, CheckModelBeforeGuideCheck, OnApplicationPause, AllTaskComplete}) {
        AddEvent(name, {this, &Self::UpdateBubbles});
    }
    AddEvent(EventEnum::OnRoomCompleteShow, {this, &Self::OnRoomCompleteShow});
    AddEvent(EventEnum::OnBubbleShow, {this, &Self::OnBubbleShow});
    AddEvent(ONBuyNodeSuccess, {this, &Self::HideDecoTip});
}

// The window of a feature has its buttons elsewhere than home.
static const char* SpaceBetweenButtons(const Ref<Room>& room) {
    if (room && room->Data().IsExhibitionRoom()) return "Root/Sides/InShowroom";
    Ref<FeatureRoomMode> mode = FeatureRoomMode::Current();
    return mode && !mode->KeepsHomesButtons() ? "Root/Sides/InFeature" : "Root/Sides/AtHome";
}

void UIDecorationMainController::OnOpenWindow(const Args&) {
    ClientMgr::Instance().IsMainUIReady = true;
    // Status has no path that answers Unknown, so the first Tick is sure to see a change and runs
    // OnStatusChange. That is how a dirty room gets its clean button right after opening.
    _lastStatus = DecoStatus::Unknown;
    HideCleanBtn();
    _laidOutFor = Screen::Instance().Size();
    GetItem("Root/Sides/BetweenButtons")->SetLayout(GetItem(SpaceBetweenButtons(CurrentRoom()))->Layout());
    if (auto room = CurrentRoom()) {
        if (room->Data().IsExhibitionRoom()) _exhibitionPanel = std::make_unique<Exhibition::UIExhibition>(*this);
        for (auto& node : room->GetAllNodes()) ShowBubble(node->Id());
        HideAllBubbles();
    }
    CommonEvent::DispatchEvent(EventEnum::OnHomeUIInitOver);
}

void UIDecorationMainController::OnCloseWindow(bool) {
    ExitPreviewMode();
    ClientMgr::Instance().IsMainUIReady = false;
    Ferrunkit::DebugUtil::Log("Close Decoration");
    // Routines stop before the panels and bubbles go, since they may still work on them:
    // FlyPriceAndSelect, for one, holds a bubble.
    StopRoutines();
    _cleaning.Release();
    _selectPanel->HideAtOnce();
    _exhibitionPanel.reset();
    HideDecoTip();
    _uiBubbles.clear();
    isBubbleBoardShowing = false;
    // What an event has set for its room doesn't hold in the next one.
    _currencyTrans = nullptr;
    _decorResType = Gameplay::UserData::Star;
    UIManager::Instance().CloseWindow(UINameConst::UICurrencyGroup, true);
}

void UIDecorationMainController::Tick(float) {
    // A status that comes and goes between two ticks goes unnoticed here and causes no call.
    DecoStatus now = Status(), before = std::exchange(_lastStatus, now);
    if (now != before) OnStatusChange(before, now);
    FollowScreen();
}

// In a window of another size the room stands elsewhere.
void UIDecorationMainController::FollowScreen() {
    // exchange stores the new size and hands back the old one, so a resize passes this line once:
    // from 1920x1080 to 1280x720 the first frame finds a difference, the next none.
    if (std::exchange(_laidOutFor, Screen::Instance().Size()) == Screen::Instance().Size()) return;
    bool showsBubbles = std::ranges::any_of(_uiBubbles, [](auto& entry) { return entry.second->IsActive(); });
    if (showsBubbles) CommonEvent::DispatchEvent(EventEnum::OnShowBubbleEvent);
}

// --- What happens around it -----------------------------------------------------------------------------------------

void UIDecorationMainController::OnPointerUp(const BaseEvent& event) {
    auto pointer = event.Get<PointerEvent>();
    if (!IsOpen() || pointer.Dragging) return;
    // One tap does one thing. An open clean board takes it first, then an open bubble board, so
    // closing either can't also select a place in the room.
    if (ShowingCleanBoard()) return _cleanBtn->HideBoard();
    if (!isBubbleBoardShowing) return TapRoom(pointer.Position);
    CommonEvent::DispatchEvent(EventEnum::HideBubbleStarBoard, -1);
}

void UIDecorationMainController::TapRoom(Vec2 screen) {
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    if (Status() == DecoStatus::Waiting) {
        _selectedNode = CurrentRoom()->TapTest(screen);
        if (_selectedNode) SelectNode(*_selectedNode, true, false);
    } else if (Status() == DecoStatus::Decorating) {
        // BuyItem takes Own as the sign that a place has no style yet. For such a place a tap on
        // the room doesn't cancel the choice; above Own, or in the showroom, it does.
        bool isFurnished = _selectedNode && _selectedNode->NodeStatus() > RoomNode::Own;
        if (isFurnished || _exhibitionPanel) Panel().OnSelectionCancelClick();
    }
}

void UIDecorationMainController::OnReset() {
    if (Status() == DecoStatus::NeedClean) return;
    if (Panel().IsActive()) {
        Panel().HideAtOnce();
        Panel().OnSelectionCancelClick();
    }
    if (auto room = CurrentRoom()) room->FocusOff();
}

void UIDecorationMainController::OnRoomCompleteShow() {
    HideAllBubbles();
    CloseSelectPanel();
    if (auto room = CurrentRoom()) room->FocusOff();
}
