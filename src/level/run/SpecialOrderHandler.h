#pragma once
#include <limits>

#include "config/core/LevelTables.h"

// Paces the orders of resting guests on maps where they share one timer: one order at a time, and not the same guest
// twice while another could have it.
class SpecialOrderHandler {
public:
    void Reset() { *this = {}; }
    void SetFirstTime(const List<float>& range);
    void SetInterval(const List<float>& range);
    void Tick(float seconds);

    float GetOrderInterval() const { return OrderNumber == 0 ? FirstTime : Interval; }
    bool AllowOrder(int guestId) const { return guestId != LastGuestId || guestId == PassGuestId; }
    void CallingOrder(int guestId, const HotelLevelConfig& level);

    // A resting guest asks this in each tick. True: it is to order now, and to clear IsCalling when that is over.
    bool TryOrder(int guestId, bool hasWishes, const HotelLevelConfig& level);

    bool Activated = false;  // a resting guest has been seen
    bool IsCalling = false;
    float FirstTime = std::numeric_limits<float>::max(), Interval = std::numeric_limits<float>::max();
    float Duration = 0;                    // since the latest order ended
    int LastGuestId = 0, PassGuestId = 0;  // who ordered last; who was turned down last
    int OrderNumber = 0;
};
