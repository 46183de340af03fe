#pragma once
#include "level/facilities/FacilityEnums.h"

class Employee;
class HotelBaseComponent;

// What becomes of a job when the employee has arrived.
enum class WorkOutcome {
    GiveUp,        // nothing to do here after all
    GiveUpAndGo,   // the same; a broom flies home
    Done,          // arriving was all
    TakeProduct,   // one is waiting
    Start,         // until the facility says that it is done
    StartAndTake,  // and then he takes what he has made

    // Refused, with a bubble.
    Busy,
    InProduction,
    LacksMaterial,  // of those that the facility takes
    LacksOrder,     // what is wanted there now
    LacksEnergy,
    LacksMusician,
    LacksOperation,
    LacksService,
};

// How staff deal with each kind of facility, by what it answers when it is asked whether it can be worked.
namespace WorkRules {

bool TapMakesJob(HotelBaseComponent& facility, Employee& employee);
WorkOutcome OnArrival(HotelBaseComponent& facility, Employee& employee, eCanWorkReason reason);
bool AllowRemoveFollowSteps(eHotelComponentType type);  // further jobs there go when a tap would make none any more

}  // namespace WorkRules
