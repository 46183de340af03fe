#pragma once
#include <map>

#include "level/facilities/HotelBaseComponent.h"
#include "level/facilities/TimedService.h"

class Image;

enum class eMagicPotStatus { None, InMagicService, NoMagicService };

// The witch's pot. Once it has been stirred, its magic keeps all that depends on it going for a while.
class MagicPotComponent : public HotelBaseComponent {
public:
    MagicPotComponent();
    static Ref<MagicPotComponent> OfMap();  // none where there is none

    // For the guides.
    static void StartService();
    static void SetKeepServiceState(bool forever);

    void OnMapComponentsInited() override;
    void Reset() override;
    void Tick(float dt) override;
    eCanWorkReason CanWork(Ref<Employee> worker) override;
    void PlayEmployeeWork(Ref<Employee> worker) override;
    bool IsInService() const override { return _service.IsServing(); }

    eMagicPotStatus Status() const;
    float ServiceTime() const { return TimeLast(); }
    float RemainServiceTime() const { return _service.Remaining(); }
    void SetWorkerOrientation();  // who stirs looks at the witch

    bool IsKeepServiceForever = false;  // until the next reset

private:
    void OnInitData() override;
    void WorkDone() override;
    void PlayWorkSound(bool) override { HotelBaseComponent::PlayWorkSound(false); }

    void OnServiceChange(TimedService::Phase before);
    void ShowMagic();
    void HideMagic();
    void ShowTimeLeft();
    void LoopAfter(const char* lead, const char* loop);
    void SendMagic();
    void Enchant(Ref<HotelBaseComponent> facility);

    TimedService _service;
    Ref<Node> _ring, _effect;
    Ref<Image> _ringFill;
    Ref<OssaController> _figure;
    std::map<Ref<HotelBaseComponent>, Ref<Node>> _glitters;  // on those that its magic has reached
};
