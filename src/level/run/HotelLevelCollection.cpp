/*
 * Runs one attempt at a level, from payment through the opening scenes to the clock that brings
 * guests and ends it. Start loads the level's config, charges the player and hands control along a
 * chain of callbacks: story, map changes, goal, then the shift itself. Tick then moves facilities,
 * the countdown, guest timelines and guests, in that order. The state of an attempt sits in the
 * LevelAttempt base, so that CleanLevel can reset it in one assignment. A full pause and a pause
 * of time are separate flags, and order generation rests while either is set.
 */
#include "level/run/HotelLevelCollection.h"

#include <numeric>

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/RoomServiceGenerator.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/paths/PointNodeParent.h"
#include "level/run/AboveLevel.h"
#include "level/run/AutoHintInGame.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelAdjuster.h"
#include "level/staff/Musician.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "level/themes/magic/Witch.h"
#include "level/themes/robots/CleanerRobot.h"
#include "player/progress/HotelMapUtils.h"
#include "player/progress/HotelReputationModel.h"
#include "player/progress/HotelUnlockModel.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/sound/Audio.h"

namespace {

constexpr float SecondsBeforeMapShows = 0.1f;

std::vector<int> ClosedPassages(const HotelLevelConfig& level) {
    return {level.BreakPathIds.begin(), level.BreakPathIds.end()};
}

}  // namespace

HotelLevelCollection::HotelLevelCollection(HotelMapBaseController& map) : MapBaseController(map) { Listen(); }

HotelLevelCollection& HotelLevelCollection::Instance() { return *ClientMgr::Instance().LevelCollection; }

void HotelLevelCollection::Listen() {
    using Level = HotelLevelCollection;
    _listening.Add(EventEnum::THROW_GOODS, {this, &Level::OnThrow});
    _listening.Add(EventEnum::ON_CANCEL_MOVE_STEP, {this, &Level::OnCancelMoveStep});
    _listening.Add(EventEnum::MISS_ORDER, {this, &Level::OnMissOrder});
    _listening.Add(EventEnum::MISS_GUEST, {this, &Level::OnMissGuest});
    _listening.Add(EventEnum::ON_UNMATHCH_ROOM, {this, &Level::OnUnmathchRoom});
    _listening.Add(EventEnum::GUEST_EXIT, {this, &Level::OnGuestExit});
    _listening.Add(EventEnum::CHANGE_ITEM_USE, {this, &Level::OnItemUse});
    _listening.Add(EventEnum::HOTEL_GAMEGUIDE_START, {this, &Level::OnGameGuideStart});
    _listening.Add(EventEnum::HOTEL_GAMEGUIDE_END, {this, &Level::OnGameGuideEnd});
    _listening.Add(EventEnum::HOTEL_LOVER_CALL_ORDER, {this, &Level::OnCallLoverOrder});
    _listening.Add(EventEnum::GUEST_CALL_VENDING_SERVICE, {this, &Level::OnCallVendingOrder});
    _listening.Add(EventEnum::GUEST_FINISH_SERVICE, {this, &Level::OnFinishGuestService});
    _listening.Add(EventEnum::HOTEL_VIPGUEST_CHECKIN, {this, &Level::OnVipWaitCheckIn});
    _listening.Add(EventEnum::HOTEL_MORECOIN_ORDER, {this, &Level::OnMoreCoinOrder});
}

// The wait belongs to _delays, so SetPaused can halt it together with the others of that owner.
Tween HotelLevelCollection::After(float seconds, Action call) {
    return Tween::Call(seconds, std::move(call)).SetOwner(*_delays);
}

// --- A clean slate --------------------------------------------------------------------------------------------------

void HotelLevelCollection::CleanLevel() {
    // Listeners are told first, while the state of the old attempt can still be read.
    LevelListener::Tell(&LevelListener::OnClean);
    // Replaces just the LevelAttempt part with a fresh one. The map is still needed further down.
    static_cast<LevelAttempt&>(*this) = {};
    Waiter::ReSetInfo(false);
    Receptionist::ReSetInfo(false);
    CleanerRobot::ReSetInfo(false);
    Witch::ReSetInfo(false);
    HotelQueuePointManager::Instance().ClearGuests();
    ResumeTime();
    Resume();
    if (MapBaseController) MapBaseController->OnLevelClean();
    Ferrunkit::Audio::AudioManager::Instance().ResumeAll();
    CommonEvent::DispatchEvent(EventEnum::CLEAN_LEVEL);
}

void HotelLevelCollection::ReloadData() {
    // Cleaning has to come first: done later, it would wipe whatever is filled in below that
    // belongs to the attempt.
    CleanLevel();
    HotelLevelConfig = HotelConfigManager::Instance().GetHotelLevelConfigById(ClientMgr::Instance().CurLevelId());
    // The adjuster judges by this row whether top speed applies, so it must be set before Start
    // asks for a rate.
    HotelLevelAdjuster::SetCurLevelConfig(HotelLevelConfig);
    // The leading colons name the type, which the member of the same name hides here.
    const ::HotelLevelConfig& config = *HotelLevelConfig;

    LastTime = LevelTime = float(config.TimeOut);
    // Bath guests come on a timeline of their own, on top of the usual count: 20 guests and 3 bath
    // entries make 23.
    RemainGuestCount = config.GuestCount + int(config.BathGuestTimeline.size());
    IsCheckInReception = MapBaseController->HasKeyPoint(eScenePointType::ReceptionCheck);
    RoomServiceCeilingCount = config.RoomServiceLimit;
    // The sum over the list: counts of 2, 1 and 3 give 6, and an empty list gives 0.
    AllRoomOrderCount = std::reduce(config.RoomOrderCount.begin(), config.RoomOrderCount.end());
    TheSpecialOrderHandler.SetFirstTime(config.SpecialOrderFirstTime);

    RemainDriveLimit = config.GuestDriveLimit;
    RemainDriveInterval = GetRandomDriveInterval();
    ResetGhostCreateData(0);
    TriggerNextGhostTime = !config.GhostEnterTime.empty();

    CompleteCondition = ConvertToCondition(config.ObjectiveType);
    CompleteTarget = config.ObjectiveValue;
    for (int failType : config.FailType) {
        auto kind = ConvertToFaildCondition(failType);
        // Types that convert to None are dropped, so the list holds only conditions that can be
        // tested.
        if (kind != eFaildConditionType::None) FaildConditions.push_back(kind);
    }
}

// --- The start ------------------------------------------------------------------------------------------------------

void HotelLevelCollection::Start(const std::vector<int>& boosters) {
    ClientMgr& client = ClientMgr::Instance();
    // A repeated call ends here, before anything is charged or reset. The flag is set below ahead
    // of the payment and the story, so it also covers a call made while the story is running.
    if (client.IsInTheGame) return Ferrunkit::DebugUtil::LogError("游戏已经开始，重复调用无效");
    int levelId = client.CurLevelId(), mapId = client.CurMapId();
    client.CheckLevelCahce();
    client.UpgradeModel->CanShowArrive = false;
    client.SetLastFightLevelId(levelId);
    client.IsInTheGame = true;
    client.SetIsPlayANewGameResetDecoFlag(true);

    ReloadData();
    metaData.Clear();
    const auto& unlocked = HotelUnlockModel::Instance();
    IsEnableLike = unlocked.IsEnableLike(mapId);
    IsEnableSmile = unlocked.IsEnableSmile(mapId);
    IsEnableMatchRoom = unlocked.IsEnableMatchRoom(mapId);
    IsEnableVipGuest = unlocked.IsEnableVipGuest(mapId);

    // The guide's own guests are used only if the teacher opens this level and its timeline could
    // be taken up; otherwise the usual timelines are built. The flag also stops the countdown in
    // Tick.
    IsUseTimelineConfig = LevelTeacher::Now().OpensLevel(levelId) && UseGuideTimeline();
    if (!IsUseTimelineConfig) InitGuestTimelines();
    PayEntry(boosters);
    if (HotelLevelConfig->LevelType == LevelType::TopSpeed) {
        if (HotelLevelAdjuster::EmployeeSpeedRate() > 1) ShowStaffHurrying();
    } else {
        UseEndlessBoosters();
    }
    MapBaseController->PointPath->ChangePath(ClosedPassages(*HotelLevelConfig));
    PrepareHud();
    RemainMoreCoinOrder = HotelReputationModel::Instance().GetMoreCoinOrderCnt(levelId);

    Action begin(this, &HotelLevelCollection::GameStart);
    // If there is a story, it calls begin when it ends; if not, the level begins right away.
    // GameStart must run once, so only one of the two may call it.
    if (!LevelScreens::Get().TellStory(levelId, begin)) begin();
}

void HotelLevelCollection::PayEntry(const std::vector<int>& boosters) {
    const ClientMgr& client = ClientMgr::Instance();
    ItemChangeReasonArgs reason(ItemChangeReason::PlayLevel, std::to_string(client.CurLevelId()));
    if (HotelMapUtils::IsMapUseEnergy(client.CurMapId())) HotelEnergyModel::Instance().CostEnergy(1, reason);
    // Each entry costs one item, so a booster listed twice is paid for twice.
    for (int booster : boosters) HotelItemModel::Instance().CostItem(booster, 1, reason);
}

// It is built now and stays hidden until the goal has been announced.
void HotelLevelCollection::PrepareHud() {
    // A reference, so the new display replaces the old one in ClientMgr itself. The old window is
    // closed before another is opened.
    auto& hud = ClientMgr::Instance().HotelGameUIController;
    if (hud) hud->CloseWindowWithinUIMgr(true);
    hud = LevelScreens::Get().OpenHud();
    if (hud) hud->Hide();
    MapBaseController->SetAllowClickAndDoubleClickMap(false);
}

void HotelLevelCollection::GameStart() {
    CommonEvent::DispatchEvent(EventEnum::GAME_START);
    ClientMgr::Instance().OnLevelStart();
    HotelQueuePointManager::Instance().ClearGuests();
    After(SecondsBeforeMapShows, {this, &HotelLevelCollection::ShowMapChanges});
}

void HotelLevelCollection::ShowMapChanges() {
    // The steps are handed on as callbacks: first the background changes, then unlocks and
    // upgrades are shown, and only after both the goal.
    Action showGoal(_delays.get(), [this] { ShowGoal(); });
    MapBaseController->TryShowChangeBgAnima(
        {_delays.get(), [this, showGoal] { MapBaseController->TryShowComponentUnlockAndUpgradeAnima(showGoal); }});
}

void HotelLevelCollection::ShowGoal() {
    // The ladder changes are worked out before the goal is announced but applied in BeginShift, so
    // the callback carries its own copy of them.
    MagicLadderChanges ladders = MapBaseController->GetMagicLaddersChangeList(ClosedPassages(*HotelLevelConfig));
    if (ladders.Any()) Witch::Skill("skill2");
    LevelScreens::Get().AnnounceGoal({_delays.get(), [this, ladders] { BeginShift(ladders); }});
}

// IsStart is set only after the map has really started, because from then on Tick brings guests
// and runs the clock. The guides hear of it last, when the level is already running.
void HotelLevelCollection::BeginShift(const MagicLadderChanges& ladders) {
    _levelStartTime = Ferrunkit::Utils::GetTimeStamp();
    MapBaseController->ChangeMagicLadders(ladders);
    MapBaseController->RealStart();
    IsStart = true;
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::LevelStart, ClientMgr::Instance().CurLevelId());
}

// --- The clock ------------------------------------------------------------------------------------------------------

void HotelLevelCollection::Tick(float seconds) {
    if (IsEnding) return;
    // Paused time still lets the tick go through, with 0 seconds: things are updated but nothing
    // advances.
    if (IsPauseTime) seconds = 0;
    // Facilities are ticked before the test below, so they get their tick before the shift begins
    // and during a pause too.
    TriggerComponentsTick(seconds);
    if (!IsStart || IsPause) return;

    _levelPlayTime += seconds;
    // With the guide's timeline the time left doesn't fall, so a lesson can't run out of time.
    if (!IsUseTimelineConfig) {
        if (!ClientMgr::Instance().Debug_LevelTimeInfinite) LastTime = std::max(0.f, LastTime - seconds);
        LevelPassTime += seconds;
    }
    // The time left is cut off at 0: with 0.01 seconds left, a tick of 0.02 ends the level at
    // once, and no more guests are created or ticked.
    if (LastTime <= 0) return End();
    AutoHintInGame::Tick(seconds);
    if (!CreateAndTriggerEnabel()) return;

    CreateGuestMinInterval -= seconds;
    // Only the timelines are hurried by this rate. At a rate of 1.5 a tick of 0.02 seconds moves
    // them by 0.03, while the least interval between guests and the guests' own ticks take the
    // plain 0.02.
    float step = seconds * HotelLevelAdjuster::TimelineDtRate();
    CreateNormalGuest(step);
    CreateSpecialGuest(step);
    CreateBathGuest(step);
    CreateSkiingGuest(step);
    TheSpecialOrderHandler.Tick(step);
    TriggerGuestsTick(seconds);
    CheckCreateGhost(step);
    CheckCreateSanta();
}

// These two go by place: others may come while one is ticked, and what goes wrong in one doesn't hold up the rest.
void HotelLevelCollection::TriggerComponentsTick(float seconds) {
    float hurried = seconds * HotelLevelAdjuster::ComponentDtRate();
    const auto& facilities = MapBaseController->HotelComponents;
    for (size_t i = 0; i < facilities.size(); ++i) {
        // A copy and not a reference into the list, which may move its entries if it grows during
        // the tick. Facilities that keep their pace get the plain seconds below.
        Ref<HotelBaseComponent> facility = facilities[i];
        if (!facility) continue;
        Guarded("a facility", [&] { facility->Tick(facility->KeepsItsPace() ? seconds : hurried); });
    }
}

void HotelLevelCollection::TriggerGuestsTick(float seconds) {
    // The size is read anew each time round, so a guest added at the end during this pass is
    // ticked in it as well.
    for (size_t i = 0; i < CurrentGuestList.size(); ++i) {
        if (Ref<Guest> guest = CurrentGuestList[i]) Guarded("a guest", [&] { guest->Tick(seconds); });
    }
}

void HotelLevelCollection::SetPaused(bool paused) {
    // While the player is being offered a chance to go on and hasn't given it up, requests to
    // resume are ignored, so nothing can set the level running behind the offer.
    if (!paused && IsBuyingChance && !GiveUpChance) return;
    IsPause = paused;
    Tween::PauseAll(*_delays, paused);
    const ClientMgr& client = ClientMgr::Instance();
    // The waiter, receptionist and musician have different types, so they are turned into
    // employees to share one loop. Those absent from the level are null and skipped.
    for (const Ref<Employee>& employee : {Ref<Employee>(client.Waiter), {client.Receptionist}, {client.Musician}}) {
        if (employee) employee->SetPause(paused);
    }
    if (MapBaseController && paused) MapBaseController->Pause();
    if (MapBaseController && !paused) MapBaseController->Resume();
    for (const Ref<Guest>& guest : CurrentGuestList) {
        if (guest) guest->SetPause(paused);
    }
    // Both flags count, here and in SetTimePaused. If the level resumes while time is still
    // paused, no orders are generated until that pause ends too.
    RoomServiceGenerator::Instance().IsPause = IsPause || IsPauseTime;
    CommonEvent::DispatchEvent(paused ? EventEnum::HotelLevelPause : EventEnum::HotelLevelResume);
}

// Staff, guests and delayed calls are not told about this pause; it works through the 0 seconds
// that Tick passes on.
void HotelLevelCollection::SetTimePaused(bool paused) {
    IsPauseTime = paused;
    RoomServiceGenerator::Instance().IsPause = IsPause || IsPauseTime;
}
