/*
 * Turns a finished work into leave for the relying facilities to run. WorkDone calls OnOperated,
 * which puts the station in service if ControlObject has room and then prompts those facilities.
 * The subclasses differ in what counts as room and in when the service ends.
 */
#include "level/themes/stations/OperatorStation.h"

#include "level/facilities/FacilityKind.h"
#include "level/map/HotelMapBaseController.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<ToolControllerComponent>(eHotelComponentType::ToolController)};
static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<ToolOperationComponent>(eHotelComponentType::ToolOperation)};

void OperatorStation::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    ControlObject = MapBaseController().GetComponentByAreaID(DependOnArea());
}

void OperatorStation::OnInitData() {
    if (IsNeedMaterial()) CurNeedItem = ItemNeed().front();
}

void OperatorStation::Reset() {
    HotelBaseComponent::Reset();
    _isInService = false;
}

void OperatorStation::WorkDone() {
    HotelBaseComponent::WorkDone();
    SetCount(0);  // so that it never fills up
    OnOperated();
}

void OperatorStation::SwitchOn() {
    // Without room the flag keeps its old value, but the facilities are prompted all the same.
    if (ControlHasRoom()) _isInService = true;
    WorkRelierComponentsTryDowork();
}

void ToolControllerComponent::OnRelierComponentWorkDone(HotelBaseComponent&) {
    if (IsControlFull()) _isInService = false;
}

eCanWorkReason ToolOperationComponent::CanWork(Ref<Employee> worker) {
    // A station without a ControlObject isn't held back here.
    if (IsControlFull() || (ControlObject && !ControlObject->CanBeOperationNow())) return eCanWorkReason::NoWork;
    return OperatorStation::CanWork(worker);
}
