/*
 * Gives the event types their names for the log, and decides for each new order whether it carries
 * an event's mark, until CountRemain is used up.
 */
#include "level/orders/OrderAttrBase.h"

#include "app/core/DebugUtil.h"
#include "engine/core/Random.h"
#include "level/guests/Guest.h"
#include "level/orders/RoomServiceGenerator.h"
#include "level/run/HotelLevelCollection.h"

const char* ToString(OrderAttrType type) {
    // Indexed by the enum's value, so the order must match; values past the end read as None.
    static const char* const names[] = {
        "None",       "WinStreakLocal", "LevelRush",    "Easter",         "Sakura",          "LevelRushLocal",
        "MoreCoin",   "Summer",         "Thanksgiving", "BPXmas2021",     "BPValentine2022", "BPMarch2022",
        "WinStreak2", "EventColor",     "BPEaster2022", "BPMayParty2022", "WinStreakPlus",   "CollectFish"};
    return names[size_t(type) < std::size(names) ? size_t(type) : 0];
}

// By chance while there are orders to spare, and every one once they are running out.
void OrderAttrBase::OnOrderGenerate(Guest& guest, bool) {
    if (CountRemain < 1) return;
    int orders = HotelLevelCollection::Instance().AllRoomOrderCount;
    // With 3 marks for 12 orders the chance is 0.25. Once fewer than 3 orders remain, the draw no
    // longer matters.
    float chance = orders < 1 ? 0.5f : float(CountRemain) / float(orders);
    bool canSpare = RoomServiceGenerator::Instance().GetRemainRoomServicesCount() >= CountRemain;
    if (Random::Instance().Unit() > chance && canSpare) return;

    // A guest holds each mark once; a refused one isn't deducted.
    if (std::ranges::count(guest.orders, Type())) {
        return Ferrunkit::DebugUtil::LogError("addOrder({0}):Now:{1}, CountRemain:{2}, ", ToString(Type()),
                                              guest.orders.size(), CountRemain);
    }
    --CountRemain;
    guest.orders.push_back(Type());
}
