/*
 * Runs a fountain that a worker sets going and that then cools its guests for ServiceTime()
 * seconds. WorkStart prepares the timed service, WorkDone starts it, and Tick advances it and
 * passes the time on to the guests in the list. The service reports its phase changes to
 * OnStatusChange, which brings the timer, jets and aura into line.
 */
#include "level/themes/fountain/FountainComponent.h"

#include "app/core/DebugUtil.h"
#include "engine/ui/Graphic.h"
#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "ui/figures/OssaController.h"

using Ferrunkit::DebugUtil;

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::AtOwnPace<FountainComponent>(eHotelComponentType::Fountain)};

FountainComponent::FountainComponent() : HotelBaseComponent(eHotelComponentType::Fountain) {
    _spray.OnChange = {this, &FountainComponent::OnStatusChange};
}

void FountainComponent::Init(HotelComponentData data) {
    HotelBaseComponent::Init(std::move(data));
    MapBaseController().Fountain = this;
    BindTimer();
    if (auto aura = Host().Parent()->Find("BackgroundLayer/LayerMiddleBack/Fountain/Image")) _aura = aura->Get<Image>();
    // Comes last, so that a phase change it may report finds the timer and the aura already bound.
    _spray.Reset();
}

void FountainComponent::BindTimer() {
    _timer = UILayer ? UILayer->Parent()->Find("FountainTimer/WorkTimer") : nullptr;
    if (!_timer) return;
    Ref<Node> face = _timer->Find("IceGroup");
    if (!face) face = _timer->Find("NormalGroup");
    // Leaves just the chosen face visible, IceGroup before NormalGroup. When the timer has
    // neither, all its groups are switched off.
    for (const Ref<Node>& group : _timer->Children()) group->SetActive(group == face);
    _timerFill = face ? face->Get<Image>("FillArea") : nullptr;
    if (_timerFill) _timerFill->FillClockwise = false;
}

void FountainComponent::OnInitData() {
    _jets = LevelFigure("Fountain");
    if (!_jets) DebugUtil::LogError("喷泉未找到Ossa组件，Level={0}", Level());
    _drops = Host().Find(Format("Level{0}/Fountain/vfx_spray", Level()));
    Show(_drops, false);
    // The parts have just been looked up for the current level. If that happens during a service,
    // no phase change follows that would start the new jets.
    if (_spray.IsServing()) ShowJets(true);
}

void FountainComponent::Reset() {
    _spray.Reset();
    HotelBaseComponent::Reset();
    GuestsList.clear();
}

// --- Cooling --------------------------------------------------------------------------------------------------------

bool FountainComponent::TryAddGuest(Ref<Guest> guest) {
    if (!guest || guest->Status != GuestServiceState::NeedFountainCooling) return false;
    GuestsList.push_back(guest);
    return true;
}

// Removes all entries of this guest; false means that it wasn't in the list.
bool FountainComponent::RemoveGuest(Ref<Guest> guest) { return std::erase(GuestsList, guest) > 0; }

eCanWorkReason FountainComponent::CheckCanWork(Ref<Employee>) {
    return _spray.IsBusy() ? eCanWorkReason::NoWork : eCanWorkReason::OK;
}

void FountainComponent::WorkStart(Ref<Employee> worker) {
    HotelBaseComponent::WorkStart(worker);
    _spray.Prepare();
}

void FountainComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    _spray.Serve(ServiceTime());
}

void FountainComponent::Tick(float dt) {
    HotelBaseComponent::Tick(dt);
    // The service advances first, as it may run out in this very tick; the guests then get no more
    // cooling from it.
    _spray.Advance(dt);
    if (!_spray.IsServing()) return;
    if (_timerFill) _timerFill->SetFillAmount(_spray.PartLeft());
    for (const Ref<Guest>& guest : GuestsList) {
        if (guest) guest->Cooling(dt);
    }
}

// --- What it shows --------------------------------------------------------------------------------------------------

void FountainComponent::OnStatusChange(TimedService::Phase before) {
    constexpr float AuraSeconds = 2;
    bool sprays = _spray.IsServing();
    Show(_timer, sprays);
    // The jets play their disappearance only when they were spraying before, so a change between
    // two idle phases leaves them alone.
    if (sprays || before == TimedService::Phase::Serving) ShowJets(sprays);
    // Status() casts the phase by its number, so eFountainStatus and TimedService::Phase must list
    // their values in the same order. None clears the aura at once, while the end of a service
    // fades it out over 2 seconds.
    switch (Status()) {
        case eFountainStatus::None: return FadeAura(0, 0);
        case eFountainStatus::Starting: return DebugUtil::Log("喷泉启动中！");
        case eFountainStatus::InCoolingService:
            FadeAura(1, AuraSeconds);
            return DebugUtil::Log("喷泉开始提供降温服务！");
        case eFountainStatus::NoCoolingService:
            FadeAura(0, AuraSeconds);
            return DebugUtil::Log("喷泉停止提供降温服务！");
    }
}

void FountainComponent::ShowJets(bool spraying) {
    constexpr int Looks = 3;
    constexpr float LongestRise = 2;
    Show(_drops, spraying);
    if (!_jets) return;
    // Level 0 uses the animations that begin with 1, level 1 those with 2, and from level 2 on it
    // stays at 3.
    int look = std::min(Looks, Level() + 1);
    if (!spraying) {
        _jets->PlayOnece(Format("{0}_disappear", look));
        return;
    }
    std::string rise = Format("{0}_appear", look);
    Action loop{this, [jets = _jets, look] { jets->PlayLoop(Format("{0}_loop", look)); }};
    // The loop is handed over as the action to follow the rise. A rise of 3 seconds passes 2 as
    // the fourth argument, one of 1.5 seconds passes 0.
    _jets->Play(rise, false, loop, _jets->GetAnimationDuration(rise) > LongestRise ? LongestRise : 0);
}

void FountainComponent::FadeAura(float alpha, float seconds) {
    // A fade still running would go on changing the alpha and overwrite the value set below.
    _auraFade.Kill();
    if (!_aura) return;
    if (seconds > 0) {
        _auraFade = Tween::Fade(*_aura, alpha, seconds);
    } else {
        _aura->Tint = {1, 1, 1, alpha};
    }
}
