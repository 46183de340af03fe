#pragma once
#include "engine/motion/Tween.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/facilities/TimedService.h"

class Guest;
class Image;

enum class eFountainStatus { None, Starting, InCoolingService, NoCoolingService };

// Cools the hot guests who sit at it. A work sets it spraying for a while; in between they wait.
class FountainComponent : public HotelBaseComponent {
public:
    FountainComponent();
    void Init(HotelComponentData data) override;
    void Reset() override;
    void Tick(float dt) override;

    eFountainStatus Status() const { return eFountainStatus(_spray.Now()); }
    float ServiceTime() const { return TimeLast(); }
    float RemainServiceTime() const { return _spray.Remaining(); }

    bool TryAddGuest(Ref<Guest> guest);  // only one who needs cooling
    bool RemoveGuest(Ref<Guest> guest);

    std::vector<Ref<Guest>> GuestsList;

private:
    void OnInitData() override;
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkStart(Ref<Employee> worker) override;
    void WorkDone() override;

    void BindTimer();
    void OnStatusChange(TimedService::Phase before);
    void ShowJets(bool spraying);
    void FadeAura(float alpha, float seconds);

    TimedService _spray;
    Ref<Node> _timer, _drops;
    Ref<Image> _timerFill, _aura;
    Ref<OssaController> _jets;
    Tween _auraFade;
};
