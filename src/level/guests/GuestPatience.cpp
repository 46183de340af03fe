/*
 * Runs a guest's waiting, from the start of its timer to the moment when it gives up. TickPatience
 * passes time to the PatienceTimer and ends the wait at zero, while OnPatienceChange turns lost
 * patience into animations, a sigh and a missed smile. Guests further back in a line wait on a
 * mini timer, and SetUseMiniTimer catches up on what was put off when they move to the front. The
 * last part keeps the fear of crying ghosts, which changes how the guest stands and walks.
 */
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/guests/PatienceTimer.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/GuestManager.h"
#include "level/orders/OrderAttrManager.h"
#include "level/run/HotelLevelCollection.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "player/HotelUtils.h"

constexpr float QuickReleaseDelay = 0.8f;

// A guest without a timer counts as fully patient.
int Guest::CurPatience() const { return _timer ? _timer->Patience() : MaxPatience; }

const std::vector<float>& Guest::PatienceList() const { return _timer->PatienceList; }

bool Guest::IsTimeStart() const { return _timer && _timer->IsRunning(); }

bool Guest::UseMiniTimer() const { return _timer && _timer->IsMini(); }

// Needs a timer, as PatienceList does; the other short queries here also answer for a guest
// without one.
void Guest::ChangePatience(int patience) { _timer->ChangePatience(patience); }

void Guest::HideTimer() {
    if (_timer) _timer->HideTimers();
}

// --- Starting and stopping ------------------------------------------------------------------------------------------

void Guest::StartTime(const SpritePtr& wish, float extraSeconds) {
    // Only its first wait may begin with less than all of its patience.
    int patience = TimelineInfo ? std::exchange(TimelineInfo->PatiencePhase, MaxPatience) : MaxPatience;
    // Reading PatiencePhase has also set it back to MaxPatience. A guest who arrives with a phase
    // of 2 starts this wait at 2 and its next one full.
    _timer->Start(wish, extraSeconds, patience);
    RefreshGhostOrderState();

    // Called for ordinary orders too, so that a mark left by the order before disappears.
    _timer->ShowPart("Timer/MoreCoin", IsMoreCoinOrderNow);
    if (IsMoreCoinOrderNow) {
        NeedsIndicator()->Get<Image>("Timer/MoreCoin/Image")->SetSprite(HotelUtils::GetCurGameCoinSprite());
        CommonEvent::DispatchEvent(EventEnum::HOTEL_MORECOIN_ORDER, this);
    }
    // A VIP on the mini timer isn't announced yet; SetUseMiniTimer does that when it moves up.
    if (IsVip() && !UseMiniTimer()) CommonEvent::DispatchEvent(EventEnum::HOTEL_VIPGUEST_CHECKIN, this);
    OrderAttrManager::Instance().OnOrderStart(*this);
    ReviseOrientation();
}

// An order that pays more, or has an event's mark, still does when it is finished later.
void Guest::StopTime() {
    _timer->ShowPart("GhostImage", false);
    _timer->Stop({this, [this] { OrderAttrManager::Instance().OnOrderTimeStop(*this); }});
}

void Guest::SetUseMiniTimer(bool mini) {
    if (!_timer) return;
    // Has to be worked out before SetMini changes what the timer shows.
    bool movesUp = !mini && IsTimeStart() && _timer->ShowsMiniTimer();
    _timer->SetMini(mini);
    RefreshGhostOrderState();
    if (!movesUp) return;

    bool checksIn = Status == State::WaitCheckIn;
    if (checksIn && !IsBathGuest()) {
        // WaitCheckIn leaves the wish of a guest on the mini timer alone, so the recommended room
        // type is chosen now that its turn has come.
        ReSetWaitChekIn(LevelCollection().GetRecommendRoomType(TimelineInfo->RoomType, false, IsFirstGroupGuest));
    }
    OrderAttrManager::Instance().OnUseMiniTimer(*this);
    if (checksIn && IsVip()) CommonEvent::DispatchEvent(EventEnum::HOTEL_VIPGUEST_CHECKIN, this);
}

void Guest::ResetTime() {
    IsAngry = false;
    if (IsTimeStart()) StartTime(_timer->Wish(), _timer->ExtraSeconds());
}

void Guest::ResetTimeAndSmile() {
    if (!IsTimeStart()) return;
    // Takes back the miss that this wait has caused. It must come before ResetTime, after which
    // patience is full again and the loss can't be seen.
    if (CurPatience() < MaxPatience) MissSmileCount = std::max(0, MissSmileCount - 1);
    ResetTime();
    if (Status == State::WaitCheckOut) _timer->ShowPart("Timer/Happy", CanShowSmile());

    std::string happy = GetHappyAniName();
    std::string pose = happy == "sit_happy" ? "sit" : CAnimationName;  // not the wave that it may be in the middle of
    if (!happy.empty()) React(happy, false, {this, [this, pose] { React(pose, true); }});
}

// --- Running out ----------------------------------------------------------------------------------------------------

void Guest::TickPatience(float seconds) {
    _timer->Advance(seconds);
    // Sent before the check for zero, so listeners hear of the last step before the guest gives
    // up.
    CommonEvent::DispatchEvent(EventEnum::GUEST_PATIENCE_TIME_CHANGE, this, CurPatience(), _timer->RunTime());
    TryQuickRelease();
    if (CurPatience() == 0) TimeOut();
}

void Guest::OnPatienceChange(int before) {
    int patience = CurPatience();
    // Counts once for a wait, at the first drop from full patience; further drops add nothing.
    // CanShowSmile asks for a count below 1.
    if (before == MaxPatience && patience < MaxPatience) ++MissSmileCount;
    React(GetPatienceAnimation(patience), true);
    if (patience == 1) GuestManager::PlaySighSound(AvatarName);
}

// While the first in line waits for a room and the player can do nothing about it, somebody leaves one early.
void Guest::TryQuickRelease() {
    // While one release is pending no second is booked, although this runs with each tick of
    // patience.
    if (!ClientMgr::Instance().IsLevelOrderAccelerate || _quickRelease.Running()) return;
    if (Status != State::WaitCheckIn || UseMiniTimer() || MapBaseController()->HasFreeOrDirtyRoom()) return;
    auto release = [] {
        // Asked again after the delay, since a room may have come free in the meantime.
        if (!MapBaseController()->HasFreeOrDirtyRoom()) MapBaseController()->OneNoServiceGuestLeaveRoom();
    };
    _quickRelease = DelayedCall(QuickReleaseDelay, release);
}

void Guest::TimeOut() {
    // Told first, while IsMoreCoinOrderNow still says what kind of order was missed.
    OrderAttrManager::Instance().OnOrderTimeOut(*this);
    IsMoreCoinOrderNow = false;
    IsAngry = true;
    _timer->RunOut();
    GiveUp();
    React(GetAngryAniName());
}

// --- Fear of ghosts -------------------------------------------------------------------------------------------------

void Guest::ResetFearValue(int change) {
    FearValue = std::max(0, FearValue + change);
    const std::string& now = CAnimationName;
    // Standing and walking animations change at once with the fear. Others, such as eating, are
    // left to play on.
    if (now == "idle" || now == "upset1" || now == "upset2" || now == "fear") {
        Idle();
    } else if (now == "walk" || now == "walk_angry" || now == "walk_fear") {
        ChangeAnimation(GetRunAniName(), true, nullptr, 0, MoveTimeScale());
    }
}

void Guest::RefreshGhostOrderState() {
    if (_timer) _timer->ShowPart("GhostImage", IsTimeStart() && !UseMiniTimer() && HotelGhost::HasCryingGhostInMap());
}

void Guest::OnHotelGhostToCrying() {
    ResetFearValue(1);
    RefreshGhostOrderState();
}

// Only blue ghosts cry, so their kind needn't be asked.
void Guest::OnHotelGhostBeEliminated(const BaseEvent& event) {
    bool wasCrying = event.Get<bool>(1);
    if (!wasCrying) return;
    ResetFearValue(-1);
    // The picture is worked out anew, not simply hidden, because another ghost may still be
    // crying.
    RefreshGhostOrderState();
}
