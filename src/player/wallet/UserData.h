/*
 * Declares the numbers that resources go by and the static calls that read, add and spend them.
 * The versions for one item and for a list lead to those that take an id and a count, so the rules
 * for a resource sit in one place. A purchase takes two steps: CanAfford, which only compares, and
 * then CosumeRes with the same costs.
 */
#pragma once
#include <string>
#include <vector>

#include "app/core/SubSystem.h"
#include "config/core/ItemIds.h"
#include "engine/draw/Sprite.h"
#include "player/analytics/ItemChangeReason.h"
#include "player/wallet/ItemData.h"

namespace Gameplay {

// Balances, pictures and names by the ids of resources, as the rooms of the home use them. Those of currencies are the
// ids of their items. Spending answers nothing: ask CanAfford first.
class UserData : public Framework::GlobalSystem<UserData> {
public:
    static constexpr const char* TypeName = "Gameplay.UserData";

    // These numbers are keys in the save and are matched against config ids, so they have to keep
    // their values.
    enum ResourceId {
        // Below zero, because 0 is taken by the next entry.
        None = -1,
        // From here the numbers count up by one: ultra_cooker is 1, combo_twister 9 and
        // COOK_ITEM_MAX 10. An entry put in between would shift those after it.
        COOK_ITEM_MIN,
        ultra_cooker,
        double_price,
        instant_cook,
        more_customers,
        more_time,
        magic_candy,
        magic_rainbow_cake,
        second_chance,
        combo_twister,
        COOK_ITEM_MAX,
        // Ids that items share are taken from ItemId, so that the two lists can't drift apart.
        Diamond = ItemId::Diamond,
        Coin = ItemId::Coin,
        Energy = ItemId::Energy,
        Star = ItemId::Star,
        MagicWand = 151,
        EasterEgg = 152,
        BPXmas2021Currency = 157,
        ChallengeCupCurrency = ItemId::CupToken,
        BPValentine2022Currency = 159,
        BPMarch2022Currency = 160,
        ExhibitionDecoCoin = 161,
        EventColorCurrency = 162,
        BPEaster2022Currency = 163,
        BPMayParty2022Currency = 166,
        infinity_energy = ItemId::EndlessEnergy,  // seconds
        VkStrength = 303,
        vkinfinity_energy = 304,  // seconds
        Boost = 305,
        Video = 401,
        RemoveAd = 504,
        // The rest count on from 1001, which makes fragment_box 1005 and GoldFish 1009; new ones
        // belong at the end.
        fragment_ultra_cooker = 1001,
        fragment_double_price,
        fragment_instant_cook,
        fragment_combo_twister,
        fragment_box,
        PiggyBankDiamond,
        NotDefined,
        SilverFish,
        GoldFish,
    };
    enum class ResourceSubType { Small, Big, FlyImage };
    using Reason = ItemChangeReasonArgs;

    static int GetRes(int resourceId);
    static void SetRes(int resourceId, int count, const Reason& reason);  // for the debug tools

    static void AddRes(int resourceId, int count, const Reason& reason, bool disEvent = true);
    // The versions for items leave disEvent at true; only the one with an id and a count can turn
    // it off.
    static void AddRes(const ItemData& gain, const Reason& reason) { AddRes(gain.Id, gain.Count, reason); }
    static void AddRes(const std::vector<ItemData>& gains, const Reason& reason);

    // The count is in the unit of GetRes, so for endless energy it means seconds.
    static bool CanAfford(int resourceId, int count) { return GetRes(resourceId) >= count; }
    static bool CanAfford(const ItemData& cost) { return CanAfford(cost.Id, cost.Count); }
    static bool CanAfford(const std::vector<ItemData>& costs);
    static void CosumeRes(int resourceId, int count, const Reason& reason, bool disEvent = true);
    static void CosumeRes(const ItemData& cost, const Reason& reason) { CosumeRes(cost.Id, cost.Count, reason); }
    static void CosumeRes(const std::vector<ItemData>& costs, const Reason& reason);

    static SpritePtr GetResourceIcon(int resourceId, ResourceSubType subType = ResourceSubType::Small);
    static SpritePtr GetPriceIcon(int resourceId);  // of coins, those that are taken: the current world's
    static std::string GetResourceName(int resourceId);
    static std::string GetResourceDesc(int resourceId);
    static std::string ParseRewardNumText(int resourceId, int count);  // "50", "2h", "90m"
};

}  // namespace Gameplay
