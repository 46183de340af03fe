/*
 * Builds the rows that say when guests arrive and what they want, from the counts, ratios and
 * weighted pools of a level. CreatTimelineQueue first makes one row per arrival interval, then
 * deals room types, services, orders and kinds onto the rows by index, so the drawn lists have to
 * line up with the guests. Bathers, skiers and special guests get lists of their own. Some results
 * leave by side paths: the running level, the room service generator and the facilities are handed
 * data as well, and the special guests' pools are kept for GetSpecialOrderTypeById.
 */
#include "level/orders/GuestTimeline.h"

#include <numeric>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "engine/core/Singleton.h"
#include "level/ClientMgr.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/RoomServiceGenerator.h"
#include "level/orders/TimelineDraws.h"
#include "level/run/HotelLevelCollection.h"
#include "level/themes/ghosts/HalloweenStageComponent.h"
#include "level/themes/pandas/PandaParkComponent.h"
#include "level/themes/pets/PetFeedingZoneComponent.h"

using Ferrunkit::DebugUtil;

constexpr int FullPatience = 3;

// What a list that is too short lacks is 0, or empty.
template <class Values>
static auto EntryOf(const Values& list, size_t index) {
    return index < list.size() ? list[index] : std::remove_cvref_t<decltype(list[index])>();
}

// --- Guests who take a room -----------------------------------------------------------------------------------------

// Visitors of the club take none.
static std::vector<int> DrawRoomTypes(const HotelLevelConfig& level, const TimelineDraws& draws) {
    int count = level.GuestCount - int(std::ranges::count(level.SpaceVisitGuestTags, 1));
    auto pool = draws.GetListByWeight(level.RoomType, level.RoomTypeWeight, count);
    auto types = draws.GetRoomTypeList(std::move(pool), count, level.GuestGroupFirst);
    // Handed over before the zeros go in, so the level's list holds just the guests who take a
    // room.
    if (auto running = ClientMgr::Instance().LevelCollection) running->SetGuestRoomTypeList(types);
    // Going upwards makes each index the final place, as earlier zeros are already in. Types {2,
    // 1} with tags {0, 1, 0} become {2, 0, 1}. The check against types.size() keeps the insertion
    // point within the list.
    for (size_t i = 0; i < level.SpaceVisitGuestTags.size() && i <= types.size(); ++i) {
        if (level.SpaceVisitGuestTags[i] == 1) types.insert(types.begin() + ptrdiff_t(i), 0);
    }
    return types;
}

// The pool holds the services of all guests together, and mostForOne counts the kinds of area in
// play. Both stay at zero for a level that has neither ratio.
static std::vector<std::vector<int>> DrawSpecialServices(const HotelLevelConfig& level, const TimelineDraws& draws) {
    std::vector<int> pool;
    int mostForOne = 0;
    if (level.SpecialServiceRatio > 0) {
        mostForOne = int(level.SpecialServiceArea.size());
        // The share is of all guest and area pairs, rounded down: 10 guests, 3 areas and a ratio
        // of 0.25 give int(7.5) = 7 services.
        int count = int(level.SpecialServiceRatio * float(level.GuestCount * mostForOne));
        pool = draws.GetListByWeight(level.SpecialServiceArea, level.SpecialServiceWeight, count);
    }
    if (level.SpecialServiceTwoArea != 0 && level.SpecialServiceTwoRatio > 0) {
        // The second area is added by plain repetition, with no weights: a ratio of 0.25 for 10
        // guests adds it twice.
        pool.insert(pool.end(), size_t(level.SpecialServiceTwoRatio * float(level.GuestCount)),
                    level.SpecialServiceTwoArea);
        ++mostForOne;
    }
    return draws.GetSpecialServiceList(std::move(pool), mostForOne, level.GuestCount);
}

static void DealRoomService(const HotelLevelConfig& level, const TimelineDraws& draws,
                            const Rows<HotelTimelineConfig>& guests) {
    auto counts = draws.DisorderList(level.RoomOrderCount);
    // The counts fix the size of the pool: {1, 2, 0} asks for 3 items, which are later split up by
    // the same shuffled counts.
    int total = std::accumulate(counts.begin(), counts.end(), 0);
    auto pool = draws.GetListByWeight(level.RoomServiceItems, level.RoomServiceWeight, total);
    // Has to come before the pool is moved into GetRoomServiceItemList below.
    RoomServiceGenerator::Instance().SetAllRoomServices(pool);

    auto stays = draws.GetRandomByRange(std::span<const float>(level.RoomStayTime), level.GuestCount);
    // The stays are drawn first because the times of the orders depend on them.
    auto times = draws.GetRoomServiceIntervalList(counts, stays, level.GuestCount);
    auto items = draws.GetRoomServiceItemList(std::move(pool), counts, level.GuestCount);
    for (size_t i = 0; i < guests.size(); ++i) {
        // A stay that is lacking becomes 0, but times and items are indexed directly and must have
        // an entry for each guest.
        guests[i]->RoomStayTime = EntryOf(stays, i);
        guests[i]->RoomServiceInterval = List<float>(times[i]);
        guests[i]->RoomService = List<int>(items[i]);
    }
}

// Who brings luggage or a pet belongs to the group for that.
static void DealKinds(const HotelLevelConfig& level, const TimelineDraws& draws,
                      const Rows<HotelTimelineConfig>& guests) {
    auto groups = draws.Shuffled(level.GuestTypeGroup, level.GuestTypeGroupWeight, level.GuestCount);
    auto slots = draws.GetSlotCountList(level.SlotCount, level.GuestCount);
    auto pets =
        draws.GetPetGroupIdList(level.PetTypeGroup, level.PetTypeGroupWeight, level.GuestWithPet, level.GuestCount);
    for (size_t i = 0; i < guests.size(); ++i) {
        HotelTimelineConfig& guest = *guests[i];
        guest.SlotCount = slots[i];
        guest.PetGroupId = pets[i];
        guest.IsSpaceVisitGuest = EntryOf(level.SpaceVisitGuestTags, i) > 0;
        guest.IsTheGuestNeedsWashing = EntryOf(level.WashingGuestTag, i) > 0;
        guest.IsTheGuestWithLuggage = EntryOf(level.LuggageGuestTag, i) > 0;
        guest.GroupId = EntryOf(groups, i);
        // The later rule wins. A guest drawn for group 3 who has a pet goes to PetGuestGroup, say
        // 7, or stays in 3 if that is 0. With luggage as well the group is LuggageGuestGroup,
        // though PetGroupId is kept.
        if (guest.PetGroupId > 0 && level.PetGuestGroup > 0) guest.GroupId = level.PetGuestGroup;
        if (guest.IsTheGuestWithLuggage) guest.GroupId = level.LuggageGuestGroup;
    }
}

// These orders aren't tied to single guests, so they go to the facilities' classes as whole lists
// with their timing.
static void DealFacilityOrders(const HotelLevelConfig& level) {
    PetFeedingZoneComponent::SetPetOrdersData(
        TimelineDraws{level.LevelId}.Shuffled(level.PetOrderIDArr, level.PetOrderWeightArr, level.PetOrderNum),
        level.FirstPetOrderTime, level.PetOrderIntervalTime);
    HalloweenStageComponent::SetStageOrdersData(level);
    PandaParkComponent::SetPandOrdersData(
        TimelineDraws{level.LevelId}.Shuffled(level.PandaOrderIDArr, level.PandaOrderWeightArr, level.PandaOrderNum),
        level.FirstPandaOrderTime, level.PandaOrderIntervalTime, level.PandaOrderPlace, level.PandaMinInterval);
}

// Lengthens the level's own list, so that an interval can be read for every guest. With 5 guests
// and 3 intervals, two of 2 are appended. A longer list is left alone, and its surplus isn't used.
static void FillUpArrivals(HotelLevelConfig& level) {
    constexpr float StandardInterval = 2;
    if (int(level.GuestTimeline.size()) >= level.GuestCount) return;
    DebugUtil::LogError("容错处理：关卡{0}配置的客人出生间隔数{1}小于客人总数{2}", level.LevelId,
                        level.GuestTimeline.size(), level.GuestCount);
    level.GuestTimeline.Items().resize(size_t(level.GuestCount), StandardInterval);
}

// One like the pattern for each interval, numbered on from its id.
static Rows<HotelTimelineConfig> GuestsLike(HotelTimelineConfig pattern, std::span<const float> intervals) {
    Rows<HotelTimelineConfig> guests;
    pattern.PatiencePhase = FullPatience;
    for (float interval : intervals) {
        ++pattern.Id;
        pattern.SpawnInterval = interval;
        guests.push_back(Row<HotelTimelineConfig>(pattern));
    }
    return guests;
}

Rows<HotelTimelineConfig> GuestTimeline::CreatTimelineQueue(int levelId) {
    auto level = HotelConfigManager::Instance().GetHotelLevelConfigById(levelId);
    return level ? CreatTimelineQueue(*level) : nullptr;
}

// Without a level, or with a negative guest count, the result is null. The order matters: arrivals
// are filled up before the span over them is taken, and the rows exist before anything is dealt
// onto them.
Rows<HotelTimelineConfig> GuestTimeline::CreatTimelineQueue(HotelLevelConfig& level) {
    // Cast to size_t for the span below, a negative count would become a huge length.
    if (level.GuestCount < 0) return nullptr;
    TimelineDraws draws{level.LevelId};
    FillUpArrivals(level);
    auto guests = GuestsLike({.LevelId = level.LevelId}, {level.GuestTimeline.begin(), size_t(level.GuestCount)});

    auto roomTypes = DrawRoomTypes(level, draws);
    auto services = DrawSpecialServices(level, draws);
    // Rounded down: 10 guests at a ratio of 0.25 make 2 shoppers.
    int shoppers = int(level.VendingRatio * float(level.GuestCount));
    auto vending = draws.GetVendingServiceList(level.VendingTools, shoppers, level.GuestCount);
    for (size_t i = 0; i < guests.size(); ++i) {
        guests[i]->RoomType = EntryOf(roomTypes, i);
        guests[i]->SpecialService = List<int>(services[i]);
        guests[i]->VendingTools = vending[i];
    }
    DealRoomService(level, draws, guests);
    DealKinds(level, draws, guests);
    DealFacilityOrders(level);
    return guests;
}

// --- Bathers and skiers ---------------------------------------------------------------------------------------------

Rows<HotelTimelineConfig> GuestTimeline::CreatBathTimelineList(int levelId, int roomType) {
    auto level = HotelConfigManager::Instance().GetHotelLevelConfigById(levelId);
    if (!level) return nullptr;
    // Ids go on from the guest count, after those of the guests who take a room.
    HotelTimelineConfig bather{.Id = level->GuestCount, .LevelId = level->LevelId, .RoomType = roomType};
    // All bathers share the level's first group, or 0 if it lists none.
    bather.GroupId = EntryOf(level->GuestTypeGroup, 0);
    bather.IsBathGuest = true;
    return GuestsLike(bather, level->BathGuestTimeline);
}

Rows<HotelTimelineConfig> GuestTimeline::CreatSkiingTimelineList(int levelId) {
    constexpr int SkiersGroup = 600;
    auto level = HotelConfigManager::Instance().GetHotelLevelConfigById(levelId);
    if (!level) return nullptr;
    auto map = ClientMgr::Instance().MapBaseController;
    auto hire = map ? map->GetComponentByType(eHotelComponentType::VendingMachine) : nullptr;
    HotelTimelineConfig skier{.Id = level->GuestCount, .LevelId = level->LevelId, .GroupId = SkiersGroup};
    // Skiers want the tool of the map's vending machine. With no map, or no such machine on it,
    // they get 0.
    skier.VendingTools = hire ? hire->ToolId() : 0;
    skier.IsSkiingGuest = true;
    return GuestsLike(skier, level->SkiingGuestTimeline);
}

// --- Special guests -------------------------------------------------------------------------------------------------

namespace {
// What the special guests of the latest level may order.
struct SpecialOrders : Singleton<SpecialOrders> {
    std::vector<int> Items, Services;
};
}  // namespace

// Sets the wait before the first order and the list of waits between orders, each with its own
// fallback of 8.
static void DrawWaits(const SpecialGuestConfig& row, const TimelineDraws& draws, SpecialTimelineConfig& guest) {
    constexpr float StandardWait = 8;
    auto first = draws.GetRandomByRange(std::span<const float>(row.WaitTime), 1);
    if (first.empty()) {
        DebugUtil::LogError("关卡{0}配置的特殊客人等待时间范围WaitTime有误，已做容错处理！", draws.LevelId);
    }
    guest.WaitTime = first.empty() ? StandardWait : first[0];

    auto waits = draws.GetRandomByRange(std::span<const float>(row.OrderInterval), row.OrderCount);
    if (waits.empty()) {
        DebugUtil::Log("关卡{0}配置的特殊客人呼叫间隔OrderInterval={1}", draws.LevelId, row.OrderInterval.size());
        // The list still gets one wait for each order. A negative count is raised to 0, since the
        // cast would make it huge.
        waits.resize(size_t(std::max(row.OrderCount, 0)), StandardWait);
    } else {
        // The first entry is the wait already drawn: with WaitTime 5, intervals {9, 7, 6} become
        // {5, 7, 6}.
        waits[0] = guest.WaitTime;
    }
    guest.OrderInterval = List<float>(std::move(waits));
}

// Items and services form one list of choices, and ItemsWeight runs along it, items first. Mixed
// shuffles the drawn orders; any other rule keeps them as GetListByWeight returned them.
static std::vector<int> DrawOrders(const SpecialGuestConfig& row, const TimelineDraws& draws) {
    enum { Mixed, ItemsFirst, ServicesFirst };
    std::vector<int> choices(row.OrderItems.begin(), row.OrderItems.end());
    choices.insert(choices.end(), row.OrderService.begin(), row.OrderService.end());
    std::vector<int> weights(row.ItemsWeight.begin(), row.ItemsWeight.end());
    // Both lists are turned together so that each choice keeps its weight. Items {1, 2}, service
    // {8} and weights {5, 3, 2} become {8, 1, 2} and {2, 5, 3}. Surplus weights are cut first, or
    // they would be turned in among the rest. With too few weights nothing is turned, as the pivot
    // could lie past their end.
    if (row.OrderRule == ServicesFirst && weights.size() >= choices.size()) {
        weights.resize(choices.size());
        for (auto* list : {&choices, &weights})
            std::ranges::rotate(*list, list->begin() + ptrdiff_t(row.OrderItems.size()));
    }
    auto orders = draws.GetListByWeight(choices, weights, row.OrderCount);
    if (orders.empty()) {
        DebugUtil::Log("关卡{0}配置的特殊客人OrderItems={1},OrderService={2},ItemsWeight={3}", draws.LevelId,
                       row.OrderItems.size(), row.OrderService.size(), row.ItemsWeight.size());
    }
    if (row.OrderRule == Mixed) Random::Instance().Shuffle(orders);
    return orders;
}

Rows<SpecialTimelineConfig> GuestTimeline::CreatSpecialTimelineList(int levelId) {
    TimelineDraws draws{levelId};
    SpecialOrders& known = SpecialOrders::Instance();
    // Emptied before the rows are read, so a level without special guests leaves no orders of the
    // previous one behind.
    known.Items.clear();
    known.Services.clear();

    Rows<SpecialTimelineConfig> guests;
    for (auto& row : HotelConfigManager::Instance().GetSpecialGuestConfigs(levelId)) {
        // Numbers from the level's round thousand: the second guest of level 12034 gets 12000 + 1
        // + 1 = 12002.
        SpecialTimelineConfig guest{.Id = levelId - levelId % 1000 + int(guests.size()) + 1,
                                    .LevelId = levelId,
                                    .Spawn = row->Spawn,
                                    .Destination = row->Destination,
                                    .OrderCount = row->OrderCount,
                                    .GroupId = row->GuestGroup,
                                    .GuestAction = row->GuestAction,
                                    .GuestType = row->GuestType};
        DrawWaits(*row, draws, guest);
        guest.OrderList = List<int>(DrawOrders(*row, draws));
        guests.push_back(Row<SpecialTimelineConfig>(std::move(guest)));
        // The whole pools are kept, not just the orders drawn, so an order that nobody got is
        // still recognised.
        known.Items.insert(known.Items.end(), row->OrderItems.begin(), row->OrderItems.end());
        known.Services.insert(known.Services.end(), row->OrderService.begin(), row->OrderService.end());
    }
    return guests;
}

// An id found in both pools counts as an item. Before any special guests are made the answer is
// None.
SpecialOrderType GuestTimeline::GetSpecialOrderTypeById(int orderId) {
    const SpecialOrders& known = SpecialOrders::Instance();
    if (std::ranges::count(known.Items, orderId)) return SpecialOrderType::ItemOrder;
    return std::ranges::count(known.Services, orderId) ? SpecialOrderType::ServiceOrder : SpecialOrderType::None;
}
