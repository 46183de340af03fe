/*
 * Carries one hotel window through its life: it finds its nodes and makes its pool on waking, then
 * passes frames, pauses, views and level events on to the facilities, parts, guests and staff.
 * Tick is the hub: it follows the screen, takes taps, runs the guides and, unless IsPause is set,
 * moves the level on. RealStart opens a level and OnLevelClean, reached through the game end
 * event, clears it away again. The window's pool also goes into EffectManager, where code without
 * a map at hand can get it.
 */
#include "level/map/HotelMapBaseController.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Particles.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapResController.h"
#include "level/map/MapView.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/AboveLevel.h"
#include "level/run/AutoHintInGame.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "level/themes/figures/RandomGiftComponent.h"
#include "level/themes/vending/VendingMachineComponent.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelMapModel.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;

HotelMapBaseController::HotelMapBaseController() = default;
HotelMapBaseController::~HotelMapBaseController() = default;

// Reads the shared slot that PrivateAwake fills, and throws MissingObject while that is empty. The
// next map to wake puts its own pool there, so fetch the reference anew instead of keeping it from
// map to map.
SimpleScenodePool& HotelMapBaseController::scenodePool() {
    auto& pool = EffectManager::Instance().MapPool;
    if (!pool) throw MissingObject();
    return *pool;
}

// --- The window -----------------------------------------------------------------------------------------------------

void HotelMapBaseController::PrivateAwake() {
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    EffectManager::Instance().MapPool = curScenodePool = std::make_shared<SimpleScenodePool>(Host());

    MapResController = Host().GetOrAdd<HotelMapResController>();
    ResponseRoot = FindObj("ResponseArea");
    GuestRoot = FindObj("Npc");
    MapUILayer = FindObj("Hotel/UILayer");
    EffectRoot = FindObj("Hotel/UILayer/EffectRoot");
    MapUILayer->SetActive(false);
    _view = Host().Add<MapView>();
}

void HotelMapBaseController::AddEventListener() {
    using Map = HotelMapBaseController;
    AddEvent(EventEnum::CLICK_HOTEL_COMPONENT, {this, &Map::OnClickComponent});
    AddEvent(EventEnum::ROOM_USE, {this, &Map::OnRoomUse});
    AddEvent(EventEnum::HOTELCOMPONENT_UPGRADE, {this, &Map::OnUpgrade});
    AddEvent(EventEnum::GAME_END, {this, &Map::OnGameEnd});
    AddEvent(EventEnum::HOTEL_NEEDITEM, {this, &Map::OnNeedItem});
    AddEvent(EventEnum::HOTEL_NEEDAREA, {this, &Map::OnNeedArea});
    AddEvent(EventEnum::ONBuyNodeSuccess, {this, &Map::OnUnlockNode});
}

void HotelMapBaseController::OnOpenWindow(const Args&) {
    _view->Measure();
    // There may be no level collection yet, as it is made in Init, which runs after opening; the
    // guides are then left as they are.
    if (auto level = ClientMgr::Instance().LevelCollection) {
        LevelTeacher::Now().InitGameGuideManager(*level);
    }
}

void HotelMapBaseController::OnDestroy() {
    AudioManager::StopAllSound();
    _parts.clear();
    // Empties this window's own pool, not the one in EffectManager, which may by now belong to a
    // newer map.
    curScenodePool->ClearAll();
    UIWindow::OnDestroy();
}

// --- Going in and out -----------------------------------------------------------------------------------------------

void HotelMapBaseController::ShowStaff(bool show) {
    auto& client = ClientMgr::Instance();
    if (client.Waiter) client.Waiter->Host().SetActive(show);
    if (client.Receptionist) client.Receptionist->Host().SetActive(show);
    Input::Instance().MultiTouch = show;
}

void HotelMapBaseController::InHotelView(Action onEnd) {
    constexpr float ZoomDelay = 0.2f;
    auto& client = ClientMgr::Instance();
    auto& levels = HotelConfigManager::Instance().HotelGlobalConfig->ResetWaiterLevel;
    // In the listed levels the waiter goes back to the spawn point before being shown. With 3 and
    // 7 in the list, level 7 gives a count of 1 and moves the waiter; level 4 gives 0 and doesn't.
    if (client.Waiter && std::ranges::count(levels, client.CurLevelId())) {
        client.Waiter->SetPoint(GetKeyPoint(eScenePointType::SpawnWaiter));
    }
    ShowStaff(true);
    for (auto& part : _parts) part->OnInHotelView();
    _view->Change(true, ZoomDelay, std::move(onEnd));
}

// Mirrors InHotelView: there the staff is shown before the parts are told, here it is hidden
// after, so a part can still work with it in either hook.
void HotelMapBaseController::OutHotelView() {
    Waiter::ReSetInfo(true);
    Receptionist::ReSetInfo(true);
    for (auto& part : _parts) part->OnOutHotelView();
    ShowStaff(false);
    SetToOutView();
}

void HotelMapBaseController::SetToOutView() { _view->ShowOut(); }
void HotelMapBaseController::InViewTween(Action onEnd) { _view->Change(true, 0, std::move(onEnd)); }
void HotelMapBaseController::OutViewTween(Action onEnd) { _view->Change(false, 0, std::move(onEnd)); }

// --- A level --------------------------------------------------------------------------------------------------------

void HotelMapBaseController::RealStart() {
    for (auto& facility : HotelComponents) {
        facility->OnLevelStart();
        if (facility->IsAutoWork()) facility->DoWork(nullptr);
    }
    MapUILayer->SetActive(true);
    if (AutoHintInGame::IsFitLevel()) AutoHintInGame::Start();
}

void HotelMapBaseController::Tick(float seconds) {
    _view->FollowScreen();
    LevelTeacher& guides = LevelTeacher::Now();
    // Worked out once, before guides.Tick can move on to another step, so a frame checks taps at
    // most once: before the guides if this is true, after them if not. While paused, taps get
    // through only if a guide is running whose MakePause is set; otherwise the return below comes
    // first.
    bool takesGuidedTaps =
        guides.IsRunning() && (!IsPause || guides.MakePause);  // by the rules of the step that was seen
    if (takesGuidedTaps) CheckClickEvent();
    guides.Tick();
    if (IsPause) return;

    if (!takesGuidedTaps) CheckClickEvent();
    if (LevelCollection) LevelCollection->Tick(seconds);
    for (auto& part : _parts) part->Tick(seconds);
    // Goes through a reversed copy, because a gift may take itself off RandomGiftsInMap while it
    // ticks, which would upset a loop over the list itself.
    for (auto& gift : std::vector(RandomGiftsInMap.rbegin(), RandomGiftsInMap.rend())) {
        if (gift) gift->Tick(seconds);
    }
}

void HotelMapBaseController::SetPaused(bool paused) {
    IsPause = paused;
    auto tell = paused ? &HotelBaseComponent::Pause : &HotelBaseComponent::Resume;
    for (auto* facilities : {&HotelComponents, &RandomGiftsInMap}) {
        for (auto& facility : *facilities) {
            if (facility) (*facility.*tell)();
        }
    }
    for (auto& part : _parts) part->SetPaused(paused);

    // Resuming sets the speed to 1 whatever it was before, so a different speed given to scenery
    // doesn't outlast a pause.
    float speed = paused ? 0 : 1;
    for (auto& animator : MapResController->AnimatorsInMap) {
        if (animator) animator->Speed = speed;
    }
    for (auto& figure : MapResController->SkeletalFiguresInMap) {
        if (figure) figure->Speed = speed;
    }
    for (auto& particles : Host().GetAll<Particles>()) particles->IsStill = paused;
}

void HotelMapBaseController::OnGameEnd(const BaseEvent& event) {
    if (event.Get<bool>()) HotelMapModel::Instance().TryDownloadLastestNextMap();
    AutoHintInGame::Stop();
    OnLevelClean();
}

void HotelMapBaseController::OnLevelClean() {
    // Guests go first, while the facilities still have their level state; Reset and the clearing
    // of _guests then follow.
    AllGuestsForceToExit();
    for (auto& facility : HotelComponents) facility->Reset();
    _guests.clear();
    SelectGuest = nullptr;
    MapUILayer->SetActive(false);

    for (auto& part : _parts) part->OnLevelClean();
    RandomGiftComponent::RecycleAll();
    // The exchange lowers the flag as it reads it, so one request reloads the configs once, after
    // the level has been cleared.
    if (std::exchange(WorldConfigModel::Instance().NeedReloadMapConfig, false)) {
        HotelConfigManager::Instance().InitMapConfigs(ClientMgr::Instance().CurMapId());
    }
}

static bool IsCallingForService(const Ref<Guest>& guest) {
    using enum GuestServiceState;
    constexpr GuestServiceState Calls[] = {CallService, CallRestZoneService, CallParkingService, CallLoverZoneService};
    return guest && std::ranges::count(Calls, guest->Status);
}

static bool AwaitsBroom(const Ref<HotelBaseComponent>& holder) {
    eCanWorkReason answer = holder->CanWork(nullptr);
    return answer == eCanWorkReason::OK || answer == eCanWorkReason::DependComponentNotService;
}

// The cast's result is used unchecked, so pass only facilities of the VendingMachine type, as
// IsHaveNothingToDo does.
static bool LacksWantedGoods(const Ref<HotelBaseComponent>& machine) {
    return machine->As<VendingMachineComponent>()->IsNoGuestNeedItemNow();
}

bool HotelMapBaseController::IsHaveNothingToDo() const {
    if (!ClientMgr::Instance().IsLevelOrderAccelerate) return false;
    if (std::ranges::any_of(AllGuestsInMap, IsCallingForService)) return false;
    if (std::ranges::any_of(GetComponentsByType(eHotelComponentType::VendingMachine), LacksWantedGoods)) return false;
    auto broomHolders = GetComponentsByType(eHotelComponentType::BroomHolder);
    if (std::ranges::any_of(broomHolders, AwaitsBroom)) return false;

    bool othersClean = ClientMgr::Instance().CleanerRobot || !broomHolders.empty();
    if (othersClean || GetCanCleanRoomNum() == 0) return true;
    // Dirty rooms are left to the player here, so there is nothing to do only if the free rooms
    // suffice for those queuing and those still to come. With 2 queuing and 3 remaining, 5 free
    // rooms give true and 4 give false.
    return FreeRoomNow() >= LevelCollection->CheckInQueueCount() + LevelCollection->RemainGuestCount;
}

// --- What others tell -----------------------------------------------------------------------------------------------

void HotelMapBaseController::OnClickComponent(const BaseEvent& event) {
    if (auto facility = event.Get<Facility>()) DebugUtil::Log("Click Component:{0}", facility->Host().Name);
}

void HotelMapBaseController::OnRoomUse(const BaseEvent& event) {
    if (auto room = event.Get<Facility>()) DebugUtil::Log("使用:{0}", room->Host().Name);
    HideRoomCanUse();
}

// Every facility that can output the item plays its hint, not just the first found; OnNeedArea
// below reaches a single one.
void HotelMapBaseController::OnNeedItem(const BaseEvent& event) {
    for (auto& facility : HotelComponents) {
        if (facility->Output().First(&HotelItemData::ItemId, event.Get<int>())) facility->PlayHint();
    }
}

void HotelMapBaseController::OnNeedArea(const BaseEvent& event) {
    if (auto facility = GetComponentByAreaID(event.Get<int>())) facility->PlayHint();
}
