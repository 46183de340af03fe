#pragma once
#include <functional>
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

    // What is paid, and waits in the save for a run of that event.
    void Await(const std::string& activityType) const;
    // True when one waits of which the player hasn't been told. From then on they have.
    static bool TakeUntold(const std::string& activityType);
    // Each in turn, the oldest first, while a run can take it. One that it can't grant, and throws for, goes on
    // waiting.
    static void HandOver(const std::string& activityType, const std::function<bool()>& canTake,
                         const std::function<void(const NotedOrder&)>& grant);
    static void TakeFromDevice(const std::string& activityType);  // where earlier versions kept them
};

}  // namespace Activity
