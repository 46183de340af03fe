#pragma once
#include "player/analytics/ItemChangeReason.h"

// What analytics are told of the aquarium.
namespace FishAndDeco::FishPoolBI {

inline constexpr const char* ACTION_PICK_MAIN = "recycle_main";
inline constexpr const char* ACTION_PICK_ATLAS = "recycle_album";
inline constexpr const char* ACTION_FLIP = "mirror";
inline constexpr const char* ACTION_PLUS = "enlarge";
inline constexpr const char* ACTION_REDUCE = "reduce";
inline constexpr const char* ACTION_PUT = "put";
inline constexpr const char* BUTTON_NAME_ATLAS = "album_icon";
inline constexpr const char* BUTTON_NAME_POOL = "map_icon";
inline constexpr const char* BUTTON_NAME_CHANGE_POOL = "map_change";

void SendIconClickBI();
void SendMainUIShowBI();
void SendMainUIClickBI(const char* buttonName);
void SendCollectProgressBI();
void SendActionEventBI(int itemId, const char* action);
void SendAddItemBI(int itemId, int count, ItemChangeReasonArgs reason);

}  // namespace FishAndDeco::FishPoolBI
