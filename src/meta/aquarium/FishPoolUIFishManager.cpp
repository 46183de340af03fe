/*
 * Builds animated previews of fish and decorations under the nodes that windows hand in. List fish
 * share a fixed array of slots, the detail fish has a field of its own, and decorations are not
 * tracked here. Releasing a slot only marks it free; its fish is destroyed when the slot is reused
 * or all resources are released.
 */
#include "meta/aquarium/FishPoolUIFishManager.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/motion/Figure.h"
#include "meta/aquarium/tank/TankUtils.h"

static Ref<Node> MakePreview(const std::string& path, const std::string& resName, Node& parent) {
    for (const Ref<Node>& child : parent.Children()) child->DestroyNow();
    return FishAndDeco::MakeItemObject(path, resName, parent);
}

static Ref<Node> MakeFishPreview(const FishPoolUIFishManager::Item& item, Node& parent) {
    constexpr float Liveliness = 1.6f;
    Ref<Node> fish = MakePreview("FishPool/Fish/Fishes/{0}/Fish_UI", item.ResName, parent);
    if (!fish) return nullptr;
    // A Scale of 0 means that none is set, and the object keeps the size it was made with.
    if (item.Scale != 0) fish->SetLocalScale(item.Scale);
    for (const Ref<FigureGraphic>& figure : fish->GetAll<FigureGraphic>()) {
        figure->Speed = Liveliness;
        figure->Play("stand", true);
    }
    return fish;
}

void FishPoolUIFishManager::Spawn3DFishResult::ReleaseSlot() const { Instance()._slots[Slot].Used = false; }

auto FishPoolUIFishManager::SpawnFish(const Item& item, Node& parent) -> std::optional<Spawn3DFishResult> {
    // Takes the lowest free slot; the search ends at end() when all are in use.
    auto slot = std::ranges::find(_slots, false, &FishSlot::Used);
    if (slot == _slots.end()) {
        Ferrunkit::DebugUtil::Log("未找到空余3D位置 SlotCount:{0}", SlotCount);
        return std::nullopt;
    }
    // A released slot may still hold its former fish, which must go before the assignment below
    // drops the reference to it.
    if (slot->Fish) slot->Fish->DestroyNow();
    *slot = {MakeFishPreview(item, parent), true};
    // FishObj can be null when no object could be made, yet the slot is taken all the same and has
    // to be released.
    return Spawn3DFishResult{slot->Fish, size_t(slot - _slots.begin())};
}

Ref<Node> FishPoolUIFishManager::SpawnDetilsFish(const Item& item, Node& parent) {
    // The former detail fish may hang under another parent, which MakePreview would not clear.
    if (_detail) _detail->DestroyNow();
    return _detail = MakeFishPreview(item, parent);
}

Ref<Node> FishPoolUIFishManager::SpawnDeco(const Item& item, Node& parent, bool playIdle) {
    Ref<Node> deco = MakePreview("FishPool/Deco/{0}/{0}_UI", item.ResName, parent);
    if (!deco || !playIdle) return deco;
    for (const Ref<FigureGraphic>& figure : deco->GetAll<FigureGraphic>()) figure->Play("idle", true);
    return deco;
}

void FishPoolUIFishManager::ReleaseAllSlot() {
    for (FishSlot& slot : _slots) slot.Used = false;
}

void FishPoolUIFishManager::ReleaseAllResource() {
    for (FishSlot& slot : _slots) {
        if (slot.Fish) slot.Fish->DestroyNow();
        slot = {};
    }
    if (_detail) _detail->DestroyNow();
}
