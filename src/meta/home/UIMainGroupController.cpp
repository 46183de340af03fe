/*
 * Builds home's screen of buttons, ties its parts to game events and supplies the places that
 * rewards fly to. PrivateAwake attaches the parts and records their resting places, on which the
 * sliding code depends; OnOpenWindow then puts them in at once and refreshes them. Events push
 * them out or call them back, while Tick retries a return that had to wait and refreshes some
 * parts once a second. On closing, the button places are kept in a singleton that outlives the
 * window.
 */
#include "meta/home/UIMainGroupController.h"

#include "app/core/DebugUtil.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/home/HomePaths.h"
#include "meta/home/parts/CupSigns.h"
#include "meta/home/parts/DeliveryColumn.h"
#include "meta/home/parts/HomeMenu.h"
#include "meta/home/parts/PlayButton.h"
#include "meta/home/parts/ReputationButton.h"
#include "meta/home/parts/TakingsButton.h"
#include "player/flights/FlyPlaces.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/UIMsgBoxController.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(UIMainGroupController)

Ref<UIMainGroupController> UIMainGroupController::Show() {
    Ferrunkit::DebugUtil::LogTagged("Show Main UI", "Show");
    return UIManager::Instance().OpenWindow<UIMainGroupController>(UINameConst::UIMainGroup, UIWindowType::Fixed);
}

void UIMainGroupController::Close() { UIManager::Instance().CloseWindow(UINameConst::UIMainGroup, true); }

Ref<UIMainGroupController> UIMainGroupController::Instance() {
    return UIManager::Instance().GetOpenedWindowByPath<UIMainGroupController>(UINameConst::UIMainGroup);
}

// --- Life -----------------------------------------------------------------------------------------------------------

void UIMainGroupController::PrivateAwake() {
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    _play = FindObj(HomePaths::Play)->Add<PlayButton>();
    _reputation = FindObj(HomePaths::Journal)->Add<ReputationButton>();
    _deliveries = FindObj(HomePaths::Deliveries)->Add<DeliveryColumn>();
    _menu = FindObj(HomePaths::Menu)->Add<HomeMenu>();
    // The deliveries return once the menu is folded, unless the whole screen has slid out
    // meanwhile; _isOut is read at that moment.
    _menu->OnFolded = {this, [this] {
                           Ferrunkit::DebugUtil::Log("delivery in");
                           DeliveryAnimShow(!_isOut);
                       }};
    _takings = FindObj("Root/Bottom/MsgUI/BtnTakings")->Add<TakingsButton>();
    _cup = Host().Add<CupSigns>();
    BindButtons();
    // Has to come before the first slide in, which takes its goal from these records, and while
    // the parts still stand where the layout put them.
    InitOriginUIPos();
    HomeListener::Tell(&HomeListener::OnCreate, *this);
}

void UIMainGroupController::AddEventListener() {
    using namespace EventEnum;
    using Self = UIMainGroupController;
    auto on = [this](std::initializer_list<const char*> names, const EventListener& listener) {
        for (const char* name : names) AddEvent(name, listener);
    };
    on({HOTEL_UPGRADE_START, HOTELCOMPONENT_UPGRADE, OnUnLockUpgradeAcceleratePack},
       {_deliveries.Get(), &DeliveryColumn::Refresh});
    on({CHANGE_DIAMOND, CHANGE_GOLD, HOTEL_UPGRADE_START, HOTELCOMPONENT_UPGRADE},
       {this, &Self::RefreshUpgradeRedPoint});
    on({LEVELREWARD_SHOW_END}, {_play.Get(), &PlayButton::OnShowLevelRewardTip});
    on({OnEnterRoom, OnUnlockReputation, OnReputationUpLv}, {this, &Self::RefreshReputationBtnState});
    on({OnEnterRoom, FashionGain, AllTaskComplete}, {this, &Self::RefreshFashionBtnState});
    on({REFRESH_MAILBOX_VISIBLE, ChangePortrait, ChangeHeadFrame, AccountBindStateChange},
       {this, &Self::RefreshFeatureButtons});
    on({OnControlCenterUpdate, ACTIVITY_UPDATE, DOWNLOAD_FINISH}, {this, &Self::UpdateButtons});

    // Unlike MakeWay this leaves the currencies alone. ComeBackWhenFree doesn't bring the buttons
    // in again while a level's reward is waiting.
    on({OnLevelRewardShow}, {this, [this](const BaseEvent&) { PlayMainUIAnimation(AnimateType::hide); }});
    // These events have their counterparts in ComeBack's list below; an event added to one needs
    // its partner in the other, or the buttons may stay out until ComeBackWhenFree's wait is over.
    on({OnDialogueEnter, OnStartRoomCapture, UIMsgBoxWithTextureController::OpenedEvent}, {this, &Self::MakeWay});
    on({OnDialogueExit, OnOverRoomCapture, OnDecorBackToMainUIState, UIMsgBoxWithTextureController::ClosedEvent},
       {this, &Self::ComeBack});
    on({OnCloseShopController}, {this, &Self::OnCloseShop});
    on({OnEnterPostCardRoom}, [](const BaseEvent&) { Close(); });
    on({EventEnum::OnUnlockMap}, {this, &Self::OnUnlockMap});
    on({EventEnum::OnDebugUnlockMap}, {this, &Self::OnDebugUnlockMap});
}

void UIMainGroupController::OnOpenWindow(const Args&) {
    _isOut = _isAwaited = false;
    // Zero seconds complete the slides at once, so the screen starts in place whatever state it
    // was left in.
    SlideParts(true, 0);
    SlideReturnButton(false);
    // A block still running from an earlier opening would otherwise lift the new one too early.
    _blocking.Stop();
    _blocking = StartRoutine(BlockBriefly());
    _play->OnShowLevelRewardTip();
    Refresh(true);
    RefreshContactUsRedPoint();
    PlayCurMapBgm();
    CheckDecotip();
    HomeListener::Tell(&HomeListener::OnOpen, *this);
    UpdateButtons();
    CommonEvent::DispatchEvent(EventEnum::OnMainUIOpen);
}

// A tap that was meant for the screen before doesn't land here.
Routine UIMainGroupController::BlockBriefly() {
    constexpr float seconds = 0.5f;
    Ref<Node> block = FindObj("Root/block");
    block->SetActive(true);
    Ferrunkit::DebugUtil::Log("主界面遮罩状态：开启，主界面HashID：{0}", Host().Name);
    Hold blocked([block] {
        if (block) block->SetActive(false);
        Ferrunkit::DebugUtil::Log("主界面遮罩状态：关闭，主界面HashID：{0}", UINameConst::UIMainGroup);
    });
    co_await Seconds(seconds);
}

void UIMainGroupController::Tick(float seconds) {
    constexpr float tickInterval = 1;
    FitBottomBar();
    // ComeBack sets the flag anew, so this repeats each tick until no window covers home.
    if (_isAwaited) ComeBack();
    ComeBackWhenFree(seconds);
    if ((_sinceTick += seconds) < tickInterval) return;
    // Keeps the remainder so the beat doesn't drift: 0.98 + 0.05 leaves 0.03. After a tick of 3.5
    // s, 2.5 remain, and the next two ticks refresh as well.
    _sinceTick -= tickInterval;
    _deliveries->Refresh();
    _takings->Refresh();
    _play->UpdateActivityTip();
}

// --- Its parts ------------------------------------------------------------------------------------------------------

Ref<Node> UIMainGroupController::GoTinyGame() const { return FindObj("BtnNextGoToLevel", &_play->Host()); }
Ref<Node> UIMainGroupController::ChapterViewBtn() const { return FindObj(HomePaths::MapList); }
Ref<Node> UIMainGroupController::UpgradeBtn() const { return FindObj(HomePaths::Upgrade); }
Ref<Node> UIMainGroupController::FashionTrans() const { return FindObj(HomePaths::Fashion); }
Ref<Node> UIMainGroupController::ReputationTrans() const { return FindObj("Root", &_reputation->Host()); }
Ref<Node> UIMainGroupController::IntegrationBtn() const { return FindObj(HomePaths::Menu); }
Ref<Node> UIMainGroupController::SettingBtn() const { return FindObj(HomePaths::Settings); }
Ref<Node> UIMainGroupController::Entrance() const { return FindObj("Root/Entrance"); }

void UIMainGroupController::ResetStartButtonDisplay() { _play->ResetStartButtonDisplay(); }
void UIMainGroupController::ShowReputationTip(int earned, float delay) { _reputation->ShowTip(earned, delay); }
void UIMainGroupController::AnimShowReputationBtn(float stayTime, float speed) { _reputation->Rise(stayTime, speed); }

void UIMainGroupController::ShowBtnUnlockAnimation(Ref<Node> target, Action onEnd) {
    StartRoutine(FlyNewButton(target, std::move(onEnd)));
}

// Takes both arguments by value, since the routine runs on after the caller has returned. The full
// course lasts 0.5 + 2 + 1 = 3.5 s.
Routine UIMainGroupController::FlyNewButton(Ref<Node> target, Action onEnd) {
    constexpr float pause = 0.5f, showSeconds = 2, flightSeconds = 1;
    Ref<Node> show = FindObj("Root/BtnUnlockAnim"), picture = FindObj("Root/BgImage", show.Get());
    CommonUtils::OpenGlobalMask();
    Hold blocked([show] {
        if (show) show->SetActive(false);
        if (UIRoot::HasInstance()) CommonUtils::CloseGlobalMask();
    });
    co_await Seconds(pause);
    // An earlier flight left the picture at its target.
    picture->SetAnchoredPosition({});
    show->SetActive(true);
    co_await Seconds(showSeconds);
    // The target may be gone after the waits; then the flight is skipped, and onEnd still runs.
    if (target) co_await Tween::Move(*picture, target->Position(), flightSeconds).SetEase(Ease::InOutCubic).Ended();
    // Lets go of the mask first, so that onEnd doesn't run under it.
    blocked.Release();
    onEnd();
}

// --- Where rewards fly to -------------------------------------------------------------------------------------------

// Rewards are also won where home's screen isn't open: they fly to where its buttons were last.
struct ButtonPlaces : Singleton<ButtonPlaces> {
    // Empty until home's places have been remembered once.
    std::optional<Vec2> Play, Slots[int(HomeSlot::Count)];
};

// The play button takes what has no button of its own yet.
void UIMainGroupController::RememberPlaces() const {
    ButtonPlaces& places = ButtonPlaces::Instance();
    // Resting places, not present ones: the buttons may be out or half-way when this runs.
    places.Play = RestingPlaceOf(*GoTinyGame());
    for (int slot = 0; slot < int(HomeSlot::Count); ++slot) {
        Ref<Node> button = ButtonOf(HomeSlot(slot));
        places.Slots[slot] = button->IsActive() ? RestingPlaceOf(*button) : places.Play;
    }
}

// The preview ends with the buttons that lead out of it.
void UIMainGroupController::OnCloseWindow(bool) {
    // Done while the buttons can still be measured.
    RememberPlaces();
    if (auto decoration = UIDecorationMainController::I()) decoration->ExitPreviewMode();
}

static const ButtonPlaces& Places() {
    // An open screen is measured anew, since its buttons may have changed; otherwise the places
    // from its last closing are given, or none if it never was open.
    if (auto screen = UIMainGroupController::Instance()) screen->RememberPlaces();
    return ButtonPlaces::Instance();
}

static std::optional<Vec2> PlaceOfPlayButton() { return Places().Play; }

// The slot is a template argument because the rows below hold the address of a function without
// parameters.
template <HomeSlot slot>
static std::optional<Vec2> PlaceOfSlot() {
    return Places().Slots[int(slot)];
}

// The rows hold functions rather than places, so each place is worked out when asked for; no
// screen is open yet when these are built.
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::GoToGame, &PlaceOfPlayButton}};
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::Exhibition, &PlaceOfSlot<HomeSlot::Exhibition>}};
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::CustomGuest, &PlaceOfSlot<HomeSlot::CustomGuest>}};
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::Aquarium, &PlaceOfSlot<HomeSlot::FishPool>}};
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::HeadRoot, &PlaceOfSlot<HomeSlot::Head>}};
