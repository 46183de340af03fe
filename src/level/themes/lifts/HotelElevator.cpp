/*
 * Runs a lift round by round, each stage setting off the next through a tween: up, riders out,
 * others in, down, riders out, and up again if somebody waits. Guests enter a waiting list with
 * the action that is to follow the ride, and LetOut calls it when they have arrived. At the bottom
 * without passengers the chain ends, and Tick starts it anew through CheckElevatorStatus. The
 * tweens go through Keep, so SetPause and StopMoving reach whichever stage is running.
 * ElevatorStart has to come first, since Tick does nothing before Init.
 */
#include "level/themes/lifts/HotelElevator.h"

#include "app/core/DebugUtil.h"
#include "engine/core/AnyOf.h"
#include "engine/motion/Animator.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/themes/pets/GuestPet.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;

constexpr float CabinDoorSeconds = 0.2f;

// --- Its life -------------------------------------------------------------------------------------------------------

void HotelElevator::ElevatorStart() { _start = Routines::Start(DoStart(), nullptr, this); }

Routine HotelElevator::DoStart() {
    co_await EndOfFrame();
    Init();
    // From here Tick runs, a frame before the first ride; the status Moving that Init has set
    // keeps it from starting one of its own.
    _isInited = true;
    co_await NextFrame();
    Operation();
}

void HotelElevator::Init() {
    using enum eScenePointType;
    const HotelMapBaseController& map = *ClientMgr::Instance().MapBaseController;
    _lower = {map.GetKeyPoint(ElvatorDownPoint), map.GetKeyPointPos(ElvatorDownPoint)};
    _upper = {map.GetKeyPoint(ElvatorUpPoint), map.GetKeyPointPos(ElvatorUpPoint)};
    _insidePoints.clear();
    for (auto place : {ElvatorInside1, ElvatorInside2, ElvatorInside3, ElvatorInside4, ElvatorInside5}) {
        SetInsidePoint(place);
    }
    for (Passengers* guests : {&_riders, &_waitingUp, &_waitingDown}) guests->clear();
    _walkingIn.clear();
    _upGuestWaitTime = 0;
    _status = eElevatorStatus::Moving;
    _isPause = false;
    Host().SetLocalPosition({_lower.Place.X, _lower.Place.Y, Host().LocalPosition().Z});
    Host().SetActive(true);
}

void HotelElevator::SetInsidePoint(eScenePointType type) {
    const HotelMapBaseController& map = *ClientMgr::Instance().MapBaseController;
    if (map.HasKeyPoint(type)) _insidePoints.push_back(map.GetKeyPoint(type));
}

// It begins with an empty round.
void HotelElevator::Operation() { MoveToUp(1); }

void HotelElevator::Dispose() {
    // Stopped first, or a start still pending would run Init on a lift already disposed of.
    _start.Stop();
    _isInited = false;
    StopMoving();
}

// Passengers are dropped without their actions being called, while the round itself goes on.
void HotelElevator::OnCleanLevel() {
    for (Passengers* guests : {&_riders, &_waitingUp, &_waitingDown}) guests->clear();
    _upGuestWaitTime = 0;
}

void HotelElevator::Tick(float dt) {
    if (!_isInited || _isPause) return;
    _remainPlaySoundDelay -= dt;
    CheckElevatorStatus(dt);
}

// --- What runs over time --------------------------------------------------------------------------------------------

void HotelElevator::SetPause(bool pause) {
    _isPause = pause;
    for (Tween& tween : _tweens) {
        if (pause) {
            tween.Pause();
        } else {
            tween.Play();
        }
    }
}

void HotelElevator::Keep(Tween tween) {
    // A tween made during a pause must wait as well; SetPause(false) sets it going.
    if (_isPause) tween.Pause();
    std::erase_if(_tweens, [](const Tween& one) { return !one.Running(); });
    _tweens.push_back(tween);
}

void HotelElevator::After(float seconds, Action call, bool realTime) {
    Keep(Tween::Call(seconds, std::move(call), realTime));
}

void HotelElevator::Travel(const Stop& to, float seconds, Ease ease, Action arrived) {
    _status = eElevatorStatus::Moving;
    Keep(Tween::MoveLocal(Host(), to.Place, seconds, {1, 1, 0}).SetEase(ease).OnComplete(std::move(arrived)));
}

void HotelElevator::StopMoving() {
    for (Tween& tween : std::exchange(_tweens, {})) tween.Kill();
}

// --- Passengers -----------------------------------------------------------------------------------------------------

static void Enlist(auto& waiting, Ref<Guest> guest, Action action) {
    auto known = std::ranges::find(waiting, guest, [](auto& passenger) { return passenger.Who; });
    if (known == waiting.end()) return waiting.push_back({guest, std::move(action)});
    known->Next = std::move(action);
}

void HotelElevator::TryAddUpGuest(Ref<Guest> guest, Action action) {
    Enlist(_waitingUp, guest, std::move(action));
    // Counts from the newest guest, so each arrival sets the wait back for all of them.
    _upGuestWaitTime = 0;
    OnAddUpGuest();
}

void HotelElevator::TryAddDownGuest(Ref<Guest> guest, Action action) {
    Enlist(_waitingDown, guest, std::move(action));
    OnAddDownGuest();
}

// A cabin with parts in front of its riders has a child for them.
void HotelElevator::PutInCabin(Guest& guest) {
    Ref<Node> room = Host().Find("Riders");
    guest.Host().SetParent(room ? *room : Host());
    if (guest.IsTakingPetNow()) guest.Pet->ComeToHeel();
}

void HotelElevator::TakeAboard(Passenger passenger) {
    if (!passenger.Who) return;
    PutInCabin(*passenger.Who);
    _riders.push_back(std::move(passenger));
}

void HotelElevator::LetOut(const Passenger& passenger, int point) {
    if (!passenger.Who) return;
    // First the point, then the action, which can then set out from there.
    passenger.Who->SetPoint(point);
    passenger.Next();
}

void HotelElevator::GuestOutOfElevator(int outPoint) {
    for (const Passenger& rider : std::exchange(_riders, {})) LetOut(rider, outPoint);
}

// --- The round ------------------------------------------------------------------------------------------------------

void HotelElevator::CheckElevatorStatus(float dt) {
    // Boarding sets the status to Moving, so the second check then fails; it is met only when
    // guests wait at the top alone, for whom the lift goes up empty.
    if (_status == eElevatorStatus::StopInLower && IsSomeoneNeedUp()) UpGuestsEnterElevator();
    if (_status == eElevatorStatus::StopInLower && IsSomeoneNeedDown()) MoveToUp(1);
    if (IsSomeoneNeedUp()) _upGuestWaitTime += dt;
}

// The ride makes up for the time that they have waited.
void HotelElevator::UpGuestsEnterElevator() {
    constexpr float ShortestRide = 0.2f;
    if (!IsSomeoneNeedUp()) return;
    for (Passenger& guest : std::exchange(_waitingUp, {})) TakeAboard(std::move(guest));
    float waited = std::exchange(_upGuestWaitTime, 0.f);
    // With a trip of 1 second, a wait of 0.5 gives speed 2 and a ride of 0.5 seconds; a wait of 3
    // is held at 1 / 0.2 = 5, a ride of 0.2.
    float speed = TripSeconds / std::max(TripSeconds - waited, ShortestRide);
    if (waited > 0) DebugUtil::Log("客人已等待上行{0}秒，电梯上行速度调整为{1}倍", waited, speed);
    MoveToUp(speed);
}

void HotelElevator::MoveToUp(float speed) {
    Travel(_upper, TripSeconds / speed, Ease::Linear, {this, &HotelElevator::OnArrivedUpPoint});
}

void HotelElevator::OnArrivedUpPoint() {
    _status = eElevatorStatus::StopInUpper;
    // Has to come while the riders are still aboard, since it is silent for an empty cabin.
    CheckTriggerSound();
    if (ElevatorAnimator) ElevatorAnimator->SetTrigger("open");
    After(CabinDoorSeconds, {this, &HotelElevator::ChangeRidersAtTop});
}

void HotelElevator::CheckTriggerSound() {
    constexpr float SoundRest = 5;
    if (!ClientMgr::Instance().IsInTheGame || _remainPlaySoundDelay > 0 || !IsSomeoneInElevator()) return;
    AudioManager::PlaySound("sfx_Level_Elevator");
    _remainPlaySoundDelay = SoundRest;
}

void HotelElevator::ChangeRidersAtTop() {
    constexpr float EmptyStop = 0.5f, BoardingStop = 1.2f;
    GuestOutOfElevator(_upper.Point);
    // Chosen before the list is emptied below, or the stop would always be the short one.
    float stay = IsSomeoneNeedDown() ? BoardingStop : EmptyStop;
    for (const Passenger& guest : std::exchange(_waitingDown, {})) WalkIn(guest);
    After(stay, {this, &HotelElevator::GoToDownPoint});
}

void HotelElevator::WalkIn(const Passenger& passenger) {
    if (!passenger.Who) return;
    auto isInside = [this, passenger] {
        std::erase(_walkingIn, passenger.Who);
        TakeAboard(passenger);
    };
    // Listed before the walk begins, because isInside strikes the guest off again. A walk that
    // can't start counts as arrival.
    _walkingIn.push_back(passenger.Who);
    if (!passenger.Who->MoveTo(GetRandomInsidePoint(), {this, isInside})) isInside();
}

int HotelElevator::GetRandomInsidePoint() const {
    if (_insidePoints.empty()) return _upper.Point;
    return AnyOf(_insidePoints);
}

// The doors stay open for one who is slow.
void HotelElevator::GoToDownPoint() {
    constexpr float HoldSeconds = 0.1f;
    // A guest who vanished on the way would otherwise hold the lift for good.
    std::erase(_walkingIn, nullptr);
    if (!_walkingIn.empty()) return After(HoldSeconds, {this, &HotelElevator::GoToDownPoint});
    PlayCloaseAnimation();
    After(CabinDoorSeconds, {this, &HotelElevator::MoveToDown});
}

void HotelElevator::PlayCloaseAnimation() {
    if (ElevatorAnimator) ElevatorAnimator->SetTrigger("close");
}

void HotelElevator::MoveToDown() {
    constexpr float Hurry = 4;
    // The wait is above zero only while somebody is waiting below; the ride then takes 1 / 4 =
    // 0.25 seconds.
    float speed = _upGuestWaitTime > 0 ? Hurry : 1;
    if (speed == Hurry) DebugUtil::Log("有等待中的上行客人，电梯下行速度调整为{0}倍", speed);
    Travel(_lower, TripSeconds / speed, Ease::Linear, {this, &HotelElevator::OnArrivedDownPoint});
}

void HotelElevator::OnArrivedDownPoint() {
    _status = eElevatorStatus::StopInLower;
    GuestOutOfElevator(_lower.Point);
    // Boards whoever waits within the same call; with nobody there the lift stays at the bottom.
    UpGuestsEnterElevator();
}
