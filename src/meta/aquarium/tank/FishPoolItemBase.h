#pragma once
#include "engine/scene/Node.h"
#include "meta/aquarium/FishConfigManager.h"

namespace FishAndDeco {

class FishPool;

// Something in a tank: a fish or a decoration. Making it moves its record into that tank.
class FishPoolItemBase : public Object {
public:
    int GetInstanceId() const { return _instanceId; }
    const ItemRow& GetConfig() const { return _config; }
    FishPool& Pool() const { return _pool; }

    virtual Ref<Node> Body() const = 0;  // where it is seen; none when it has no look
    virtual void PackToLib() = 0;        // its record goes into storage, and its look is destroyed

    bool IsSelected() const { return _isSelected; }
    void OnSelect(bool selected) {
        if (std::exchange(_isSelected, selected) != selected) ShowSelected(selected);
    }

protected:
    FishPoolItemBase(ItemRow config, int instanceId, FishPool& pool)
        : _instanceId(instanceId), _config(std::move(config)), _pool(pool) {}
    virtual void ShowSelected(bool selected) = 0;

    int _instanceId;

private:
    ItemRow _config;
    FishPool& _pool;
    bool _isSelected = false;
};

// Where a decoration lands when it is put in.
inline Vec2 InitialPlace(const Tables::Item& item) {
    return item.InitialPos.size() < 2 ? Vec2() : Vec2(item.InitialPos[0], item.InitialPos[1]);
}

}  // namespace FishAndDeco
