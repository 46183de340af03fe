#pragma once
#include "level/facilities/CallerList.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/themes/stage/StageShow.h"

class Image;

// A show that guests wait for on the way to their rooms. Once staff has started it, all who are there watch and pay.
class StageComponent : public HotelBaseComponent {
public:
    static constexpr float GuestHintDuration = 5;  // between two guests who ask for the show

    StageComponent();
    void Init(HotelComponentData data) override;
    void Reset() override;
    void Tick(float dt) override;

    eStageStatus Status() const { return TheShow.Status(); }
    bool TryAddGuest(Ref<Guest> guest);  // only one who has come to watch
    bool RemoveGuest(Ref<Guest> guest) { return GuestsList.Remove(guest); }
    SpritePtr GetCurShowSprite(bool isByConfig = false) const;  // of the show that comes next

    StageShow TheShow;
    CallerList GuestsList;
    float RemainGuestHintTime = GuestHintDuration;
    Ref<Node> TransCallShow;
    Ref<Image> ImageCallShow;

private:
    void OnStart() override { TheShow.Bind(*this); }  // a map is built hidden, and figures play nothing then
    void OnInitData() override;
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;

    void ShowCallHint();
    void ShowCallIcon();
    void Entertain();
    void LetGuestsAsk(float dt);
};
