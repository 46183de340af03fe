#pragma once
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
//   static const Registered<ItemKind> NAMELESS{{eBoosterType::FishPool, &GrantPool}};
// What no row speaks of is counted by the wallet.
struct ItemKind {
    eBoosterType Kind;
    void (*Grant)(const ItemChange&);
    void (*Spend)(const ItemChange&) = nullptr;  // the wallet has made sure that ItemNumber covers it

    static void CountGuestItem(const ItemChange& change);  // for rows that do more beside it
    static void GrantAny(const ItemChange& change);  // by the row of the item's kind
    static void SpendAny(const ItemChange& change);
};
