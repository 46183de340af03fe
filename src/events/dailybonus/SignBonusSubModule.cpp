/*
 * Keeps the count of sign-ins for a side board and pays its outfit rewards. A sign-in raises the
 * tally in the saved record at most once a day, and TryGetAllReward then pays what the tally has
 * reached. The claimed ids in the same record keep a reward from being paid twice, while the
 * rewards themselves are read from the config when the board is built.
 */
#include "events/dailybonus/SignBonusSubModule.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "events/dailybonus/DailyBonusModel.h"
#include "player/wallet/HotelItemModel.h"

namespace DailyBonus {

bool IsToday(int64_t stamp) { return Ferrunkit::Utils::IsSameDay(stamp / 1000, DailyBonusModel::ServerTime() / 1000); }

SignRewardItem::SignRewardItem(int id, const List<int>& items, const List<int>& counts, int tally, int boxType)
    : Id(id), SignableTally(tally), BoxType(boxType) {
    // A missing count becomes 0 rather than dropping the item: two items with the single count 5
    // give 5 and 0.
    for (size_t i = 0; i < items.size(); ++i) Contents.push_back({items[i], i < counts.size() ? counts[i] : 0});
}

DisposableSignFashionSubModule::DisposableSignFashionSubModule(Record record) : _record(std::move(record)) {
    for (const auto& row : DailyBonusModel::Tables().SignFashionList) {
        _rewards.emplace_back(row->Id, row->Bonus, row->BonusNum, row->BonusOrder);
    }
}

bool DisposableSignFashionSubModule::IsAllComplete() const {
    // With no rewards in the config this is true, as nothing is left to get.
    return std::ranges::all_of(_rewards, [this](const SignRewardItem& reward) { return RewardIsGot(reward.Id); });
}

bool DisposableSignFashionSubModule::CheckSignable() const {
    return DailyBonusModel::IsUnlock() && !IsToday(LastSignedTimeStamp());
}

// Repeated calls on one day are harmless: the first takes the tally from 3 to 4 and stamps the
// day, and the next stops at the check.
void DisposableSignFashionSubModule::TrySign() {
    if (!CheckSignable()) return;
    _record->CurSignTally = CurSignTally() + 1;
    _record->LastSignedTimeStamp = uint64_t(DailyBonusModel::ServerTime());
}

// Who owns the outfit already gets what it can be exchanged for.
bool DisposableSignFashionSubModule::TryGetReward(int id, Gains* gains) {
    auto reward = std::ranges::find(_rewards, id, &SignRewardItem::Id);
    if (reward == _rewards.end() || RewardIsGot(id)) return false;
    // The id is recorded before anything is handed out, so a second request for it is already
    // refused while the items are being added.
    _record->ClaimedRewards.Add(id);
    for (auto [item, count] : reward->Contents) {
        ItemChangeReasonArgs why{ItemChangeReason::DailyFashion, std::to_string(CurSignTally()), std::to_string(item)};
        // Items are added one by one so that each carries its own id in the reason.
        Gains arrived = HotelItemModel::Instance().AddItemsWithExchangeable({item}, {count}, why);
        if (gains) std::ranges::copy(arrived, std::back_inserter(*gains));
    }
    return true;
}

ISignBonusSubModule::Gains DisposableSignFashionSubModule::TryGetAllReward() {
    Gains gains;
    for (const SignRewardItem& reward : _rewards) {
        // Rewards missed earlier are caught up here. At tally 3 those for 1 and 3 are tried and
        // one for 5 waits; TryGetReward turns away what was already paid.
        if (reward.SignableTally <= CurSignTally()) TryGetReward(reward.Id, &gains);
    }
    return gains;
}

void DisposableSignFashionSubModule::DEBUG_Print() const {
    Ferrunkit::DebugUtil::LogWarning("{0}>> CurSignTally : {1}", Type, CurSignTally());
    Ferrunkit::DebugUtil::LogWarning("{0}>> LastSignedTimeStamp : {1}", Type, LastSignedTimeStamp());
}

void DisposableSignFashionSubModule::DEBUG_ResetDay() {
    // The stamp is stored unsigned, so a result below 0 would wrap to a huge time; it stops at 0
    // instead.
    _record->LastSignedTimeStamp = uint64_t(std::max<int64_t>(LastSignedTimeStamp() - DayMilliseconds, 0));
}

}  // namespace DailyBonus
