/*
 * Presents rewards as a row of gift chests, one colour after the other. The overload for plain
 * items puts them all into one colour and hands them to the first, which groups them and waits for
 * each chest in turn.
 */
#include "events/common/rank/RewardPlayerAssemble.h"

#include <memory>

#include "ui/window/UIManager.h"

// A chest that can't be opened never reports its end.
static Routine PlayChest(ChestType chest, std::vector<int> items, std::vector<int> counts) {
    // Shared with the callback, which may outlive this routine.
    auto isClosed = std::make_shared<bool>(false);
    GiftBagOpenController::Open(chest, items, counts, [isClosed] { *isClosed = true; });
    co_await Until(
        [&] { return *isClosed || !UIManager::Instance().GetOpenedWindowByPath(UINameConst::GiftBagWindow); });
}

Routine RewardPlayerAssemble::PlayReward(Rows<RewardPlayableInfo> rewards) {
    static constexpr ChestType finestFirst[] = {ChestType::Purple, ChestType::Red, ChestType::Blue, ChestType::Green};
    for (ChestType chest : finestFirst) {
        std::vector<int> items, counts;
        for (const auto& reward : rewards) {
            bool belongs = reward->Chest == chest || chest == ChestType::Green;  // the last takes all that is left
            // The order matters: a reward of another colour is passed over before the exchange
            // could mark it as played.
            if (!belongs || std::exchange(reward->IsPlayed, true)) continue;
            items.push_back(reward->RewardId);
            counts.push_back(reward->RewardCount);
        }
        if (!items.empty()) co_await PlayChest(chest, items, counts);
    }
}

Routine RewardPlayerAssemble::PlayReward(const Rewards::Items& items, ChestType chest) {
    Rows<RewardPlayableInfo> rewards;
    // Read out before the routine is returned, so the reference to items needn't last.
    for (auto [id, count] : items) rewards.push_back(Row(RewardPlayableInfo{id, count, chest}));
    return PlayReward(rewards);
}
