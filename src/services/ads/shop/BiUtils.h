/*
 * Names the analytics events of the advert shop in one place, so that its icon and window report
 * under the same labels, and ties each item change to its shop slot.
 */
#pragma once
#include "player/analytics/ItemChangeReason.h"
#include "player/analytics/ZovuzAD.h"

// What the advert shop tells analytics.
namespace RVShop::BiUtils {

inline void SendIconShow() { ZovuzAD::SendGameEvent("GAME_EVENT_ICON_SHOW", "RVMarket_icon"); }
inline void SendIconClick() { ZovuzAD::SendGameEvent("GAME_EVENT_ICON_CLICK", "RVMarket_icon"); }
inline void SendMainWindowOpen() { ZovuzAD::SendGameEvent("GAME_EVENT_POP_SHOW", "RVMarket_pop"); }

inline void SendTryGetReward(const char* button, int slot) {
    ZovuzAD::SendGameEvent("GAME_EVENT_BTN_CLICK", button, "RVMarket_pop", std::to_string(slot));
}

// The slot number travels as text beside the reason, which lets gains be told apart by slot.
inline ItemChangeReasonArgs GetItemChangeReason(int slot) { return {ItemChangeReason::RvMarket, std::to_string(slot)}; }

}  // namespace RVShop::BiUtils
