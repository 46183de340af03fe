/*
 * Runs the door window, from which the player picks a hotel, upgrades it and starts levels.
 * ShowHotel fills in the labels and buttons from ClientMgr's current hotel; it runs on opening,
 * after a change of hotel and from Tick a few times a second, so models need not report changes.
 * ShowWhatIsDue starts with each opening and presents windows in a fixed order, waiting on
 * IsDoorFree between them. GoTo is the shared way into another hotel, used by the arrows and after
 * a finished hotel.
 */
#include "meta/home/HomeDoorController.h"

#include <algorithm>

#include "app/util/TimeUtils.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "level/HotelUtils.h"
#include "meta/fashion/HotelFashionModel.h"
#include "meta/flights/EffectManager.h"
#include "meta/home/GameStaticMemberManager.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/present/CurrencyUtils.h"
#include "meta/present/TipBox.h"
#include "meta/progress/HotelMapModel.h"
#include "meta/progress/HotelMapTimeRewardModel.h"
#include "meta/progress/window/LevelRewardProgressComponent.h"
#include "meta/upgrades/HotelUpgradeModel.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "meta/wallet/HotelItemModel.h"
#include "services/content/DownloadUtils.h"
#include "ui/common/BackKey.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(HomeDoorController)

static std::optional<Vec2> PlayButtonPlace() {
    auto door = UIManager::Instance().GetOpenedWindowByPath(HomeDoorController::Path);
    // The door may be closed when a flight asks for its target, and then it has no place to offer.
    if (!door) return std::nullopt;
    return door->FindObj("Hotel/PlayLevel")->Position().Flat();
}
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::GoToGame, &PlayButtonPlace}};

// The nearest open hotel before or after the current one; 0 when there is none.
static int NeighbourHotel(int direction) {
    // From hotel 4 with 1, 2, 4, 6 and 7 open, direction 1 skips 1, 2 and 4, takes 6 and keeps it
    // against 7. Direction -1 takes 1 first and then 2, which is nearer. Multiplying by the
    // direction lets one comparison serve both ways, whatever the order of the list.
    int current = ClientMgr::Instance().CurMapId(), nearest = 0;
    for (const auto& open : HotelMapModel::Instance().GetAllUnlockMap()) {
        int mapId = open->MapId;
        if (HotelMapModel::IsActivityMap(mapId) || (mapId - current) * direction <= 0) continue;
        if (nearest == 0 || (mapId - nearest) * direction < 0) nearest = mapId;
    }
    return nearest;
}

// No window stands before the door.
static bool IsDoorFree() {
    // The currency group belongs to the door and does not count as a window in the way. A level
    // that is about to start does, even if no window is open.
    return UIManager::Instance().OnlyThisUIOpen({HomeDoorController::Path, UINameConst::UICurrencyGroup}) &&
           !ClientMgr::Instance().IsStartPlay;
}

void HomeDoorController::PrivateAwake() {
    BindClick("Buttons/Settings",
              [](Node&) { UIManager::Instance().OpenWindow(UINameConst::Settings, UIWindowType::Fixed); });
    BindClick("Buttons/Language", [](Node&) { UIManager::Instance().OpenWindow("TarvikUI/Setting/ChooseLanguage"); });
    BindClick("Buttons/Quit", [](Node&) { AskToQuit(); });
    BindClick("Hotel/PlayLevel", [](Node&) { LevelObjWindow::TryOpen(UIWindowType::Fixed); });
    BindClick("Hotel/Upgrades", [](Node&) { UpgradeWindow::Open(); });
    BindClick("Hotel/IdleReward", {this, &HomeDoorController::CollectIdleReward});
    BindClick("Side/Journal", [](Node&) { UIManager::Instance().OpenWindow(UINameConst::JournalUI); });
    BindClick("Side/Outfits",
              [](Node&) { UIManager::Instance().OpenWindow(UINameConst::UIFashion, UIWindowType::Normal); });
    // The neighbour is worked out at the click, because GoTo changes the current hotel while the
    // button stays bound. ShowHotel hides an arrow that has no neighbour, which keeps the 0 away
    // from GoTo.
    _previous = BindClick("Hotel/PreviousHotel", {this, [this](Node&) { StartRoutine(GoTo(NeighbourHotel(-1))); }});
    _next = BindClick("Hotel/NextHotel", {this, [this](Node&) { StartRoutine(GoTo(NeighbourHotel(1))); }});
    _track = FindObj("Hotel/Chapter")->Add<LevelRewardProgressComponent>();
}

void HomeDoorController::OnOpenWindow(const Args&) {
    CurrencyUtils::OpenWindow();
    // Fills the door at once instead of leaving it empty until the first refresh from Tick.
    ShowHotel();
    StartRoutine(ShowWhatIsDue());
}

void HomeDoorController::OnCloseWindow(bool) {
    using namespace UINameConst;
    // These can still stand before the door when it closes, and would otherwise outlive it.
    for (const char* path : {LevelProgressRewardUI, DeliveryUI, MapFinishUI, UpgradeUI, UICurrencyGroup}) {
        UIManager::Instance().CloseWindow(path, true);
    }
}

// --- What it shows --------------------------------------------------------------------------------------------------

void HomeDoorController::Tick(float seconds) {
    constexpr float refreshEvery = 0.25f, fadeSeconds = 0.15f;
    using namespace UINameConst;
    auto isOpen = [](const char* path) { return UIManager::Instance().IsWindowOpen(path); };
    bool makesWay = std::ranges::any_of(std::array{LevelObjUI, UpgradeUI, LevelProgressRewardUI, DeliveryUI,
                                                   MapFinishUI, GiftBagWindow, JournalUI, JournalUpgradeUI},
                                        isOpen);
    for (const char* part : {"Hotel", "Buttons", "Side"}) {
        float& alpha = GetItem<CanvasGroup>(part)->Alpha;
        // Moves by the share of the fade that has passed: a frame of 0.03 s changes alpha by 0.2,
        // so five such frames take a part from full to nothing. The clamp also lets a fade turn
        // round halfway without a jump.
        alpha = Clamp01(alpha + (makesWay ? -seconds : seconds) / fadeSeconds);
    }
    // Timers, dots and levels change without telling the door, so it looks again every quarter of
    // a second. ShowHotel sets the counter back.
    if ((_sinceRefresh += seconds) >= refreshEvery) ShowHotel();
}

void HomeDoorController::ShowHotel() {
    _sinceRefresh = 0;
    const ClientMgr& client = ClientMgr::Instance();
    // ShowUpgrades uses the model without asking, so nothing is filled in until there is one; the
    // next refresh tries again.
    if (!client.UpgradeModel) return;
    SetTerm(*GetItem<Label>("Hotel/Name"), WorldConfigModel::GetConfigMap(client.CurMapId())->MapName);
    GetItem<Label>("Hotel/Level")->SetText(Localized("UI_level_level", client.CurLevel()));
    FindObj("Hotel/PlayLevel/Parcel")->SetActive(client.AnyUpgradeToDisplay);
    _previous->SetActive(NeighbourHotel(-1) != 0);
    _next->SetActive(NeighbourHotel(1) != 0);
    FindObj("Side/Outfits")->SetActive(HotelFashionModel::Instance().IsUnlock());
    _track->RefreshAll();
    ShowUpgrades();
    ShowIdleReward();
}

void HomeDoorController::ShowUpgrades() {
    const HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
    FindObj("Hotel/Upgrades/Dot")->SetActive(upgrades.ShowUpgradeBtnRedPoint());
    HotelUpgradeModel::Items onTheirWay = upgrades.GetAllUpgrading();
    FindObj("Hotel/Upgrades/Timer")->SetActive(!onTheirWay.empty());
    // Needed before the line below: taking the minimum of an empty range is undefined.
    if (onTheirWay.empty()) return;
    // The timer counts down to the next arrival: with 3700 and 90 seconds left it shows the 90.
    auto first = std::ranges::min(onTheirWay, {}, [](auto& item) { return item->RemainingTime(); });
    GetItem<Label>("Hotel/Upgrades/Timer/Time")
        ->SetText(Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", int(first->RemainingTime())));
}

// None while it is locked.
static HotelMapTimeReward* IdleReward() {
    // Looked up for the current hotel on each call, so no pointer is kept across a change of
    // hotel.
    const ClientMgr& client = ClientMgr::Instance();
    HotelMapTimeReward* reward = client.MapTimeRewardModel->GetMapTimeRewardByMapID(client.CurMapId());
    return reward && !reward->IsLock() ? reward : nullptr;
}

void HomeDoorController::ShowIdleReward() {
    const HotelMapTimeReward* reward = IdleReward();
    Node& button = *FindObj("Hotel/IdleReward");
    button.SetActive(reward);
    if (!reward) return;
    // Ready and Timer exclude each other, so exactly one of the two signs is on while the button
    // shows.
    button.Find("Ready")->SetActive(reward->IsTimeOn());
    button.Find("Timer")->SetActive(!reward->IsTimeOn());
    button.Get<Label>("Ready/Amount/Text")->SetText(Format("+{0}", reward->RewardCount()));
    button.Get<Label>("Timer/Time")->SetText(reward->TimeRemainingFormat());
}

void HomeDoorController::CollectIdleReward() {
    constexpr float flightSeconds = 0.7f;
    HotelMapTimeReward* reward = IdleReward();
    // The click may come after the last refresh, so the reward is checked again instead of relying
    // on the button being hidden.
    if (!reward) return;
    Ref<Node> button = FindObj("Hotel/IdleReward");
    // Too early, the button only tells what there will be to collect, and the reward is left
    // untouched.
    if (!reward->IsTimeOn()) {
        return TipBoxController::ShowTip(Localized("UI_door_takings_tip", reward->RewardCount()), button, 0, 110);
    }
    reward->GetReward();
    EffectManager::Instance().FlyRewards(reward->RewardID(), reward->RewardCount(), button->Position().Flat(), {},
                                         flightSeconds);
    // Brings the button up to date now; otherwise it would look collectable until the next
    // refresh.
    ShowIdleReward();
}

bool HomeDoorController::IsHotelHere(int mapId) {
    // The template is tried only when the resources are ready. mapId must have a config, since its
    // file path is read from there.
    return Gameplay::SubSystems::LevelResVisiter::Instance().IsMapResReady(mapId) &&
           UIRoot::LoadTemplet(WorldConfigModel::GetConfigMap(mapId)->MapFilePath);
}

Routine HomeDoorController::GoTo(int mapId) {
    // Covers the download, so the player cannot start a second trip or a level meanwhile. It is
    // lifted before the check below, so that a hotel that did not arrive leaves the door usable,
    // with the current hotel still in it.
    EnableMask(true);
    co_await DownloadUtils::DownloadRes(nullptr, mapId);
    EnableMask(false);
    if (!IsHotelHere(mapId)) co_return;
    ClientMgr::Instance().EnterMap(mapId);
    // The model is fetched again after EnterMap, so the flag lands on the one that now applies.
    ClientMgr::Instance().UpgradeModel->CanShowArrive = true;
    ShowHotel();
}

// --- What is due, one window after the other ------------------------------------------------------------------------

Routine HomeDoorController::ShowWhatIsDue() {
    ClientMgr& client = ClientMgr::Instance();
    auto& wishes = GameStaticMemberManager::Instance();
    co_await Until(&IsDoorFree);
    // Taken and cleared in one step, so the wish is granted once even if the door is opened again
    // soon.
    if (std::exchange(wishes.IsFailUpgrade, false)) {
        // The upgrades open right here, and the recommendation at the end of this routine would
        // open them a second time.
        client.UpgradeModel->NeedRecommend = false;
        client.UpgradeModel->CanShowArrive = true;
        UpgradeWindow::Open();
    }
    if (wishes.IsRetryUINow) LevelObjWindow::TryOpen(UIWindowType::Fixed);
    wishes.IsRetryUINow = false;
    co_await Until(&IsDoorFree);

    if (client.ShouldShowLevelReward()) {
        UIManager::Instance().OpenWindow(UINameConst::LevelProgressRewardUI, UIWindowType::Fixed);
        co_await Until(&IsDoorFree);
        client.SetShouldShowLevelReward(false);  // only now: a game that ends before the chest shows it next time
    }
    // The wait is needed only if a window was really opened, which the result tells.
    if (client.UpgradeModel->CheckAndOpen()) co_await Until(&IsDoorFree);
    co_await ShowFinishedHotel();

    // Taken only now, because ShowFinishedHotel may have moved the player to another hotel.
    HotelUpgradeModel& upgrades = *client.UpgradeModel;
    upgrades.CanShowArrive = true;
    // Does not wait here: if something else stands before the door, NeedRecommend stays set and
    // the advice is left for another opening.
    if (!IsDoorFree() || !upgrades.NeedRecommend || !upgrades.UpgradeCDOver()) co_return;
    upgrades.NeedRecommend = false;
    UpgradeWindow::Open({upgrades.GetRecommendID()});
}

// One whose reward is still to be collected: the current one, or one whose ticket has taken the player on. Else 0.
static int FinishedHotel() {
    auto& progress = HotelMapModel::Instance();
    for (const auto& hotel : progress.GetAllUnlockMap()) {
        int mapId = hotel->MapId;
        // Passes over hotels whose reward has been collected, and activity maps, which have no
        // part in this.
        if (hotel->GetMapFinishedReward || progress.IsActivityMap(mapId)) continue;
        bool isCurrent = mapId == ClientMgr::Instance().CurMapId();
        // A hotel left with a ticket counts wherever the player is now. One whose normal levels
        // are complete counts only while the player is in it: with hotel 3 complete, no ticket and
        // the player in 5, the result is 0.
        if (hotel->IsPlayTicket || (isCurrent && progress.IsCompleteNormalLevel(mapId))) return mapId;
    }
    return 0;
}

Routine HomeDoorController::ShowFinishedHotel() {
    int mapId = FinishedHotel();
    if (mapId == 0) co_return;
    UIManager::Instance().OpenWindow(UINameConst::MapFinishUI, {mapId});
    co_await Until(&IsDoorFree);
    auto next = WorldConfigModel::GetNextHotelMapConfig(mapId);
    // Moves on only from the hotel just finished. If a ticket has already brought the player from
    // 3 to 4, collecting the reward of 3 leaves them in 4. After the last hotel there is no next
    // one, and they stay.
    if (next && mapId == ClientMgr::Instance().CurMapId()) co_await GoTo(next->MapId);
}
