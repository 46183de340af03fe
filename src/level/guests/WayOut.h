#pragma once
#include "level/guests/GuestEnums.h"

class Guest;

// A vehicle that takes guests away from its stop. From the hand-over on it sets their states, and calls Exit at the end.
//   static const Registered<WayOut> NAMELESS{{ExitMapWay::RideCamel, &Camel::OnGuestArrivedOnPoint}};
struct WayOut {
    ExitMapWay Way;
    void (*HandOver)(Guest& guest);
};
