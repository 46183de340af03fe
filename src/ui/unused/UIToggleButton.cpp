/*
 * Keeps a switch's state, its knob and its two state nodes in step. Init must come first: it finds
 * the parts and puts the knob in place at once, without sliding or calling the delegate.
 */
#include "ui/unused/UIToggleButton.h"

#include "ui/window/PointerListeners.h"

void UIToggleButton::Init(const InitInfo& info) {
    if (!info.goStateOnName.empty()) _stateOn = Host().Find(info.goStateOnName);
    if (!info.goStateOffName.empty()) _stateOff = Host().Find(info.goStateOffName);
    _knob = Host().Find(info.goAnimName);
    _onPlace = Host().Find(info.goPosOn)->LocalPosition();
    _offPlace = Host().Find(info.goPosOff)->LocalPosition();
    _onToggle = info.onToggle;
    _seconds = info.animDuration;
    _on = info.isOn;
    _knob->SetLocalPosition(KnobPlace());
    ShowState();
    Node& button = *Host().Find(info.btnName);
    // Without a graphic the node couldn't be hit, so it gets an invisible one.
    if (!button.Get<Graphic>()) button.Add<QZEmptyRaycast>();
    button.GetOrAdd<Button>().Clicked.Add({this, [this] { Toggle(!_on); }});
}

void UIToggleButton::ShowState() {
    if (_stateOn) _stateOn->SetActive(_on);
    if (_stateOff) _stateOff->SetActive(!_on);
}

void UIToggleButton::Toggle(bool isOn) {
    // Setting the state it already has does nothing. The delegate may toggle again: the knob's
    // place is read after it, and so follows the final state.
    if (std::exchange(_on, isOn) == isOn) return;
    _onToggle(isOn);
    Tween::MoveLocal(*_knob, KnobPlace(), _seconds);
    ShowState();
}
