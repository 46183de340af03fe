/*
 * Forwards the garden path's analytics events to ZovuzAD, keeping no state of its own.
 */
#include "events/garden/GardenBI.h"

#include "player/analytics/ZovuzAD.h"

namespace EventGarden {

constexpr const char *EventName = "GARDEN", *WarningName = "GARDEN_RETAIN";

void SendIconShowBI() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_ICON_SHOW", EventName); }
void SendIconClickBI() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_ICON_CLICK", EventName); }
void SendPopShowBI() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_POP_SHOW", EventName); }
void SendPopClickBI() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_POP_CLICK", EventName); }
void SendMainUIShowBI() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_MAINUI_SHOW", EventName); }
// The warning shares its event name with the notice, so the second argument is what tells the two
// apart.
void SendWarningUIShowBI() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_POP_SHOW", WarningName); }

// Sends the node reached and the signed distance: going from 4 to 6 gives "6" and "2", falling
// from 6 to 4 gives "4" and "-2".
void SendGradeShowBI(int startIndex, int endIndex) {
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_GRADE", EventName, std::to_string(endIndex),
                           std::to_string(endIndex - startIndex));
}

void SendWarningUIClickBI(const std::string& buttonName) {
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_POP_CLICK", WarningName, buttonName);
}

}  // namespace EventGarden
