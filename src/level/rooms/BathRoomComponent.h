#pragma once
#include "level/rooms/RoomComponent.h"

// A room for one bath, whose time runs only while the boiler keeps the water warm.
class BathRoomComponent : public RoomComponent {
public:
    BathRoomComponent() : RoomComponent(eHotelComponentType::BathRoom) {}
    void Init(HotelComponentData data) override;
    void OnMapComponentsInited() override;
    void Reset() override;
    void Tick(float dt) override;
    void ShowRest() override {}
    void OnGuestIn() override;

    Ref<HotelBaseComponent> TheBoiler;

private:
    void AddEventListener() override;
    void OnInitData() override;
    void OnGuestLeave() override;
    void ShowWater();
    void ShowBather(bool warm);
    void ShowBathed(float part);
    void EndBath();

    Ref<Node> _coldTimer, _warmTimer, _coldInside, _warmInside, _steam;
    float _wantBathTime = 0, _haveBathTime = 0;
};
