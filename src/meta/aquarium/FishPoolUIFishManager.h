#pragma once
#include <array>
#include <optional>

#include "engine/scene/Node.h"
#include "meta/aquarium/FishConfigManager.h"

// Living fish and decorations for windows. Each takes the place of all that is on the node it is put on; a fish is some
// 160 wide and stands on its middle, a decoration some 150 high and stands on its foot.
class FishPoolUIFishManager : public Singleton<FishPoolUIFishManager> {
public:
    using Item = FishAndDeco::Tables::Item;
    static constexpr size_t SlotCount = 25;  // so many fish can be in lists at a time

    struct Spawn3DFishResult {
        Ref<Node> FishObj;
        size_t Slot = 0;
        void ReleaseSlot() const;
    };

    std::optional<Spawn3DFishResult> SpawnFish(const Item& item, Node& parent);  // none when all slots are taken
    Ref<Node> SpawnDetilsFish(const Item& item, Node& parent);                   // the one large fish: it takes no slot
    Ref<Node> SpawnDeco(const Item& item, Node& parent, bool playIdle);

    void ReleaseAllSlot();      // their fish stay until a slot is handed out again
    void ReleaseAllResource();  // the fish go too

private:
    struct FishSlot {
        Ref<Node> Fish;
        bool Used = false;
    };
    std::array<FishSlot, SlotCount> _slots;
    Ref<Node> _detail;
};
