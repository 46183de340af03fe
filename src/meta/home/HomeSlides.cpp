#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/motion/Tween.h"
#include "level/ClientMgr.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/decoration/panel/UIItemGroup.h"
#include "meta/home/HomePaths.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/home/parts/HomeMenu.h"
#include "meta/home/parts/PlayButton.h"
#include "meta/home/parts/ReputationButton.h"
#include "meta/rooms/visits/FeatureRoomMode.h"
#include "player/flights/CurrencyUtils.h"
#include "player/scene/SceneFsm.h"
#include "ui/nodes/UIPosModel.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIManager.h"

// A part of the screen, and the anchored place along one axis at which it is out of sight.
struct SlidingPart {
    const char* Path;
    Vec2 Axis;
    float Outside;
};
static constexpr Vec2 Sideways{1, 0}, Upright{0, 1};
static constexpr SlidingPart DeliveryPart{HomePaths::Deliveries, Sideways, 200};
static constexpr SlidingPart RightEntrances{"Root/Entrance/Area2", Sideways, 228};
static constexpr SlidingPart SlidingParts[] = {
    {"Root/Bottom", Upright, -228},
    {"Root/ActivityUI", Upright, -228},
    {"Root/HeadRoot", Sideways, -228},
    {"Root/Entrance/Area1", Sideways, -228},
    RightEntrances,
    {HomePaths::Menu, Sideways, 228},
    DeliveryPart,
};
static constexpr float SlideSeconds = 0.5f;

// While one of these is open the buttons stay out.
static constexpr const char* PanelsHideUIMainGroup[] = {
    UINameConst::UILevelProperty, UINameConst::UIContactUs,     UINameConst::UIDailyTask,
    UINameConst::UIGallerySpin,   UINameConst::PiggyBankMainUI, UINameConst::UICookingPause,
    UINameConst::FBMailBox,       UINameConst::UIPublicReward,  UINameConst::Notice4};

// Places are anchored ones, so they hold whatever size the window is given.
static Vec2 PlaceWhenIn(const Ref<Node>& part) {
    return UIPosModel::Get(part, UIPosModel::PosType::AnchorPos, UIPosModel::Domain::AfterScreenFit);
}

// Only as long as the screen keeps its size.
static Vec2 WorldPlaceWhenIn(const Ref<Node>& part) {
    return UIPosModel::Get(part, UIPosModel::PosType::Pos, UIPosModel::Domain::AfterScreenFit);
}

void UIMainGroupController::InitOriginUIPos() {
    std::vector<Ref<Node>> parts;
    for (const SlidingPart& part : SlidingParts) parts.push_back(FindObj(part.Path));
    UIPosModel::Record(UIPosModel::PosType::AnchorPos, UIPosModel::Domain::AfterScreenFit, parts);
    UIPosModel::Record(UIPosModel::PosType::Pos, UIPosModel::Domain::AfterScreenFit, {FindObj(HomePaths::Menu)});
}

Vec2 UIMainGroupController::RestingPlaceOf(const Node& part) const {
    Vec2 place = part.Position().Flat();
    for (const SlidingPart& sliding : SlidingParts) {
        Ref<Node> holder = FindObj(sliding.Path);
        if (part.IsBelow(*holder))
            return place + (PlaceWhenIn(holder) - holder->AnchoredPosition()) * Host().WorldScale().X;
    }
    return place;
}

void UIMainGroupController::Slide(const SlidingPart& part, bool isIn, float seconds) {
    Ref<Node> node = FindObj(part.Path);
    Vec2 to = isIn ? PlaceWhenIn(node) : part.Axis * part.Outside;
    Tween::KillAll(*node);
    Tween slide = Tween::MoveAnchored(*node, to, seconds, part.Axis).SetEase(isIn ? Ease::OutQuart : Ease::OutQuad);
    if (seconds <= 0) slide.Complete();
}

void UIMainGroupController::SlideParts(bool isIn, float seconds) {
    _menu->FoldAtOnce();
    for (const SlidingPart& part : SlidingParts) Slide(part, isIn, seconds);
    if (_decorateTip) _decorateTip->SetActive(isIn);  // it stands so high over its button that it would stay in sight
}

// The menu unfolds over both columns on the right.
void UIMainGroupController::DeliveryAnimShow(bool isIn) {
    for (const SlidingPart& part : {DeliveryPart, RightEntrances}) Slide(part, isIn, SlideSeconds);
}

void UIMainGroupController::SlideReturnButton(bool isIn) {
    constexpr float height = 74;
    Ref<Node> button = FindObj(HomePaths::DisplayReturn);
    Tween::KillAll(*button);
    if (isIn) button->SetActive(true);
    Tween::MoveAnchored(*button, {0, isIn ? height : -height}, SlideSeconds, Upright).OnComplete([=] {
        button->SetActive(isIn);
    });
}

void UIMainGroupController::PlayMainUIAnimation(AnimateType type) {
    _isOut = type != AnimateType::show;
    _isAwaited = false;  // whoever has them slide out calls them back
    if (_isOut) {
        Ferrunkit::DebugUtil::Log("Play Out");
    } else {
        Ferrunkit::DebugUtil::Log("Main AnimaIN:{0}", WorldPlaceWhenIn(FindObj(HomePaths::Menu)).X);
    }
    SlideParts(!_isOut, SlideSeconds);
    SlideReturnButton(type == AnimateType::previewRoom);
    if (type == AnimateType::show) {
        _reputation->ResetPos();
        CommonEvent::DispatchEvent(EventEnum::OnMainUIShow);
    } else if (type == AnimateType::hide) {
        CommonEvent::DispatchEvent(EventEnum::OnMainUIHide);
    }
}

void UIMainGroupController::SetAllUIToOut() {
    _isOut = true;
    SlideParts(false, 0);
    CurrencyUtils::Show(TopCurrencyType::None);
}

static bool IsScreenTaken(const Ref<UIWindow>& except) {
    return std::ranges::any_of(PanelsHideUIMainGroup, [&](const char* path) {
        auto window = UIManager::Instance().GetOpenedWindowByPath(path);
        return window && window != except;
    });
}

// A window that closes mustn't bring the buttons into the next scene, or into a feature's room.
static bool MayOpenHomeScreen() {
    const SceneFsm& scenes = SceneFsm::Instance();
    SceneType scene = scenes.GetCurrSceneType();
    if (FeatureRoomMode::Current()) return false;
    return !scenes.IsChanging() && scene != SceneType::HotelGame && scene != SceneType::Loading &&
           scene != SceneType::Login && scene != SceneType::Halloween2022;
}

// A window may come and go while the room is previewed or a style is chosen: then that goes on as it was.
bool UIMainGroupController::LeaveScreenToRoom() {
    auto decoration = UIDecorationMainController::Opened();
    if (!decoration) return false;
    if (decoration->IsPreviewing()) {
        PlayMainUIAnimation(AnimateType::previewRoom);
        decoration->UpdateBubbles();
        return true;
    }
    // A finished room plays without them, but in the cup.
    if (ClientMgr::Instance().IsMapMain() && UIManager::Instance().IsWindowOpen(UINameConst::UIHomeComplete))
        return true;
    if (!decoration->SelectPanel().IsActive()) return false;
    CurrencyUtils::Show(TopCurrencyType::All, true);
    return true;
}

bool UIMainGroupController::TryAnimShow(Ref<UIWindow> noCheckWindow, bool currencyUpdate, bool withShowCurrency) {
    const ClientMgr& client = ClientMgr::Instance();
    if (client.IsInTheGame || client.ShouldShowLevelReward()) return false;
    auto screen = Instance();
    if (IsScreenTaken(noCheckWindow)) {
        if (screen && screen->_isOut) screen->_isAwaited = true;  // they follow that window
        return false;
    }
    if (!screen && MayOpenHomeScreen()) {
        Ferrunkit::DebugUtil::Log("uimaingroup is not show!");
        screen = Show();
        if (screen) screen->SlideParts(false, 0);
    }
    if (!screen || screen->LeaveScreenToRoom()) return false;
    if (withShowCurrency) ShowCurrencies(true, currencyUpdate);
    screen->Refresh(false);
    screen->PlayMainUIAnimation(AnimateType::show);
    return true;
}

static bool IsCovered(const UIWindow& home) {
    return std::ranges::any_of(UIRoot::Instance().mRoot->Children(), [&](const Ref<Node>& child) {
        auto window = child->IsOn() ? child->Get<UIWindow>() : nullptr;
        return window && window.Get() != &home && !window->LeavesHomeFree();
    });
}

// What calls them back is heard a frame later. By then the next window may be open, which has the screen and the purse
// to itself; they follow it.
void UIMainGroupController::ComeBack() {
    _isAwaited = IsCovered(*this);
    if (!_isAwaited) TryAnimShow(this);
}

// Whoever they made way for may have gone while another window still kept them out.
void UIMainGroupController::ComeBackWhenFree(float seconds) {
    constexpr float Patience = 1;  // one window may follow another
    using enum DecoStatus;
    DecoStatus room = UIDecorationMainController::CurrentStatus();
    bool isFree = TaskSystem::Model::Instance().IsHomeFree() && (room == Waiting || room == NeedClean) &&
                  !ClientMgr::Instance().ShouldShowLevelReward();
    _outInVain = _isOut && isFree ? _outInVain + seconds : 0;
    if (_outInVain > Patience) TryAnimShow(this);
}

void UIMainGroupController::HideOtherUIForPopPanel(bool withoutCurrency) {
    auto screen = Instance();
    if (!screen) return;
    if (!withoutCurrency) CurrencyUtils::Show(TopCurrencyType::None, true);
    screen->PlayMainUIAnimation(AnimateType::hide);
}

void UIMainGroupController::OnCloseShop() {
    if (UIDecorationMainController::CurrentStatus() == DecoStatus::Decorating) {
        CurrencyUtils::Show(TopCurrencyType::All, true);
    } else {
        TryAnimShow();
    }
}
