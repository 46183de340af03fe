/*
 * Works out what decorating still costs in stars and repairs rooms of the save that were filled
 * with another room's pieces. Prices come from the cost texts of the home tables, ownership from
 * the status of the saved nodes; a map's sum is made of its rooms' sums and the cleaning not yet
 * paid. The cheapest price of each room is kept in the preferences. The repair compares saved
 * nodes with the tables and then either furnishes the target room or pays stars back.
 */
#include <algorithm>

#include "config/home_tables/DataVisiter.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "level/ClientMgr.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/ItemData.h"
#include "save/Save.h"

namespace {

constexpr int OwnedStatus = 2, ItemPurchasedStatus = 3;  // of a saved node; higher ones are owned too

DataVisiter& HomeTables() { return DataVisiter::Instance(); }

std::string CheapestPriceKey(int roomId) { return Format("DecorCurrentBuyNodeMinEgg{0}", roomId); }

// A missing row costs nothing, and a negative count is raised to 0, so sums can't shrink.
int PriceOf(const Row<TableRoom_Node>& node) {
    return node ? std::max(0, ItemData::Parse(node->Unlock_Cost).Count) : 0;
}

int CleaningStillToPay(const TableRoom& room) {
    auto saved = Save::Home().Rooms.Get(room.id);
    // A room without a saved record counts as dirty if its table asks for cleaning.
    bool isDirty = room.NeedClean && !(saved && saved->AlreadyClean);
    return isDirty ? std::max(0, ItemData::Parse(room.UnlockCost).Count) : 0;
}

void FurnishCompletely(StorageRoom& saved, int roomId) {
    for (const auto& node : HomeTables().GetRoomNodeCfg(roomId)) {
        auto piece = saved.Nodes.GetOrAdd(node->id);
        piece->Id = node->id;
        piece->Status = ItemPurchasedStatus;
        auto style =
            HomeTables().GetRoomItemConfig().First([prefix = Format("{0}_", node->id)](const TableRoom_Item& item) {
                return item.itemId.starts_with(prefix);
            });
        if (style) piece->SelectedItemId = style->itemId;
    }
}

// The saved room holds pieces of another. If that was finished, so is this one; otherwise the stars are given back.
void TransferRoom(const TableRoom& from, StorageRoom& saved) {
    std::vector<Row<TableRoom_Node>> owned;
    for (auto [id, piece] : saved.Nodes) {
        // Nodes that the tables don't know are passed over, as they have neither room nor price.
        auto node = piece->Status >= OwnedStatus ? HomeTables().GetNodeConfigById(int(id)) : nullptr;
        if (node) owned.push_back(node);
    }
    // None of the owned pieces comes from the other room, so there is nothing to move.
    if (std::ranges::none_of(owned, [&](const auto& node) { return node->Nod_Room_ID == from.id; })) return;

    // NeedClean counts as 1: six saved nodes in a room with cleaning make 5. At least one node is
    // saved at this point, so the subtraction can't wrap around.
    size_t all = saved.Nodes.size() - from.NeedClean;
    if (owned.size() > all) return;
    // The owned list holds rows of the tables, not saved pieces, and can still be priced below.
    saved.Nodes.Clear();
    if (owned.size() == all) return FurnishCompletely(saved, from.DataTransferTarget);
    // Begins with one star if the cleaning was done; the price of each owned piece is added to it.
    int refund = from.NeedClean && saved.AlreadyClean;
    for (const auto& node : owned) refund += PriceOf(node);
    StarModel::Instance().AddStar(refund, {});
}

}  // namespace

int ClientMgr::RoomLockNodesNeedStar(int roomId) const {
    auto saved = Save::Home().Rooms.Get(roomId);
    int stars = 0;
    for (const auto& node : HomeTables().GetRoomNodeCfg(roomId)) {
        bool isOwned = saved && saved->Nodes.Has(node->id) && saved->Nodes[node->id]->Status >= OwnedStatus;
        if (!isOwned) stars += PriceOf(node);
    }
    return stars;
}

int ClientMgr::MapLockNodesNeedStar(int mapId) const {
    int stars = 0;
    for (const auto& [id, room] : HomeTables().GetRooms()) {
        if (room->mapId == mapId) stars += RoomLockNodesNeedStar(id) + CleaningStillToPay(*room);
    }
    return stars;
}

int ClientMgr::OriginDecorNodePrice(int roomId) const {
    auto room = HomeTables().GetRoomCfg(roomId);
    return room ? PriceOf(HomeTables().GetNodeConfigById(room->Start_Node)) : 0;
}

int ClientMgr::DecorCurrentBuyNodeMinNeed(int roomId) {
    // Below any real price, since PriceOf gives at least 0; a stored 0 is thus a valid answer. On
    // the first request the price of the start node is stored and returned.
    constexpr int unknown = -1;
    int price = Preferences::Instance().GetInt(CheapestPriceKey(roomId), unknown);
    if (price != unknown) return price;
    price = OriginDecorNodePrice(roomId);
    SetDecorCurrentBuyNodeMinNeed(roomId, price);
    return price;
}

void ClientMgr::SetDecorCurrentBuyNodeMinNeed(int roomId, int count) {
    Preferences::Instance().SetInt(CheapestPriceKey(roomId), count);
}

void ClientMgr::RoomDataTransferCheck() {
    for (const auto& [id, room] : HomeTables().GetRooms()) {
        // A room that is its own target has nothing to move. For the others, the save is looked up
        // under the target's id, not under the room's own.
        if (room->DataTransferTarget == id) continue;
        if (auto saved = Save::Home().Rooms.Get(room->DataTransferTarget)) TransferRoom(*room, *saved);
    }
}
