/*
 * Plays out what a guest does at the places where it stays for a while: rest zone, lovers' table,
 * stage, fountain, slot machines and club. Most parts start with a walk whose arrival callback
 * seats the guest or reports it to the level, after which a service, a delayed call or a countdown
 * moves it on. The rest and lovers' zones share SpecialTimeline and ReturnToZone, which tells them
 * apart by _loverZone. The stage leads back to the room and the slot machines to check-out.
 */
#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/ClubCenterComponent.h"
#include "level/rooms/SpaceChairComponent.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/spots/HotelGuestComponent.h"
#include "level/spots/HotelRestZoneComponent.h"
#include "level/spots/SlotComponent.h"
#include "level/themes/lovers/LoveEffect.h"
#include "level/themes/lovers/LoverComponent.h"
#include "level/themes/stage/StageComponent.h"
#include "player/HotelUtils.h"
#include "ui/figures/OssaController.h"

using Ferrunkit::DebugUtil;

// The pause between leaving the sitting animation and walking off, used in PlaySlotTimeOut.
constexpr float GetOffStoolSeconds = 0.833f;

// --- Zones ----------------------------------------------------------------------------------------------------------

void Guest::EnterToRestZone() {
    CommonEvent::DispatchEvent(EventEnum::GUEST_ENTER, this);
    Status = State::GoToCheckIn;
    auto zone = MapBaseController()->GetComponentByAreaID(SpecialTimeline->Destination);
    // Null covers both an unknown area and an area of another kind, so one test below is enough.
    _restZone = zone ? zone->As<HotelRestZoneComponent>() : nullptr;
    if (!_restZone) {
        return DebugUtil::LogError("通过特殊客人目标点获取休息区组件失败，特殊客人目标点：{0}",
                                   SpecialTimeline->Destination);
    }
    WalkTo(_restZone->PointNodeID(), {this, &Guest::SitInRestZone});
}

void Guest::SitInRestZone() {
    _restZone->SetGuest(this);
    ReturnToZone();
    // The side of the zone's key point decides the facing: a guest at X 2 with the point at X 5
    // passes true, one at X 8 passes false.
    Turn(Host().LocalPosition().X < MapBaseController()->GetKeyPointPos(eScenePointType::RestZone).X);
    CommonEvent::DispatchEvent(EventEnum::GUEST_ARRIVED_REST_ZONE, this);
}

void Guest::DoCallRestZoneService() {
    FinishService();
    Status = State::DoneRestZoneService;
    Eat();
    // The food stays until this call, as ReturnToZone hides it and puts back the waiting state and
    // animation.
    DelayedCall(EnjoySeconds, {this, &Guest::ReturnToZone});
    // The turn is released at once and not after the meal, so the next guest can order while this
    // one is still eating.
    EndZoneCall();
}

// Where the guests of the zone take turns, it is the next one's.
void Guest::EndZoneCall() { LevelCollection().TheSpecialOrderHandler.IsCalling = false; }

void Guest::ReturnToZone() {
    HideFood();
    Status = _loverZone ? State::InLoverZone : State::InRestZone;
    ChangeAnimation(SpecialTimeline->GuestAction);
}

void Guest::EnterToLoverZone() {
    CommonEvent::DispatchEvent(EventEnum::GUEST_ENTER, this);
    Status = State::GoToCheckIn;
    auto zone = MapBaseController()->GetComponentByAreaID(SpecialTimeline->Destination);
    // The component is checked before _loverZone is set, because the later steps cast and use it
    // without a test.
    if (!zone || !zone->As<LoverComponent>()) {
        return DebugUtil::LogError("通过特殊客人目标点获取情侣区组件失败，特殊客人目标点：{0}",
                                   SpecialTimeline->Destination);
    }
    SetLoverEffect(true);
    _loverZone = zone;
    WalkTo(zone->PointNodeID(), {this, &Guest::ArriveAtLoverZone});
}

void Guest::ArriveAtLoverZone() {
    constexpr float HeartSeconds = 2;
    // The hearts have shown since the guest entered and go out two seconds after it arrives,
    // however long the walk was.
    DelayedCall(HeartSeconds, {this, [this] { SetLoverEffect(false); }});
    _loverZone->As<LoverComponent>()->SetGuest(this);
}

void Guest::SetLoverEffect(bool visible) { ShowLoveEffect(Host(), visible); }

// The state remains GoToCheckIn during this walk and changes in SitAtLoverTable, which is how
// RejoiceAtLoverTable knows that the guest isn't seated.
void Guest::TakeLoverSeat(int point) { WalkTo(point, {this, &Guest::SitAtLoverTable}); }

void Guest::SitAtLoverTable() {
    Turn(Host().LocalPosition().X < MapBaseController()->GetPointPosById(_loverZone->PointNodeID()).X);
    ReturnToZone();
}

// Who was served goes on by the clock: the joy of the next order may cut this one short.
void Guest::RejoiceAtLoverTable(bool wasServed) {
    if (Status == State::GoToCheckIn) return;  // it isn't seated
    ChangeAnimation("sit_happy", false, {this, [this] { ChangeAnimation(SpecialTimeline->GuestAction); }});
    // The one who wasn't served just plays the animation; its state, perhaps an order of its own,
    // must stay untouched.
    if (!wasServed) return;
    DelayedCall(ossaController->GetAnimationDuration("sit_happy"), {this, [this] { Status = State::InLoverZone; }});
}

void Guest::DoCallLoverZoneService() {
    Ref<LoverComponent> table = _loverZone->As<LoverComponent>();
    // The dish goes on the table before FinishService closes the order that the sprite belongs to.
    if (NeedServiceItem && _serviceSprite) table->SetItemOnTable(_serviceSprite);
    FinishService();
    table->OnDoneService(*this);
}

// --- The stage ------------------------------------------------------------------------------------------------------

void Guest::ToStagePoint() {
    Status = State::ToWatchShow;
    WalkTo(eScenePointType::StageQueue1, {this, &Guest::JoinAudience});
}

void Guest::JoinAudience() {
    auto map = MapBaseController();
    if (!map->Stage) {
        DebugUtil::LogError("guest {0} has come for a show, and the map has no stage", ID);
        // Without a stage the visit ends at once, so the guest goes on to its room and doesn't
        // wait for a show that can't come.
        return LeaveStage();
    }
    // The hint comes from the guest at the head of the queue, and just while no show is running;
    // those behind it join silently.
    bool isFirst = CurrentPoint == map->GetKeyPoint(eScenePointType::StageQueue1);
    if (isFirst && map->Stage->Status() != eStageStatus::InShowTime) HintStageRequest(map->Stage->GetCurShowSprite());
    LevelCollection().OnGuestArrivedStage(*this);
}

void Guest::WatchingShow() {
    Status = State::WatchingShow;
    const List<float>& range = GroupConfig->WatchDuration;
    // With a range of 4 and 7 the guest watches for a random time between them. A list with fewer
    // than two values gives one second, even if it holds a single value.
    DelayedCall(range.size() > 1 ? Random::Instance().Range(range[0], range[1]) : 1, {this, &Guest::PayForShow});
}

void Guest::PayForShow() {
    int level = MapBaseController()->Stage->Level();
    // The price belongs to the tool id kept since the trip began, at the stage's present level. If
    // Cost[0] is 20 and ExtraMoney is 2, 40 is shown. Without a price the guest still cheers and
    // leaves when the animation ends.
    auto show = HotelConfigManager::Instance().GetUpgradeConfigByIDAndLevel(CurSpecialServiceToolId, level);
    if (show && !show->Cost.empty()) ShowMoney(show->Cost[0] * int(LevelCollection().ExtraMoney));
    ChangeAnimation("happy", false, {this, &Guest::LeaveStage});
}

void Guest::LeaveStage() {
    // Clearing comes after PayForShow, which still needs the tool id. The stored trigger isn't
    // consulted: from the stage the guest goes to its room.
    CurSpecialServiceToolId = 0;
    CurSpecialServiceTriggerType = Trigger::None;
    LastSpecialServiceType = SpecialServiceType::None;
    Status = State::WatchedSow;
    LevelCollection().OnGuestExitStage(*this);
    MoveToRoomAfterCheckIn();
}

// --- The fountain ---------------------------------------------------------------------------------------------------

void Guest::ToFountainPoint() {
    Status = State::NeedFountainCooling;
    WalkTo(eScenePointType::FountainQueue1, {this, &Guest::SitAtFountain});
}

void Guest::SitAtFountain() {
    // Filling the time on arrival is what starts the cooling; until then Cooling returns at its
    // first line.
    RemainCoolingTime = GroupConfig->HotDuration;
    SetHotTime();
    LevelCollection().OnGuestArrivedFountain(*this);
    DebugUtil::Log("客人ID={0}，AvatarName={1},到达喷泉降温区，需要降温{2}秒", ID, AvatarName, RemainCoolingTime);
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::GuestArriveFountain, ID);
}

void Guest::Cooling(float dt) {
    if (RemainCoolingTime <= 0) return;
    // The time stops at exactly 0: with 0.1 left and a step of 0.25 it becomes 0, not -0.15. The
    // lines below the next check then run once, as later calls return at the top.
    RemainCoolingTime = std::max(0.f, RemainCoolingTime - dt);
    SetHotTime();
    if (RemainCoolingTime > 0) return;
    Status = State::DoneFountainCooling;
    DebugUtil::Log("客人ID={0}，AvatarName={1},喷泉降温完成", ID, AvatarName);
    ossaController->SetNormalEffect();
}

// --- Slot machines --------------------------------------------------------------------------------------------------

// A free machine fetches it from there.
void Guest::ToSlotPoint() {
    WalkTo(eScenePointType::SlotQueue1, {this, [this] { LevelCollection().OnGuestArrivedSlotQueue(*this); }});
}

void Guest::CallSlotService(Ref<SlotComponent> machine) {
    Turn(Host().LocalPosition().X < 0);
    Status = State::CallSlotService;
    if (!machine) return;
    // Kept for the whole stay at the machine, since PlaySlot, DoCallSlotService and
    // LeaveSlotMachine work with it. Further rounds come through here again from PlaySlotTimeOut.
    _slotMachine = machine;
    SetSpecailOrderState(false, true);
    StartTime(HotelConfigManager::Instance().GetToolsAreaIconById(machine->ID()), float(machine->Patience()));
    ChangeAnimation("signal", false, {this, &Guest::Idle});
    LevelCollection().OnCallSlotService(*this);
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::CallSlotService);
}

void Guest::DoCallSlotService() {
    FinishService();
    RemainPlaySlotTime = _slotMachine->TimeLast();
    ChangeAnimation("b_sit");
    // PlaySlot ignores a time of 0, so a machine without playing time would hold the guest
    // forever; the delayed call ends the round instead.
    if (RemainPlaySlotTime <= 0) DelayedCall(0, {this, [this] { PlaySlotTimeOut(_slotMachine); }});
}

void Guest::PlaySlot(float dt) {
    if (RemainPlaySlotTime <= 0) return;
    RemainPlaySlotTime = std::max(0.f, RemainPlaySlotTime - dt);
    // Comparing with 0 is exact here because std::max yields 0 itself when the time runs out.
    if (RemainPlaySlotTime == 0) PlaySlotTimeOut(_slotMachine);
}

void Guest::PlaySlotTimeOut(Ref<SlotComponent> machine) {
    // Rounds left over mean a new call at the same machine, without giving up the seat or queueing
    // again.
    if (RemainSlotCount > 0 && machine) {
        machine->OnCallAgain();
        return CallSlotService(machine);
    }
    // A guest that isn't sitting can leave at once; a seated one first goes idle and gets time to
    // step down.
    if (!CAnimationName.starts_with("b_sit")) return LeaveSlotMachine();
    Idle();
    DelayedCall(GetOffStoolSeconds, {this, &Guest::LeaveSlotMachine});
}

void Guest::LeaveSlotMachine() {
    // The exchange empties the member first, so the machine hears of the exit once even if this
    // runs again.
    if (auto machine = std::exchange(_slotMachine, nullptr)) machine->OnGuestExit();
    GoToCheckOutPoint();
}

// --- The club -------------------------------------------------------------------------------------------------------

void Guest::ToSpaceClubCenter() {
    auto& club = MapBaseController()->ClubCenter;
    Ref<SpaceChairComponent> chair = club ? club->GetNobodySpaceChair() : nullptr;
    if (!chair) {
        DebugUtil::LogError("guest {0} has come for the club, which has no chair for it", ID);
        // Both ways through this method take the guest off the remaining count once: here when
        // there is no chair, otherwise on arrival.
        LevelCollection().ChangeRemainGuestCount(-1, true);
        return ToExitPoint();
    }
    Status = State::GoToSpaceClubCenter;
    // The chair is reserved before the walk, so that it isn't offered to another guest on the way.
    chair->ReserveSeat(this);
    auto arrive = [this, chair] {
        LevelCollection().ChangeRemainGuestCount(-1, true);
        chair->OnGuestArrived(this);
    };
    WalkTo(chair->ShadowNodeId(), {this, arrive});
}

void Guest::CallCleanSpaceChair() {
    auto& club = MapBaseController()->ClubCenter;
    // The picture and the patience come from the club, not from the single chair; without a club
    // no clock starts.
    if (club) StartTime(HotelUtils::GetMapSprite(club->ToolServiceIconName()), float(club->Patience()));
}

void Guest::DoCheckInClubCenter() {
    if (!TheSpaceChair) return;  // it has given up waiting
    FinishService();
    SetInSpaceChair();
}
