/*
 * Calls the cyber robot to the station that is tapped, and switches the station on once the robot
 * stands there in the right form. The tap counts as finished work, and OnOperated starts
 * RobotAction; the walk leads to ReadyWork, the change of form to RobotToWork. The stations hear
 * of each departure through OnCyberRobotLeave, by which the one left behind stops its machine.
 */
#include "level/themes/robots/RobotOperationComponent.h"

#include "level/ClientMgr.h"
#include "level/facilities/FacilityKind.h"
#include "level/themes/robots/CyberRobot.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<RobotOperationComponent>(eHotelComponentType::RobotOperation)};

static Ref<CyberRobot> TheCyberRobot() { return ClientMgr::Instance().CyberRobot; }

void RobotOperationComponent::AddEventListener() {
    OperatorStation::AddEventListener();
    AddEvent(EventEnum::CLICK_HOTEL_COMPONENT, {this, &RobotOperationComponent::OnClick});
    AddEvent(EventEnum::OnCyberRobotLeave, {this, &RobotOperationComponent::OnCyberRobotLeave});
}

void RobotOperationComponent::Reset() {
    OperatorStation::Reset();
    if (auto robot = TheCyberRobot()) robot->BackToSpawnPoint();
}

bool RobotOperationComponent::IsInService() const {
    auto robot = TheCyberRobot();
    // The flag alone isn't enough, as the robot may have been called away since; it has to be at
    // this point and standing still.
    return _isInService && robot && robot->CurrentPoint == ShadowNodeId() && !robot->IsMoveing;
}

// --- The robot comes ------------------------------------------------------------------------------------------------

// Nobody walks here to work it: the tap is the work.
void RobotOperationComponent::OnClick(const BaseEvent& event) {
    if (ClientMgr::Instance().IsInTheGame && event.Get<Ref<HotelBaseComponent>>() == this) WorkDone();
}

void RobotOperationComponent::RobotAction() {
    auto robot = TheCyberRobot();
    if (!robot) return;
    int here = ShadowNodeId(), from = robot->CurrentPoint;
    // On the move, its target counts: a second tap on the same station changes nothing. Standing,
    // it is left alone only if it is here and the machine is full; with room left it goes through
    // the steps again.
    if (robot->IsMoveing ? robot->CurTargetPoint == here : from == here && IsControlFull()) return;

    robot->CancelWalk();  // or it would arrive at the other station from afar
    robot->CurTargetPoint = here;
    if (from != here) ShowStep("", true, EmployeeType::CYBERROBOT);
    // On success the sign stays until ReadyWork hides it on arrival; when MoveTo returns false it
    // is taken down here.
    if (!robot->MoveTo(here, {this, &RobotOperationComponent::ReadyWork})) HideStep();
    // If it goes from point 5 to point 8, the station at 5 stops its machine, the one at 8 ignores
    // the event, and others just hide their sign.
    CommonEvent::DispatchEvent(EventEnum::OnCyberRobotLeave, from, here);
}

void RobotOperationComponent::ReadyWork() {
    HideStep();
    // The next step comes only for form 1 or 2, since ChangeForm drops other numbers without
    // calling back.
    TheCyberRobot()->ChangeForm(NeedRobotForm(), {this, &RobotOperationComponent::RobotToWork});
}

void RobotOperationComponent::RobotToWork() {
    if (!ControlHasRoom()) {
        TheCyberRobot()->Idle();
    } else {
        TheCyberRobot()->Perform();
    }
    SwitchOn();
}

// --- It is done, or goes --------------------------------------------------------------------------------------------

void RobotOperationComponent::OnRelierComponentWorkDone(HotelBaseComponent&) {
    if (!IsControlFull()) return;
    // Asked before the flag is cleared, because IsInService reads that flag and would be false
    // afterwards.
    if (IsInService()) TheCyberRobot()->Idle();  // else it is busy elsewhere
    _isInService = false;
}

void RobotOperationComponent::OnCyberRobotLeave(const BaseEvent& event) {
    int from = event.Get<int>(0), to = event.Get<int>(1);
    if (to == ShadowNodeId()) return;
    // This also takes down the sign of a station that the robot was still walking to when another
    // one called it.
    HideStep();
    if (from == ShadowNodeId() && ControlObject && ControlObject->IsWorking) ControlObject->StopWork();
}
