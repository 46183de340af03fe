#include "meta/aquarium/FishConfigManager.h"

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "ui/lists/IListExtensions.h"

namespace FishAndDeco {

static const Registered<StartStep> NAMELESS{
    {"FishAndDeco.FishConfigManager", [] { FishConfigManager::Instance().InitConfigs(); }}};

void FishConfigManager::InitConfigs() {
    auto& tables = Tables::FishConfigManager::Instance();
    tables.InitConfig();
    if (tables.BaseList.empty()) Ferrunkit::DebugUtil::LogError("the aquarium's table \"base\" is empty");
    _base = tables.BaseList.empty() ? nullptr : tables.BaseList.front();
    _pools = tables.FishPoolList;
    _items = tables.ItemList;
    _actions = tables.FishActionList;
    _rewards = tables.FishPoolRewardList;

    _itemsById = _fishByRawId = _decosByRawId = {};
    for (const ItemRow& item : _items) {
        _itemsById[item->Id] = item;
        if (IsFish(*item)) _fishByRawId[item->RawId] = item;
        if (IsDeco(*item)) _decosByRawId[item->RawId] = item;
    }
}

ItemRow FishConfigManager::Find(const ItemMap& items, int key) {
    auto found = items.find(key);
    return found == items.end() ? nullptr : found->second;
}

ItemRow FishConfigManager::GetRandomFish() const { return VariVovir::IListExtensions::Random(_items.Where(IsFish)); }
ItemRow FishConfigManager::GetRandomDeco() const { return VariVovir::IListExtensions::Random(_items.Where(IsDeco)); }

ActionRow FishConfigManager::GetFishActionConfig(FishActionType type) const {
    return _actions.First(&Tables::FishAction::Actiontype, int(type));
}

static ActionRow DrawAction(const Rows<Tables::FishAction>& actions) {
    return VariVovir::IListExtensions::WeightedSelection(actions, 0, [](auto& row) { return row->ActionWeight; });
}

ActionRow FishConfigManager::RandomActionConfig() const { return DrawAction(_actions); }

ActionRow FishConfigManager::RandomActionButIdle() const {
    auto others = _actions.Where([](const Tables::FishAction& row) {
        return row.Actiontype != int(FishActionType::Idle) && row.ActionWeight > 0;
    });
    return others.empty() ? GetFishMoveConfig() : DrawAction(others);
}

}  // namespace FishAndDeco
