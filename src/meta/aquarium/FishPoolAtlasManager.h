#pragma once
#include <vector>

#include "meta/aquarium/FishConfigManager.h"

// The album: all that can be collected, and the way between storage and the tank that is shown. It keeps no counts of
// its own, as the save always has the right ones.
namespace FishAndDeco::FishPoolAtlasManager {

enum class Tab { NormalFish, RareFish, Deco };
enum class ActionCode { OK, ErrorFull, ErrorNoItem, ErrorPoolNotMatch, ErrorUnknown };

std::vector<ItemRow> EntriesOf(Tab tab);  // what the player has comes first
ActionCode TryPutOne(const ItemRow& item);
ActionCode TryPickOne(const ItemRow& item);

}  // namespace FishAndDeco::FishPoolAtlasManager
