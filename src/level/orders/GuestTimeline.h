#pragma once
#include "config/core/GuestTables.h"
#include "level/guests/GuestEnums.h"

struct HotelLevelConfig;

// Turns the counts, shares and pools of a level's row into its guests: who comes when, and what each will want.
class GuestTimeline {
public:
    // In the order of their coming. It also hands the level its room types, and the generator its pool of orders.
    static Rows<HotelTimelineConfig> CreatTimelineQueue(int levelId);
    static Rows<HotelTimelineConfig> CreatTimelineQueue(HotelLevelConfig& level);

    static Rows<SpecialTimelineConfig> CreatSpecialTimelineList(int levelId);
    static Rows<HotelTimelineConfig> CreatBathTimelineList(int levelId, int roomType);
    static Rows<HotelTimelineConfig> CreatSkiingTimelineList(int levelId);

    static SpecialOrderType GetSpecialOrderTypeById(int orderId);  // by the special guests that were made last
};
