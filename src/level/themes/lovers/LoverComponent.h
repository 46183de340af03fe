#pragma once
#include <array>

#include "engine/motion/Tween.h"
#include "level/facilities/CallerList.h"
#include "level/facilities/HotelBaseComponent.h"

class Image;
class MusicianComponent;

// A table for two. The couple stays for the whole level, and orders things from the waiter, a photograph from the
// receptionist, or a serenade from the musician; each order that is served fills the love bar.
class LoverComponent : public HotelBaseComponent {
public:
    struct Seat {
        int PointId = 0;
        Ref<Guest> Taken;
    };

    LoverComponent();
    void Init(HotelComponentData data) override;
    void Reset() override;
    void Tick(float dt) override;
    EmployeeType WorkerType() const override;
    eCanWorkReason CanWork(Ref<Employee> worker) override;
    void PlayEmployeeWork(Ref<Employee> worker) override;

    // --- What guests tell it ----------------------------------------------------------------------------------------
    void SetGuest(Ref<Guest> guest);  // a third one finds no seat
    void OnGuestCallService();
    void SetItemOnTable(SpritePtr item);
    void OnDoneService(Guest& served);

    // --- The order of the first one who calls -----------------------------------------------------------------------
    void SetGuestNeedInfo();
    bool IsNeedServiceNow();
    bool IsNeedPhotographNow() { return IsNeedNow(SpecialServiceType::Photograph); }
    bool IsNeedMusicianNow() { return IsNeedNow(SpecialServiceType::MusicalShow); }

    // --- What the musician's platform tells it ----------------------------------------------------------------------
    void OnCalledMusician();
    void OnMusicianActing();
    void OnMusicianFinishedActing(MusicianComponent& platform);

    CallerList Lovers;
    std::array<Seat, 2> LoverSeatDic;
    Ref<Image> ItemImageOnTable;
    Ref<Guest> CurServiceGuest;
    float OriginalTimeCost = 0;  // of bringing an item

private:
    void OnInitData() override;
    void OnUpgrade() override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;

    void SetUpSeats();
    bool IsNeedNow(SpecialServiceType service);
    void Serve(Ref<Guest> lover);
    void ShowHearts(bool visible);

    Ref<Guest> _preparedFor, _beingServed;
    bool _isPhotographPrepared = false;
    Tween _heartsFade;
};
