#pragma once
#include <optional>
#include <string>
#include <vector>

#include "meta/present/Rewards.h"

// A row of packs of which each unlocks the next; some cost money, some nothing.
namespace Activity {

struct GiftPack {
    int Id = 0;
    int ShopId = -1;              // its product; below 0 it is free
    std::optional<size_t> Needs;  // the place of the pack that must be received before it
    ChestType Chest{};
    Rewards::Items Items;

    bool IsFree() const { return ShopId < 0; }
};

// What the tables of a run offer to this player.
struct GiftTables {
    std::vector<GiftPack> Packs;  // none: the run isn't for them
    List<int> OpenType, OpenTypeParam;
};

// What tells one chain from the others.
struct GiftChain {
    enum class Ledger { HighestId, BitForEach };               // how the save knows what has been received
    enum class FreePack { ByItself, AtOpening, ByTap };        // when one that waits is taken
    enum class Popping { Never, Daily, DailyOrWhileItWaits };  // when the window opens by itself

    struct Reports {
        const char *IconShow, *IconClick, *PopShow;  // events of analytics
        const char *Icon, *Pop;                      // what they name
        bool EachIconShow = false;                   // else once in a run of the game
    };

    const char* ActivityType;
    const char* EntranceId;
    const char* Folder;                                 // of its window, and the start of its button's name
    GiftTables (*Read)(const std::string& configJson);  // throws when they don't fit
    Ledger Keeps = Ledger::HighestId;
    FreePack Free = FreePack::ByTap;
    ItemChangeReason FreeReason{};
    Popping Pops = Popping::Never;
    const char* PopupTask = nullptr;
    const char* RewardTask = nullptr;  // hands out a free last pack that waits while there is only time for rewards
    const char* RedPoint = nullptr;
    bool UnlocksAfterChest = false;  // else the next lock opens before it
    bool GuardsClose = false;        // its window stays for a moment after a tap that buys
    bool LeadsOuterPacks = false;    // the first item of the first and the last pack stands apart from their lists
    bool TagsFreePacks = false;      // where the others have their discount
    const char* TakenText = "UI_buy2free1_purchased";
    const char* BoughtText = "UI_buy2free1_purchased";
    Reports Tells;

    std::string WindowPath() const { return std::string(Folder) + "/UIMain"; }
};

extern const GiftChain StageGiftChain, CorsairGiftChain, IndependenceDayChain;

}  // namespace Activity
