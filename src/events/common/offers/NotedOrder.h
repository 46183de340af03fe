#pragma once
#include <optional>
#include <string>
#include <vector>

#include "player/wallet/ItemData.h"

namespace Activity {

// What a product is to bring, noted when its purchase begins: the store may answer when the run is over, or in a later
// game that hasn't heard of the run yet.
struct NotedOrder {
    std::string Run;  // its StorageKey
    int Mark = 0;     // what else the event must know
    std::vector<ItemData> Items;

    void Keep(int shopId) const;
    static std::optional<NotedOrder> Take(int shopId);  // and forgets it

    // What is paid, and waits for a run of that event. Each is taken once, the oldest first.
    void Await(const std::string& activityType) const;
    static bool IsAwaited(const std::string& activityType);
    static NotedOrder TakeAwaited(const std::string& activityType);
};

}  // namespace Activity
