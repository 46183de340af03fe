/*
 * Owns the fish and decorations of one tank and keeps them in step with the save. Init binds the
 * scene and then rebuilds the items from their records; Put and Pick change them later, and each
 * arrival or removal is announced by an event. It also holds the one selection that all items
 * share, which a touch on the water clears.
 */
#include "meta/aquarium/tank/FishPool.h"

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/Deco.h"
#include "meta/aquarium/tank/Fish.h"

namespace FishAndDeco {

static void TellChange(FishPoolItemChangeType change, int itemId, int instanceId) {
    EventDispatcher::Instance().DispatchEventImmediately(
        {EventEnum::FISH_POOL_ITEM_CHANGE, {change, itemId, instanceId}});
}

FishPool::FishPool(PoolRow config) : _config(std::move(config)) {
    StorageFishMainManager::Instance().GetFishPoolStorage(Id());  // a pool that has none gets a locked record
}

FishPool::~FishPool() = default;

void FishPool::Init(Node& tankObject) {
    _graphic = tankObject.Add<FishPoolGraphic>();
    // The scene has to be bound first: items ask it for their parent node and for places as they
    // are made.
    _graphic->Bind(*_config, {this, [this] { OnSelectItem(nullptr); }});

    const auto& save = StorageFishMainManager::Instance();
    const auto& tables = FishConfigManager::Instance();
    for (const auto& [id, fish] : save.GetCurrentPutInFishDic(Id())) {
        SpawnSaved(tables.GetFishConfig(fish->FishId), fish->FishId, id);
    }
    for (const auto& [id, deco] : save.GetCurrentPutInDecoDic(Id())) {
        SpawnSaved(tables.GetDecoConfig(deco->DecoId), deco->DecoId, id);
    }
}

// The records keep their PoolId, so a later Init brings the same items back. No change is
// announced.
void FishPool::Clear() {
    _fishes.clear();
    _decos.clear();
    if (_graphic) _graphic->Host().DestroyNow();
}

void FishPool::Update(float seconds) {
    // Nothing that a fish does in its update may put in or pick a fish, since that would change
    // the list under this loop.
    for (const auto& fish : _fishes) fish->Update(seconds);
}

void FishPool::SpawnSaved(const ItemRow& item, int rawId, int instanceId) {
    // The record stays in the save; only this item is left out of the tank.
    if (!item) return Ferrunkit::DebugUtil::LogError("配置为空:{0}", rawId);
    Spawn(item, instanceId, false);
}

void FishPool::Spawn(const ItemRow& item, int instanceId, bool fromTop) {
    if (IsFish(*item)) {
        _fishes.push_back(std::make_unique<Fish>(item, instanceId, *this, fromTop));
        // Read back from the item, which looked its record up with its own copy of the id.
        instanceId = _fishes.back()->GetInstanceId();
    } else {
        _decos.push_back(std::make_unique<Deco>(item, instanceId, *this, fromTop));
        instanceId = _decos.back()->GetInstanceId();
    }
    TellChange(FishPoolItemChangeType::Put, item->Id, instanceId);
}

void FishPool::Pick(FishPoolItemBase& item) {
    // Copied first, because the item is destroyed by the erase below and the event still needs
    // both ids. It is sent last, so listeners find the lists without the item.
    int itemId = item.GetConfig()->Id, instanceId = item.GetInstanceId();
    item.PackToLib();
    auto isPicked = [picked = &item](const auto& one) { return one.get() == picked; };
    std::erase_if(_fishes, isPicked);
    std::erase_if(_decos, isPicked);
    TellChange(FishPoolItemChangeType::Pick, itemId, instanceId);
}

Ref<FishPoolItemBase> FishPool::FirstOf(int itemId) const {
    for (const auto& fish : _fishes) {
        if (fish->GetConfig()->Id == itemId) return fish.get();
    }
    for (const auto& deco : _decos) {
        if (deco->GetConfig()->Id == itemId) return deco.get();
    }
    return nullptr;
}

void FishPool::OnSelectItem(Ref<FishPoolItemBase> item) {
    // The old item loses its mark before the new one gets it. Selecting the same item again
    // changes nothing on it, but the event is still sent.
    if (_selected && _selected != item) _selected->OnSelect(false);
    _selected = item;
    if (item) item->OnSelect(true);
    CommonEvent::DispatchEvent(EventEnum::SELECT_FISH_POOL_ITEM, item);
}

std::optional<Vec2> FishPool::GetItemScreenPos(const FishPoolItemBase& item, Vec3 offset) const {
    Ref<Node> body = item.Body();
    if (!body) return std::nullopt;
    return _graphic->View().WorldToScreen(body->Position() + offset);
}

}  // namespace FishAndDeco
