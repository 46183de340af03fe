#pragma once
#include <memory>
#include <optional>
#include <vector>

#include "meta/aquarium/tank/FishPoolGraphic.h"
#include "meta/aquarium/tank/FishPoolItemBase.h"

namespace FishAndDeco {

class Deco;
class Fish;

// The first value of FISH_POOL_ITEM_CHANGE, which comes at once; the item's id and its instance id follow.
enum class FishPoolItemChangeType { Put, Pick, Sell };

// One tank with what lives and stands in it. It is empty and unseen until Init, and again after Clear.
class FishPool : public Object {
public:
    explicit FishPool(PoolRow config);
    ~FishPool() override;

    void Init(Node& tankObject);  // with all that the save has in this pool
    void Clear();
    void Update(float seconds);

    int Id() const { return _config->Id; }
    const PoolRow& Config() const { return _config; }
    FishPoolGraphic& Graphic() const { return *_graphic; }
    const std::vector<std::unique_ptr<Fish>>& Fishes() const { return _fishes; }
    const std::vector<std::unique_ptr<Deco>>& Decos() const { return _decos; }
    bool IsFull() const { return int(_fishes.size()) >= _config->Capacity; }
    Ref<FishPoolItemBase> FirstOf(int itemId) const;

    // A fish dives in, a decoration sinks to its first place. Without a record it gets one.
    void Put(const ItemRow& item, int instanceId) { Spawn(item, instanceId, true); }
    void Pick(FishPoolItemBase& item);  // back into storage; the object is gone afterwards

    void OnSelectItem(Ref<FishPoolItemBase> item);  // or none; SELECT_DECO tells of it
    std::optional<Vec2> GetItemScreenPos(const FishPoolItemBase& item, Vec3 offset = {}) const;

private:
    void SpawnSaved(const ItemRow& item, int rawId, int instanceId);
    void Spawn(const ItemRow& item, int instanceId, bool fromTop);

    PoolRow _config;
    Ref<FishPoolGraphic> _graphic;
    std::vector<std::unique_ptr<Fish>> _fishes;
    std::vector<std::unique_ptr<Deco>> _decos;
    Ref<FishPoolItemBase> _selected;
};

}  // namespace FishAndDeco
