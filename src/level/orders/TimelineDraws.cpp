/*
 * Draws the random lists that give a level's guests their rooms, services, pets and order counts.
 * GetListByWeight shares entries out by weight for Shuffled and GetPetGroupIdList, while
 * InAnyOrder and DisorderList mix strongly or slightly. Pools come in by value and lose an entry
 * with each draw, so an entry is used no more often than the pool holds it, and the caller's list
 * stays as it was. The methods share only LevelId, for the log, and the Random instance.
 */
#include "level/orders/TimelineDraws.h"

#include <algorithm>
#include <numeric>

#include "app/core/DebugUtil.h"
#include "engine/core/Random.h"

using Ferrunkit::DebugUtil;
using Ints = TimelineDraws::Ints;
using Floats = TimelineDraws::Floats;

static int SumOf(TimelineDraws::IntsView numbers) { return std::accumulate(numbers.begin(), numbers.end(), 0); }
// A negative count would turn into a huge size when cast, so it becomes 0 first.
static size_t AtLeastNone(int count) { return size_t(std::max(count, 0)); }
static size_t AnyPlace(size_t count) { return size_t(Random::Instance().Range(0, int(count))); }
static bool Holds(const Ints& list, int value) { return std::ranges::find(list, value) != list.end(); }

static int TakeOut(Ints& pool, Ints::iterator place) {
    int value = *place;
    pool.erase(place);
    return value;
}

static Ints InAnyOrder(Ints list) {
    Random::Instance().Shuffle(list);
    return list;
}

// --- Lists ----------------------------------------------------------------------------------------------------------

Ints TimelineDraws::GetListByWeight(IntsView source, IntsView weights, int count) const {
    if (source.size() != weights.size()) {
        DebugUtil::LogError("关卡{0}配置错误：GetListByWeight Error: sourceList.Count:{1} != weights.Count:{2}",
                            LevelId, source.size(), weights.size());
        return {};
    }
    if (source.empty()) {
        DebugUtil::Log("关卡{0}配置：GetListByWeight sourceList.Count:{1};weights.Count:{2}", LevelId, 0, 0);
        return {};
    }
    int sum = SumOf(weights);
    // Guards the division by the sum below.
    if (sum == 0) {
        DebugUtil::LogError("关卡{0}配置错误：GetListByWeight Error: weightSum == {1}", LevelId, sum);
        return {};
    }
    Ints list;
    for (size_t i = 0; i + 1 < source.size(); ++i) {
        // Shares are rounded down: weights 1, 1, 1 and a count of 10 give 3 and 3 here, and the
        // resize below adds 4 of the last entry.
        list.insert(list.end(), AtLeastNone(int(float(weights[i]) / float(sum) * float(count))), source[i]);
    }
    // Fills up or cuts, so that the list has exactly count entries whatever the weights are.
    list.resize(AtLeastNone(count), source.back());
    return list;
}

Ints TimelineDraws::Shuffled(IntsView source, IntsView weights, int count) const {
    return InAnyOrder(GetListByWeight(source, weights, count));
}

// Blocks of three get keys that lie 10 apart and scatter by 16.
Ints TimelineDraws::DisorderList(IntsView source) {
    std::vector<std::pair<int, int>> keyed;
    // The size so far is the entry's index: entry 4 has the base 4 / 3 * 10 = 10 and a key from 2
    // to 17. It can mix with the first block, at -8 to 7, but the third block starts at 12 and
    // can't overtake the first.
    for (int value : source) keyed.emplace_back(Random::Instance().Range(-8, 8) + int(keyed.size()) / 3 * 10, value);
    // Stable, so entries with equal keys keep their source order.
    std::ranges::stable_sort(keyed, {}, &std::pair<int, int>::first);
    Ints list;
    for (auto [key, value] : keyed) list.push_back(value);
    return list;
}

// One of the pool that isn't among those to avoid; when there is none, the oldest of them is allowed again.
static int TakeAnother(Ints& pool, Ints& avoided) {
    Random::Instance().Shuffle(pool);
    // The pool must not be empty, or the search would go on until there is nothing left to erase.
    // With 1 and 2 avoided and only those two in the pool, 1 is allowed again and taken.
    for (;; avoided.erase(avoided.begin())) {
        auto other = std::ranges::find_if(pool, [&](int type) { return !Holds(avoided, type); });
        if (other != pool.end()) return TakeOut(pool, other);
    }
}

Ints TimelineDraws::GetRoomTypeList(Ints pool, int count, int firstGroupCount) const {
    // Equal sizes also make sure that the first loop below can't run out of pool entries.
    if (count < firstGroupCount || int(pool.size()) != count) {
        DebugUtil::LogError(
            "关卡{0}配置错误：GetRoomTypeList Error: allRoomList.Count:{1} != listCount:{2} || "
            "firstGroupCount:{3} > listCount:{4}",
            LevelId, pool.size(), count, firstGroupCount, count);
        return {};
    }
    Ints types, recent;
    while (int(types.size()) < firstGroupCount) {
        types.push_back(TakeAnother(pool, recent));
        // The list grows with the whole group, so a type returns only when no unused one is left:
        // from 1, 1, 2, 3 a first group of 3 gets each type once.
        recent.push_back(types.back());
    }
    Random::Instance().Shuffle(types);
    while (!pool.empty()) {
        // Read from the list after the shuffle, which may have put another type at the end of the
        // first group.
        recent = types.empty() ? Ints() : Ints{types.back()};
        types.push_back(TakeAnother(pool, recent));
    }
    return types;
}

template <class T, class Draw>
static std::vector<T> DrawWithin(std::span<const T> range, int count, int levelId, Draw draw) {
    // Checked before the range, so a row that needs no draws may leave its range empty without a
    // log entry.
    if (count < 1) return {};
    if (range.size() != 2 || range[0] > range[1]) {
        DebugUtil::LogError("关卡{0}配置错误：GetRadomByRange Error: range.Count:{1} != 2 || range[0]>range[1]",
                            levelId, range.size());
        return {};
    }
    std::vector<T> drawn(size_t(count), 0);
    for (T& value : drawn) value = draw(range[0], range[1]);
    return drawn;
}

Floats TimelineDraws::GetRandomByRange(std::span<const float> range, int count) const {
    return DrawWithin(range, count, LevelId,
                      [](float least, float most) { return Random::Instance().Range(least, most); });
}

Ints TimelineDraws::GetRandomByRange(IntsView range, int count) const {
    // The upper end is left out when whole numbers are drawn; adding 1 lets the most come up too.
    return DrawWithin(range, count, LevelId,
                      [](int least, int most) { return Random::Instance().Range(least, most + 1); });
}

// --- For each guest -------------------------------------------------------------------------------------------------

// Nobody gets a service twice; one that no guest can take any more is dropped.
std::vector<Ints> TimelineDraws::GetSpecialServiceList(Ints pool, int mostForOne, int guests) const {
    std::vector<Ints> services(AtLeastNone(guests));
    // Three guests with at most 2 each can hold 6 services; a pool of 7 is refused, and each guest
    // gets an empty list.
    if (mostForOne * guests < int(pool.size())) {
        DebugUtil::LogError(
            "关卡{0}配置错误：GetSpecialServiceList Error: allSpecialServiceList.Count:{1} > typeCount:{2} * "
            "listCount:{3}",
            LevelId, pool.size(), mostForOne, guests);
        return services;
    }
    for (int service : InAnyOrder(std::move(pool))) {
        std::vector<Ints*> takers;
        for (Ints& own : services) {
            // The pointers stay valid because only the inner lists grow, never services itself.
            if (int(own.size()) < mostForOne && !Holds(own, service)) takers.push_back(&own);
        }
        if (!takers.empty()) takers[AnyPlace(takers.size())]->push_back(service);
    }
    return services;
}

Ints TimelineDraws::GetVendingServiceList(int serviceId, int needCount, int guests) {
    Ints tools(AtLeastNone(needCount), serviceId);
    // Guests beyond needCount get 0: 2 of 5 gives the id twice and three zeros. A needCount above
    // the number of guests is cut.
    tools.resize(AtLeastNone(guests));
    return InAnyOrder(std::move(tools));
}

// Different ones, where the stay is long enough for that.
static Floats DrawCallTimes(int count, float stayTime) {
    constexpr float Earliest = 1;
    constexpr int MostTries = 8;
    Floats times;
    for (int tries = 1; int(times.size()) < count; ++tries) {
        float time = Random::Instance().Range(Earliest, std::max(stayTime, Earliest));
        // Tries count over the whole list: for 2 calls, from the 16th on a time is taken even if
        // it repeats. This ends the loop when the stay is too short for different times.
        if (tries >= MostTries * count || !std::ranges::count(times, time)) times.push_back(time);
    }
    std::ranges::sort(times);
    return times;
}

std::vector<Floats> TimelineDraws::GetRoomServiceIntervalList(const Ints& orderCounts, const Floats& stayTimes,
                                                              int guests) const {
    std::vector<Floats> times(AtLeastNone(guests));
    if (orderCounts.size() != stayTimes.size() || stayTimes.size() != times.size()) {
        DebugUtil::LogError(
            "关卡{0}配置错误：GetRoomServiceIntervalList Error: roomServiceOrderNumList.Count:{1} != "
            "roomStayTimeList.Count:{2} || roomStayTimeList.Count:{3} != listCount:{4}",
            LevelId, orderCounts.size(), stayTimes.size(), stayTimes.size(), guests);
        return times;
    }
    for (size_t i = 0; i < times.size(); ++i) times[i] = DrawCallTimes(orderCounts[i], stayTimes[i]);
    return times;
}

// A guest orders something twice only when nothing else is left.
std::vector<Ints> TimelineDraws::GetRoomServiceItemList(Ints pool, const Ints& orderCounts, int guests) const {
    std::vector<Ints> orders(AtLeastNone(guests));
    if (int(pool.size()) < SumOf(orderCounts)) {
        DebugUtil::LogError(
            "关卡{0}配置错误：GetRoomServiceItemList Error: allRoomServiceList.Count:{1} < "
            "roomServiceOrderNumList.Sum():{2}",
            LevelId, pool.size(), SumOf(orderCounts));
        return orders;
    }
    for (size_t i = 0; i < std::min(orders.size(), orderCounts.size()); ++i) {
        while (int(orders[i].size()) < orderCounts[i] && !pool.empty()) {
            Random::Instance().Shuffle(pool);
            // After the shuffle the first item that the guest lacks is a random one, and so is
            // pool.begin() when there is none.
            auto fresh = std::ranges::find_if(pool, [&](int item) { return !Holds(orders[i], item); });
            orders[i].push_back(TakeOut(pool, fresh != pool.end() ? fresh : pool.begin()));
        }
    }
    return orders;
}

Ints TimelineDraws::GetSlotCountList(IntsView slotCounts, int guests) {
    Ints counts(slotCounts.begin(), slotCounts.end());
    // Only lengthened, with zeros; counts beyond the number of guests are kept. DisorderList moves
    // entries little, so the zeros stay near the end.
    counts.resize(std::max(counts.size(), AtLeastNone(guests)));
    return DisorderList(counts);
}

Ints TimelineDraws::GetPetGroupIdList(IntsView groups, IntsView weights, int withPet, int guests) const {
    Ints pets = GetListByWeight(groups, weights, withPet);
    // Guests without a pet get group 0. An empty list from a bad row becomes a 0 for each guest.
    pets.resize(AtLeastNone(guests));
    return InAnyOrder(std::move(pets));
}

// Draws within the range until the total is reached; the last one makes it fit.
Ints TimelineDraws::GetGuestRoomOrderNumList(Ints range, int totalOrders, int guests) const {
    constexpr int MostTries = 1000;
    if (range.size() != 2 || range[0] > range[1] || range[1] <= 0) {
        // Kept for the message, because the resize below fills in zeros to make both entries
        // readable.
        size_t entries = range.size();
        range.resize(2);
        DebugUtil::LogError(
            "关卡{0}配置错误：GetGuestRoomOrderNumList Error: roomOrderRange.Count:{1} != 2 || "
            "roomOrderRange[0]:{2} > roomOrderRange[1]:{3} || roomOrderRange[1]:{4} == 0",
            LevelId, entries, range[0], range[1], range[1]);
        return Ints(AtLeastNone(guests));
    }
    if (totalOrders < 1 || guests < 1) return GetRandomByRange(IntsView(range), guests);

    // Raised to the average, rounded up, when the range can't reach the total: 10 orders for 3
    // guests need (10 + 3 - 1) / 3 = 4, even if the range ends at 3.
    int most = std::max(range[1], (totalOrders + guests - 1) / guests);
    Ints counts;
    // Draws anew while the total takes more guests than there are. After MostTries each draw is
    // exactly most, and most times guests covers the total, so the loop ends.
    for (int tries = 0; counts.empty() || int(counts.size()) > guests; ++tries) {
        int least = tries < MostTries ? std::max(range[0], 1) : most;  // a total that hardly fits takes too much luck
        counts.clear();
        while (SumOf(counts) < totalOrders) counts.push_back(Random::Instance().Range(least, most + 1));
    }
    // Draws of 4, 3 and 5 for a total of 10 make 12, so the last becomes 3. It stays at least 1,
    // since the draws before it fell short of the total, but it may lie below the range.
    counts.back() += totalOrders - SumOf(counts);
    counts.resize(size_t(guests));
    return InAnyOrder(std::move(counts));
}
