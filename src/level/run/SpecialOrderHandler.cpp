/*
 * Draws random waits from the level's ranges and weighs a guest's request against the time
 * gathered by Tick, which starts with the first request and stands still during an order.
 */
#include "level/run/SpecialOrderHandler.h"

#include "engine/core/Random.h"

static void DrawSeconds(float& seconds, const List<float>& range) {
    // With fewer than two numbers the old value stays; after a reset that is the largest float, so
    // no order comes due.
    if (range.size() >= 2) seconds = Random::Instance().Range(range[0], range[1]);
}

void SpecialOrderHandler::SetFirstTime(const List<float>& range) { DrawSeconds(FirstTime, range); }
void SpecialOrderHandler::SetInterval(const List<float>& range) { DrawSeconds(Interval, range); }

void SpecialOrderHandler::Tick(float seconds) {
    if (Activated && !IsCalling) Duration += seconds;
}

void SpecialOrderHandler::CallingOrder(int guestId, const HotelLevelConfig& level) {
    Duration = 0;
    IsCalling = true;
    ++OrderNumber;
    LastGuestId = guestId;
    SetInterval(level.SpecialOrderInterval);
}

bool SpecialOrderHandler::TryOrder(int guestId, bool hasWishes, const HotelLevelConfig& level) {
    Activated = true;
    if (IsCalling || !hasWishes || Duration < GetOrderInterval()) return false;
    if (!AllowOrder(guestId)) {
        // Remembered so that the same guest passes at its next request, the others having had a
        // chance in between.
        PassGuestId = guestId;
        return false;
    }
    CallingOrder(guestId, level);
    return true;
}
