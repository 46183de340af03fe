// The badges of the aquarium: items that are new, and a reward that waits.
#include "app/core/StartStep.h"
#include "meta/aquarium/FishPoolManager.h"
#include "meta/aquarium/FishPoolRewardManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/FishPool.h"
#include "ui/redpoints/RedPointController.h"

namespace FishAndDeco {

using Tamberlo::RedPointCenter;

static void InitRedPoint(std::vector<std::string>& keys) {
    using M = FishPoolManager;
    keys.insert(keys.end(),
                {M::RedPointKey_FishPool, M::RedPointKey_FishPool_Atlas, M::RedPointKey_FishPool_Atlas_NormalFish,
                 M::RedPointKey_FishPool_Atlas_RareFish, M::RedPointKey_FishPool_Atlas_Deco});
    for (const ItemRow& item : FishConfigManager::Instance().ItemConfigList()) {
        if (std::string key = M::GetItemRedPointKey(*item); !key.empty()) keys.push_back(key);
    }
    keys.push_back(M::RedPointKey_FishPool_Reward);
}

static const Registered<Tamberlo::RedPointSource> NAMELESS{{&InitRedPoint}};
static const Registered<StartStep> NAMELESS{
    {FishPoolManager::TypeName, [] { FishPoolManager::Instance().UpdateRedPoint(); }}};

static void ShowNewMark(const Tables::Item& item) {
    std::string key = FishPoolManager::GetItemRedPointKey(item);
    bool isNew = StorageFishMainManager::Instance().GetNewItemInfo().Has(item.Id);
    if (!key.empty()) RedPointCenter::Instance().Set(key, isNew);
}

std::string FishPoolManager::GetItemRedPointKey(const Tables::Item& item) {
    if (IsDeco(item)) return Format("{0}.{1}", RedPointKey_FishPool_Atlas_Deco, item.Id);
    if (!IsFish(item)) return "";
    const char* branch =
        item.QualityLevel ? RedPointKey_FishPool_Atlas_RareFish : RedPointKey_FishPool_Atlas_NormalFish;
    return Format("{0}.{1}", branch, item.Id);
}

void FishPoolManager::BindRedPoint(const Ref<Node>& badge, const std::string& key) {
    if (!badge) return;
    badge->SetActive(true);
    badge->GetOrAdd<Tamberlo::RedPointComponent>().SetData(key);
}

void FishPoolManager::UpdateRedPoint() {
    for (const ItemRow& item : FishConfigManager::Instance().ItemConfigList()) ShowNewMark(*item);
    UpdateRewardRedPoint();
}

void FishPoolManager::UpdateRewardRedPoint() {
    RedPointCenter::Instance().Set(RedPointKey_FishPool_Reward,
                                   FishPoolRewardManager::Instance().HasAnyRewardCanClaim());
}

void FishPoolManager::MarkItemAsNew(int itemId) {
    ItemRow item = FishConfigManager::Instance().GetItemConfig(itemId);
    if (!item || item->IfReward) return;
    StorageFishMainManager::Instance().GetNewItemInfo().Set(itemId, true);
    ShowNewMark(*item);
}

void FishPoolManager::RemoveItemRedPoint(int itemId) {
    ItemRow item = FishConfigManager::Instance().GetItemConfig(itemId);
    if (item && StorageFishMainManager::Instance().GetNewItemInfo().Remove(itemId)) ShowNewMark(*item);
}

void FishPoolManager::OnPoolItemChanged(const BaseEvent& event) {
    if (event.Get<FishPoolItemChangeType>(0) != FishPoolItemChangeType::Sell) RemoveItemRedPoint(event.Get<int>(1));
}

}  // namespace FishAndDeco
