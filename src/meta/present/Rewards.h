#pragma once
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/core/Math.h"
#include "engine/data/List.h"
#include "player/analytics/ItemChangeReason.h"
#include "player/wallet/ItemData.h"

class EffectFly;
class Node;
enum class ChestType;

// How rewards fly, and who hears of their landing.
struct RewardFlight {
    Vec2 From;                   // in the world
    std::vector<Vec2> FromEach;  // in its place: where the first item starts, the second, ...
    Vec2 To;                     // (0, 0): each to where its kind is counted
    float Seconds = 1.2f;
    float Scale = 0.3f;
    bool PlayFeedback = true;  // of every currency, and of the first of the other items
    Action OnLanded;           // once, after all have landed; also when nothing could fly
};

// Granted now, shown on landing: the wallet has a reward in the step that earns it, and the counters learn of it when
// its icon arrives. A window that closes or a game that ends in between costs the player nothing.
//   record.Claimed = true;
//   Rewards::GrantAndFly(Rewards::Of(row.ItemIds, row.Counts), ItemChangeReason::Mail, {.From = place});
namespace Rewards {

using Items = std::vector<ItemData>;
using Flights = std::vector<Ref<EffectFly>>;

Items Of(const List<int>& itemIds, const List<int>& counts);  // as many as the shorter list has

// One on each child, with Image and Text, as far as there are children. Those that are left over are hidden.
void Show(Node& cells, const Items& items);
// Without the wallet's events. Answers what the player has got, which is what to show: in place of an outfit, a guest
// or a portrait that they own, that is what it can be exchanged for. An item that the table lacks is logged and left
// out. Outfits come up in a window of their own, unless the caller shows these as well.
Items Grant(const Items& items, const ItemChangeReasonArgs& reason, bool showsOutfits = true);
// What has been granted already. Each landing announces its item.
Flights Fly(const Items& items, const RewardFlight& how = {});
Flights GrantAndFly(const Items& items, const ItemChangeReasonArgs& reason, const RewardFlight& how = {});
// A chest shows them first; they fly when it is closed. Its outfits are shown after that.
void GrantInChest(const Items& items, const ItemChangeReasonArgs& reason, ChestType chest, Action onClosed = nullptr);

// The outfits among these items, each in a window of its own, one after another.
void ShowOutfits(const std::vector<int>& itemIds, Action onSeen = nullptr);

void Announce(int itemId);  // has whatever shows this item's balance read it anew

}  // namespace Rewards
