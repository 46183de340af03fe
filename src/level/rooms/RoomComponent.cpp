/*
 * Takes a room through its round: free, booked for the guest selected at the desk, used, dirty and
 * free again. Status is changed here only through SetStatus, which brings trash, light, door and
 * inside into line with it. A click books through TryBook and GuestIn. Staff pass through CanWork,
 * WorkStart and WorkDone, which tell from the status and the awaited luggage what there is to do.
 * LeaveRoom makes the room dirty, and CleanOver frees it and offers it to a guest waiting at the
 * desk.
 */
#include "level/rooms/RoomComponent.h"

#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/HotSpringComponent.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Employee.h"
#include "ui/figures/OssaController.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<RoomComponent>(eHotelComponentType::Room)};

void RoomComponent::Init(HotelComponentData data) {
    GuestPlace::Init(std::move(data));
    GetObjects();
    SetStatus(eRoomStatus::Free);
}

void RoomComponent::Reset() {
    GuestPlace::Reset();
    SomeOne = nullptr;
    SubscribeMagicBroom = nullptr;
    IsFinishLuggage = false;
    // A star still waiting for its time would otherwise appear in the room after the reset.
    _star.Kill();
    GetObjects();
    SetStatus(eRoomStatus::Free);
    CleanNeedsLuggage();
}

void RoomComponent::OnUpgrade() {
    GuestPlace::OnUpgrade();
    GetObjects();
    SetStatus(eRoomStatus::Free);
}

// --- What it shows --------------------------------------------------------------------------------------------------

void RoomComponent::GetObjects() {
    // The marks are hidden while the members still point to the old nodes; after the search those
    // could no longer be reached.
    HideCanUse();
    _trash = FindObject("RoomTrash");
    _no = FindObject("RoomNo");
    _yes = FindObject("RoomYes");
    _yesAbove = UILayer ? UILayer->Find("RoomYes") : nullptr;
    _doorClosed = FindObject("DoorClosed");
    _vfxClean = FindObject("Doorframe/vfx_GameIn_bubble/bubble");
    _vfxCleanDone = FindObject("Doorframe/vfx_GameIn_bubble/star");
    _light = FindObject("Light");
    _luggage = Host().Find("Luggage");
    HideLuaageImage();
    // There are two kinds of door: one with a figure plays animations, and one without it is swung
    // by its scale.
    _door = _doorClosed && _doorClosed->Get<FigureGraphic>() ? FigureAt(_doorClosed) : nullptr;
    if (_door) _doorClosed->SetActive(true);
}

void RoomComponent::SetStatus(eRoomStatus status, bool isUnlatched) {
    // The new status is stored first, because IsDirty is asked below and has to answer for it.
    eRoomStatus before = std::exchange(Status, status);
    HideCanUse();
    Show(_vfxClean, false);
    Show(_vfxCleanDone, false);
    Show(_trash, IsDirty());
    Show(_light, status != eRoomStatus::Free);
    SetDoorState(status == eRoomStatus::Used, isUnlatched);
    if (auto inside = CurLevelTrans ? CurLevelTrans->Get<Animator>() : nullptr) {
        inside->Play(IsDirty() || status == eRoomStatus::Free ? "empty" : "full");
    }
    OnStatusChange(before, status);
}

void RoomComponent::OnStatusChange(eRoomStatus, eRoomStatus curStatus) {
    if (curStatus == eRoomStatus::Dirty) HotelGuideGameEvent::Send(HotelGGEventTypeEnum::RoomDirty, AreaId());
}

void RoomComponent::SetDoorState(bool isClose, bool isUnlatched) {
    if (_door) {
        _door->PlayOnece(isUnlatched ? "animation2" : isClose ? "animation3" : "animation");
    } else if (_doorClosed && (isClose || _doorClosed->IsOn())) {
        // A hinged door that is switched off is already open, so an order to open it does not get
        // here.
        SwingDoor(!isClose ? DoorOpen : isUnlatched ? DoorAjar : DoorShut);
    }
}

// On its hinge, from wherever it is. An open door is a part of the room's picture.
void RoomComponent::SwingDoor(float width) {
    constexpr float SwingSeconds = 0.25f;
    // A door that was off starts at its open width, so that it swings shut instead of jumping into
    // view.
    if (!_doorClosed->IsOn()) _doorClosed->SetLocalScale({DoorOpen, 1, 1});
    _doorClosed->SetActive(true);
    // An opening swing switches the door off at its end, so it must be stopped before a closing
    // one begins.
    _doorSwing.Kill();
    _doorSwing = Tween::Scale(*_doorClosed, {width, 1, 1}, SwingSeconds);
    if (width == DoorOpen) _doorSwing.OnComplete({_doorClosed.Get(), [door = _doorClosed] { door->SetActive(false); }});
}

void RoomComponent::ShowCanUse() {
    if (!IsUnlock()) return;
    if (_yes && _yes->IsOn()) PlayHint();  // the player has asked at the desk again, instead of choosing
    Show(_yes, IsFree());
    Show(_yesAbove, IsFree());
    Show(_no, !IsFree());
}

void RoomComponent::ShowToGuestAtDesk() {
    Ref<Guest> atDesk = MapBaseController().SelectGuest;
    if (atDesk && Suits(*atDesk)) ShowCanUse();
}

void RoomComponent::HideCanUse() {
    for (const Ref<Node>& mark : {_yes, _yesAbove, _no}) Show(mark, false);
}

void RoomComponent::ShowWorkAnim() {
    GuestPlace::ShowWorkAnim();
    SetCleanVFX(true);
}

void RoomComponent::ShowFinishAnim() {
    GuestPlace::ShowFinishAnim();
    SetCleanVFX(false);
}

void RoomComponent::SetCleanVFX(bool show) { Show(_vfxClean, show); }

void RoomComponent::SetCleanDoneVFX(bool show) {
    constexpr float StarSeconds = 3;
    // The wait before the star and the wait for its end share this one handle, so each call
    // replaces whatever was pending.
    _star.Kill();
    Show(_vfxCleanDone, show);
    if (show) _star = Tween::Call(StarSeconds, {this, [this] { SetCleanDoneVFX(false); }}, true);
}

// --- Its guest ------------------------------------------------------------------------------------------------------

bool RoomComponent::OnBtnClick(bool doScale) {
    GuestPlace::OnBtnClick(doScale);
    TryBook();
    return true;
}

// Both must be true or both false: a bath guest takes only a bath room, and other guests take
// none.
bool RoomComponent::Suits(const Guest& guest) const { return guest.IsBathGuest() == IsBathRoom(); }

void RoomComponent::TryBook() {
    HotelMapBaseController& map = MapBaseController();
    Ref<Guest> guest = map.SelectGuest;
    // A click that fails here leaves the selection as it is, so the player can go on to another
    // room.
    if (!IsFree() || !guest || guest->Status != GuestServiceState::WaitCheckIn || !Suits(*guest)) return;
    GuestIn(guest, false);
    // The selection is dropped before the events go out, and a click on another room can't book
    // the same guest again.
    map.SelectGuest = nullptr;
    CommonEvent::DispatchEvent(EventEnum::ROOM_USE, this);
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::ChooseRoom, BaseAreaId);
}

void RoomComponent::GuestIn(Ref<Guest> guest, bool isSetIn) {
    // The room has its guest from the booking on, even while the guest is still on the way.
    SomeOne = guest;
    if (isSetIn) return guest->SetInRoom(this);
    guest->GoToRoom(this);
}

void RoomComponent::OnGuestReadyIn() {
    if (IsNeedsLuggage() || IsFinishLuggage) SetDoorState(false);
}

void RoomComponent::OnGuestIn() { SetDoorState(true); }

void RoomComponent::LeaveRoom() {
    // SomeOne is cleared only after this call, because an override may still need the guest, as
    // the bath room's does to reset its effect.
    OnGuestLeave();
    SomeOne = nullptr;
    SetStatus(eRoomStatus::Dirty);
}

void RoomComponent::GoToHotSpring() {
    if (!TheHotSpring || !SomeOne) return;
    // The guest is kept by value, so the event names the one who set out, whatever SomeOne is by
    // then.
    auto arrived = [this, guest = SomeOne] {
        CommonEvent::DispatchEvent(EventEnum::GUEST_FROM_ROOM_INTO_HOTSPRING, guest, this);
    };
    if (!SomeOne->MoveTo(TheHotSpring->ShadowNodeId(), {this, arrived})) arrived();
}

void RoomComponent::OnIntoHotSpring() {
    if (!TheHotSpring || !SomeOne) return;
    // The pool now has a guest, but its CheckCanWork still answers NoWork until the status becomes
    // Help.
    TheHotSpring->TheGuest = SomeOne;
    TheHotSpring->Status = eHotSpringStatus::Used;
    if (SomeOne->AllServiceCount < 1) SomeOne->AfterGeneratorService(true);
    SomeOne->SetCallRoomServiceAble(true);
}

// --- Luggage --------------------------------------------------------------------------------------------------------

void RoomComponent::SetNeedsLuggage(Row<HotelItemData> luggage) {
    NeedsLuggage = std::move(luggage);
    // Awaited luggage has its virtual sprite; DeliverLuggage puts the normal one in its place.
    if (NeedsLuggage) SetLuggageImage(NeedsLuggage->GetVirtualSprite(), 1);
}

void RoomComponent::CleanNeedsLuggage() {
    NeedsLuggage = nullptr;
    HideLuaageImage();
}

void RoomComponent::SetLuggageImage(SpritePtr sprite, float alpha) {
    Ref<Image> image = _luggage ? _luggage->Get<Image>() : nullptr;
    if (!image) return;
    image->SetSprite(std::move(sprite));
    image->Tint = {1, 1, 1, alpha};
    ShowLuaageImage();
}

void RoomComponent::ShowLuaageImage() { Show(_luggage, true); }

void RoomComponent::HideLuaageImage() { Show(_luggage, false); }

void RoomComponent::DeliverLuggage() {
    IsFinishLuggage = true;
    // The luggage is emptied and read in one step, so it must be set; WorkDone asks IsNeedsLuggage
    // first.
    SetLuggageImage(std::exchange(NeedsLuggage, nullptr)->GetSprite(), 1);
    // Luggage may arrive before the guest, and then only IsFinishLuggage remembers it.
    if (SomeOne && SomeOne->Status == GuestServiceState::InRoom) SomeOne->ReadyInRoom();
}

// --- Work -----------------------------------------------------------------------------------------------------------

eCanWorkReason RoomComponent::CanWork(Ref<Employee> worker) {
    // No worker at all passes this line: an order or awaited luggage then gives OK, but dirt gives
    // NoWork.
    if (worker && worker->EType != WorkerType()) return eCanWorkReason::NoWork;
    if (Status == eRoomStatus::Help) return CanServe(SomeOne, worker);
    if (IsDirty()) return CanClean(worker);
    if (!IsNeedsLuggage()) return eCanWorkReason::NoWork;
    return worker ? CheckBrought(NeedsLuggage, *worker) : eCanWorkReason::OK;
}

void RoomComponent::WorkStart(Ref<Employee> worker) {
    // The cost of earlier work is wiped, and of the three cases below only cleaning sets a new
    // one. They stand in the same order as in CanWork, so that what was checked is what gets done.
    SetTimeCost(0);
    if (Status == eRoomStatus::Help) return Serve(SomeOne, worker);
    if (IsDirty()) return StartCleaning(worker);
    if (IsNeedsLuggage() && worker) worker->UseItem(NeedsLuggage->ItemId);
}

void RoomComponent::WorkDone() {
    // This leads through BeClean to CleanOver, so the room is already free when the base class
    // closes the work.
    if (IsDirty()) EndCleaning("room_clean");
    if (IsNeedsLuggage()) DeliverLuggage();
    GuestPlace::WorkDone();
}

float RoomComponent::DifficultyFactor(const DynamicDifficultyConfig& difficulty) const {
    return difficulty.TimeCleanAdjust;
}

void RoomComponent::BeClean(bool byBooster) {
    constexpr float AfterBoosterEffect = 2.5f;
    CleanOver(byBooster ? AfterBoosterEffect : 0);
}

void RoomComponent::CleanOver(float starDelay) {
    SetStatus(eRoomStatus::Free);
    // SetStatus hides the marks, so they can be shown only after it.
    ShowToGuestAtDesk();
    // With a delay of 0 the star shows at once. With the booster's 2.5 this call first hides it
    // and stops the old wait, then the next line starts a new one; the star comes after 2.5
    // seconds and goes 3 later, at 5.5. In the other order the new wait would be stopped.
    SetCleanDoneVFX(starDelay <= 0);
    if (starDelay > 0) _star = Tween::Call(starDelay, {this, [this] { SetCleanDoneVFX(true); }}, true);
    SubscribeMagicBroom = nullptr;
    HotelLevelCollection::Instance().metaData.AddData(LevelMetaData::DataType::CleanRoom, 1);
}
