/*
 * Turns game events into running counters in the player's save. CountedEvents pairs event names
 * with counters, and StartListenBehaviour hooks one handler to each of them; the end of a level
 * has its own handler, because one result can feed two counters. Both handlers end in
 * AddBehaviourCnt, which writes to the record handed over in Init, so Init has to come before any
 * counting or reading.
 */
#include "services/profile/UserBehaviourModel.h"

#include <algorithm>
#include <climits>
#include <optional>

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "level/run/HotelLevelCollection.h"
#include "save/records/StoragePlayer.h"

namespace {

struct CountedEvent {
    const char* Name;
    UserBehaviourType Counter;
    std::optional<size_t> AmountAt;  // among the event's values; none: it counts once
};
constexpr CountedEvent CountedEvents[] = {
    {EventEnum::HOTEL_LEVEL_PASS, UserBehaviourType::FinishLevelCnt, {}},
    {EventEnum::CostCoin, UserBehaviourType::UseCoinCnt, 0},
    {EventEnum::CostDiamond, UserBehaviourType::UseDiamondCnt, 0},
    {EventEnum::AddStar, UserBehaviourType::GetStarCnt, 0},
    {EventEnum::UseBoost, UserBehaviourType::UseBoostCnt, 1},
    {EventEnum::UseGameBoost, UserBehaviourType::UseGameBoostCnt, 1},
};

}  // namespace

void UserBehaviourModel::StartListenBehaviour() {
    // A second call while listening would add the handlers again and count each event twice.
    if (!_listening.IsEmpty()) return;
    for (auto& counted : CountedEvents) _listening.Add(counted.Name, {this, &UserBehaviourModel::OnEvent});
    _listening.Add(EventEnum::HotelLevelEnd, {this, &UserBehaviourModel::OnLevelEnd});
}

void UserBehaviourModel::AddBehaviourCnt(UserBehaviourType type, int addCnt) {
    // Summed in 64 bits and capped: a counter at 2147483647 that gets 5 more stays there instead
    // of turning negative.
    int64_t total = int64_t(GetBehaciourCnt(type)) + addCnt;
    _record->BehaviourMap.Set(int(type), int(std::min<int64_t>(total, INT_MAX)));
}

int UserBehaviourModel::GetBehaciourCnt(UserBehaviourType type) const { return _record->BehaviourMap.Get(int(type)); }

void UserBehaviourModel::OnEvent(const BaseEvent& event) {
    for (auto& [name, counter, amountAt] : CountedEvents) {
        if (event.Type == name) AddBehaviourCnt(counter, amountAt ? event.Get<int>(*amountAt) : 1);
    }
}

void UserBehaviourModel::OnLevelEnd(const BaseEvent& event) {
    bool isWon = event.Get<bool>(1);
    // A lost level adds one failure and none of its likes or smiles.
    if (!isWon) return AddBehaviourCnt(UserBehaviourType::FailLevelCnt, 1);
    const HotelLevelCollection& level = HotelLevelCollection::Instance();
    AddBehaviourCnt(UserBehaviourType::GetLikeCnt, level.GetCurrent(eConditionType::Like));
    AddBehaviourCnt(UserBehaviourType::GetSmileCnt, level.GetCurrent(eConditionType::Satisfaction));
}
