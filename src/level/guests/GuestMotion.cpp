/*
 * Moves the guest from point to point and picks the animation for what it is doing. WalkTo gets a
 * seated guest up and starts the walk, which goes through OnWalkBegin, BeforeHop and OnWalkEnd;
 * the first two also find its place in a line. _waitingPlace keeps those apart who wait on one
 * point. The Get...AniName methods choose a name by the guest's state, an empty one meaning that
 * the present pose is kept. ChangeAnimation plays the name, with the sitting down or standing up
 * that must come before it.
 */
#include "app/core/DebugUtil.h"
#include "level/guests/Guest.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/rooms/HotSpringComponent.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/themes/pets/GuestPet.h"
#include "level/vehicles/HotelCar.h"
#include "ui/figures/OssaController.h"

using Ferrunkit::DebugUtil;

constexpr float StrideSpeed = 80;  // at which its walk plays as it is drawn
constexpr float WaitingStep = 46;  // between those who wait on one point
constexpr Vec2 LeadReach{62, -6};  // where its dog walks
constexpr int SnowboardItemId = 207, SkisItemId = 208;
// The index is the patience left: 1 gives "upset2", 2 gives "upset1". The empty name at 0 plays
// nothing.
constexpr const char* PatiencePoses[Guest::MaxPatience + 1] = {"", "upset2", "upset1", "idle"};

// A way to sit, and how one gets into it and out of it. What is played while sitting so begins with its name.
struct SeatedPose {
    const char *Name, *Down, *Up;
};

// "sitdown" counts as "sit" too, while "b_sit" doesn't begin with "sit", so the entries can't be
// mistaken for one another. Null means that the animation is not a seated one.
static const SeatedPose* FindSeatedPose(const std::string& animation) {
    static constexpr SeatedPose Poses[] = {{"sit", "sitdown", "standup"},
                                           {"b_sit", "b_sitdown", "b_standup"},
                                           {"japan_sit", "japan_sitdown", "japan_standup"}};
    for (const SeatedPose& pose : Poses) {
        if (animation.starts_with(pose.Name)) return &pose;
    }
    return nullptr;
}

// --- Walking --------------------------------------------------------------------------------------------------------

// Where a map has no way to somewhere, that is logged and the guest does on the spot what it would have done there.
void Guest::WalkTo(eScenePointType keyPoint, Action arrived, bool ignoreQueue) {
    OnceStanding([=, this] {
        if (!MoveTo(keyPoint, arrived, ignoreQueue)) DelayedCall(0, arrived);
    });
}

void Guest::WalkTo(int point, Action arrived, MapPointQueueType queue) {
    OnceStanding([=, this] {
        if (!MoveTo(point, arrived, queue)) DelayedCall(0, arrived);
    });
}

// One who sits gets up first, unless it is to drive.
void Guest::OnceStanding(Action setOff) {
    const SeatedPose* pose = FindSeatedPose(CAnimationName);
    if (!pose || FindSeatedPose(GetRunAniName())) return setOff();
    PlayAnimation(pose->Up, false);
    // The duration is read after PlayAnimation, so it is that of standing up, and setOff waits
    // until this is over.
    DelayedCall(ossaController->CurrentDuration(), std::move(setOff));
}

// The old waiting place and the old line are left before a new place is sought. The result is End
// where the target is the current point, with the callback already called here, Arrive where the
// place it would get is the one it stands on, and GoOn otherwise.
Guest::Course Guest::OnWalkBegin(Walk& walk) {
    if (CurrentPoint == walk.Target) {
        DebugUtil::LogError("特别注意：调用客人MoveTo方法时，当前点与目前点相同，客人ID={0}，点ID={1}", ID,
                            walk.Target);
        walk.CallBack();
        return Course::End;
    }
    StopHop();
    LeaveWaitingPlace();
    HotelQueuePointManager& queues = HotelQueuePointManager::Instance();
    if (InQueueTypeNow != MapPointQueueType::None) queues.RemoveGuestFromQueue(InQueueTypeNow, this);
    walk.IsInSameQueueNow = InQueueTypeNow == walk.Queue;

    if (!queues.IsPointInQueue(walk.Queue, CurrentPoint) || FindPlaceInQueue(walk) != CurrentPoint) return Course::GoOn;
    queues.SetGuestInQueue(walk.Queue, CurrentPoint, this);
    SetPoint(CurrentPoint);
    return Course::Arrive;
}

// A newcomer to a line that moves up stands behind the last one in it. 0: there is no place.
int Guest::FindPlaceInQueue(const Walk& walk) const {
    HotelQueuePointManager& queues = HotelQueuePointManager::Instance();
    // One who is already in the line, or comes to a line that doesn't move up, is given a place
    // from the head.
    bool takesFirstFree = walk.IsInSameQueueNow || !queues.IsWantMoveInQueue(walk.Queue);
    const QueuePointInfo* place = takesFirstFree ? queues.GetUseablePointFromQueueHead(walk.Queue)
                                                 : queues.GetUseablePointFromQueueTail(walk.Queue);
    return place ? place->PointId : 0;
}

Guest::Course Guest::BeforeHop(Walk& walk) {
    // Only the walk that belongs to the forced leaving may go on. One begun for anything else ends
    // before its next hop.
    if (IsForceExiting && Status != State::ForceExiting) {
        DebugUtil::LogError("强制离场状态中：客人ID{0},{1},{2},InQueueTypeNow={3}的MoveTo被中断", ID, AvatarName,
                            Host().Name, int(InQueueTypeNow));
        return Course::End;
    }
    EnterSegment(walk.NextPoint(), {.Escalator = 1.2f, .SeaPipeline = 2.2f});

    // It leaves its path where that touches its line, and goes straight to its place.
    HotelQueuePointManager& queues = HotelQueuePointManager::Instance();
    bool isAtQueue =
        queues.IsPointInQueue(walk.Queue, CurrentPoint) || queues.IsPointInQueue(walk.Queue, walk.NextPoint());
    // 0 stands both for not being at the line and for finding no place in it. Either way the guest
    // keeps to its path and looks again before the next hop.
    if (int place = isAtQueue ? FindPlaceInQueue(walk) : 0) {
        queues.SetGuestInQueue(walk.Queue, place, this);
        if (place == CurrentPoint) {
            SetPoint(place);
            return Course::Arrive;
        }
        // The path is cut first, as StayBehindOthers takes the waiting place from
        // walk.NextPoint().
        walk.EndAt(place);
        StayBehindOthers(walk);
        return Course::GoOn;
    }

    if (walk.IsLastHop()) StayBehindOthers(walk);
    StopIfWaylaid(walk);
    // Points that are merely passed don't count, except for one forced out, who may go by the
    // room's point without stopping there.
    if (walk.IsLastHop() || IsForceExiting) ChangeInHotSpringState(walk.NextPoint());
    return Course::GoOn;
}

// A spot without a line, and the last place of a full one, are for several. Seats can't be stood behind.
void Guest::StayBehindOthers(Walk& walk) {
    if (walk.Queue == MapPointQueueType::None || walk.Queue == MapPointQueueType::FountainQueue) return;

    auto waitsThere = [this](const Ref<Guest>& other) {
        return other && other.Get() != this && other->_waitingPlace == _waitingPlace;
    };
    // Takes the first step that nobody holds: with others at 0 and 1 the guest gets 2 and stops 2
    // * 46 = 92 short of the point.
    _waitingPlace = {walk.NextPoint()};
    while (std::ranges::any_of(MapBaseController()->AllGuestsInMap, waitsThere)) ++_waitingPlace.StepsBehind;
    walk.StopShort = WaitingStep * float(_waitingPlace.StepsBehind);
}

void Guest::LeaveWaitingPlace() {
    // The guest's own place is emptied first, so the loop passes over it. When the one at step 1
    // leaves a row of 0, 1 and 2, the last becomes 1 and the first stays.
    WaitingPlace left = std::exchange(_waitingPlace, {});
    if (!left.Point) return;
    for (const Ref<Guest>& other : MapBaseController()->AllGuestsInMap) {
        if (!other || other->_waitingPlace.Point != left.Point) continue;
        if (other->_waitingPlace.StepsBehind > left.StepsBehind) other->StepUp();
    }
}

// The count goes down before it is used: from step 2 to 1 the distance shrinks from 92 to 46.
void Guest::StepUp() { StopCloser(WaitingStep * float(--_waitingPlace.StepsBehind), InQueueTypeNow); }

// For its line and its next way it is on that point all the same.
void Guest::OnStopShort(const Walk& walk) { SetPoint(walk.Path.back(), false); }

void Guest::OnWalkEnd(const Walk& walk) {
    if (walk.Queue == MapPointQueueType::None) return;
    Turn(HotelQueuePointManager::Instance().IsNeedTurn(walk.Queue, CurrentPoint));
    if (!IsTimeStart() || UseMiniTimer()) SetNeedsIndicatorSibling(false);
}

void Guest::AfterWalk(const Walk&) { HotelGuideGameEvent::Send(HotelGGEventTypeEnum::GuestArrival, CurrentPoint); }

void Guest::ChangeInHotSpringState(int nextPointId) {
    if (!IsHotSpringGuest || !Room || !Room->TheHotSpring) return;
    // The room's own point is out of the water and the shadow node is in it; other points leave
    // the state as it was. Animation names and the height of the bubble depend on it.
    if (nextPointId == Room->PointNodeID()) IsInHotSpring = false;
    if (nextPointId == Room->TheHotSpring->ShadowNodeId()) IsInHotSpring = true;
    if (_hotSpringEffect) _hotSpringEffect->SetActive(IsInHotSpring);
}

void Guest::OnPauseChange(bool paused) {
    if (IsTakingPetNow()) Pet->SetPause(paused);
    if (GuestCar) GuestCar->SetPause(paused);
    if (KiteOssa && paused) KiteOssa->Pause();
    if (KiteOssa && !paused) KiteOssa->Resume();
}

// --- Facing ---------------------------------------------------------------------------------------------------------

void Guest::Turn(bool needTurnRight) {
    Character::Turn(needTurnRight);
    float side = needTurnRight ? -1 : 1;
    if (_hat) _hat->Host().SetLocalScale({side, 1, 1});
    if (IsTakingPetNow() && _petCatRoot && _petDogRoot) {
        _petCatRoot->SetLocalScale({side, 1, 1});
        _petDogRoot->SetLocalScale({side, 1, 1});
        // The dog changes sides with the guest: at X 62 when turned right, at -62 when turned
        // left.
        _petDogRoot->SetAnchoredPosition({-LeadReach.X * side, LeadReach.Y});
    }
    if (KiteOssa) {
        KiteOssa->FlipX(needTurnRight);
        KiteOssa->Host().SetLocalPosition({needTurnRight ? -115.f : -20.f, 0});
    }
}

void Guest::ReviseOrientation() {
    HotelQueuePointManager& queues = HotelQueuePointManager::Instance();
    // One who walks to a line is turned by OnWalkEnd when it gets there, so this is for those who
    // already stand in theirs.
    if (IsMoveing || !queues.IsPointInQueue(InQueueTypeNow, CurrentPoint)) return;
    Turn(queues.IsNeedTurn(InQueueTypeNow, CurrentPoint));
}

void Guest::SyncOssaPos(Ref<Node> object, const std::string& bone) {
    if (ossaController && object) ossaController->SyncPos(object, bone);
}

// --- Which animation ------------------------------------------------------------------------------------------------

float Guest::MoveTimeScale() const { return CurrentSpeed / StrideSpeed; }

bool Guest::StaysSeated() const {
    return (IsSpaceVisitGuest() || CarDriveNow || (Room && Room->IsDiningChair())) && CAnimationName.starts_with("sit");
}

std::string Guest::GetRunAniName() {
    // These stand on their boards anyway, and keep them on when they are carried.
    if (IsSkiingGuest() && CalledVendingItemId == SkisItemId) return "walk_doubleboard";
    if (IsSkiingGuest() && CalledVendingItemId == SnowboardItemId) return "walk_singleboard";
    // The first match wins, so the order of these checks is a ranking: an angry guest with its pet
    // still gets the pet's walk.
    if (IsOnEscalator || IsInSeaPipline) return GetIdleAniName();
    if (IsInSpacePipeline) return "agravity";
    bool drives =
        Status == State::ToParking || Status == State::DriveExit || (Status == State::ForceExiting && GuestCar);
    // A seated name also tells OnceStanding that the guest needn't get up before it sets off.
    if (drives) return "sit";
    if (Status == State::NeedFountainCooling) return "walk_hot";
    if (IsInHotSpring) return "hot_spring";
    if (IsTakingPetNow()) return Pet->TheType == PetType::Cat ? "walk_cat" : "walk_dog";
    if (IsNeedsLuggage() || IsFinishLuggage()) return "walk_without_bag";
    if (FearValue > 0) return "walk_fear";
    return IsAngry ? "walk_angry" : "walk";
}

std::string Guest::GetIdleAniName() {
    if (IsInSpacePipeline) return "agravity";
    if (IsNeedCooling || Status == State::CallParkingService) return "sit";
    if (StaysSeated()) return "";
    if (IsInHotSpring) return "hot_spring";
    if (IsTakingPetNow()) return Pet->TheType == PetType::Cat ? "idle_cat" : "idle_dog";
    if (IsNeedsLuggage() || IsFinishLuggage()) return "idle_without_bag";
    if (FearValue > 0) return "fear";
    // With the timer running and a patience of 2 this is "upset1". Full patience goes on to the
    // last line, where only anger counts.
    if (IsTimeStart() && CurPatience() < MaxPatience) return PatiencePoses[CurPatience()];
    return IsAngry ? "upset1" : "idle";
}

std::string Guest::GetHappyAniName() {
    if (IsInHotSpring) return "hot_spring_happy";
    return StaysSeated() ? "" : Character::GetHappyAniName();
}

std::string Guest::GetAngryAniName() {
    if (IsInHotSpring) return "hot_spring";
    return StaysSeated() ? "" : "angry";
}

std::string Guest::GetPatienceAnimation(int patience) {
    bool sits = CAnimationName.starts_with("sit") || CAnimationName.starts_with("b_sit");
    if (sits || IsInHotSpring || Status == State::CallParkingService || Status == State::CallLoverZoneService)
        return "";
    if (FearValue > 0) return GetIdleAniName();
    return patience > 0 && patience <= MaxPatience ? PatiencePoses[patience] : "";
}

// --- Playing it -----------------------------------------------------------------------------------------------------

void Guest::ChangeAnimation(const std::string& name, bool loop, Action callback, float duration, float timeScale) {
    // With a pet only the names made for it get through. "angry" is skipped, and the callback runs
    // at once so that whatever waits for it goes on.
    bool handsAreFull = IsTakingPetNow() && !name.starts_with("idle_") && !name.starts_with("walk_");
    if (name.empty() || handsAreFull) return callback();
    // "walk_dog" makes the dog follow, "idle_dog" ends that.
    if (name.ends_with("_dog") && Pet) Pet->FollowGuest(name == "walk_dog");

    const SeatedPose *from = FindSeatedPose(CAnimationName), *to = FindSeatedPose(name);
    bool isSittingDown = to && CAnimationName == to->Down;
    // Equal poses, or none on both sides, need nothing in between. One still driving in isn't made
    // to stand up either.
    if (!isSittingDown && (from == to || (!to && Status == State::ToParking))) {
        PlayAnimation(name, loop, std::move(callback), duration, timeScale);
        return;
    }
    // From "idle" to "sit" this plays "sitdown" and then "sit"; from "sit" to "idle" it plays
    // "standup" and then "idle".
    _afterPoseChange = [=, this] { PlayAnimation(name, loop, callback, duration, timeScale); };
    // The way down is already playing, and its goOn runs what was stored last, so replacing that
    // is enough.
    if (isSittingDown) return;
    // The member is emptied before the call, so a pose change stored during it isn't lost.
    Action goOn{this, [this] { std::exchange(_afterPoseChange, nullptr)(); }};
    PlayAnimation(to ? to->Down : from->Up, false, std::move(goOn), 0, timeScale);
}

// How it feels shows only while it stands: one who moves up in its line goes on walking.
void Guest::React(const std::string& animation, bool loop, Action callback) {
    // The empty name makes ChangeAnimation run the callback at once, so one who walks isn't held
    // up by a reaction it doesn't show.
    ChangeAnimation(IsMoveing ? "" : animation, loop, std::move(callback));
}
