#pragma once

// An order that the generator has handed to a guest. It goes with FINISH_ROOM_SERVICE, by value.
struct GeneratorRoomServiceInfo {
    int GeneratorId = 0;  // its batch
    int ServiceId = 0;    // the item
};
