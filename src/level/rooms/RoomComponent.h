#pragma once
#include "level/rooms/GuestPlace.h"

class HotSpringComponent;

// A room. A tap books it for the guest at the desk; staff bring orders and luggage, and clean it after the stay.
class RoomComponent : public GuestPlace {
public:
    RoomComponent() : RoomComponent(eHotelComponentType::Room) {}

    void Init(HotelComponentData data) override;
    void Reset() override;
    bool OnBtnClick(bool doScale) override;
    eCanWorkReason CanWork(Ref<Employee> worker) override;
    bool NeedKeepSpace() const override { return !IsDirty(); }

    bool IsBathRoom() const { return CType == eHotelComponentType::BathRoom; }
    bool IsDiningChair() const { return CType == eHotelComponentType::DiningChair; }
    bool IsFree() const { return Status == eRoomStatus::Free && IsUnlock(); }
    bool IsDirty() const override { return Status == eRoomStatus::Dirty; }
    bool Suits(const Guest& guest) const;  // baths are for those who have come to bathe, and only for them

    void SetStatus(eRoomStatus status, bool isUnlatched = false);  // unlatched: the door waits for a guest who comes
    void SetDoorState(bool isClose, bool isUnlatched = false);
    void ShowCanUse();  // marks it as free or taken while the player chooses
    void HideCanUse();
    void CleanOver(float starDelay = 0);
    void SetCleanVFX(bool show);
    void SetCleanDoneVFX(bool show);

    // --- Its guest --------------------------------------------------------------------------------------------------
    void GuestIn(Ref<Guest> guest, bool isSetIn);  // set in: is there at once, instead of walking there
    virtual void OnGuestReadyIn();                 // in the door
    virtual void OnGuestIn();
    virtual void LeaveRoom();

    bool IsNeedsLuggage() const { return bool(NeedsLuggage); }
    void SetNeedsLuggage(Row<HotelItemData> luggage);
    void CleanNeedsLuggage();
    void OnGuestGetLuggage() { IsFinishLuggage = false; }
    void SetLuggageImage(SpritePtr sprite, float alpha);
    void ShowLuaageImage();
    void HideLuaageImage();

    void SetHotSpring(Ref<HotSpringComponent> spring) { TheHotSpring = spring; }
    void GoToHotSpring();
    void OnIntoHotSpring();

    eRoomStatus Status = eRoomStatus::Free;  // change it by SetStatus
    Ref<Guest> SomeOne;
    Row<HotelItemData> NeedsLuggage;
    bool IsFinishLuggage = false;  // it has been brought, and not been taken in yet
    Ref<HotSpringComponent> TheHotSpring;
    Ref<Employee> SubscribeMagicBroom;  // the one that is on its way

protected:
    explicit RoomComponent(eHotelComponentType type) : GuestPlace(type) {}
    virtual void OnGuestLeave() { IsFinishLuggage = false; }
    virtual void OnStatusChange(eRoomStatus orgStatus, eRoomStatus curStatus);
    void ShowToGuestAtDesk();  // it has become free while the player chooses

private:
    void OnUpgrade() override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;
    void ShowWorkAnim() override;
    void ShowFinishAnim() override;
    float DifficultyFactor(const DynamicDifficultyConfig& difficulty) const override;
    void BeClean(bool byBooster) override;
    bool IsSwept() const override { return true; }
    static constexpr float DoorOpen = 0.15f, DoorAjar = 0.5f, DoorShut = 1;  // how much of its width is seen
    void GetObjects();
    void SwingDoor(float width);
    void TryBook();
    void DeliverLuggage();

    Ref<Node> _trash, _yes, _yesAbove, _no, _doorClosed, _vfxClean, _vfxCleanDone, _light, _luggage;
    Ref<OssaController> _door;  // where it is a figure
    Tween _star, _doorSwing;
};
