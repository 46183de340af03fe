#include "meta/aquarium/FishPoolManager.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/scene/World.h"
#include "meta/aquarium/FishPoolBI.h"
#include "meta/aquarium/FishPoolUIFishManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/Deco.h"
#include "meta/aquarium/tank/Fish.h"
#include "meta/aquarium/tank/FishPool.h"
#include "net/APIManager.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/ItemKind.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"

namespace FishAndDeco {

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::ResourcesManager;

static constexpr const char* TankTemplate = "FishPool/FishPool/FishPool";

static void GrantItem(const ItemChange& change) {
    FishPoolManager::Instance().AddItem(change.Item->SubId, change.Count, change.Reason);
}
static void GrantPool(const ItemChange& change) { FishPoolManager::Instance().AddPool(change.Item->SubId); }

static const Registered<ItemKeeper> NAMELESS{{eBoosterType::FishPoolItem, &GrantItem}};
static const Registered<ItemKeeper> NAMELESS{{eBoosterType::FishPool, &GrantPool}};

FishPoolManager::FishPoolManager() = default;
FishPoolManager::~FishPoolManager() = default;

// --- The way in -----------------------------------------------------------------------------------------------------

bool FishPoolManager::HasAnyPoolItem() const {
    const auto& save = StorageFishMainManager::Instance();
    return !save.GetAllPendingItems().empty() || !save.GetAllFish().empty() || !save.GetAllDeco().empty();
}

bool FishPoolManager::ReachOpenLevel() const {
    auto base = FishConfigManager::Instance().GetBaseConfig();
    return base && CommonUtils::IsPassedLevel(base->UnlockLevel);
}

// With a server's clock before the installation the difference wraps, and the aquarium opens.
bool FishPoolManager::ReachOpenTime() const {
    auto base = FishConfigManager::Instance().GetBaseConfig();
    uint64_t sinceInstall =
        Ferrunkit::Network::API::APIManager::Instance().GetServerTime() - Save::Common().InstalledAt;
    return base && int64_t(sinceInstall / 1000) > base->UnlockTimeOffset;
}

void FishPoolManager::OnClickEntrance() {
    if (IsFunctionOpen()) {
        SceneCover cover{.Pictures = {"FishPool/Res/BgImage/FishPool/loading/Loading_image_1",
                                      "FishPool/Res/BgImage/FishPool/loading/Loading_image_2"}};
        SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Fish, std::move(cover));
    }
    FishPoolBI::SendIconClickBI();
}

// --- Grants ---------------------------------------------------------------------------------------------------------

static bool IsSupported(const Tables::Item& item, std::string_view tag) {
    if (IsFish(item) || IsDeco(item)) return true;
    DebugUtil::LogTagged(Format("Not Support Fish Pool item  [{0}]", item.Id), tag);
    return false;
}

void FishPoolManager::AddItem(int itemId, int count, const ItemChangeReasonArgs& reason) {
    bool wasOpen = IsFunctionOpen();
    AddItemDirectly(itemId, count);
    FishPoolBI::SendAddItemBI(itemId, count, reason);
    if (IsFunctionOpen() != wasOpen) CommonEvent::DispatchEvent(EventEnum::FISH_POOL_UNLOCKED_BY_ITEM);
    CommonEvent::DispatchEvent(EventEnum::FISH_POOL_PROGRESS_CHANGE);
}

void FishPoolManager::AddItemDirectly(int itemId, int count) {
    ItemRow item = FishConfigManager::Instance().GetItemConfig(itemId);
    if (!item) return DebugUtil::LogError(" add no item [id: {0}] to fish pool error!", itemId);

    auto& save = StorageFishMainManager::Instance();
    if (IsSupported(*item, "AddItemDirectly")) {
        for (int copy = 0; copy < count; ++copy) {
            if (save.GetCount(*item, AnyPool) == 0) MarkItemAsNew(itemId);
            if (Place(item, save.AddRecord(*item))) RemoveItemRedPoint(itemId);
        }
        FishPoolBI::SendCollectProgressBI();
    }
    UpdateRewardRedPoint();
}

void FishPoolManager::Put(const ItemRow& item, int instanceId) {
    if (_shown && item) _shown->Put(item, instanceId);
}

void FishPoolManager::AddStorageFish(int instanceId) {
    auto fish = StorageFishMainManager::Instance().GetAllFish().Get(instanceId);
    if (fish) Put(FishConfigManager::Instance().GetFishConfig(fish->FishId), instanceId);
}

void FishPoolManager::AddStorageDeco(int instanceId) {
    auto deco = StorageFishMainManager::Instance().GetAllDeco().Get(instanceId);
    if (deco) Put(FishConfigManager::Instance().GetDecoConfig(deco->DecoId), instanceId);
}

void FishPoolManager::AddNewFish(int rawId) { Put(FishConfigManager::Instance().GetFishConfig(rawId), NewInstance); }
void FishPoolManager::AddNewDeco(int rawId) { Put(FishConfigManager::Instance().GetDecoConfig(rawId), NewInstance); }
void FishPoolManager::SpawnRandomFish() { Put(FishConfigManager::Instance().GetRandomFish(), NewInstance); }

template <class Items>
static void PickOne(FishPool& tank, const Items& items, int instanceId) {
    auto item = std::ranges::find(items, instanceId, [](const auto& one) { return one->GetInstanceId(); });
    if (item != items.end()) tank.Pick(**item);
}

void FishPoolManager::PickFish(int instanceId) {
    if (_shown) PickOne(*_shown, _shown->Fishes(), instanceId);
}

void FishPoolManager::PickDeco(int instanceId) {
    if (_shown) PickOne(*_shown, _shown->Decos(), instanceId);
}

// Into the selected tank: a fish while there is room, a decoration if it belongs there.
bool FishPoolManager::Place(const ItemRow& item, int instanceId) {
    auto& save = StorageFishMainManager::Instance();
    PoolRow pool = FishConfigManager::Instance().GetPoolConfig(save.GetUserSelectFishPoolID());
    if (!pool) return false;
    if (IsFish(*item) ? save.GetFishPoolFishCount(pool->Id) >= pool->Capacity : item->Pool != pool->Id) return false;

    if (_shown && _shown->Id() == pool->Id) {
        _shown->Put(item, instanceId);
    } else if (IsFish(*item)) {
        save.GetAllFish()[instanceId]->PoolId = pool->Id;
    } else {
        Shared<StorageDeco> deco = save.GetAllDeco()[instanceId];
        deco->PoolId = pool->Id;
        deco->PosX = InitialPlace(*item).X;
        deco->PosY = InitialPlace(*item).Y;
    }
    return true;
}

int FishPoolManager::DealWithPendingItems() {
    auto& save = StorageFishMainManager::Instance();
    auto& pending = save.GetAllPendingItems();
    int lastPlaced = -1;
    for (size_t i = 0; i < pending.size();) {
        ItemRow item = FishConfigManager::Instance().GetItemConfig(pending[i]->Id);
        if (!pending[i]->ShowedInMain || (item && !IsSupported(*item, "DealWithPendingItems"))) {
            ++i;
            continue;
        }
        pending.RemoveAt(i);
        if (!item) continue;
        int instanceId = save.AddRecord(*item);
        if (Place(item, instanceId)) lastPlaced = instanceId;
    }
    return lastPlaced;
}

void FishPoolManager::AddPool(int poolId) {
    if (!FishConfigManager::Instance().GetPoolConfig(poolId)) return;
    StorageFishMainManager::Instance().SetFishPoolState(poolId, FishPoolState::Unlocked);
}

bool FishPoolManager::IsItemCountReachMax(int itemId) const {
    return IsAtLimit(FishConfigManager::Instance().GetItemConfig(itemId));
}

bool FishPoolManager::IsFishCountReachMax(int rawId) const {
    return IsAtLimit(FishConfigManager::Instance().GetFishConfig(rawId));
}

bool FishPoolManager::IsDecoCountReachMax(int rawId) const {
    return IsAtLimit(FishConfigManager::Instance().GetDecoConfig(rawId));
}

bool FishPoolManager::IsAtLimit(const ItemRow& item) const {
    if (!item) return true;
    if (item->LimitCount == 0) return false;
    if (!IsFish(*item) && !IsDeco(*item)) return true;
    int owned = StorageFishMainManager::Instance().GetCount(*item, AnyPool);
    return owned + GetPendingItemCount(item->Id) >= item->LimitCount;
}

int FishPoolManager::GetPendingItemCount(int itemId) const {
    int count = 0;
    for (const auto& entry : StorageFishMainManager::Instance().GetAllPendingItems()) count += entry->Id == itemId;
    return count;
}

// --- The scene ------------------------------------------------------------------------------------------------------

void FishPoolManager::Init() {
    _pools.clear();
    for (const PoolRow& pool : FishConfigManager::Instance().FishPoolConfigList()) {
        _pools.emplace(pool->Id, std::make_unique<FishPool>(pool));
    }
    EventDispatcher::Instance().ListenOnce(EventEnum::FISH_POOL_ITEM_CHANGE,
                                           {this, &FishPoolManager::OnPoolItemChanged});
}

Ref<FishPool> FishPoolManager::GetFishPool(int poolId) const {
    auto found = _pools.find(poolId);
    return found == _pools.end() ? nullptr : found->second.get();
}

void FishPoolManager::Enter(int poolId) {
    UpdateRedPoint();
    _shown = GetFishPool(poolId);
    if (!_shown) return DebugUtil::LogError("there is no pool {0}", poolId);
    auto tank = ResourcesManager::Instance().LoadResource<Template>(TankTemplate);
    _shown->Init(tank->MakeIn(World::Instance().SceneRoot()));
}

void FishPoolManager::Exit() {
    if (_shown) _shown->Clear();
    _shown = nullptr;
    UnloadResource();
}

void FishPoolManager::UnloadResource() {
    FishPoolUIFishManager::Instance().ReleaseAllResource();
    ResourcesManager& resources = ResourcesManager::Instance();
    resources.ReleaseRes(TankTemplate);
    for (const char* atlas : {"Fish", "FishPoolIcon"}) resources.UnloadSpriteAtlasImmediateExist(atlas);
    resources.UnLoadAllCache();
}

void FishPoolManager::SwitchFishPool(int poolId, const Action& onSwitched) {
    if (_shown) _shown->Clear();
    Enter(poolId);
    CommonEvent::DispatchEventImmediately(EventEnum::FISH_POOL_SWITCH_POOL);
    onSwitched();
}

void FishPoolManager::UpdateWithTime(float seconds) {
    if (_shown) _shown->Update(seconds);
}

}  // namespace FishAndDeco
