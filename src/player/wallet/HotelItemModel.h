#pragma once
#include <cstdint>
#include <vector>

#include "app/core/Manager.h"
#include "config/core/GameTables.h"
#include "engine/core/Delegate.h"
#include "engine/draw/Sprite.h"
#include "player/analytics/ItemChangeReason.h"
#include "player/wallet/ItemData.h"

class Image;

// All that the player owns. Each grant and each cost goes through here; the item's kind (ItemKind.h) says who keeps it.
class HotelItemModel : public Manager<HotelItemModel> {
public:
    static constexpr const char* TypeName = "HotelItemModel";
    using Reason = ItemChangeReasonArgs;

    HotelItemModel();

    // --- Items ------------------------------------------------------------------------------------------------------
    static Row<HotelItemConfig> GetItemConfigByID(int itemId);  // none when there is no such item
    static eBoosterType GetItemTypeById(int itemId);
    static eBoosterType Type2Booster(int type);    // of a row's type
    static const char* GetItemBIType(int itemId);  // what analytics call its kind
    static bool IsUnlock(int itemId);              // the player has come to its level

    // An image that is given shows it, with the item's glow. None when there is no such item.
    static SpritePtr GetItemSprite(int itemId, bool useSmall = false, Image* image = nullptr);
    static void ShowItemEffect(const Ref<Node>& icon, int itemId);  // in place of the one before

    // --- Balances ---------------------------------------------------------------------------------------------------
    // Diamonds, the coins of the current world, and what the wallet counts itself. Ask their models for stars and
    // energy.
    int ItemNumber(int itemId) const;
    int ItemNumberTotal(int itemId) const;  // all that was ever gained
    bool AffordItem(int itemId, int count) const { return count >= 0 && ItemNumber(itemId) >= count; }
    void SetItemNumber(int itemId, int count);  // tells nobody

    // False when nothing has changed. An outfit is shown in a window, whose end calls onShown.
    bool AddItem(int itemId, int count, const Reason& reason = {}, bool disEvent = true, Action onShown = nullptr,
                 bool showReward = true);
    bool CostItem(int itemId, int count, const Reason& reason, bool disEvent = true);
    // With onShown no events are raised: whoever waits for it shows the change.
    void AddItems(const List<int>& itemIds, const List<int>& counts, const Reason& reason, bool showReward = true,
                  const Action& onShown = nullptr);
    bool ChanageItem(int itemId, int by);  // for the debug tools

    void UnlockItem(int itemId, const Reason& reason);  // of which one can have just one
    void ProcessFragmentsComposite(int itemId);         // whole sets of fragments become what they are fragments of

    // What is above an item's holding limit is exchanged for other items. Both answer what the player gets, each item
    // once. No events are raised.
    std::vector<ItemData> AddItemsWithExchangeable(const List<int>& itemIds, const List<int>& counts,
                                                   const Reason& reason);
    std::vector<ItemData> PreviewItemsWithExchangeable(const List<int>& itemIds, const List<int>& counts) const;

    static void OnItemIncreased(int itemId, int balance, int added);
    static void OnItemDecreased(int itemId, int balance, int spent) { OnItemIncreased(itemId, balance, -spent); }

    // --- Boosters that last for a time: milliseconds of the server ---------------------------------------------------
    static eBoosterType ConvertNormalToInfinity(eBoosterType booster);  // None when it has no such twin
    int64_t GetInfinityBoosterTime(eBoosterType kind) const;            // what is left
    int64_t AddInfinityBoosterTime(eBoosterType kind, int64_t milliseconds, const Reason& reason);  // answers its end
    void DEBUG_Print() const;
    void DEBUG_CleanInfinityBoosts();

private:
    void OnFrame() override;

    float _sinceExpiryCheck = 0;
};
