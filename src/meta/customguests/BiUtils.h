/*
 * Puts the analytics of the custom guests in one place, so that icon, window and purchase report
 * under the same feature name.
 */
#pragma once
#include <string>

#include "player/analytics/ItemChangeReason.h"
#include "player/analytics/ZovuzAD.h"

namespace Module::CustomGuest {

enum class TabClass { None, VerticalDrawingTab, PwnIconTab };  // the guests on offer; the player's own

// What analytics hear of the custom guests.
namespace BiUtils {

inline constexpr const char* Feature = "special_guest";
// Whatever isn't PwnIconTab, None included, is reported as the tab on offer.
inline const char* NameOf(TabClass tab) { return tab == TabClass::PwnIconTab ? "mine" : "exclusivel"; }

inline ItemChangeReasonArgs BiBuyGuest(int guestId) {
    return {ItemChangeReason::SpecialGuest, std::to_string(guestId)};
}
inline void SendIconShow() { ZovuzAD::SendGameEvent("GAME_EVENT_ICON_SHOW", Feature); }
inline void SendIconClick() { ZovuzAD::SendGameEvent("GAME_EVENT_ICON_CLICK", Feature); }

// The last field is a count here, but a guest id in SendMainUIClick, as the event name tells.
inline void SendMainUIIShow(TabClass tab, size_t count) {
    ZovuzAD::SendGameEvent("GAME_EVENT_MAINUI_SHOW", Feature, NameOf(tab), std::to_string(count));
}

inline void SendMainUIClick(TabClass tab, int guestId) {
    ZovuzAD::SendGameEvent("GAME_EVENT_MAINUI_CLICK", Feature, NameOf(tab), std::to_string(guestId));
}

}  // namespace BiUtils
}  // namespace Module::CustomGuest
