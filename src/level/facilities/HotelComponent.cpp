/*
 * Shows the work of a station through up to three figures, a teapot and a picture that fills, all
 * of them optional. OnInitData looks them up, and the other methods skip what it did not find.
 * WorkStart, OnWorkProgressChange and WorkDone drive the fill, while ShowWorkAnim and
 * ShowFinishAnim move the figures between work and idle.
 */
#include "level/facilities/HotelComponent.h"

#include "engine/data/Format.h"
#include "level/facilities/FacilityKind.h"
#include "ui/figures/OssaController.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<HotelComponent>(eHotelComponentType::Tool)};

void HotelComponent::OnInitData() {
    _bartender = FigureAt(FindInLooks("bartender"));
    _cook = FigureAt(Host().Find("PandaCooking"));
    _drinker = FigureAt(Host().Find("FerrunDrink"));
    _teapot = CurLevelTrans ? CurLevelTrans->Find("TeaPot") : nullptr;
    if (Ref<Node> gauge = FindInLooks("DrinkMachine/waterFull")) _gauge = gauge->Get<Image>();
    if (_gauge) _gauge->SetEnabled(IsWorking);
    SetCharactorVisiable(IsUnlock());
    ShowIdleFigures();
}

// CurBackLevelTrans is searched only when CurLevelTrans is absent or has no such node, so a node
// found in both comes from CurLevelTrans.
Ref<Node> HotelComponent::FindInLooks(std::string_view path) const {
    Ref<Node> found = CurLevelTrans ? CurLevelTrans->Find(path) : nullptr;
    return !found && CurBackLevelTrans ? CurBackLevelTrans->Find(path) : found;
}

void HotelComponent::SetCharactorVisiable(bool visible) {
    for (const Ref<OssaController>& figure : {_bartender, _cook, _drinker}) {
        if (figure) figure->Host().SetActive(visible);
    }
}

void HotelComponent::Reset() {
    if (_gauge) {
        _gauge->SetFillAmount(0);
        _gauge->SetEnabled(false);
    }
    HotelBaseComponent::Reset();
}

void HotelComponent::WorkStart(Ref<Employee> worker) {
    HotelBaseComponent::WorkStart(worker);
    if (!_gauge) return;
    _gauge->SetAlpha(1);
    _gauge->Shape = Image::Style::Filled;
    _gauge->FillBy = Image::Fill::Vertical;
    // Zero goes through the progress handler so that the picture is switched on empty; WorkDone
    // hides it but leaves its last fill in place.
    OnWorkProgressChange(0);
}

void HotelComponent::OnWorkProgressChange(float progress) {
    if (!_gauge) return;
    _gauge->SetEnabled(true);
    _gauge->SetFillAmount(progress);
}

void HotelComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    if (_gauge) _gauge->SetEnabled(false);
}

void HotelComponent::ShowWorkAnim() {
    HotelBaseComponent::ShowWorkAnim();
    if (_bartender) _bartender->PlayLoop("work");
    if (_cook) _cook->PlayLoop("work");
    if (!_drinker) return;
    // The animations count from one: level 0 plays "work1", level 2 plays "work3".
    _drinker->PlayLoop(Format("work{0}", Level() + 1));
    Show(_teapot, false);  // it is in the figure's hands
}

void HotelComponent::ShowFinishAnim() {
    HotelBaseComponent::ShowFinishAnim();
    ShowIdleFigures();
}

void HotelComponent::ShowIdleFigures() {
    for (const Ref<OssaController>& figure : {_bartender, _cook, _drinker}) {
        if (figure) figure->PlayLoop("idle");
    }
    // Only ShowWorkAnim hides the teapot, and only with a drinker, so without one there is nothing
    // to bring back.
    if (_drinker) Show(_teapot, true);
}
