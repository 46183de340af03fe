#include "level/themes/robots/RobotOperationComponent.h"

#include "level/ClientMgr.h"
#include "level/facilities/FacilityKind.h"
#include "level/map/HotelMapBaseController.h"
#include "level/themes/robots/CyberRobot.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<RobotOperationComponent>(eHotelComponentType::RobotOperation)};

static Ref<CyberRobot> TheCyberRobot() { return ClientMgr::Instance().CyberRobot; }

void RobotOperationComponent::AddEventListener() {
    HotelBaseComponent::AddEventListener();
    AddEvent(EventEnum::CLICK_HOTEL_COMPONENT, {this, &RobotOperationComponent::OnClick});
    AddEvent(EventEnum::OnCyberRobotLeave, {this, &RobotOperationComponent::OnCyberRobotLeave});
}

void RobotOperationComponent::OnInitData() {
    if (IsNeedMaterial()) CurNeedItem = ItemNeed().front();
}

void RobotOperationComponent::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    ControlObject = MapBaseController().GetComponentByAreaID(DependOnArea());
}

void RobotOperationComponent::Reset() {
    HotelBaseComponent::Reset();
    _isInservice = false;
    if (auto robot = TheCyberRobot()) robot->BackToSpawnPoint();
}

bool RobotOperationComponent::IsInService() const {
    auto robot = TheCyberRobot();
    return _isInservice && robot && robot->CurrentPoint == ShadowNodeId() && !robot->IsMoveing;
}

// --- The robot comes ------------------------------------------------------------------------------------------------

// Nobody walks here to work it: the tap is the work.
void RobotOperationComponent::OnClick(const BaseEvent& event) {
    if (ClientMgr::Instance().IsInTheGame && event.Get<Ref<HotelBaseComponent>>() == this) WorkDone();
}

void RobotOperationComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    SetCount(0);
    RobotAction();
}

void RobotOperationComponent::RobotAction() {
    auto robot = TheCyberRobot();
    if (!robot) return;
    int here = ShadowNodeId(), from = robot->CurrentPoint;
    if (robot->IsMoveing ? robot->CurTargetPoint == here : from == here && IsControlledFull()) return;

    robot->CancelWalk();  // or it would arrive at the other station from afar
    robot->CurTargetPoint = here;
    if (from != here) ShowStep("", true, EmployeeType::CYBERROBOT);
    if (!robot->MoveTo(here, {this, &RobotOperationComponent::ReadyWork})) HideStep();
    CommonEvent::DispatchEvent(EventEnum::OnCyberRobotLeave, from, here);
}

void RobotOperationComponent::ReadyWork() {
    HideStep();
    TheCyberRobot()->ChangeForm(NeedRobotForm(), {this, &RobotOperationComponent::RobotToWork});
}

void RobotOperationComponent::RobotToWork() {
    if (!ControlObject || IsControlledFull()) {
        TheCyberRobot()->Idle();
    } else {
        _isInservice = true;
        TheCyberRobot()->Perform();
    }
    WorkRelierComponentsTryDowork();
}

// --- It is done, or goes --------------------------------------------------------------------------------------------

void RobotOperationComponent::OnRelierComponentWorkDone(HotelBaseComponent&) {
    if (!IsControlledFull()) return;
    if (IsInService()) TheCyberRobot()->Idle();  // else it is busy elsewhere
    _isInservice = false;
}

void RobotOperationComponent::OnCyberRobotLeave(const BaseEvent& event) {
    int from = event.Get<int>(0), to = event.Get<int>(1);
    if (to == ShadowNodeId()) return;
    HideStep();
    if (from == ShadowNodeId() && ControlObject && ControlObject->IsWorking) ControlObject->StopWork();
}
