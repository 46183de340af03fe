#pragma once
#include <string_view>

#include "app/core/Registered.h"
#include "player/wallet/HotelItemModel.h"

// So many of an item are granted or spent.
struct ItemChange {
    int ItemId = 0;
    int Count = 0;              // above 0, either way
    Row<HotelItemConfig> Item;  // there for every kind but None
    ItemChangeReasonArgs Reason;
    bool DisEvent = true;
    bool ShowReward = true;
    Action OnShown;
};

// What granting and spending a kind of item does. Whoever keeps a kind says so in its own file:
//   static const Registered<ItemKeeper> NAMELESS{{eBoosterType::FishPool, &GrantPool}};
// What nobody keeps is counted by the wallet.
struct ItemKeeper {
    eBoosterType Kind;
    void (*Grant)(const ItemChange&);
    void (*Spend)(const ItemChange&) = nullptr;  // the wallet has made sure that ItemNumber covers it
    bool (*Has)(int subId) = nullptr;            // for what the player also gets without the wallet

    static void CountGuestItem(const ItemChange& change);  // for rows that do more beside it
    static void GrantAny(const ItemChange& change);        // by the row of the item's kind
    static void SpendAny(const ItemChange& change);
    static bool HasAny(const HotelItemConfig& item);
};

// All that depends on an item's kind: one list, in ItemKind.cpp.
struct ItemKind {
    eBoosterType Kind = eBoosterType::None;
    int Type = 0;                                // of the rows in the table of items
    const char* Analytics = "Boost";             // what they call it
    void (*Grant)(const ItemChange&) = nullptr;  // unless somebody above keeps it
    void (*Spend)(const ItemChange&) = nullptr;
    float FlightScale = 0;                      // of its picture; 0: as asked
    std::string_view FliesTo, OtherwiseTo;      // of FlyPlaces
    eBoosterType Endless = eBoosterType::None;  // what has the same effect for a time

    static const ItemKind& Of(eBoosterType kind);
    static const ItemKind& OfType(int type);
};
