#pragma once
#include <span>
#include <vector>

// The draws that a level's guests are made of. A row that doesn't fit is logged with its level, and gives an empty
// list.
struct TimelineDraws {
    using Ints = std::vector<int>;
    using IntsView = std::span<const int>;
    using Floats = std::vector<float>;

    int LevelId = 0;

    // Each entry as often as its share says, grouped, without any chance; the last one gets what rounding leaves.
    Ints GetListByWeight(IntsView source, IntsView weights, int count) const;
    Ints Shuffled(IntsView source, IntsView weights, int count) const;  // the same in any order
    static Ints DisorderList(IntsView source);                          // entries move by a few places only

    // The first group is as mixed as can be; later no type follows itself while there is another.
    Ints GetRoomTypeList(Ints pool, int count, int firstGroupCount) const;

    // A range is a least and a most.
    Floats GetRandomByRange(std::span<const float> range, int count) const;
    Ints GetRandomByRange(IntsView range, int count) const;

    // These give one entry for each of so many guests.
    std::vector<Ints> GetSpecialServiceList(Ints pool, int mostForOne, int guests) const;
    static Ints GetVendingServiceList(int serviceId, int needCount, int guests);
    std::vector<Floats> GetRoomServiceIntervalList(const Ints& orderCounts, const Floats& stayTimes, int guests) const;
    std::vector<Ints> GetRoomServiceItemList(Ints pool, const Ints& orderCounts, int guests) const;
    static Ints GetSlotCountList(IntsView slotCounts, int guests);
    Ints GetPetGroupIdList(IntsView groups, IntsView weights, int withPet, int guests) const;
    Ints GetGuestRoomOrderNumList(Ints range, int totalOrders, int guests) const;
};
