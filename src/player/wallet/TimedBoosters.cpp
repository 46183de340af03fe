/*
 * Keeps the boosters that work for a time. The save holds, for each kind, the server time in
 * milliseconds at which it ends; what is left is worked out from that on demand.
 * AddInfinityBoosterTime moves the end, and OnFrame removes the ends that have passed.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/scene/Clock.h"
#include "net/APIManager.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/ItemKind.h"
#include "save/Save.h"
#include "save/StorageManager.h"

using Ferrunkit::DebugUtil;

static int64_t ServerNow() { return int64_t(Ferrunkit::Network::API::APIManager::Instance().GetServerTime()); }

eBoosterType HotelItemModel::ConvertNormalToInfinity(eBoosterType booster) { return ItemKind::Of(booster).Endless; }

int64_t HotelItemModel::GetInfinityBoosterTime(eBoosterType kind) const {
    int64_t end = Save::Hotel().InfinityBoosts.Get(int(kind));
    // No entry reads as 0, and an end that has passed gives 0 rather than a negative time.
    return end == 0 ? 0 : std::max<int64_t>(0, end - ServerNow());
}

int64_t HotelItemModel::AddInfinityBoosterTime(eBoosterType kind, int64_t milliseconds, const Reason& reason) {
    auto& ends = Save::Hotel().InfinityBoosts;
    // New time is added to what is left: 5 minutes left and 10 more make 15. If the old end has
    // passed, it counts from now.
    int64_t from = std::max(ends.Get(int(kind)), ServerNow()), end = from + milliseconds;
    ends.Set(int(kind), end);
    DebugUtil::Log("限时道具：{0} 新增时长 {1}", int(kind), milliseconds);
    ZovuzAD::SendItemChangeEvent("Boost", from, end, reason);
    return end;
}

// Those whose time is over leave the save.
void HotelItemModel::OnFrame() {
    _sinceExpiryCheck += Clock::Instance().Delta();
    // The save is looked through about once a second, not on every frame.
    if (_sinceExpiryCheck < 1) return;
    _sinceExpiryCheck = 0;
    StorageHotel* hotel = StorageManager::Instance().GetStorage<StorageHotel>();
    // Frames may come before there is a save for the hotel.
    if (!hotel) return;
    for (int kind : hotel->InfinityBoosts.Keys()) {
        if (GetInfinityBoosterTime(eBoosterType(kind)) > 0) continue;
        hotel->InfinityBoosts.Remove(kind);
        DebugUtil::Log("限时道具时间到。{0}", kind);
    }
}

void HotelItemModel::DEBUG_Print() const {
    for (auto [kind, end] : Save::Hotel().InfinityBoosts) {
        DebugUtil::Log("限时道具{0}剩余时间{1}", kind, end - ServerNow());
    }
}

void HotelItemModel::DEBUG_CleanInfinityBoosts() { Save::Hotel().InfinityBoosts.Clear(); }
