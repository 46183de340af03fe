/*
 * Keeps a timed service running after a job is finished here, and shows how much of it is left on
 * a slider and a filling image. WorkDone starts the time, Tick uses it up, and the callback hooked
 * up in the constructor shows or hides the timer and tells the rest of the game.
 */
#include "level/themes/boiler/BoilerComponent.h"

#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"
#include "level/facilities/FacilityKind.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::AtOwnPace<BoilerComponent>(eHotelComponentType::Boiler)};

BoilerComponent::BoilerComponent() : HotelBaseComponent(eHotelComponentType::Boiler) {
    _hotWater.OnChange = {this, &BoilerComponent::OnServiceChange};
}

void BoilerComponent::Init(HotelComponentData data) {
    HotelBaseComponent::Init(std::move(data));
    LastTimer = UILayer ? UILayer->Find("LastTimer") : nullptr;
    Show(LastTimer, false);
}

void BoilerComponent::OnInitData() {
    // The slider belongs to the look of the current level, so it is looked up here and set at
    // once, for service may already be running.
    InServiceTimer = CurLevelTrans ? CurLevelTrans->Get<Slider>("Slider") : nullptr;
    ShowTimeLeft();
}

void BoilerComponent::Reset() {
    HotelBaseComponent::Reset();
    _hotWater.Reset();
}

// Running service is no reason to refuse, so he can stoke again before the time is over.
eCanWorkReason BoilerComponent::CanWork(Ref<Employee>) {
    return IsUnlock() ? eCanWorkReason::OK : eCanWorkReason::Lock;
}

void BoilerComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    _hotWater.Serve(ServiceTime());
}

void BoilerComponent::Tick(float dt) {
    HotelBaseComponent::Tick(dt);
    if (!IsInService()) return;
    _hotWater.Advance(dt);
    ShowTimeLeft();
}

void BoilerComponent::OnServiceChange(TimedService::Phase) {
    ShowTimeLeft();
    Show(LastTimer, IsInService());
    CommonEvent::DispatchEvent(EventEnum::OnBoilerServiceChange, IsInService());
}

void BoilerComponent::ShowTimeLeft() {
    if (InServiceTimer) InServiceTimer->SetValue(_hotWater.PartLeft());
    if (auto fill = LastTimer ? LastTimer->Get<Image>("FillArea") : nullptr) fill->SetFillAmount(_hotWater.PartLeft());
}
