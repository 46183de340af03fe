/*
 * Runs the pot's timed magic. Finished stirring or a guide's call starts the service, Tick uses it
 * up, and a change of the timer's phase comes back through OnServiceChange. That one handler turns
 * the sound, ring, effect, pot figure and witch on or off and then tells the listeners, so a new
 * way of starting the magic needs no more than a call to Serve. Trails carry the magic on to
 * facilities that work by the pot's area, and these glitter from the moment the trail lands.
 */
#include "level/themes/magic/MagicPotComponent.h"

#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "level/facilities/FacilityKind.h"
#include "level/map/HotelMapBaseController.h"
#include "level/themes/magic/Witch.h"
#include "player/flights/EffectManager.h"
#include "ui/common/ExtendMethods.h"
#include "ui/figures/OssaController.h"
#include "ui/sound/AudioManager.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::AtOwnPace<MagicPotComponent>(eHotelComponentType::MagicPot)};

static void RestartMagicEffect(Node& effect) {
    // Off first, so that an effect still showing, or halfway through its fading, begins again from
    // "appear".
    effect.SetActive(false);
    effect.SetActive(true);
    ExtendMethods::Play(effect.Get<Animator>(), "appear");
}

// A restart takes the place of the fading, and of its end.
static void FadeMagicEffect(const Ref<Node>& effect) {
    if (!effect || !effect->IsOn()) return;
    // Runs at the end of "disappear", or at once where that can't be played or the node is on but
    // not active, so that the effect ends switched off either way.
    Action hide{effect.Get(), [effect] { effect->SetActive(false); }};
    if (!effect->IsActive() || !ExtendMethods::Play(effect->Get<Animator>(), "disappear", hide)) hide();
}

MagicPotComponent::MagicPotComponent() : HotelBaseComponent(eHotelComponentType::MagicPot) {
    _service.OnChange = {this, &MagicPotComponent::OnServiceChange};
}

Ref<MagicPotComponent> MagicPotComponent::OfMap() {
    auto map = ClientMgr::Instance().MapBaseController;
    auto pot = map ? map->GetComponentByType(eHotelComponentType::MagicPot) : nullptr;
    return pot ? pot->As<MagicPotComponent>() : nullptr;
}

void MagicPotComponent::StartService() {
    // Takes the same path as WorkDone, with the full ServiceTime; OnServiceChange does the rest.
    if (auto pot = OfMap()) pot->_service.Serve(pot->ServiceTime());
}

void MagicPotComponent::SetKeepServiceState(bool forever) {
    if (auto pot = OfMap()) pot->IsKeepServiceForever = forever;
}

eMagicPotStatus MagicPotComponent::Status() const {
    // Phases other than serving and ended count as None, and OnServiceChange relies on that to
    // stay quiet.
    if (IsInService()) return eMagicPotStatus::InMagicService;
    return _service.Now() == TimedService::Phase::Ended ? eMagicPotStatus::NoMagicService : eMagicPotStatus::None;
}

// --- Its life on the map --------------------------------------------------------------------------------------------

void MagicPotComponent::OnInitData() {
    _figure = LevelFigure("MagicOssa");
    if (_figure) _figure->PlayLoop("idle");
    // Does nothing while she has not been made yet. Witch::Init asks the pot the same question, so
    // the two may be set up in either order.
    Witch::SetDisplay(IsUnlock());
}

void MagicPotComponent::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    // The ring lies beside the UI layer, not under the pot. Where it is missing, the service runs
    // without a visible timer.
    _ring = UILayer ? UILayer->Parent()->Find("MagicPot/LastTimer") : nullptr;
    _ringFill = _ring ? _ring->Get<Image>("FillArea") : nullptr;
    if (_ringFill) _ringFill->FillClockwise = false;
    _effect = Host().Find("vfx_Magic");
    Show(_ring, false);
    Show(_effect, false);
}

void MagicPotComponent::Reset() {
    HotelBaseComponent::Reset();
    // A hold set by a guide must not reach into the next run, where Tick would not let the service
    // end.
    IsKeepServiceForever = false;
    _service.Reset();
}

// --- Stirring -------------------------------------------------------------------------------------------------------

eCanWorkReason MagicPotComponent::CanWork(Ref<Employee>) {
    return IsUnlock() ? eCanWorkReason::OK : eCanWorkReason::Lock;
}

void MagicPotComponent::PlayEmployeeWork(Ref<Employee> worker) {
    // A worker already set stays the one who stirs; the argument counts just when there is none.
    if (!Worker) Worker = worker;
    if (!Worker) return;
    SetWorkerOrientation();
    Worker->ChangeAnimation("doubt1");
}

void MagicPotComponent::SetWorkerOrientation() {
    Ref<Witch> witch = ClientMgr::Instance().Witch;
    // Turn gets true when the witch has the greater X, as with the worker at 100 and her at 250.
    // The test for running work lets Witch::PlayVisit call this at each of her stops.
    if (IsWorking && Worker && witch) Worker->Turn(Worker->Host().Position().X < witch->Host().Position().X);
}

void MagicPotComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    _service.Serve(ServiceTime());
}

void MagicPotComponent::Tick(float dt) {
    HotelBaseComponent::Tick(dt);
    // While the hold is on, the timer is not advanced; once it is lifted, the count goes on from
    // where it stood.
    if (!IsInService() || IsKeepServiceForever) return;
    _service.Advance(dt);
    ShowTimeLeft();
}

// --- The magic ------------------------------------------------------------------------------------------------------

void MagicPotComponent::OnServiceChange(TimedService::Phase before) {
    // Tells a real start or stop from a renewal: from serving to serving, the magic is shown anew
    // without the start sound.
    bool wasServing = before == TimedService::Phase::Serving;
    if (IsInService()) {
        if (!wasServing) AudioManager::PlaySound("sfx_Level_MagicStart");
        ShowMagic();
        WorkRelierComponentsTryDowork();
        Witch::OnMagicBegins();
    } else {
        HideMagic();
        Witch::Idle();
        // Neither serving nor ended: the show has been cleared, but no sound is played and no
        // event goes out.
        if (Status() == eMagicPotStatus::None) return;
        if (wasServing) AudioManager::PlaySound("sfx_Level_MagicStop");
    }
    CommonEvent::DispatchEvent(EventEnum::OnMagicPotServiceChange, IsInService());
}

void MagicPotComponent::ShowMagic() {
    Show(_ring, true);
    ShowTimeLeft();
    if (_effect) RestartMagicEffect(*_effect);
    LoopAfter("start", "movement");
    if (ClientMgr::Instance().IsInTheGame) SendMagic();
}

void MagicPotComponent::HideMagic() {
    Show(_ring, false);
    FadeMagicEffect(_effect);
    LoopAfter("stop", "idle");
    // The glitters stay in the map, switched off, so that Enchant can restart them in the next
    // service.
    for (auto& [facility, glitter] : _glitters) FadeMagicEffect(glitter);
}

void MagicPotComponent::ShowTimeLeft() {
    if (_ringFill) _ringFill->SetFillAmount(_service.PartLeft());
}

void MagicPotComponent::LoopAfter(const char* lead, const char* loop) {
    // Already in that loop, so the lead is left out: a renewed service keeps "movement" running
    // instead of playing "start" again.
    if (!_figure || _figure->CurrentAnimationName() == loop) return;
    _figure->PlayOnece(lead, {this, [this, loop] { _figure->PlayLoop(loop); }});
}

void MagicPotComponent::SendMagic() {
    constexpr float FlightSeconds = 0.8f;
    for (const Ref<HotelBaseComponent>& facility : MapBaseController().HotelComponents) {
        // Takes facilities whose work depends on the pot's area, but passes over those that are
        // locked or depend on an area themselves.
        if (facility->WorkDependOnArea() != AreaId() || facility->DependOnArea() != 0 || !facility->IsUnlock())
            continue;
        EffectManager::Instance().FlyEffectCache({.EffectName = "vfx_Trail_Magic_0",
                                                  .SrcPos = Host().Position().Flat(),
                                                  .DestPos = facility->Host().Position().Flat(),
                                                  .Time = FlightSeconds,
                                                  .OnArrival = {this, [this, facility] { Enchant(facility); }},
                                                  .PlayFeedback = false,
                                                  .HideImageEnd = true,
                                                  .FeedbackEffect = ""});
    }
}

void MagicPotComponent::Enchant(Ref<HotelBaseComponent> facility) {
    if (!facility || !IsInService()) return;  // the level has ended while the trail flew
    // For a facility reached for the first time this puts an empty entry into the map, and the
    // reference stores the new effect in it. Later trails restart the stored one, so glitters
    // don't pile up on a facility.
    Ref<Node>& glitter = _glitters[facility];
    if (glitter) return RestartMagicEffect(*glitter);
    glitter = EffectManager::Instance().PlayEffectCache("vfx_Feedback_Magic", facility->Host(), 0);
}
