/*
 * Joins a fish's save record, its look and its state machine, and picks what the fish does next. A
 * rest or swim that ends calls ChangeToNextAction, which draws a row from the action table and
 * enters the matching state with it. The record's PoolId tells where the fish is, in a tank or in
 * storage.
 */
#include "meta/aquarium/tank/Fish.h"

#include <algorithm>

#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/FishPool.h"
#include "meta/aquarium/tank/TankUtils.h"

namespace FishAndDeco {

Fish::Fish(const ItemRow& config, int instanceId, FishPool& pool, bool divesIn)
    : FishPoolItemBase(config, instanceId, pool),
      _record(StorageFishMainManager::Instance().GetFishStorage(_instanceId, *config)),
      _graphic(config->ResName, pool.Graphic()),
      _fsm(*this) {
    _record->PoolId = pool.Id();
    Body()->Add<EventTrigger>().Click.Add({this, &Fish::OnClick});
    if (divesIn) {
        _fsm.ChangeTo(FishStateType::Spawn);
    } else {
        ChangeToMove();
    }
}

void Fish::ChangeToMove(ActionRow action) {
    if (!action) action = FishConfigManager::Instance().GetFishMoveConfig();
    _fsm.ChangeTo(FishStateType::Move, {action, _graphic.FindNewTarget()});
}

void Fish::ChangeToIdle(ActionRow action) {
    if (!action) action = FishConfigManager::Instance().GetFishIdleConfig();
    _fsm.ChangeTo(FishStateType::Idle, {action});
}

void Fish::ChangeToNextAction() {
    constexpr int MostResting = 2;  // one that has just rested still counts
    const FishConfigManager& tables = FishConfigManager::Instance();
    // The state has not changed yet, so a fish whose rest has just ended is in the count: with one
    // other at rest that makes 2, and it has to swim.
    bool mayRest = std::ranges::count_if(Pool().Fishes(), &Fish::IsResting) < MostResting;
    ActionRow action = mayRest ? tables.RandomActionConfig() : tables.RandomActionButIdle();
    if (action->Actiontype == int(FishActionType::Idle)) ChangeToIdle(action);
    if (action->Actiontype == int(FishActionType::Move)) ChangeToMove(action);
}

void Fish::OnClick() { Pool().OnSelectItem(this); }

// The object outlives its body here; FishPool::Pick erases it right after.
void Fish::PackToLib() {
    _record->PoolId = InStorage;
    Body()->DestroyNow();
}

}  // namespace FishAndDeco
